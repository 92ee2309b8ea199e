#pragma once
// The few Filament things that every part of the renderer needs. Only the renderer's own sources include
// this.
#include <filament/Engine.h>
#include <filament/IndexBuffer.h>
#include <filament/Material.h>
#include <filament/MaterialInstance.h>
#include <filament/RenderableManager.h>
#include <filament/Scene.h>
#include <filament/Texture.h>
#include <filament/TextureSampler.h>
#include <filament/VertexBuffer.h>
#include <filament/View.h>
#include <utils/EntityManager.h>

#include <cstring>
#include <span>

#include "platform/window/SentMemory.h"

/// For values that the drawing thread reads.
template <class Value>
filament::backend::BufferDescriptor Room(size_t count) {
    const size_t size = count * sizeof(Value);
    return {SentMemory::Take(size), size, SentMemory::GiveBack};
}

template <class Value>
filament::backend::BufferDescriptor Copied(std::span<const Value> values) {
    filament::backend::BufferDescriptor copy = Room<Value>(values.size());
    std::memcpy(copy.buffer, values.data(), values.size_bytes());
    return copy;
}

inline filament::Material* BuildMaterial(filament::Engine& engine, std::span<const unsigned char> package) {
    return filament::Material::Builder().package(package.data(), package.size()).build(engine);
}

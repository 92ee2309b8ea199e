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

#include <cstdlib>
#include <cstring>
#include <span>

/// Copies values for the drawing thread, which frees them when it has read them.
template <class Value>
filament::backend::BufferDescriptor Copied(std::span<const Value> values) {
    void* copy = std::malloc(values.size_bytes());
    std::memcpy(copy, values.data(), values.size_bytes());
    return {copy, values.size_bytes(), [](void* buffer, size_t, void*) { std::free(buffer); }};
}

inline filament::Material* BuildMaterial(filament::Engine& engine, std::span<const unsigned char> package) {
    return filament::Material::Builder().package(package.data(), package.size()).build(engine);
}

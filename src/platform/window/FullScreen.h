#pragma once
#include <filament/Engine.h>
#include <utils/Entity.h>

#include <span>

/// One triangle that covers the whole view, behind everything else in its scene.
class FullScreen {
public:
    /// Things of a lower priority are drawn before it.
    FullScreen(filament::Engine& engine, filament::Scene& scene, std::span<const unsigned char> material,
               int priority);
    ~FullScreen();
    void Show(bool shown);

    filament::MaterialInstance* values;

private:
    filament::Engine& engine;
    filament::VertexBuffer* vertices;
    filament::IndexBuffer* indices;
    filament::Material* material;
    utils::Entity entity;
};

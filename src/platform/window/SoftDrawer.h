#pragma once
#include <filament/Engine.h>
#include <utils/Entity.h>

class AtlasTexture;
class SoftQuads;

/// Draws a picture's soft quads from one buffer that is filled anew for each frame.
class SoftDrawer {
public:
    SoftDrawer(filament::Engine& engine, filament::Scene& scene, AtlasTexture& glyphs);
    ~SoftDrawer();

    void Show(SoftQuads& quads);

private:
    void Reserve(size_t cornerCount);

    filament::Engine& engine;
    AtlasTexture& glyphs;
    filament::Material* material;
    filament::MaterialInstance* values;
    filament::VertexBuffer* vertices = nullptr;
    filament::IndexBuffer* indices = nullptr;
    utils::Entity entity;
    size_t room = 0;  // corners
};

#pragma once
#include <filament/Engine.h>
#include <utils/Entity.h>

#include <cstdint>
#include <tuple>
#include <vector>

#include "platform/ui/Ui.h"

class AtlasTexture;

/// Draws the user interface over whatever else the scene holds.
class UiDrawer {
public:
    UiDrawer(filament::Engine& engine, filament::Scene& scene, AtlasTexture& glyphs, AtlasTexture& portraits);
    ~UiDrawer();

    void Show(const Ui::DrawLists& lists);

private:
    /// Triangles that are cut off at the same edges.
    struct Run {
        uint32_t left, bottom, width, height;
        size_t firstIndex, indexCount;
        bool IsCutLike(const Run& other) const {
            return std::tie(left, bottom, width, height) ==
                   std::tie(other.left, other.bottom, other.width, other.height);
        }
    };

    /// Lets a piece draw with the atlases.
    void Bind(filament::MaterialInstance& piece);
    void BindAtlases();
    void Send(const Ui::DrawLists& lists);
    void Reserve(size_t vertexCount, size_t indexCount, size_t pieceCount);

    filament::Engine& engine;
    filament::Material* material;
    AtlasTexture &glyphs, &portraits;
    filament::Texture* boundPortraits = nullptr;
    filament::VertexBuffer* vertices = nullptr;
    filament::IndexBuffer* indices = nullptr;
    std::vector<Run> runs;
    std::vector<filament::MaterialInstance*> pieces;  // one for each run
    utils::Entity entity;
    size_t vertexRoom = 0, indexRoom = 0, used = 0;
};

/*
 * Gathers Dear ImGui's draw lists into one vertex and one index buffer and draws them as the parts
 * of a single renderable, a part for each run of triangles with the same clip rectangle. Show
 * calls Send, which fills the runs and the buffers, and then gives each run's part its range of
 * indices and its scissor. Parts and their material instances are kept from frame to frame and
 * grow in number with need. Within Send, BindAtlases has to come before Reserve, and Reserve
 * before the upload.
 */
#include "platform/window/UiDrawer.h"

#include <imgui.h>

#include <algorithm>
#include <cmath>

#include "platform/drawing/Portraits.h"
#include "platform/input/Input.h"
#include "platform/window/AtlasTexture.h"
#include "platform/window/Filament.h"

using namespace filament;

namespace {
constexpr unsigned char uiPackage[] = {
#include "materials/ui.inc"
};

using Triangles = RenderableManager::PrimitiveType;
}  // namespace

UiDrawer::UiDrawer(Engine& engine, Scene& scene, AtlasTexture& glyphs, AtlasTexture& portraits)
    : engine(engine), material(BuildMaterial(engine, uiPackage)), glyphs(glyphs), portraits(portraits) {
    entity = utils::EntityManager::get().create();
    scene.addEntity(entity);
}

UiDrawer::~UiDrawer() {
    // The renderable goes first because it refers to the instances and buffers, and the material
    // last because its instances must be gone by then.
    engine.destroy(entity);
    for (MaterialInstance* piece : pieces) engine.destroy(piece);
    if (vertices) engine.destroy(vertices), engine.destroy(indices);
    engine.destroy(material);
}

void UiDrawer::Bind(MaterialInstance& piece) {
    piece.setParameter("atlas", glyphs.Get(), TextureSampler(TextureSampler::MagFilter::LINEAR));
    piece.setParameter(
        "portraits", boundPortraits,
        TextureSampler(TextureSampler::MinFilter::LINEAR_MIPMAP_LINEAR, TextureSampler::MagFilter::LINEAR));
    // The share of the texture's height that Portraits::atlasHeight takes up: 0.5 in a texture
    // twice as high. boundPortraits must be set by now.
    piece.setParameter("portraitRows", static_cast<float>(Portraits::atlasHeight) /
                                           static_cast<float>(boundPortraits->getHeight()));
}

void UiDrawer::BindAtlases() {
    glyphs.Get();
    Texture* now = portraits.Get();
    // Instances keep their texture until they are given another, so they are bound anew just when
    // the portraits have moved to a different one.
    if (now == boundPortraits) return;
    boundPortraits = now;
    for (MaterialInstance* piece : pieces) Bind(*piece);
}

void UiDrawer::Reserve(size_t vertexCount, size_t indexCount, size_t pieceCount) {
    // Outgrowing one of the three rebuilds the renderable, because its number of parts is fixed
    // when it is built and it refers to the buffers.
    if (vertexCount <= vertexRoom && indexCount <= indexRoom && pieceCount <= pieces.size()) return;
    // 1000 vertices make room for 1500. The larger value is kept, so that running out of indices
    // or pieces doesn't shrink the vertices' room.
    vertexRoom = std::max(vertexRoom, vertexCount * 3 / 2);
    indexRoom = std::max(indexRoom, indexCount * 3 / 2);
    auto& renderables = engine.getRenderableManager();
    renderables.destroy(entity);
    if (vertices) engine.destroy(vertices), engine.destroy(indices);

    using Type = VertexBuffer::AttributeType;
    constexpr uint8_t stride = sizeof(ImDrawVert);
    vertices = VertexBuffer::Builder()
                   .vertexCount(static_cast<uint32_t>(vertexRoom))
                   .bufferCount(1)
                   .attribute(VertexAttribute::POSITION, 0, Type::FLOAT2, offsetof(ImDrawVert, pos), stride)
                   .attribute(VertexAttribute::UV0, 0, Type::FLOAT2, offsetof(ImDrawVert, uv), stride)
                   .attribute(VertexAttribute::COLOR, 0, Type::UBYTE4, offsetof(ImDrawVert, col), stride)
                   .normalized(VertexAttribute::COLOR)
                   .build(engine);
    indices = IndexBuffer::Builder()
                  .indexCount(static_cast<uint32_t>(indexRoom))
                  .bufferType(IndexBuffer::IndexType::UINT)
                  .build(engine);

    // Earlier instances are used again and only the lacking ones are made: 10 runs lead to 15
    // pieces, a single run to 1.
    while (pieces.size() < pieceCount * 3 / 2) {
        pieces.push_back(material->createInstance());
        Bind(*pieces.back());
    }
    RenderableManager::Builder builder(pieces.size());
    // Filament draws higher priorities later within a view, so 7 puts the interface after the soft
    // quads, which have 6.
    builder.culling(false).castShadows(false).receiveShadows(false).priority(7);
    // The blend order follows the order of the runs, so that later ones cover earlier ones. Each
    // part has no indices until Show gives it some.
    for (size_t i = 0; i < pieces.size(); i++)
        builder.geometry(i, Triangles::TRIANGLES, vertices, indices, 0, 0)
            .material(i, pieces[i])
            .blendOrder(i, static_cast<uint16_t>(i));
    builder.build(engine, entity);
    // The parts were all just built empty, so Show has none left over to clear.
    used = 0;
}

void UiDrawer::Show(const Ui::DrawLists& lists) {
    runs.clear();
    Send(lists);
    if (pieces.empty()) return;
    auto& renderables = engine.getRenderableManager();
    const auto renderable = renderables.getInstance(entity);
    for (size_t i = 0; i < runs.size(); i++) {
        const Run& run = runs[i];
        renderables.setGeometryAt(renderable, i, Triangles::TRIANGLES, vertices, indices, run.firstIndex,
                                  run.indexCount);
        pieces[i]->setScissor(run.left, run.bottom, run.width, run.height);
    }
    // Parts that the last frame used and this one doesn't would go on showing old triangles. After
    // 8 runs, a frame with 5 empties the parts 5 to 7.
    for (size_t i = runs.size(); i < used; i++)
        renderables.setGeometryAt(renderable, i, Triangles::TRIANGLES, vertices, indices, 0, 0);
    used = runs.size();
}

void UiDrawer::Send(const Ui::DrawLists& lists) {
    size_t vertexCount = 0, indexCount = 0;
    for (const ImDrawList* list : lists) {
        vertexCount += static_cast<size_t>(list->VtxBuffer.Size);
        indexCount += static_cast<size_t>(list->IdxBuffer.Size);
    }
    // The runs stay empty here, so Show clears whatever the last frame drew.
    if (vertexCount == 0) return;
    backend::BufferDescriptor vertexBuffer = Room<ImDrawVert>(vertexCount);
    backend::BufferDescriptor indexBuffer = Room<uint32_t>(indexCount);
    auto* vertex = static_cast<ImDrawVert*>(vertexBuffer.buffer);
    auto* index = static_cast<uint32_t*>(indexBuffer.buffer);

    size_t firstVertex = 0, firstIndex = 0;
    const glm::vec2 size = Input::ScreenSize();
    for (const ImDrawList* list : lists) {
        std::copy(list->VtxBuffer.begin(), list->VtxBuffer.end(), vertex + firstVertex);
        for (const ImDrawCmd& command : list->CmdBuffer) {
            const float left = std::max(command.ClipRect.x, 0.0f);
            const float top = std::max(command.ClipRect.y, 0.0f);
            const float right = std::min(command.ClipRect.z, size.x);
            const float bottom = std::min(command.ClipRect.w, size.y);
            if (command.ElemCount == 0 || command.UserCallback || right <= left || bottom <= top) continue;

            // ImGui counts indices from the start of a list's own vertices, but all lists share
            // one buffer here. After a list of 100 vertices, index 3 of the next becomes 103.
            const auto offset = static_cast<uint32_t>(firstVertex + command.VtxOffset);
            const ImDrawIdx* from = list->IdxBuffer.Data + command.IdxOffset;
            for (unsigned n = 0; n < command.ElemCount; n++) index[firstIndex + n] = offset + from[n];
            auto pixel = [](float value) { return static_cast<uint32_t>(std::lround(value)); };
            // ImGui measures from the upper edge, a scissor from the lower one: on a screen 960
            // high, a clip from 100 to 300 gets bottom 660 and height 200. The clamping above
            // keeps negative numbers out of the unsigned fields.
            const Run run{pixel(left), pixel(size.y - bottom), pixel(right - left), pixel(bottom - top),
                          firstIndex,  command.ElemCount};
            // Only the latest run may grow: its indices end where these begin, and the order of
            // drawing is kept.
            if (!runs.empty() && runs.back().IsCutLike(run)) {
                runs.back().indexCount += run.indexCount;
            } else {
                runs.push_back(run);
            }
            // Skipped commands don't move this on, so the runs lie without gaps. What remains at
            // the buffer's end belongs to no run.
            firstIndex += command.ElemCount;
        }
        firstVertex += static_cast<size_t>(list->VtxBuffer.Size);
    }
    // Pieces that Reserve makes read boundPortraits, which is null until this has run once.
    BindAtlases();
    Reserve(vertexCount, indexCount, runs.size());
    vertices->setBufferAt(engine, 0, std::move(vertexBuffer));
    indices->setBuffer(engine, std::move(indexBuffer));
}

/*
 * Uploads a picture's quads into one vertex and one index buffer and points a single Filament
 * renderable at them. Show is the way in: Reserve first makes sure that the buffers are large
 * enough, then corners and triangle order are sent, and last the renderable gets the number of
 * indices to draw. The buffers are made when the first corners arrive, so a drawer that never has
 * any makes none.
 */
#include "platform/window/SoftDrawer.h"

#include <algorithm>

#include "platform/drawing/SoftQuads.h"
#include "platform/window/AtlasTexture.h"
#include "platform/window/Filament.h"

using namespace filament;

namespace {
constexpr unsigned char softPackage[] = {
#include "materials/soft.inc"
};

using Triangles = RenderableManager::PrimitiveType;
}  // namespace

SoftDrawer::SoftDrawer(Engine& engine, Scene& scene, AtlasTexture& glyphs)
    : engine(engine),
      glyphs(glyphs),
      material(BuildMaterial(engine, softPackage)),
      values(material->createInstance()),
      entity(utils::EntityManager::get().create()) {
    scene.addEntity(entity);
}

SoftDrawer::~SoftDrawer() {
    // The renderable refers to the buffers and the instance, so it goes before them. Filament
    // wants a material's instances gone before the material.
    engine.destroy(entity);
    if (vertices) engine.destroy(vertices), engine.destroy(indices);
    engine.destroy(values);
    engine.destroy(material);
}

void SoftDrawer::Reserve(size_t cornerCount) {
    if (cornerCount <= room) return;
    // Half as much again is kept in reserve, so that a slowly growing picture doesn't rebuild all
    // this in each frame: 400 corners make room for 600. The room never shrinks.
    room = std::max<size_t>(cornerCount * 3 / 2, 256);
    // The renderable must not outlive the buffers it draws from. Only this component goes; the
    // entity stays in the scene and gets a new one below.
    engine.getRenderableManager().destroy(entity);
    if (vertices) engine.destroy(vertices), engine.destroy(indices);

    using Type = VertexBuffer::AttributeType;
    using Corner = SoftQuads::Corner;
    constexpr uint8_t stride = sizeof(Corner);
    vertices = VertexBuffer::Builder()
                   .vertexCount(static_cast<uint32_t>(room))
                   .bufferCount(1)
                   .attribute(VertexAttribute::POSITION, 0, Type::FLOAT3, offsetof(Corner, position), stride)
                   .attribute(VertexAttribute::COLOR, 0, Type::UBYTE4, offsetof(Corner, colour), stride)
                   .normalized(VertexAttribute::COLOR)
                   .attribute(VertexAttribute::CUSTOM0, 0, Type::BYTE4, offsetof(Corner, x), stride)
                   .attribute(VertexAttribute::UV0, 0, Type::USHORT2, offsetof(Corner, u), stride)
                   .normalized(VertexAttribute::UV0)
                   .build(engine);
    // Four corners make two triangles with six indices, so room for 600 corners needs 900.
    indices = IndexBuffer::Builder()
                  .indexCount(static_cast<uint32_t>(room / 4 * 6))
                  .bufferType(IndexBuffer::IndexType::UINT)
                  .build(engine);
    // No bounding box is given, so culling has to stay off.
    RenderableManager::Builder(1)
        .geometry(0, Triangles::TRIANGLES, vertices, indices, 0, 0)
        .material(0, values)
        .culling(false)
        .castShadows(false)
        .receiveShadows(false)
        .priority(6)
        .build(engine, entity);
}

void SoftDrawer::Show(SoftQuads& quads) {
    const std::span<const SoftQuads::Corner> corners = quads.Corners();
    if (corners.empty() && !vertices) return;
    Reserve(corners.size());
    values->setParameter("atlas", glyphs.Get(), TextureSampler(TextureSampler::MagFilter::LINEAR));
    const std::span<const uint32_t> order = quads.Triangles();
    if (!corners.empty()) {
        backend::BufferDescriptor mirrored = Copied(corners);  // see SceneDrawer
        for (auto *corner = static_cast<SoftQuads::Corner*>(mirrored.buffer), *end = corner + corners.size();
             corner != end; corner++)
            corner->position.z *= -1;
        vertices->setBufferAt(engine, 0, std::move(mirrored));
        indices->setBuffer(engine, Copied(order));
    }
    // This runs for an empty picture too, or the last one's quads would stay on the screen.
    auto& renderables = engine.getRenderableManager();
    renderables.setGeometryAt(renderables.getInstance(entity), 0, Triangles::TRIANGLES, vertices, indices, 0,
                              order.size());
}

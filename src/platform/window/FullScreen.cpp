/*
 * Sets up a single triangle with a material of its own and adds it to a scene. Owners pass
 * parameters through `values` and switch it on and off with `Show`. The engine has to outlive it.
 */
#include "platform/window/FullScreen.h"

#include "platform/window/Filament.h"

using namespace filament;

FullScreen::FullScreen(Engine& engine, Scene& scene, std::span<const unsigned char> package, int priority)
    : engine(engine),
      vertices(VertexBuffer::Builder()
                   .vertexCount(3)
                   .bufferCount(1)
                   .attribute(VertexAttribute::POSITION, 0, VertexBuffer::AttributeType::FLOAT4, 0, 24)
                   .attribute(VertexAttribute::UV0, 0, VertexBuffer::AttributeType::FLOAT2, 16, 24)
                   .build(engine)),
      indices(IndexBuffer::Builder().indexCount(3).bufferType(IndexBuffer::IndexType::USHORT).build(engine)),
      material(BuildMaterial(engine, package)),
      entity(utils::EntityManager::get().create()) {
    values = material->createInstance();
    // At the far end of the depth, so that what is drawn before it hides it.
    static constexpr float corners[] = {-1, -1, 1, 1, 0, 0, 3, -1, 1, 1, 2, 0, -1, 3, 1, 1, 0, 2};
    // The corners (-1, -1), (3, -1) and (-1, 3) enclose the view's square from -1 to 1. Texture
    // coordinates run to 2, so the part in view gets 0 to 1.
    static constexpr uint16_t order[] = {0, 1, 2};
    // Filament reads the buffers later, which is why both arrays are static.
    vertices->setBufferAt(engine, 0, {corners, sizeof(corners)});
    indices->setBuffer(engine, {order, sizeof(order)});
    // No bounding box is given, so culling has to be off.
    RenderableManager::Builder(1)
        .geometry(0, RenderableManager::PrimitiveType::TRIANGLES, vertices, indices)
        .material(0, values)
        .culling(false)
        .castShadows(false)
        .receiveShadows(false)
        .priority(static_cast<uint8_t>(priority))
        .build(engine, entity);
    scene.addEntity(entity);
}

void FullScreen::Show(bool shown) {
    auto& renderables = engine.getRenderableManager();
    // Layer 0 is the one a view shows by default; a mask of 0 hides the triangle.
    renderables.setLayerMask(renderables.getInstance(entity), 0xff, shown ? 1 : 0);
}

FullScreen::~FullScreen() {
    // The renderable goes before the instance it uses, and the instance before its material.
    engine.destroy(entity);
    engine.destroy(values);
    engine.destroy(material);
    engine.destroy(vertices);
    engine.destroy(indices);
}

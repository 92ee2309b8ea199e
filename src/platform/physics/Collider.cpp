/*
 * Builds the Bullet shapes of colliders with the object's scale worked in, and reports colliders
 * to the `PhysicsWorld` as they are switched on and off. Sizes are made positive and kept above
 * zero, so mirrored or flattened objects still get a usable shape. A mesh becomes a hull when a
 * body moves it, and keeps its triangles otherwise.
 */
#include "platform/physics/Collider.h"

#include <BulletCollision/CollisionShapes/btShapeHull.h>

#include <algorithm>
#include <glm/common.hpp>

#include "platform/data/Registry.h"
#include "platform/drawing/ModelView.h"
#include "platform/log/Log.h"
#include "platform/physics/PhysicsWorld.h"

REGISTER(BoxCollider)
REGISTER(SphereCollider)
REGISTER(CapsuleCollider)
REGISTER(MeshCollider)  // spare

namespace {
constexpr float thinnest = 0.001f;
constexpr float skin = 0.01f;  // around models, which Bullet needs

/// Bullet's shape uses the triangles where they are.
struct Triangles {
    btTriangleMesh triangles;
};
// The order of the bases matters: the copied triangles must exist before Bullet's shape takes
// their address, and must outlive it.
struct TriangleShape : private Triangles, btBvhTriangleMeshShape {
    explicit TriangleShape(const btTriangleMesh& mesh)
        : Triangles{mesh}, btBvhTriangleMeshShape(&triangles, true) {}
};
}  // namespace

TriggerHandler::TriggerHandler() { PhysicsWorld::HandlerMade(); }
CollisionHandler::CollisionHandler() { PhysicsWorld::HandlerMade(); }

void Collider::OnEnabled() { PhysicsWorld::Add(*this); }
void Collider::OnDisabled() { PhysicsWorld::Remove(*this); }

// Walks up from the collider's own object; the nearest enabled body wins, and disabled ones are
// passed over.
Rigidbody* Collider::Body() const {
    for (const SceneObject* object = &Object(); object; object = object->Parent()) {
        auto* body = object->GetComponent<Rigidbody>();
        if (body && body->IsEnabled()) return body;
    }
    return nullptr;
}

std::unique_ptr<btCollisionShape> BoxCollider::MakeShape(glm::vec3 scale) const {
    return std::make_unique<btBoxShape>(ToBullet(glm::max(glm::abs(size * scale) / 2.0f, thinnest)));
}

std::unique_ptr<btCollisionShape> SphereCollider::MakeShape(glm::vec3 scale) const {
    scale = glm::abs(scale);
    // A sphere can't be stretched, so the largest axis counts: radius 0.5 at scale (1, 3, 2) gives
    // 1.5.
    return std::make_unique<btSphereShape>(
        std::max(radius * std::max({scale.x, scale.y, scale.z}), thinnest));
}

std::unique_ptr<btCollisionShape> CapsuleCollider::MakeShape(glm::vec3 scale) const {
    scale = glm::abs(scale);
    const float thick = std::max(radius * std::max(scale.x, scale.z), thinnest);
    // Bullet's height runs only between the centres of the round ends: height 2 and radius 0.5
    // give 1. A capsule shorter than it is thick becomes a sphere.
    return std::make_unique<btCapsuleShape>(thick, std::max(height * scale.y - 2 * thick, 0.0f));
}

std::unique_ptr<btCollisionShape> MeshCollider::MakeShape(glm::vec3 scale) const {
    const auto* view = GetComponent<ModelView>();
    const Mesh* mesh = model ? &model->GetMesh() : view ? view->GetMesh() : nullptr;
    if (!mesh || mesh->Indices().empty()) {
        Log::Error("{} has no model", Describe());
        return std::make_unique<btSphereShape>(thinnest);
    }
    const auto corner = [&](uint32_t index) { return ToBullet(mesh->Vertices()[index].position * scale); };
    if (Body()) {
        btConvexHullShape all;
        all.setMargin(0);
        for (const uint32_t index : mesh->Indices()) all.addPoint(corner(index), false);
        btShapeHull hull(&all);  // of at most 42 corners
        hull.buildHull(0);
        auto shape = std::make_unique<btConvexHullShape>(&hull.getVertexPointer()->x(), hull.numVertices());
        shape->setMargin(skin);
        return shape;
    }
    btTriangleMesh triangles;
    for (size_t i = 0; i + 2 < mesh->Indices().size(); i += 3)
        triangles.addTriangle(corner(mesh->Indices()[i]), corner(mesh->Indices()[i + 1]),
                              corner(mesh->Indices()[i + 2]));
    auto shape = std::make_unique<TriangleShape>(triangles);
    shape->setMargin(skin);
    return shape;
}

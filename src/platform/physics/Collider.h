#pragma once
#include <glm/vec3.hpp>
#include <memory>
#include <span>

#include "platform/drawing/ModelAsset.h"
#include "platform/objects/Component.h"

class btCollisionShape;
class Rigidbody;

/// A shape that others touch and that rays hit. What moves has a `Rigidbody`, on the same object or above it;
/// without one it stands still, and when it is moved all the same, it touches nothing on the way.
class Collider : public Component {
public:
    bool isTrigger = false;  ///< Lets everything through and only tells who is in it.
    glm::vec3 center{0};
    FIELDS(isTrigger, center)

    /// What moves it, or none.
    Rigidbody* Body() const;

protected:
    /// Around its own middle. Asked for at the first physics step, and when its scale has changed.
    virtual std::unique_ptr<btCollisionShape> MakeShape(glm::vec3 scale) const = 0;

private:
    friend class PhysicsWorld;
    void OnEnabled() override;
    void OnDisabled() override;
};

class BoxCollider : public Collider {
public:
    glm::vec3 size{1};
    FIELDS_AFTER(Collider, size)

private:
    std::unique_ptr<btCollisionShape> MakeShape(glm::vec3 scale) const override;
};

class SphereCollider : public Collider {
public:
    float radius = 0.5f;
    FIELDS_AFTER(Collider, radius)

private:
    std::unique_ptr<btCollisionShape> MakeShape(glm::vec3 scale) const override;
};

/// Stands upright.
class CapsuleCollider : public Collider {
public:
    float radius = 0.5f;
    float height = 2;  ///< From end to end.
    FIELDS_AFTER(Collider, radius, height)

private:
    std::unique_ptr<btCollisionShape> MakeShape(glm::vec3 scale) const override;
};

/// The model's own triangles, or with a `Rigidbody` the hull around them.
class MeshCollider : public Collider {
public:
    AssetRef<ModelAsset> model;  ///< What the object's `ModelView` shows when unset.
    FIELDS_AFTER(Collider, model)

private:
    std::unique_ptr<btCollisionShape> MakeShape(glm::vec3 scale) const override;
};

// A component that wants to hear of touches implements one or both of these. It is told when it is on the
// object of a collider or of its `Rigidbody`, after each physics step. At least one of the two that touch has
// a `Rigidbody`.

class TriggerHandler {
public:
    /// One of the two is a trigger. Each enter is followed by one exit, also when the other is switched off
    /// (its object is inactive by then); only what is destroyed goes without a word.
    virtual void OnTriggerEnter(Collider& /*other*/) {}
    virtual void OnTriggerStay(Collider& /*other*/) {}  ///< In each later step.
    virtual void OnTriggerExit(Collider& /*other*/) {}

protected:
    TriggerHandler();
    ~TriggerHandler() = default;
};

class CollisionHandler {
public:
    /// Two solid ones begin to touch, at these places in the world.
    virtual void OnCollision(Collider& other, std::span<const glm::vec3> points) = 0;

protected:
    CollisionHandler();
    ~CollisionHandler() = default;
};

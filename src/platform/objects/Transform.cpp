/*
 * Works out where an object is in the world from its local values and those of its parents.
 * Setters of world values turn them into local ones against the parent, and the local setters end
 * in Change. That marks the cached matrices of the object and of those below it as old, and
 * WorldMatrix rebuilds one when it is asked for.
 */
#include "platform/objects/Transform.h"

#include <glm/gtc/matrix_transform.hpp>

#include "platform/objects/SceneObject.h"

const Transform* Transform::Parent() const { return object.Parent() ? &object.Parent()->transform : nullptr; }

void Transform::Change() {
    version++;
    // A child's matrix is rebuilt only together with its parent's, so below an old one there is no
    // fresh one.
    if (worldIsOld) return;  // then the children's are old too
    worldIsOld = true;
    for (SceneObject* child : object.Children()) child->transform.Change();
}

void Transform::SetLocalPosition(glm::vec3 position) {
    localPosition = position;
    Change();
}
void Transform::SetLocalRotation(glm::quat rotation) {
    localRotation = rotation;
    Change();
}
void Transform::SetLocalScale(glm::vec3 scale) {
    localScale = scale;
    Change();
}

glm::quat Transform::Rotation() const {
    const Transform* parent = Parent();
    return parent ? parent->Rotation() * localRotation : localRotation;
}

glm::vec3 Transform::Scale() const {
    const Transform* parent = Parent();
    return parent ? parent->Scale() * localScale : localScale;
}

void Transform::SetPosition(glm::vec3 position) {
    const Transform* parent = Parent();
    SetLocalPosition(parent ? parent->ToLocal(position) : position);
}

void Transform::JumpTo(glm::vec3 position) {
    SetPosition(position);
    NoteJump();
}

void Transform::NoteJump() {
    jumps++;
    for (SceneObject* child : object.Children()) child->transform.NoteJump();
}

void Transform::SetRotation(glm::quat rotation) {
    const Transform* parent = Parent();
    // Solves parent * local = wanted for the local rotation.
    SetLocalRotation(parent ? glm::inverse(parent->Rotation()) * rotation : rotation);
}

void Transform::SetScale(glm::vec3 scale) {
    if (const Transform* parent = Parent()) {
        const glm::vec3 above = parent->Scale();
        // Under a parent scaled (2, 0, 1), a wanted (3, 3, 3) becomes (1.5, 3, 3): an axis scaled
        // to zero is not divided.
        for (int axis = 0; axis < 3; axis++) scale[axis] /= above[axis] == 0 ? 1 : above[axis];
    }
    SetLocalScale(scale);
}

void Transform::LookAt(glm::vec3 point, glm::vec3 up) {
    const glm::vec3 way = point - Position();
    // A point within a millionth of a metre gives no direction to normalize, so the rotation
    // stays.
    if (glm::dot(way, way) < 1e-12f) return;
    const glm::vec3 forward = glm::normalize(way);
    // With `up` along the view there is no sideways axis to build from, so Z stands in, as when
    // looking straight up.
    if (glm::length(glm::cross(up, forward)) < 1e-5f) up = {0, 0, 1};
    SetRotation(glm::quatLookAtLH(forward, up));
}

const glm::mat4& Transform::WorldMatrix() const {
    if (worldIsOld) {
        world = glm::mat4_cast(localRotation);
        // Scaling the columns equals rotation * scale, so a point is scaled first, then turned,
        // then shifted, and last placed by the parent.
        for (int axis = 0; axis < 3; axis++) world[axis] *= localScale[axis];
        world[3] = glm::vec4(localPosition, 1);
        if (const Transform* parent = Parent()) world = parent->WorldMatrix() * world;
        worldIsOld = false;
    }
    return world;
}

glm::vec3 Transform::ToWorld(glm::vec3 localPoint) const { return WorldMatrix() * glm::vec4(localPoint, 1); }
glm::vec3 Transform::ToLocal(glm::vec3 worldPoint) const {
    // What is scaled to nothing, such as a panel that is about to pop up, has all its points in one.
    if (glm::determinant(WorldMatrix()) == 0) return {0, 0, 0};
    return glm::inverse(WorldMatrix()) * glm::vec4(worldPoint, 1);
}

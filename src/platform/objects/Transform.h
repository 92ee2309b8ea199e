#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>

class SceneObject;

/// Where a scene object stands: position, rotation and scale relative to its parent, and what follows from
/// them in the world. Y is up, +Z forward, +X right, lengths are metres.
class Transform {
public:
    glm::vec3 LocalPosition() const { return localPosition; }
    glm::quat LocalRotation() const { return localRotation; }
    glm::vec3 LocalScale() const { return localScale; }
    void SetLocalPosition(glm::vec3 position);
    void SetLocalRotation(glm::quat rotation);
    void SetLocalScale(glm::vec3 scale);
    void SetLocalScale(float scale) { SetLocalScale(glm::vec3(scale)); }

    glm::vec3 Position() const { return glm::vec3(WorldMatrix()[3]); }
    glm::quat Rotation() const;
    glm::vec3 Scale() const;
    void SetPosition(glm::vec3 position);
    void SetRotation(glm::quat rotation);
    void SetScale(glm::vec3 scale);
    /// Puts it elsewhere, without a way there: a body touches nothing in between, a sound keeps its pitch.
    void JumpTo(glm::vec3 position);
    /// The same for a place that was set otherwise, or is about to be in this frame.
    void NoteJump();

    glm::vec3 Forward() const { return Rotation() * glm::vec3(0, 0, 1); }
    glm::vec3 Right() const { return Rotation() * glm::vec3(1, 0, 0); }
    glm::vec3 Up() const { return Rotation() * glm::vec3(0, 1, 0); }
    /// Turns the forward axis toward a point, with `up` as far up as that allows.
    void LookAt(glm::vec3 point, glm::vec3 up = {0, 1, 0});

    const glm::mat4& WorldMatrix() const;
    glm::vec3 ToWorld(glm::vec3 localPoint) const;
    glm::vec3 ToLocal(glm::vec3 worldPoint) const;
    /// Is another whenever the place in the world may have changed since it was last asked for.
    uint32_t Version() const {
        if (worldIsOld) WorldMatrix();  // until then, further changes above are not told
        return version;
    }
    /// How often it, or what it stands on, has jumped.
    uint32_t Jumps() const { return jumps; }

private:
    friend class SceneObject;
    explicit Transform(SceneObject& object) : object(object) {}
    const Transform* Parent() const;
    void Change();

    SceneObject& object;
    glm::vec3 localPosition{0};
    glm::quat localRotation{1, 0, 0, 0};
    glm::vec3 localScale{1};
    uint32_t version = 0;
    uint32_t jumps = 0;
    mutable bool worldIsOld = true;
    mutable glm::mat4 world{1};
};

#pragma once
#include <vector>

#include "platform/drawing/Picture.h"
#include "platform/objects/Component.h"

/// Draws all models below its object as one while they stand still and keep their looks: a parked car is a
/// single draw call.
class ModelGroup : public Component {
public:
    /// A model of this picture.
    void Add(const Model& model) { models.push_back(model); }
    /// All that were added, and begins anew.
    void ShowIn(Picture& picture);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    bool IsSameAsBefore();
    void Join();

    struct Member {
        uint64_t mesh;
        glm::mat4 transform;
        std::vector<Material> materials;
    };
    std::vector<Model> models;
    std::vector<Member> members;  // as they were in the last picture
    bool isJoined = false;
    Mesh mesh;  // of all of them, if they can be one
    size_t largest = 0;
    std::vector<Material> materials;
};

#pragma once
#include "chests/CustomizationCardData.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

class Glow;
class ITierMappingProvider;
class Sparks;

namespace ChestSystem {

class Pace;

/// Lets a card lie face down until it is turned.
class TurningCard final : public Component {
public:
    Ref<SceneObject> back;
    Ref<Glow> glow;  // behind the card
    Ref<Sparks> sparks;
    FIELDS(back, glow, sparks)

    void Cover() const;
    /// What is rare keeps one waiting, and goes on to shine.
    Task<> Turn(CustomizationCardData card, Pace& pace, CancelToken token);

private:
    void OnCreated() override;
    void Pose(float width, float size, float degrees) const;

    Inject<ITierMappingProvider> tierMapping{this};
};

}  // namespace ChestSystem

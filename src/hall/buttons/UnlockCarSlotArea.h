#pragma once
#include <vector>

#include "platform/objects/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Label.h"

class ArcadeGarageCarPoint;

/// Belongs to the stand of the next car, and tells what is missing for it, or unlocks it.
class UnlockCarSlotArea : public Component {
public:
    Ref<Label> carNameText, wrenchProgressText;
    Ref<Button> unlockButton;
    std::vector<Ref<SceneObject>> lockedStateObjects, unlockedStateObjects;
    FIELDS(carNameText, wrenchProgressText, unlockButton, lockedStateObjects, unlockedStateObjects)

    void Initialize();

private:
    void OnEnabled() override;
    void Unlock();
    ArcadeGarageCarPoint& CarPoint() const;
};

#pragma once
#include "core/interfaces/ICarModificationProvider.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"

namespace Customization::Base {
class CustomizationItemBase;
}

/// Lets the body of a car give way for a moment when the player puts a heavy part onto it.
class GarageSuspensionEffect : public Component {
public:
    const LevelData* LevelData = nullptr;  // whose car it is

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void ApplySuspension(Customization::Base::CustomizationItemBase* item);
    void SetSuspensionEffect(bool isFront);

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Tween _bounce;
    float defY = 0;
};

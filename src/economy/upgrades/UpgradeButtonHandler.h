/*
 * Declares the press handler of an upgrade button: clicks and a timed hold loop pass their
 * purchases to upgradeManager, and the game settings decide which of them count and whether an ad
 * may pay.
 */
#pragma once
#include <string>

#include "core/interfaces/UpgradeButtonBase.h"
#include "core/parameters/GenericParameter.h"
#include "platform/tasks/Task.h"
#include "platform/ui/Button.h"

namespace Managers {
class IAdManager;
}
namespace Interfaces {
class IGameSettingsProvider;
}

/// Buys one level at a tap, and faster and faster as long as the button is held.
class UpgradeButtonHandler final : public Component, public PressHandler {
public:
    Ref<Button> button;
    Ref<Interfaces::UpgradeButtonBase> upgradeManager;
    // Seconds.
    float initialDelay = 0.5f;
    // The pause between two purchases at the start of a hold, so the larger number is the slower
    // one.
    float maxRepeatRate = 0.5f;
    float minRepeatRate = 0.05f;
    // How long the pauses take to shrink, not counting initialDelay. Zero or less gives the
    // shortest pause at once.
    float speedIncreaseTime = 2;
    FIELDS(button, upgradeManager, initialDelay, maxRepeatRate, minRepeatRate, speedIncreaseTime)

private:
    void OnEnabled() override;
    void OnDisabled() override { hold.Cancel(); }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

    bool IsTapVariant() const;
    void UpgradeAction();
    Task<> Hold(CancelToken token);

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    CancelSource hold;
    bool _firstTap = true;
};

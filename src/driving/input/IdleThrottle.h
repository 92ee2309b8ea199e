#pragma once
#include <optional>

#include "core/vocabulary/Upgrades.h"
#include "driving/Forward.h"
#include "driving/input/AutopilotBehaviorData.h"
#include "platform/objects/Component.h"

class Random;
enum class PanelType;
inline namespace Enums {
enum class ScreenType;
}
namespace Autopilot {
class AutopilotTierConfig;
class AutopilotUpgradeData;
}  // namespace Autopilot

namespace Mechanic::Input {

/// The autopilot: it holds the throttle while the stamina gauge fills and lets go before it is full, like a
/// driver with reactions and moods of his own. It drives on the idle screen only, and lets go whenever it may
/// not.
class IdleThrottle : public Component {
public:
    void SetAutopilotTier(AutopilotTierType tier, int subTier);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

    void OnScreen(ScreenType screen);
    void OnScreenClosed();
    void OnPanel(PanelType panel);
    void OnStart();
    void OnPause();
    void OnResume();
    void OnAutopilot(bool on);
    void UpdateAvailability();

    void WaitToPress();
    void HoldOn();
    void Press();
    void Release();

    Inject<GenericParameter<bool>> autoBot{this, "AutoBot"};
    Inject<GenericParameter<bool>> releaseInputRequest{this, "ReleaseInputRequest"};
    Inject<GenericParameter<bool>> inputBlock{this, "InputBlock"};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    Inject<GenericParameter<float>> staminaValue{this, "StaminaValue"};
    InjectOptional<Autopilot::AutopilotTierConfig> tierConfig{this};
    InjectOptional<Autopilot::AutopilotUpgradeData> upgradeData{this};
    Inject<Random> random{this};

    std::optional<Autopilot::AutopilotBehaviorData> _currentBehavior;  // none before it has a tier
    ScreenType _currentScreen{};
    PanelType _currentPanel{};
    bool _gameStarted = false;
    bool _gamePaused = false;
    bool _inputAvailable = false;
    // In game time.
    std::optional<double> _reactionDelayEndTime;  // then it presses
    std::optional<double> _earlyReleaseNextCheckTime;
};

}  // namespace Mechanic::Input

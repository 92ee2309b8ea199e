#pragma once
#include <vector>

#include "core/interfaces/UpgradeButtonBase.h"
#include "core/screens/IInitializable.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

inline namespace Enums {
enum class ScreenType;
}
namespace Interfaces {
class ICarModificationProvider;
class ICarUpgradeQuestHolderProvider;
class IGameSettingsProvider;
}  // namespace Interfaces
namespace Race::RivalFunnel::Interface {
class IRivalFunnelDataProvider;
}

namespace UI::Screens::IdleScreen {

/// What shows while the car drives: keeps the upgrades of the car current, and the dots that call to the
/// garage.
class IdleScreenController : public Component, public Interfaces::IInitializable {
public:
    Ref<SceneObject> tuningButtonNotification, upgradeButtonNotification, deliveryButtonNotification;
    std::vector<Ref<Interfaces::UpgradeButtonBase>> upgradeButtons;
    Ref<Interfaces::IInitializable> incomeBoostButton;
    FIELDS(tuningButtonNotification, upgradeButtonNotification, deliveryButtonNotification, upgradeButtons,
           incomeBoostButton)

    void Initialize() override;

protected:
    void OnEnabled() override;
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};

private:
    void ShowTuning();
    void ShowUpgrade();
    void ShowDelivery();

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ICarUpgradeQuestHolderProvider> carUpgradeQuestHolder{this};
};

/// The layout with races. It also shows the rewards of rival races that still wait.
class IdleScreenController_B final : public IdleScreenController {
public:
    Ref<SceneObject> timeAgainstButton, rivalRaceButton, customizationChestOpenButton;
    bool customerGarageIdleScreen = false;
    FIELDS_AFTER(IdleScreenController, timeAgainstButton, rivalRaceButton, customizationChestOpenButton,
                 customerGarageIdleScreen)

    void Initialize() override;

private:
    void OnEnabled() override;
    void OnScreenChange(ScreenType screen);
    Task<> ShowPendingRewards();

    InjectOptional<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnelDataProvider{this};
    bool _isShowingRewards = false;
};

}  // namespace UI::Screens::IdleScreen

/*
 * Plays the flight of upgrades won from a chest to their button. The parameter
 * CarUpgradeRewardsActive says that a flight is due, and Hub::UpgradeType and Hub::UpgradeAmount
 * say of what. The flight starts on the Idle screen, waits until the road is free and ends with
 * the label fading out.
 */
#include "core/hub/FreeMoment.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Rewards.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Upgrades.h"
#include "platform/data/Registry.h"
#include "platform/injection/Inject.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace UI::Rewards {

/// Lets upgrades that came with a chest fly to their button once the road is back. The car has them already.
class CarUpgradeButtonsRewardDisplay final : public Component {
public:
    Ref<ICurrencyFlyActionHandler> currencyFlyActionHandler;
    Ref<Label> landedText;  // how many have landed
    FIELDS(currencyFlyActionHandler, landedText)

private:
    void OnEnabled() override {
        landedText->SetAlpha(0);
        Listen(Hub::OnScreenChanged, &CarUpgradeButtonsRewardDisplay::OnScreenChanged);
        // The screen may be Idle already, and then no change would be heard. A reward that is due
        // is picked up here.
        OnScreenChanged(ScreenType::Idle);
    }
    void OnScreenChanged(ScreenType screen) {
        if (screen == ScreenType::Idle && carUpgradeRewardsActive->Value()) FlyUpgrades().Forget();
    }
    static RewardType GetRewardType(CarUpgradeCondition_A upgrade) {
        switch (upgrade) {
            case CarUpgradeCondition_A::ACCELERATION:
                return RewardType::AccelerationUpgrade;
            case CarUpgradeCondition_A::TOPSPEED:
                return RewardType::TopSpeedUpgrade;
            default:
                // Whatever is neither acceleration nor top speed counts as stamina.
                return RewardType::StaminaUpgrade;
        }
    }
    Task<> FlyUpgrades() {
        // Cleared before the first wait. Otherwise a second change to Idle during the waits would
        // start another flight for the same reward.
        carUpgradeRewardsActive->SetValue(false);
        co_await Frames(3);
        co_await Until(IsOnRoad);  // the chest opens first, and covers it
        co_await Seconds(1);
        // Type and amount are read after the waits, so they are those that the hub holds when the
        // flight begins.
        currencyFlyActionHandler->SetCurrencyType(GetRewardType(Hub::UpgradeType));
        currencyFlyActionHandler->ChangeCurrencyAmount(Hub::UpgradeAmount);
        landedText->SetText("");
        landedText->SetAlpha(1);
        // Takes the label and not this component, since the flight may end after the component is
        // gone. The label is tested for the same reason. It stays for one second and then fades
        // within half a second.
        const auto fade = [text = landedText] {
            if (text) Tween::Value(text, &Label::SetAlpha, 1, 0, 0.5f).Delay(1);
        };
        currencyFlyActionHandler->HandleCurrencyFly(Hub::UpgradeAmount, false, {.onComplete = fade});
    }

    Inject<GenericParameter<bool>> carUpgradeRewardsActive{this, "CarUpgradeRewardsActive"};
};
REGISTER(CarUpgradeButtonsRewardDisplay)

}  // namespace UI::Rewards

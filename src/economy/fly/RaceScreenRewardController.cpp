/*
 * Answers each ShowReward event by showing that reward. A car chest leads to the chest screen;
 * another reward flies through the handler set to its type. The completion event goes out once the
 * icons have landed, or at once if none fly.
 */
#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/events/Purchases.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace Hub = Managers::EventManager;

/// Shows what a won race has given, one reward after another, when the win screen closes.
class RaceScreenRewardController final : public Component {
public:
    Ref<ICurrencyFlyActionHandler> softCurrencyFlyActionHandler, hardCurrencyFlyActionHandler,
        upgradeCurrencyFlyActionHandler, driverTokenFlyActionHandler;
    FIELDS(softCurrencyFlyActionHandler, hardCurrencyFlyActionHandler, upgradeCurrencyFlyActionHandler,
           driverTokenFlyActionHandler)

private:
    void OnEnabled() override { Listen(Hub::ShowReward, &RaceScreenRewardController::ShowReward); }

    ICurrencyFlyActionHandler* FlyOf(RewardType type) const {
        // Handlers are told apart by the type set on them, not by the names of the fields.
        // Unassigned ones are skipped, and of two with the same type the first is used.
        for (const auto& fly : {softCurrencyFlyActionHandler, hardCurrencyFlyActionHandler,
                                upgradeCurrencyFlyActionHandler, driverTokenFlyActionHandler})
            if (fly && fly->IsEqual(type)) return fly;
        return nullptr;
    }

    void ShowReward(const IAP::IAPRewardMap* reward, bool /*isLastReward*/) {
        if (RewardKind::Of(reward->rewardType).carChest) {
            // Both parameters are set before the change of screen, so that they are in place when
            // the chest screen opens. This path sends no completion event from here.
            chestReturnScreen->SetValue(ScreenType::RaceWinScreen);
            customizationChestOpenType->SetValue(CustomizationChestOpenType::SingleRewarded);
            return Hub::ChangeScreen(ScreenType::Chest);
        }
        // The win screen waits for this, also where nothing can fly.
        ICurrencyFlyActionHandler* fly = FlyOf(reward->rewardType);
        // It captures nothing, so it can still be called if this component is gone when the flight
        // ends.
        const auto onComplete = [] { Hub::RewardProcessCompleted(); };
        // Passing false means that nothing is paid here. A false result means that no flight began
        // and the animator won't call onComplete, so the event isn't sent twice.
        if (!fly || !fly->HandleCurrencyFly(reward->quantity, false, {.onComplete = onComplete}))
            onComplete();
    }

    Inject<GenericParameter<ScreenType>> chestReturnScreen{this, "ChestReturnScreen"};
    Inject<GenericParameter<CustomizationChestOpenType>> customizationChestOpenType{
        this, "CustomizationChestOpenType"};
};

REGISTER(RaceScreenRewardController)

#include <algorithm>

#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Purchases.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace Hub = Managers::EventManager;

/// Pays what a race gives when it is won, and shows it, one reward after another, when the win screen closes.
class RaceScreenRewardController final : public Component {
public:
    Ref<ICurrencyFlyActionHandler> softCurrencyFlyActionHandler, hardCurrencyFlyActionHandler,
        upgradeCurrencyFlyActionHandler, driverTokenFlyActionHandler;
    FIELDS(softCurrencyFlyActionHandler, hardCurrencyFlyActionHandler, upgradeCurrencyFlyActionHandler,
           driverTokenFlyActionHandler)

private:
    void OnEnabled() override {
        Listen(Hub::GiveReward, &RaceScreenRewardController::GiveReward);
        Listen(Hub::ShowReward, &RaceScreenRewardController::ShowReward);
    }

    /// How the race pays a currency, and what shows it.
    struct Currency {
        RewardType type;
        const Event<double>* add;
        Ref<ICurrencyFlyActionHandler> RaceScreenRewardController::*fly;
    };
    static const Currency* CurrencyOf(RewardType type) {
        using Me = RaceScreenRewardController;
        static const Currency currencies[] = {
            {RewardType::Gold, &Hub::AddHardCurrency, &Me::hardCurrencyFlyActionHandler},
            {RewardType::Money, &Hub::AddSoftCurrency, &Me::softCurrencyFlyActionHandler},
            {RewardType::UpgradeCurrency, &Hub::AddUpgradeCurrency, &Me::upgradeCurrencyFlyActionHandler},
            {RewardType::DriverToken, &Hub::AddDriverToken, &Me::driverTokenFlyActionHandler}};
        const auto* currency = std::ranges::find(currencies, type, &Currency::type);
        return currency == std::end(currencies) ? nullptr : currency;
    }
    void GiveReward(const IAP::IAPRewardMap* reward) {
        if (const Currency* currency = CurrencyOf(reward->rewardType)) (*currency->add)(reward->quantity);
        const RewardKind& kind = RewardKind::Of(reward->rewardType);
        if (kind.carChest) AddChests(*kind.carChest, *reward);
        if (kind.driverChest)
            kind.GivePrize(reward->quantity, reward->chestDropType);  // it shows on the road
    }

    void AddChests(ChestType chest, const IAP::IAPRewardMap& reward) {
        constexpr int most = 1000;
        std::vector<ChestType> types;
        std::vector<bool> manipulated;
        for (int i = 0; i < most && static_cast<float>(i) < reward.quantity; i++) {
            types.push_back(chest);
            manipulated.push_back(Hub::GetCustomizationChestManipulationStatus(chest));
        }
        chestManager->AddChests(types, reward.chestDropType, manipulated);
    }

    void ShowReward(const IAP::IAPRewardMap* reward, bool /*isLastReward*/) {
        if (RewardKind::Of(reward->rewardType).carChest) {
            chestReturnScreen->SetValue(ScreenType::RaceWinScreen);
            customizationChestOpenType->SetValue(CustomizationChestOpenType::SingleRewarded);
            return Hub::ChangeScreen(ScreenType::Chest);
        }
        // The win screen waits for this, also where nothing can fly.
        const Currency* currency = CurrencyOf(reward->rewardType);
        if (!currency) return Hub::RewardProcessCompleted();
        const auto& fly = this->*currency->fly;
        if (!fly || !fly->HandleCurrencyFly(0, false, {.onComplete = [] { Hub::RewardProcessCompleted(); }}))
            Hub::RewardProcessCompleted();
    }

    Inject<ChestSystem::IChestManager> chestManager{this};
    Inject<GenericParameter<ScreenType>> chestReturnScreen{this, "ChestReturnScreen"};
    Inject<GenericParameter<CustomizationChestOpenType>> customizationChestOpenType{
        this, "CustomizationChestOpenType"};
};

REGISTER(RaceScreenRewardController)

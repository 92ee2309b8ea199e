/*
 * Tells the reward system how each currency is paid out, read and kept from updating its display.
 * Most kinds come straight from `RewardKind::Currency`, fed with the hub's events. Money and
 * arcade wrenches are built first and then adjusted, money also in the way it is given.
 */
#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/events/Currencies.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "platform/injection/Container.h"

namespace Hub = Managers::EventManager;

// The reward's own quantity counts only with `overrideAmount`; otherwise the level's shop amount
// is paid. The provider is looked up at each call, as a free function has no injected members.
static void AddMoney(const IAP::IAPRewardMap& reward) {
    const auto& shop = *Container::Root().Find<Interfaces::ILevelMoneySettingsProvider>();
    Hub::AddSoftCurrency(reward.overrideAmount ? reward.quantity : shop.GetShopLevelMoney());
}

REWARD_KINDS(CurrencyRewards) {
    using enum RewardType;
    const auto currency = &RewardKind::Currency;
    RewardKind money =
        currency(Money, Hub::AddSoftCurrency, Hub::GetSoftCurrency, &Hub::BlockSoftCurrencyDisplay);
    money.name = "Cash";
    money.shopQuantity = "{1}";
    // Replaces the way of giving that `Currency` set up, so this has to come after that call.
    money.give = &AddMoney;
    RewardKind arcadeWrench = currency(ArcadeWrench, Hub::AddArcadeWrench, Hub::GetArcadeWrenchCount,
                                       &Hub::BlockArcadeWrenchDisplay);
    arcadeWrench.name = "Wrench";
    // Race event currency passes null because it has no display event to block here.
    return {money,
            currency(Gold, Hub::AddHardCurrency, Hub::GetHardCurrency, &Hub::BlockHardCurrencyDisplay),
            currency(Wrench, Hub::AddWrench, Hub::GetWrenchCount, &Hub::BlockWrenchCurrencyDisplay),
            arcadeWrench,
            currency(UpgradeCurrency, Hub::AddUpgradeCurrency, Hub::GetUpgradeCurrency,
                     &Hub::BlockUpgradeCurrencyDisplay),
            currency(PitStopCurrency, Hub::AddPitStopCurrency, Hub::GetPitStopCurrency,
                     &Hub::BlockBlackMarketCurrencyDisplay),
            currency(RaceEventCurrency, Hub::AddRaceEventCurrency, Hub::GetRaceEventCurrency, nullptr),
            currency(DriverToken, Hub::AddDriverToken, Hub::GetDriverToken, &Hub::BlockDriverTokenDisplay)};
}

/*
 * Checks what the player really receives for a purchase. Most tests hand a single reward to the
 * reward provider and then read the balance, the chest count, a countdown or the saved record.
 * Chests of the driver are announced through events, so the handlers here write them into one
 * shared string that the tests compare. The last two go through whole products, the final one
 * through all that the shop and the content offer.
 */
#include "GameTest.h"
#include "LiveEvent.h"
#include "core/data/ActiveEventInstance.h"
#include "core/data/events/WeekendEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/data/rewards/IAPReward.h"
#include "core/data/rewards/PremiumSerializedData.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/OpenScreens.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/interfaces/IPurchasableProvider.h"
#include "core/interfaces/IRewardProvider.h"
#include "core/save/SaveSystem.h"
#include "core/time/Stopwatch.h"
#include "core/vocabulary/Screens.h"

namespace Hub = Managers::EventManager;
using IAP::IAPRewardMap;
using InventorySystem::InventoryEventManager;
using Managers::SaveSystem;
using StopwatchLib::Stopwatch;

namespace {

struct CatalogueTest : GameTest {
    // Boosts are countdowns, so the tests start when the stopwatch is ready and not just when the
    // road is there.
    CatalogueTest() {
        PlayToTheRoad();
        while (!Stopwatch::IsInitialized()) Play(0.1);
    }
    // Goes past the shop and the product, straight to the code that pays out.
    static void Give(const IAPRewardMap& reward) { Get<IAP::IRewardProvider>().PurchaseComplete(reward); }
};

// The handlers are free functions, so what they hear is kept here. It is empty at the start of a
// test because each test has its own process; a test that gives several times must clear it in
// between.
std::string driverChests;
void Queue(InventorySystem::ChestType type, InventorySystem::ChestDropType from, bool) {
    driverChests += fmt::format("{} {}, ", NameOf(type), NameOf(from));
}
// Its own word, so that a chest opened at once can be told from one that was queued.
void Open(InventorySystem::ChestType type, InventorySystem::ChestDropType, bool) {
    driverChests += fmt::format("opened {}, ", NameOf(type));
}
// It takes no arguments, so it also serves as a plain sign that some action was called.
void OpenAll() { driverChests += "opened all"; }

}  // namespace

TEST_F(CatalogueTest, MoneyIsWhatTheShopGivesUnlessTheAmountCounts) {
    const double shopMoney = Get<Interfaces::ILevelMoneySettingsProvider>().GetShopLevelMoney();
    const double money = Hub::GetSoftCurrency();
    // With `overrideAmount` the quantity is the sum itself: exactly 500 more.
    Give({.rewardType = RewardType::Money, .quantity = 500, .overrideAmount = true});
    EXPECT_EQ(Hub::GetSoftCurrency(), money + 500);
    // Without it the 500 means nothing, and the shop's sum for the current level is paid.
    Give({.rewardType = RewardType::Money, .quantity = 500});
    EXPECT_EQ(Hub::GetSoftCurrency(), money + 500 + shopMoney);
}

TEST_F(CatalogueTest, ChestsOfTheCarRoundDownThoseOfTheDriverUp) {
    const int before = Get<ChestSystem::IChestManager>().GetChestCount();
    // 2.9 gives two chests and 0 gives none, so the count rises by 2.
    Give({.rewardType = RewardType::ChestRare, .quantity = 2.9f});
    Give({.rewardType = RewardType::ChestRare, .quantity = 0});
    EXPECT_EQ(Get<ChestSystem::IChestManager>().GetChestCount(), before + 2);

    InventoryEventManager::AddChestToQueue.Add(&Queue);
    InventoryEventManager::OpenChest.Add(&Open);
    InventoryEventManager::ActivateChestQueue.Add(&OpenAll);
    const auto give = [](float quantity) {
        driverChests.clear();
        // The type of the chest comes from the reward and its origin from `chestDropType`. They
        // differ here on purpose, so that a mix-up would show in the text.
        Give({.rewardType = RewardType::DriverMythicDubai,
              .chestDropType = ChestDropType::tokyoEvent,
              .quantity = quantity});
        return driverChests;
    };
    // 2.1 is rounded up to three chests.
    EXPECT_EQ(give(2.1f), "DUBAI JapanEvent, DUBAI JapanEvent, DUBAI JapanEvent, ");
    // Even a quantity of 0 gives one chest, unlike those of the car above.
    EXPECT_EQ(give(0), "DUBAI JapanEvent, ");
    // In the shop a single chest opens at once and skips the queue. Several are queued first, and
    // then the whole queue is opened.
    Hub::RecentMainScreen = ScreenType::Shop;
    EXPECT_EQ(give(1), "opened DUBAI, ");
    EXPECT_EQ(give(2), "DUBAI JapanEvent, DUBAI JapanEvent, opened all");
}

TEST_F(CatalogueTest, ABoostBoughtAgainStartsAgain) {
    for (int times = 0; times < 2; times++)
        Give({.rewardType = RewardType::X5Timer, .boostType = BoostType::ProfitX5, .quantity = 30});
    // Two purchases of 30 minutes leave 30, not 60. The tolerance of 0.1 minutes covers six
    // seconds of play.
    EXPECT_NEAR(Stopwatch::Get("ProfitX5")->RemainingTime().TotalMinutes(), 30, 0.1);
}

TEST_F(CatalogueTest, AnEventPassTouchesNoRecordButThatOfItsWeekend) {
    const IAPRewardMap pass{.rewardType = RewardType::EventPassJapan, .quantity = 1};
    // An event within the week, which is no country at all. The one after it is a weekend, but in
    // another country than the pass is for.
    const ActiveEventInstance race{.EventType = EventTypes::Milestone,
                                   .Category = EventCategory::InWeek,
                                   .UniqueKey = "Milestone_2026-01-07"};
    const ActiveEventInstance dubai{.EventType = EventTypes::DubaiDeserts,
                                    .Category = EventCategory::Weekend,
                                    .UniqueKey = "DubaiDeserts_2026-01-09",
                                    .EndDateUtc = DateTime(2100, 1, 1)};
    for (const ActiveEventInstance* event : {&race, &dubai}) {
        RunEvent(event);
        Give(pass);
        // Neither may even get an empty record: a pass for Japan has no business there.
        EXPECT_FALSE(SaveSystem::Has(event->UniqueKey));
    }
    // Dubai is still the running event, as the loop ended with it. Now the pass fits, and the
    // record is made for it.
    Give({.rewardType = RewardType::EventPassDubai, .quantity = 1});  // though it has no record as yet
    EXPECT_TRUE(SaveSystem::Load<WeekendEventSerializedData>(dubai.UniqueKey).IsPassActive);
}

TEST_F(CatalogueTest, AProductGivesItsRewardsInOrderUpToOneThatCannotBeGiven) {
    IAP::IAPReward product;
    // ChallengeXp cannot be given this way and throws. It stands in the middle to show what
    // happens before and after it.
    product.rewards = {{.rewardType = RewardType::Gold, .quantity = 7},
                       {.rewardType = RewardType::ChallengeXp, .quantity = 1},
                       {.rewardType = RewardType::Gold, .quantity = 70}};
    product.PurchaseCompleteAction.Add(&OpenAll);
    const double gold = Hub::GetHardCurrency();
    EXPECT_THROW(product.OnPurchaseComplete(), std::out_of_range);
    // The 7 stay with the player although the purchase failed; the 70 behind the failure never
    // arrive.
    EXPECT_EQ(Hub::GetHardCurrency(), gold + 7);
    // The product's own action comes after the rewards, so it was not called either.
    EXPECT_EQ(driverChests, "");
}

TEST_F(CatalogueTest, EverythingThatTheGameSellsIsOnOfferAndCanBeGiven) {
    // The test keeps the event alive to its end, since RunEvent gets just its address.
    const ActiveEventInstance event{.Category = EventCategory::Weekend, .UniqueKey = "Weekend"};
    RunEvent(&event);
    for (Purchasable* product : Get<Interfaces::IPurchasableProvider>().GetPurchasables()) {
        EXPECT_TRUE(product->OfferFetchedSuccessfully()) << product->PurchaseServiceID;
        EXPECT_NO_THROW(product->Reward->OnPurchaseComplete()) << product->PurchaseServiceID;
    }
    // Something among the products must have left the premium record.
    EXPECT_TRUE(SaveSystem::Has("premium"));
    std::vector<AssetRef<IAP::IAPReward>> rewards;
    // The manager lies in the same folder but is no reward, so it must not be loaded as one.
    for (const std::string& key : Assets::List("IAP"))
        if (key != "IAP/IAPManager") rewards.emplace_back(Assets::Load<IAP::IAPReward>(key));
    // The chests of the weekends are reached through their weekend.
    for (const WeekendEvent* weekend : WeekendEvent::All())
        rewards.insert(rewards.end(), {weekend->shopChest, weekend->shopChestX10});
    for (const auto& reward : rewards) {
        EXPECT_NO_THROW(reward->OnPurchaseComplete()) << reward->Key();
        // Compares two truths, so it holds both ways: what costs gold has a price above 0, and
        // what does not has none.
        EXPECT_EQ(reward->priceType == PriceType::Gold, reward->GetPrice() > 0) << reward->Key();
        EXPECT_NE(reward->GetId(), "None") << reward->Key();
        EXPECT_FALSE(reward->GetItemSprite().IsEmpty()) << reward->Key();
    }
}

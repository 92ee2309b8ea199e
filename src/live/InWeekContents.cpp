/*
 * Fills the popup of a live event with its challenges, its long race or its merchant, and pays
 * what the player earns or buys there. The contents draw from a record loaded under
 * `Event().UniqueKey`, not from state they keep themselves. A claim or a purchase loads that
 * record again, checks it, marks and saves it, and only then gives the reward and draws anew. The
 * race goes another way: showing it moves the rivals on and saves them, and its footer later reads
 * the player's rank from that saved order. The footer pays before the hub is told that the event
 * is over.
 */
#include <algorithm>
#include <cmath>

#include "assets/PooledItems.h"
#include "core/data/items/BaseInventoryItem.h"
#include "core/data/looks/CountryFlagSO.h"
#include "core/data/looks/UISpriteMappingSO.h"
#include "core/data/rewards/RewardKind.h"
#include "core/data/tables/GameData.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Drivers.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Screens.h"
#include "economy/currency/CurrencyIndicators.h"
#include "inventory/items/ItemLooks.h"
#include "live/ChallengeEvent.h"
#include "live/EventPopup.h"
#include "live/EventRecords.h"
#include "live/Leaderboard.h"
#include "live/LeaderboardView.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/text/Format.h"
#include "quests/track/QuestItem.h"
#include "races/result/RaceRewardUIItem.h"

namespace Hub = Managers::EventManager;
using InventorySystem::BaseInventoryItem;
using InventorySystem::InventoryEventManager;
using Managers::SaveSystem;
using SevenDayChallenge::QuestItem;

namespace Events::UI {

namespace {
// Says where a claimed challenge's reward comes from. The two drop types belong to different
// enums, so each needs its own spelling.
constexpr SevenDayChallenge::RewardSource source{ScreenType::EventPopup, ChestDropType::challengeEvent,
                                                 InventorySystem::ChestDropType::ChallengeEvent};
// A challenge row has room for one reward, so packs after the first are left out. An empty list
// gives a default RewardConfig instead of reading a front that isn't there.
SevenDayChallenge::RewardConfig FirstOf(const std::vector<RaceRewardPack>& packs) {
    return packs.empty()
               ? SevenDayChallenge::RewardConfig()
               : SevenDayChallenge::RewardConfig{packs.front().RewardType, packs.front().RewardAmount};
}
}  // namespace

/// Challenges for a day, each with its reward.
class ChallengeContent final : public EventContent {
public:
    Ref<SceneObject> list;
    FIELDS(list)

private:
    void OnEnabled() override {
        // Progress can change while the list is open; the whole list is then drawn again.
        Listen(QuestSystem::QuestEventManager::EventProgressUpdated, &ChallengeContent::Show);
    }
    // Can be called at any time and as often as needed, because it rebuilds the rows from the
    // saved record.
    void Show() override {
        const auto pool = SaveSystem::Load<ChallengeEventPool>(Event().UniqueKey);
        // The old rows go back first. Without this each progress update would append the same
        // challenges once more.
        items.Release();
        for (size_t i = 0; i < pool.SelectedRecords.size(); i++) {
            const ChallengeEventRecord& record = pool.SelectedRecords[i];
            // A claimed challenge counts as reached whatever its progress says now, so its row
            // can't fall back to unfinished.
            const bool isReached = record.IsCompleted || record.IsReached();
            QuestItem& item = items.Add(*list);
            // Progress is held at the target once reached: with a count of 5 and a progress of 7
            // the row gets 5 of 5.
            item.Initialize({.progressType = record.ChallengeType,
                             .header = Text::Format(record.Description, record.ChallengeCount),
                             .target = static_cast<double>(record.ChallengeCount),
                             .progress = isReached ? record.ChallengeCount : record.Progress(),
                             .isReached = isReached,
                             .isClaimed = record.IsCompleted,
                             .xp = {},
                             .reward = FirstOf(tables->RewardOf(record.Difficulty))});
            item.icon->SetSprite(
                Scriptables::UISpriteMappingSO::Instance().GetChallengeIconSprite(record.ChallengeType));
            // A pooled row may still carry the listener of its last use. Left there, one click
            // would also claim for the older place.
            Unlisten(item.claimButton->onClick);
            // The place is captured by value and is an index into SelectedRecords, so the order of
            // the stored records has to stay the same between drawing and claiming.
            Listen(item.claimButton->onClick, [this, i, &item] { Claim(i, item); });
        }
    }

    /// Stored, then paid.
    void Claim(size_t place, const QuestItem& item) {
        // The event can run out while its popup is open. The player is then sent away and nothing
        // is marked or paid.
        if (!IsStillOn()) return Hub::ChangeScreen(ScreenType::Idle);
        // Loaded afresh, because the copy that Show drew from is gone and progress may have been
        // saved since.
        auto pool = SaveSystem::Load<ChallengeEventPool>(Event().UniqueKey);
        // The index comes from an earlier drawing; the record loaded now may be shorter.
        if (place >= pool.SelectedRecords.size()) return;
        ChallengeEventRecord& record = pool.SelectedRecords[place];
        // A second click on the same row ends here, as the first one has already stored
        // IsCompleted.
        if (record.IsCompleted || !record.IsReached()) return;
        record.IsCompleted = true;
        // Saved before the reward is given: if the game stops in between, the reward can't be
        // claimed a second time.
        SaveSystem::Save(Event().UniqueKey, pool);
        item.Give(source);
        // Here the parameter holds the place, counted from 0; the merchant puts the Id of a table
        // row into the same parameter.
        eventQuestId->SetValue(static_cast<int>(place));
        PipwhistleAPI::TrackEvent("eventQuestComp");
        // Has to come last, since it releases the rows and `item` is one of them.
        Show();
    }

    Inject<LiveEventTables> tables{this};
    Inject<GenericParameter<int>> eventQuestId{this, "eventQuestId"};
    PooledItems<QuestItem> items{"EventChallenge"};
};
REGISTER(ChallengeContent)

/// On the way to the event: a challenge is done, and its reward waits.
class ChallengeButtonNotifier final : public Component {
public:
    Ref<SceneObject> notifyObject;
    FIELDS(notifyObject)

private:
    void OnEnabled() override {
        // Claim raises none of these three signals itself, so after a claim the mark is right
        // again at the latest with the next screen change.
        Listen(QuestSystem::QuestEventManager::EventProgressUpdated, &ChallengeButtonNotifier::Show);
        Listen(Hub::EventInitialized, &ChallengeButtonNotifier::Show);
        Listen(Hub::OnScreenChanged, &ChallengeButtonNotifier::Show);
        // The signals tell only of changes; this call sets the mark for the state found on
        // enabling.
        Show();
    }
    void Show() {
        const bool isOn = current->GetCurrentEventType() == EventTypes::Challenge;
        // The type is tested first, so the event's key is read and its record loaded only while a
        // challenge event is on.
        notifyObject->SetActive(
            isOn && SaveSystem::Load<ChallengeEventPool>(current->event->UniqueKey).AnyCompletedChallenges());
    }
    Inject<CurrentEvent> current{this};
};
REGISTER(ChallengeButtonNotifier)

/// What a place in the long race gives.
struct MilestoneRewardUIItems {
    std::vector<Ref<RaceRewardUIItem>> raceRewardUIItems;
    FIELDS(raceRewardUIItems)
};

/// The long race: all that is driven in two days counts, against simulated rivals. Looking at it is taking
/// part.
class RaceContent final : public EventContent {
public:
    Ref<LeaderboardView> leaderboardView;
    std::vector<MilestoneRewardUIItems> milestoneRewardItems;  // spare; from the first place on
    // A rival with a powerFactor of 1 gets about this far over the whole event. With 180000 that
    // is 180 km, and a factor of 0.5 gives about 90 km.
    float mileStoneBaseScore = 180000;                         // metres of an average rival
    FIELDS(leaderboardView, milestoneRewardItems, mileStoneBaseScore)

private:
    // Not a mere drawing: it creates the rivals at the first look, moves them to the present at
    // each later one, and saves the result.
    void Show() override {
        // The first row gets the reward of rank 1, the second that of rank 2, so the order of the
        // rows decides what they show.
        for (int rank = 1; const MilestoneRewardUIItems& row : milestoneRewardItems)
            RaceRewardUIItem::Show(row.raceRewardUIItems, tables->RewardOfRank(rank++));
        auto data = SaveSystem::Load<Model::RaceEventSerializedData>(Event().UniqueKey);
        // Must stand before Update, which fills the entries. It sets Register at the first look
        // only; once RaceFooter has cleared it, a later look finds entries and leaves it cleared.
        data.Register |= data.LeaderboardData.entries.empty();
        const Leaderboard leaderboard(*random, *names, CountryFlagSO::Instance());
        leaderboard.Update(data.LeaderboardData, Event(), {.bots = 20}, raceEventDistanceTravelled->Value(),
                           mileStoneBaseScore);
        // The rivals are drawn at random, so without saving them the next look would bring others
        // with other scores.
        SaveSystem::Save(Event().UniqueKey, data);

        const float now = Event().GetRelativeEventProgress();
        // A copy, because the rivals left out below must stay in the saved board.
        std::vector<Model::LeaderboardEntry> entries = data.LeaderboardData.entries;
        // A rival who joins at 0.4 isn't listed while the event stands at 0.3. The player's row
        // always stays.
        std::erase_if(entries, [now](const auto& entry) { return entry.isBot && entry.joinProgress > now; });
        leaderboardView->Show(entries, [this](const Model::LeaderboardEntry& entry, int rank) {
            // Scores are metres. 180000 becomes "180.0km", or "111.8mi" when Mph is set.
            const double way = entry.score / 1000 * (mph->Value() ? 0.621371 : 1);
            return LeaderboardView::Texts{Text::FormatLocal("{0:F1}{1}", way, mph->Value() ? "mi" : "km"),
                                          tables->RewardOfRank(rank)};
        });
    }

    Inject<LiveEventTables> tables{this};
    Inject<BotNamesContainer> names{this};
    Inject<Random> random{this};
    Inject<GenericParameter<double>> raceEventDistanceTravelled{this, "RaceEventDistanceTravelled"};
    Inject<GenericParameter<bool>> mph{this, "Mph"};
};
REGISTER(RaceContent)

/// After an event that shows its end the player lets the next one come.
class EventFooter : public EventContent {
public:
    Ref<Button> finishButton;
    FIELDS(finishButton)

protected:
    void OnEnabled() override { Listen(finishButton->onClick, &EventFooter::Finish); }
    void Show() override {}
    // The one way out for both buttons of RaceFooter as well; what differs between the footers is
    // only TakeReward.
    void Finish() {
        // A click before the event is complete, or after it has gone, does nothing.
        if (!IsStillOn() || current->GetCurrentEventState() != EventStateType::Complete) return;
        // Comes before EventCompleted, while Event() still names the event whose record the reward
        // is read from.
        TakeReward();
        Hub::EventCompleted();
        Hub::ChangeScreen(ScreenType::Idle);
    }

private:
    // Empty here, so a plain footer just closes the event; RaceFooter pays in its override.
    virtual void TakeReward() {}
};
REGISTER(EventFooter)

/// After the long race he takes what his place gives, if it gives anything.
class RaceFooter final : public EventFooter {
public:
    Ref<Button> claimButton;  // in place of the other
    std::vector<Ref<RaceRewardUIItem>> finalRewards;
    Ref<ICurrencyFlyActionHandler> flyHandler;  // to the road: the popup closes with the claim
    FIELDS_AFTER(EventFooter, claimButton, finalRewards, flyHandler)

private:
    void OnEnabled() override {
        // The base listens to finishButton. Without this call a player whose place gives nothing
        // couldn't finish the event.
        EventFooter::OnEnabled();
        Listen(claimButton->onClick, &RaceFooter::Finish);
    }
    void Show() override {
        const std::vector<RaceRewardPack> reward = Reward();
        RaceRewardUIItem::Show(finalRewards, reward);
        // Just one of the two buttons shows: claim when the place gives something, finish when it
        // gives nothing. Both lead to Finish.
        claimButton->Object().SetActive(!reward.empty());
        finishButton->Object().SetActive(reward.empty());
    }
    // The rank comes from the saved order, sorted when RaceContent last showed the board; no rival
    // is moved here. Without a player's row the rank is 0, and the table is asked for that.
    std::vector<RaceRewardPack> Reward() const {
        const auto data = SaveSystem::Load<Model::RaceEventSerializedData>(Event().UniqueKey);
        return tables->RewardOfRank(Leaderboard::PlayerRank(data.LeaderboardData));
    }

    void TakeReward() override {
        for (const RaceRewardPack& pack : Reward())
            Give(*flyHandler, pack.RewardType, pack.RewardAmount, ChestDropType::milestoneEvent, 12);
        // Only Register is changed. The entries stay, and so RaceContent::Show doesn't register
        // the player again for this event.
        auto data = SaveSystem::Load<Model::RaceEventSerializedData>(Event().UniqueKey);
        data.Register = false;
        SaveSystem::Save(Event().UniqueKey, data);
    }

    Inject<LiveEventTables> tables{this};
};
REGISTER(RaceFooter)

/// One thing that the merchant sells.
class MerchantItem final : public Component {
public:
    Ref<Label> priceText, quantityText, _tierText, lockedText;
    Ref<Image> rewardIcon, _iconImage;        // the latter on the former, for things of the driver
    Ref<Button> buyButton, driverItemButton;  // to buy it, and to see what it is good for
    Ref<SceneObject> purchasedObject;
    Ref<ICurrencyFlyActionHandler> currencyFlyActionHandler;
    FIELDS(priceText, quantityText, _tierText, lockedText, rewardIcon, _iconImage, buyButton,
           driverItemButton, purchasedObject, currencyFlyActionHandler)

    void Initialize(const ShopEventItems& row, const InventorySystem::BaseInventoryItem* driverItem,
                    bool isBought, bool isAffordable) {
        priceText->SetText(Text::Format("{0:F0}", row.Price));
        // A thing for the driver shows its name; other goods show their amount, such as "x250".
        quantityText->SetText(driverItem ? driverItem->ItemName : Text::Format("x{0:F0}", row.RewardAmount));
        // For a driver's thing this is only the background of its tier, and its own picture goes
        // on top in _iconImage.
        rewardIcon->SetSprite(
            driverItem ? InventorySystem::ItemTierUtils::GetBGSprites(driverItem->Tier).DefaultBG
                       : Scriptables::UISpriteMappingSO::Instance().GetSpriteByRewardType(row.RewardType));
        // Set in both directions, because a pooled row may have shown another kind of goods
        // before.
        _iconImage->Object().SetActive(driverItem);
        driverItemButton->SetEnabled(driverItem);
        _tierText->Object().SetActive(driverItem);
        if (driverItem) {
            _iconImage->SetSprite(
                InventorySystem::ItemVisualHolder::GetSpriteDetails(driverItem->SpecificItemType));
            _tierText->SetText(std::string(NameOf(driverItem->Tier)));
            _tierText->SetColour(InventorySystem::ItemTierUtils::GetColorForTier(driverItem->Tier));
        }
        // Only a notice: the buy button doesn't depend on it, so a thing that can't be worn yet
        // can still be bought.
        const bool isLocked = driverItem && !InventoryEventManager::IsTabUnlocked(driverItem->TabType());
        lockedText->Object().SetActive(isLocked);  // he can't wear it yet
        if (isLocked)
            lockedText->SetText(InventoryEventManager::GetTabUnlockDescription(driverItem->TabType()));
        purchasedObject->SetActive(isBought);
        buyButton->Object().SetActive(!isBought);
        // The caller also passes false when the driver's thing is unknown, not only when coins are
        // short.
        buyButton->SetInteractable(isAffordable);
    }
};
REGISTER(MerchantItem)

/// How many coins of the merchant the player has.
class MerchantCurrencyIndicator final : public Indicators::ParameterIndicator {
public:
    // Bound to the same parameter that MerchantContent::Buy takes the price from.
    MerchantCurrencyIndicator()
        : ParameterIndicator("MerchantCurrency", Hub::BlockBlackMarketCurrencyDisplay) {}
};
REGISTER(MerchantCurrencyIndicator)

/// The merchant of the black market takes coins of his own, and has each thing once.
class MerchantContent final : public EventContent {
public:
    Ref<SceneObject> list;
    FIELDS(list)

private:
    void Show() override {
        const auto data = SaveSystem::Load<Model::BlackMarketSerializableData>(Event().UniqueKey);
        items.Release();
        for (const ShopEventItems& row : tables->Numbers().Rows(Tables::ShopEventItems)) {
            MerchantItem& item = items.Add(*list);
            // The table says what a row costs; which driver's thing it offers is in the event's
            // record, under the row's Id. Null when nothing is stored for the row.
            const Model::BlackMarketDriverItemData* stored = data.Find(row.Id);
            const BaseInventoryItem* driverItem = Known(stored);
            // The row promises a thing for the driver, but none can be found. It is still listed,
            // with a button that can't be pressed.
            const bool isMissing = RewardKind::Of(row.RewardType).isDriverItem && !driverItem;
            item.Initialize(row, driverItem, IsBought(data, row.Id),
                            merchantCurrency->Value() >= row.Price && !isMissing);
            // Done for rows without a driver's thing, too, since the pooled row may have had one
            // before.
            Unlisten(item.driverItemButton->onClick);
            // `driverItem` is set only if `stored` is, so it can be dereferenced. It is copied
            // into the listener because it points into `data`, which ends with Show; `row` is held
            // by reference and needs the table to outlive the listener.
            if (driverItem)
                Listen(item.driverItemButton->onClick, [stored = *stored, &row] {
                    Hub::ChangeScreen(ScreenType::DriverItemInfo);
                    Hub::ShowDriverItemInfo(&stored, &row);
                });
            Unlisten(item.buyButton->onClick);
            Listen(item.buyButton->onClick,
                   [this, &row, &item] { Buy(row, *item.currencyFlyActionHandler); });
        }
    }
    // Null goes in and comes out for rows with nothing stored, so callers test only the result.
    static const BaseInventoryItem* Known(const Model::BlackMarketDriverItemData* stored) {
        return stored ? InventoryEventManager::GetBaseItemFromEnum({stored->itemType, stored->item})
                      : nullptr;
    }
    // The presence of the Id decides; the flag stored beside it isn't read here.
    static bool IsBought(const Model::BlackMarketSerializableData& data, int id) {
        return std::ranges::find(data.eventData, id, &Model::SerializableEventData::itemId) !=
               data.eventData.end();
    }
    void Buy(const ShopEventItems& row, ICurrencyFlyActionHandler& fly) {
        if (!IsStillOn()) return Hub::ChangeScreen(ScreenType::Idle);
        auto data = SaveSystem::Load<Model::BlackMarketSerializableData>(Event().UniqueKey);
        const RewardKind& kind = RewardKind::Of(row.RewardType);
        const BaseInventoryItem* driverItem = Known(data.Find(row.Id));
        // Tested again on the fresh record, since the row may have been drawn before another
        // purchase took the coins. A kind without `give` can't be sold.
        if (IsBought(data, row.Id) || merchantCurrency->Value() < row.Price || !kind.give) return;
        if (kind.isDriverItem && !driverItem) return;
        // The mark is saved before coins and goods move, so a stop halfway can't hand out the same
        // thing twice.
        data.eventData.push_back({row.Id, true});
        SaveSystem::Save(Event().UniqueKey, data);
        // Whole coins are taken: a price of 12.5 needs 12.5 in hand and takes 12.
        merchantCurrency->Add(-std::floor(row.Price));
        SaveSystem::SaveCommonParameterAssets();
        if (driverItem)
            InventoryEventManager::AddItem(driverItem->TabType(), driverItem->SpecificItemType.value);
        else
            Give(fly, row.RewardType, row.RewardAmount, ChestDropType::blackMarketEvent, 10);
        eventQuestId->SetValue(row.Id);
        PipwhistleAPI::TrackEvent("eventQuestComp");
        // Drawn anew for the whole list, as fewer coins may put other rows out of reach.
        Show();
    }

    Inject<LiveEventTables> tables{this};
    Inject<GenericParameter<double>> merchantCurrency{this, "MerchantCurrency"};
    Inject<GenericParameter<int>> eventQuestId{this, "eventQuestId"};
    PooledItems<MerchantItem> items{"MerchantItem"};
};
REGISTER(MerchantContent)

}  // namespace Events::UI

/*
 * Gives away daily items, first for free and then for watched ads, and switches a marker by the
 * same saved counts. The counts live in the save, not in the items: readers go through
 * ShopDailySerializedData::Load, which drops those of other days, and Give loads, counts, saves
 * and then grants. Once enabled, both components wait for Orrick to be initialised, because its
 * time decides which day it is. An item then checks itself each second until it is disabled.
 */
#include <algorithm>
#include <optional>

#include "core/data/rewards/IAPReward.h"
#include "core/hub/events/Drivers.h"
#include "core/hub/events/LiveEvents.h"
#include "core/interfaces/IAdManager.h"
#include "core/save/SaveSystem.h"
#include "core/time/Orrick.h"
#include "core/util/FormatTime.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "shop/ShopItems.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;
using OrrickSDK::Orrick;

namespace Shop {

ENUM(ShopDailyItemType, None, Gold, CarChest, DriverChest)

/// How often a daily item was taken on a day.
struct ShopTypeDateMapper {
    ShopDailyItemType itemType{};
    // The start of the day that the counts belong to. It is set even when nothing has been taken
    // yet.
    std::optional<DateTime> PurchaseDate;
    int claimedFreeCount = 0, claimedRewardedCount = 0;
    FIELDS(itemType, PurchaseDate, claimedFreeCount, claimedRewardedCount)
    SAVED_AS("Shop::ShopTypeDateMapper")
};

struct ShopDailySerializedData {
    static constexpr const char* key = "ShopDailyItemKey";
    std::vector<ShopTypeDateMapper> dailyItems;
    FIELDS(dailyItems)
    SAVED_AS("Shop::ShopDailySerializedData")

    /// As it stands today: counts of other days are gone.
    static ShopDailySerializedData Load() {
        auto data = SaveSystem::Load<ShopDailySerializedData>(key);
        const DateTime today = Orrick::GetTime().StartOfDay();
        // An entry without a date differs from today as well and starts afresh. Only the loaded
        // copy is changed: three ads counted yesterday read as 0 today, but stay in the save until
        // Give writes.
        for (ShopTypeDateMapper& item : data.dailyItems)
            if (item.PurchaseDate != today) item = {.itemType = item.itemType, .PurchaseDate = today};
        return data;
    }
    // Adds an entry with zero counts for a type not seen before, so callers needn't check. The
    // reference points into dailyItems: it is good only while this object lives and until another
    // entry is added.
    ShopTypeDateMapper& Of(ShopDailyItemType type) {
        const auto item = std::ranges::find(dailyItems, type, &ShopTypeDateMapper::itemType);
        if (item != dailyItems.end()) return *item;
        return dailyItems.emplace_back(
            ShopTypeDateMapper{.itemType = type, .PurchaseDate = Orrick::GetTime().StartOfDay()});
    }
    bool IsAnyAvailableFreeItem() const {
        return std::ranges::none_of(dailyItems,
                                    [](const ShopTypeDateMapper& item) { return item.claimedFreeCount > 0; });
    }
};

/// Costs nothing: once a day for free, and some times more for an ad.
class ShopDailyItem final : public ShopItemBase {
public:
    ShopDailyItemType shopDailyItemType{};
    // Limits for one day. The ads come on top of the free ones, so these defaults make four in
    // all.
    int dailyFreeCount = 1, dailyRewardedCount = 3;
    AssetRef<IAP::IAPReward> iapReward;
    std::string adPlace;  // as analytics call the ad
    Ref<Label> availableRewardedText;
    FIELDS_AFTER(ShopItemBase, shopDailyItemType, dailyFreeCount, dailyRewardedCount, iapReward, adPlace,
                 availableRewardedText)

private:
    void OnEnabled() override {
        ShopItemBase::OnEnabled();
        // Each time it is enabled, Watch gets a token of its own. OnDisabled cancels it, and
        // nothing else ends that loop.
        _clock.Renew();
        ShowReward(*iapReward);
        Watch(_clock.Token()).Forget();
    }
    void OnDisabled() override { _clock.Cancel(); }

    Task<> Watch(CancelToken token) {
        if (!Orrick::IsInitialized()) {
            // Without the time it isn't known whether today's items are taken, so the button stays
            // locked until then.
            itemPurchaseButton->SetInteractable(false);
            co_await Until(&Orrick::IsInitialized, token);
        }
        // Checks at once and then after each second. This moves the countdown and also brings the
        // item back when a new day starts.
        for (;; co_await Seconds(1, token)) CheckItemState();
    }

    void CheckItemState() const {
        // A copy, not a reference: the loaded data is gone at the end of this statement.
        const ShopTypeDateMapper item = ShopDailySerializedData::Load().Of(shopDailyItemType);
        const int ads = dailyRewardedCount - item.claimedRewardedCount;
        const bool isFree = item.claimedFreeCount < dailyFreeCount;
        itemPurchaseButton->SetInteractable(isFree || ads > 0);
        // Ads have their turn only after the free ones. With 1 of 1 free and 1 of 3 ads taken, it
        // is for an ad, and 2 are available.
        const bool isForAd = !isFree && ads > 0;
        availableRewardedText->Object().SetActive(isForAd);
        availableRewardedText->SetText(Text::Format("Available: {0}", ads));
        // With nothing left, the label counts down to the next start of day: at 21:30 it tells two
        // and a half hours.
        if (isFree || isForAd)
            itemPriceLabel->SetText(isFree ? "FREE" : "<icon=fa-play> FREE");
        else
            itemPriceLabel->SetText(
                Utilities::FormatTime(Orrick::GetTime().StartOfDay().AddDays(1) - Orrick::GetTime()));
    }

    void PurchaseButtonClicked() override {
        // Decided by the save at the moment of the tap, not by what the label said up to a second
        // ago.
        if (ShopDailySerializedData::Load().Of(shopDailyItemType).claimedFreeCount < dailyFreeCount) {
            Give(shopDailyItemType, &ShopTypeDateMapper::claimedFreeCount, *iapReward);
            return ShowGiven();
        }
        adName->SetValue(adPlace);
        // A weekend event that ends meanwhile takes its shop along.
        adManager->ShowReward(
            [item = Ref(this), type = shopDailyItemType, reward = iapReward](bool isWatched) {
                // An ad that wasn't watched to its end neither counts nor gives. Type and reward
                // were captured by value, so the reward doesn't depend on the item still being
                // there.
                if (!isWatched) return;
                Give(type, &ShopTypeDateMapper::claimedRewardedCount, *reward);
                // Only the display needs the item, which may be destroyed or disabled by now.
                if (item && item->IsRunning()) item->ShowGiven();
            });
    }

    /// Counts it in the frame that gives it.
    static void Give(ShopDailyItemType type, int ShopTypeDateMapper::*count, IAP::IAPReward& reward) {
        // Loaded anew, since an ad can run past midnight: one begun at 23:59 and finished at 00:01
        // counts for the new day.
        ShopDailySerializedData data = ShopDailySerializedData::Load();
        // The caller picks the counter through the member pointer, so free and ad claims share
        // this path.
        data.Of(type).*count += 1;
        // Saved before the reward is given: whatever OnPurchaseComplete sets off already reads the
        // new count.
        SaveSystem::Save(ShopDailySerializedData::key, data);
        reward.OnPurchaseComplete();
        if (type == ShopDailyItemType::DriverChest) Hub::DailyDriverBagGranted();
    }
    void ShowGiven() {
        purchaseSettings->Show(*iapReward, currencyFlyActionHandler);
        // Brings button and label up to date now instead of at the next second's check.
        CheckItemState();
        itemPurchaseButton->ReadAnew();  // now it asks for an ad
    }

    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    CancelSource _clock;
};
REGISTER(ShopDailyItem)

/// On the way to the shop: something there is free today.
class ShopIdleButtonNotifier final : public Component {
public:
    Ref<SceneObject> notifyObject;
    FIELDS(notifyObject)

private:
    void OnEnabled() override {
        // The counts of the old day lapse at midnight, so the marker is worked out again without
        // the player leaving the screen.
        Listen(Hub::UtcMidnightReached, &ShopIdleButtonNotifier::Show);
        _clock.Renew();
        ShowSoon(_clock.Token()).Forget();
    }
    void OnDisabled() override { _clock.Cancel(); }
    Task<> ShowSoon(CancelToken token) {
        // Hidden until the time is known, so that yesterday's state doesn't flash up.
        notifyObject->SetActive(false);
        if (!Orrick::IsInitialized()) co_await Until(&Orrick::IsInitialized, token);
        Show();
    }
    void Show() { notifyObject->SetActive(ShopDailySerializedData::Load().IsAnyAvailableFreeItem()); }
    CancelSource _clock;
};
REGISTER(ShopIdleButtonNotifier)

}  // namespace Shop

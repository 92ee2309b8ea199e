#include <algorithm>

#include "core/hub/FreeMoment.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/objects/Component.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"
#include "platform/time/DateTime.h"

namespace Hub = Managers::EventManager;
using OrrickSDK::Orrick;

namespace OfflineEarningSystem {

/// Pays for the time that the player was away, with the game closed or in the background. While he plays it
/// notes the time, now and then, so that his return knows when he left.
class OfflineEarningManager final : public Component {
private:
    static constexpr const char* LastExitKey = "OfflineEarning_LastExitTime";
    static constexpr double shortestAway = 18;  // minutes

    void OnCreated() override { Run().Forget(); }
    void OnApplicationPause(bool paused) override {
        if (!paused && Orrick::IsInitialized() && !isOwed) Return().Forget();
    }
    void OnEnabled() override {
        using Me = OfflineEarningManager;
        Listen(Hub::GetOfflineEarningReward, &Me::CalculateReward);
        Listen(Hub::GetOfflineEarningMultiplier, &Me::GetMultiplier);
        Listen(Hub::GetOfflineEarningTimeLimit, &Me::GetTimeLimit);
        Listen(Hub::GetOfflineEarningTime, &Me::CalculateOfflineTime);
        Listen(Hub::OfflineEarningRewardClaimed, &Me::RewardClaimed);
        Listen(Hub::TriggerOfflineEarningMaxTime, &Me::TriggerOfflineEarningMaxTime);
    }

    Task<> Run() {
        co_await Until([] { return Orrick::IsInitialized(); });
        co_await Return();
    }
    Task<> Return() {
        noting.Renew();
        isOwed = Preferences::Has(LastExitKey) && GetTimeDifference().TotalMinutes() >= shortestAway;
        if (!isOwed) co_return NoteTime(noting.Token()).Forget();
        // What he is owed at home would be worth little in a weekend's country.
        const auto isThere = [wasAbroad = Hub::WeekendEventLoaded] {
            return wasAbroad || !Hub::WeekendEventLoaded;
        };
        // At once, or it would cut his first pull short.
        co_await FreeMomentIf(isThere, {}, Visitor::Expected);
        while (isOwed) {  // also again, if something else took its place
            Hub::ChangeScreen(ScreenType::OfflineEarning);
            // Once he has collected, the next free moment is for others.
            co_await Until([&] { return !isOwed || (isThere() && TakeFreeMoment(Visitor::Owned)); });
        }
    }
    Task<> NoteTime(CancelToken token) {
        for (;;) {
            co_await Seconds(Preferences::Has(LastExitKey) ? 10 : 30, token);
            SetLastExitTime(Orrick::GetTime());
        }
    }

    /// A time that can't be read counts as now.
    static DateTime GetLastExitTime() {
        return DateTime::Parse(Preferences::GetText(LastExitKey)).value_or(Orrick::GetTime());
    }
    static void SetLastExitTime(DateTime time) { Preferences::Set(LastExitKey, ToText(time)); }
    static TimeSpan GetTimeDifference() { return Orrick::GetTime() - GetLastExitTime(); }
    TimeSpan GetTimeLimit() {
        constexpr float withoutCards = 120;  // minutes
        return TimeSpan::FromMinutes(
            Hub::GetCardEffectValue.Or(withoutCards, CardUpgradeType::OfflineEarningTime));
    }
    TimeSpan CalculateOfflineTime() { return std::min(GetTimeDifference(), GetTimeLimit()); }
    float GetMultiplier() { return Hub::GetCardEffectValue.Or(1, CardUpgradeType::OfflineEarningMultiplier); }
    double CalculateReward() {
        return static_cast<float>(CalculateOfflineTime().TotalMinutes()) * GetMultiplier() *
               gameSettings->GetOfflineEarningMultiplier() * levelMoneySettings->GetDividedShopLevelMoney();
    }

    void RewardClaimed() {
        SetLastExitTime(Orrick::GetTime());
        isOwed = false;
        noting.Renew();
        NoteTime(noting.Token()).Forget();
    }
    void TriggerOfflineEarningMaxTime() {
        if (!Orrick::IsInitialized()) return Log::Warning("Orrick is not initialized yet!");
        SetLastExitTime(Orrick::GetTime() - GetTimeLimit());
        Hub::ChangeScreen(ScreenType::OfflineEarning);
    }

    Inject<Interfaces::ILevelMoneySettingsProvider> levelMoneySettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    CancelSource noting;
    bool isOwed = false;  // until the player collects
};

REGISTER(OfflineEarningManager)

}  // namespace OfflineEarningSystem

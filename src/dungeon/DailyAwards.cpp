/*
 * Hands out the daily dungeon keys and free tickets, at most once for each stored day. Deliver
 * runs once after the start and again when the midnight event comes, and both calls go through
 * RequestAward, which compares the current day with the saved one. The saved day is the shared
 * state that makes repeated calls harmless.
 */
#include "dungeon/DailyAwards.h"

#include "core/hub/events/Currencies.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/LiveEvents.h"
#include "core/save/SaveSystem.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;
using OrrickSDK::Orrick;

REGISTER(DailyAwardDeliverer)

namespace {
constexpr const char* lastAwardedDayKey = "DailyAward.LastDay";
constexpr int ticketsPerDay = 2;
}  // namespace

DateTime DailyAwardSystem::GetLastAwardedDay() {
    return SaveSystem::Load<DateTime>(lastAwardedDayKey).StartOfDay();
}
void DailyAwardSystem::SetLastAwardedDay(DateTime day) {
    SaveSystem::Save(lastAwardedDayKey, day.StartOfDay());
}

DailyAwardResult DailyAwardSystem::RequestAward(int keysPerReset,
                                                const std::function<void(int)>& grantKeys) const {
    // Both values are cut to the start of their day, so the comparisons below are about whole days
    // and not hours.
    const DateTime today = Today(), last = GetLastAwardedDay();
    if (last == today) return DailyAwardResult::AlreadyClaimed;
    // Saved before the grant, so a callback that throws uses up the day, and a second call on that
    // day gives nothing.
    SetLastAwardedDay(today);
    // If day 9 is stored and the clock now says day 7, day 7 is stored without an award and day 8
    // pays again. Without the step back, nothing would be paid before day 10.
    if (last > today) return DailyAwardResult::AlreadyClaimed;  // the clock was wrong: it counts from now on
    try {
        if (grantKeys) grantKeys(keysPerReset);
    } catch (const std::exception& error) {
        Log::Error("The keys of the day were not given: {}", error.what());
        return DailyAwardResult::Error;
    }
    return DailyAwardResult::Granted;
}

void DailyAwardDeliverer::OnCreated() {
    Listen(Hub::UtcMidnightReached, &DailyAwardDeliverer::Deliver);
    DeliverAtStart().Forget();
}

Task<> DailyAwardDeliverer::DeliverAtStart() {
    // The day is read from this clock, so it has to be initialized before the first request.
    co_await Until([] { return Orrick::IsInitialized() && Hub::GameStarted; });
    Deliver();
}

void DailyAwardDeliverer::Deliver() {
    // The callback runs before RequestAward returns, and only if the day is due. Keys and tickets
    // are set rather than added to, and the save comes last so that it includes the new ticket
    // count.
    DailyAwardSystem().RequestAward(keysPerReset, [this](int keys) {
        Hub::SetDungeonKey(keys);
        dailyDungeonRWCount->SetValue(ticketsPerDay);
        SaveSystem::SaveCommonParameterAssets();
    });
}

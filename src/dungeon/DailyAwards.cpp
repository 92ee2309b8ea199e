#include "dungeon/DailyAwards.h"

#include "core/hub/events/Currencies.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/LiveEvents.h"
#include "core/save/SaveSystem.h"
#include "core/time/Orrick.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;
using OrrickSDK::Orrick;

REGISTER(DailyAwardDeliverer)

namespace {
constexpr const char* lastAwardedDayKey = "DailyAward.LastDay";
constexpr int ticketsPerDay = 2;
}  // namespace

TimeSpan DailyAwardDeliverer::GetRemainingTimeUntilReset() {
    return TimeSpan::FromDays(1) - Orrick::GetTime().TimeOfDay();
}

void DailyAwardDeliverer::OnCreated() {
    Listen(Hub::UtcMidnightReached, &DailyAwardDeliverer::Deliver);
    DeliverAtStart().Forget();
}

Task<> DailyAwardDeliverer::DeliverAtStart() {
    co_await Until([] { return Orrick::IsInitialized() && Hub::GameStarted; });
    Deliver();
}

void DailyAwardDeliverer::Deliver() {
    const DateTime today = Orrick::GetTime().StartOfDay();
    const auto last = SaveSystem::Load<DateTime>(lastAwardedDayKey);
    if (last == today) return;
    SaveSystem::Save(lastAwardedDayKey, today);
    if (last > today) return;  // the clock was wrong: the day counts from now on
    Hub::SetDungeonKey(keysPerReset);
    dailyDungeonRWCount->SetValue(ticketsPerDay);
    SaveSystem::SaveCommonParameterAssets();
}

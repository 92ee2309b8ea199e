/*
 * Settles an event that is over. Pay sends weekends one way and challenge events another, and does
 * nothing for other kinds. Both ways load the event's record under its UniqueKey, give each reward
 * that was earned but not fetched, mark it there and save the record again. Those marks keep a
 * second call from giving the same rewards twice.
 */
#include "live/EventDebts.h"

#include <utility>

#include "core/data/events/WeekendEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/data/levels/RivalRaces.h"
#include "core/data/rewards/RewardKind.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/save/SaveSystem.h"
#include "live/ChallengeEvent.h"
#include "live/EventRecords.h"
#include "platform/injection/Installer.h"

using Managers::SaveSystem;

namespace Events {

INSTALLER(EventDebtsInstaller) { container.Bind<EventDebts>().New<EventDebts>(); }

void EventDebts::Pay(const ActiveEventInstance& event) const {
    if (event.Category == EventCategory::Weekend) return PayWeekend(event);
    if (event.EventType == EventTypes::Challenge) PayChallenges(event);
}

void EventDebts::PayChallenges(const ActiveEventInstance& event) const {
    auto pool = SaveSystem::Load<ChallengeEventPool>(event.UniqueKey);
    for (ChallengeEventRecord& record : pool.SelectedRecords) {
        if (record.IsCompleted || !record.IsReached()) continue;
        // The check above skips a record with this mark, so it has to be set for each one paid and
        // reach the save after the loop.
        record.IsCompleted = true;
        for (const RaceRewardPack& reward : tables->RewardOf(record.Difficulty))
            RewardKind::Of(reward.RewardType).GivePrize(reward.RewardAmount, ChestDropType::challengeEvent);
    }
    SaveSystem::Save(event.UniqueKey, pool);
}

void EventDebts::PayWeekend(const ActiveEventInstance& event) const {
    const WeekendEvent* weekend = WeekendEvent::Find(event.EventType);
    if (!weekend) return;
    auto data = SaveSystem::Load<WeekendEventSerializedData>(event.UniqueKey);
    for (WeekendEventData& challenge : data.WeekendEventPool.SelectedRecords) {
        if (!challenge.IsCompleted) continue;
        // The exchange sets the flag and answers its old value, so a free reward not yet claimed
        // counts once. With a multiplier of 6 and an active pass, nothing claimed makes 1 + 6 = 7
        // times the reward, only the free one claimed makes 6, and both claimed makes 0.
        int times = std::exchange(challenge.FreeRewardClaimed, true) ? 0 : 1;
        // Without a pass the right side isn't evaluated, so PassRewardClaimed stays as it was.
        if (data.IsPassActive && !std::exchange(challenge.PassRewardClaimed, true))
            times += settings->eventPassMultiplier;
        if (times == 0) continue;
        RewardKind::Of(challenge.RewardType)
            .GivePrize(settings->GetReward(challenge, event.EventType) * times, weekend->carChestSource);
    }
    SaveSystem::Save(event.UniqueKey, data);
    // The ladder's reward is apart from the challenges: it is asked for even if none was
    // completed, and null means there is nothing to give.
    if (const auto* ladder = rivalFunnel->TakeWeekendEventReward(event))
        for (const RaceRewardPack& reward : ladder->GetRewardPacks())
            RewardKind::Of(reward.RewardType).GivePrize(reward.RewardAmount, ChestDropType::rivRace);
}

}  // namespace Events

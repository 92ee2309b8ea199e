/*
 * Makes a reward kind of each weekend event's pass, all given by the same function. That function
 * compares the pass with the weekend that runs, and either switches the pass on in that weekend's
 * record or adds it to the saved list of waiting ones.
 */
#include <utility>

#include "core/data/ActiveEventInstance.h"
#include "core/data/events/WeekendEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/RewardKind.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/save/SaveSystem.h"
#include "live/EventRecords.h"
#include "platform/injection/Container.h"

using Managers::SaveSystem;

/// A pass belongs to its country. One that is paid for after the weekend, or a second time, is good for the
/// next weekend there.
static void ActivateEventPass(const IAP::IAPRewardMap& reward) {
    using Events::Model::WaitingPasses;
    const auto& events = *Container::Root().Find<Events::Interface::ICurrentEventProvider>();
    const ActiveEventInstance* event = events.GetCurrentEventInstance();
    const WeekendEvent* weekend = event ? WeekendEvent::Find(event->EventType) : nullptr;
    // All three must hold: a weekend runs, the pass is of its country, and it isn't completed.
    // Otherwise the pass goes to the waiting list.
    if (weekend && weekend->passReward == reward.rewardType && !event->HasCompleted()) {
        auto data = SaveSystem::Load<WeekendEventSerializedData>(event->UniqueKey);
        // If the pass was active already, the exchange answers true, nothing is saved here, and
        // the second one falls through to the waiting list.
        if (!std::exchange(data.IsPassActive, true)) return SaveSystem::Save(event->UniqueKey, data);
    }
    auto waiting = SaveSystem::Load<WaitingPasses>(WaitingPasses::key);
    // Duplicates are kept, so two passes for the same country wait as two entries.
    waiting.passes.push_back(reward.rewardType);
    SaveSystem::Save(WaitingPasses::key, waiting);
}

REWARD_KINDS(EventPassRewards) {
    std::vector<RewardKind> passes;
    for (const WeekendEvent* event : WeekendEvent::All())
        passes.push_back({.type = event->passReward, .give = &ActivateEventPass, .hasCounter = false});
    return passes;
}

#include "core/data/ActiveEventInstance.h"
#include "core/data/events/WeekendEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/RewardKind.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/save/SaveSystem.h"
#include "platform/injection/Container.h"
#include "platform/log/Log.h"

using Managers::SaveSystem;

/// Whichever pass was sold, it is that of the event which runs now.
static void ActivateEventPass(const IAP::IAPRewardMap& reward) {
    const auto& events = *Container::Root().Find<Events::Interface::ICurrentEventProvider>();
    const ActiveEventInstance* event = events.GetCurrentEventInstance();
    if (!event || event->Category != EventCategory::Weekend)
        return Log::Error("{} was bought, but there is no weekend event", NameOf(reward.rewardType));
    auto data = SaveSystem::Load<WeekendEventSerializedData>(event->UniqueKey);
    data.IsPassActive = true;
    SaveSystem::Save(event->UniqueKey, data);
}

REWARD_KINDS(EventPassRewards) {
    std::vector<RewardKind> passes;
    for (const WeekendEvent* event : WeekendEvent::All())
        passes.push_back({.type = event->passReward, .give = &ActivateEventPass, .hasCounter = false});
    return passes;
}

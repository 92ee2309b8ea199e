/*
 * Loads the weekend events, checks each one as it is read and answers lookups among them. Read
 * takes the fields first and then notes which of them don't fit together. All gathers the assets
 * under live/weekends into one sorted list, and the lookups by field walk that list.
 */
#include "core/data/events/WeekendEvent.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/data/tables/ContentCheck.h"
#include "core/hub/events/LiveEvents.h"
#include "core/vocabulary/Progress.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"

REGISTER(WeekendEvent)

void WeekendEvent::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    const ContentCheck check(content, reader);
    check.That(event != EventTypes::None, "event", "is missing");
    check.That(!challenges.empty(), "challenges", "is missing");
    // The index is part of the field's name: a note on the third challenge says
    // challenges/2/ChallengeType.
    for (size_t i = 0; i < challenges.size(); i++)
        check.That(IsCounted(ProgressUseType::Event, challenges[i].ChallengeType),
                   fmt::format("challenges/{}/ChallengeType", i), "nothing in the game counts it here");
    // A reward that is absent fails in the same way as one of the wrong type.
    const auto gives = [&](std::string_view field, const IAP::IAPReward* reward, RewardType type) {
        check.That(reward && reward->GetRewardType() == type, field,
                   "must give " + std::string(NameOf(type)));
    };
    gives("shopChest", shopChest, chestReward);
    gives("shopChestX10", shopChestX10, chestReward);
    gives("pass", pass ? pass->GetReward() : nullptr, passReward);
}

const std::vector<AssetRef<WeekendEvent>>& WeekendEvent::All() {
    // Filled at the first call and kept from then on, so pointers to these events stay good.
    static const std::vector<AssetRef<WeekendEvent>> all = [] {
        std::vector<AssetRef<WeekendEvent>> events;
        for (const std::string& key : Assets::List("live/weekends"))
            if (auto event = Assets::Load<WeekendEvent>(key)) events.emplace_back(std::move(event));
        // Stable, so events with the same turn keep the order in which they were listed.
        std::ranges::stable_sort(events, {}, [](const auto& event) { return event->turn; });
        return events;
    }();
    return all;
}

EnvironmentType WeekendEvent::GetWeekendEventEnvironmentType(EventTypes eventType) {
    // While no weekend event is loaded, this doesn't even look, and so doesn't cause the list to
    // be loaded.
    const WeekendEvent* event = Managers::EventManager::WeekendEventLoaded ? Find(eventType) : nullptr;
    return event ? event->environment : EnvironmentType::Default;
}

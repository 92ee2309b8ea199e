#pragma once
#include "core/data/tables/rows/LiveEvents.h"
#include "core/hub/QuestEventManager.h"

namespace Events::UI {

/// With which a challenge counts. Ads and cards count whatever car is driven.
inline int CarOf(const WeekendEventData& challenge) {
    const ProgressType type = challenge.ChallengeType;
    return type == ProgressType::WatchAd || type == ProgressType::CardUnlocked ? -1 : challenge.LevelId;
}
/// How far the player is with a challenge.
inline double ProgressOf(const WeekendEventData& challenge) {
    return QuestSystem::QuestEventManager::GetProgress(ProgressUseType::Event, challenge.ChallengeType,
                                                       CarOf(challenge));
}

}  // namespace Events::UI

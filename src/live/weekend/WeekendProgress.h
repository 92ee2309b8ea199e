#pragma once
#include "core/data/tables/rows/LiveEvents.h"
#include "core/hub/QuestEventManager.h"

namespace Events::UI {

/// With which a challenge counts. Ads count whatever car is driven.
inline int CarOf(const WeekendEventData& challenge) {
    return challenge.ChallengeType == ProgressType::WatchAd ? -1 : challenge.LevelId;
}
/// How far the player is with a challenge.
inline double ProgressOf(const WeekendEventData& challenge) {
    return QuestSystem::QuestEventManager::GetProgress(ProgressUseType::Event, challenge.ChallengeType,
                                                       CarOf(challenge));
}

}  // namespace Events::UI

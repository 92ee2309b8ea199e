#pragma once
#include "core/data/tables/rows/LiveEvents.h"
#include "core/hub/QuestEventManager.h"

namespace Events::UI {

/// With which a challenge counts. Ads, cards and races for money count whatever car is driven.
inline int CarOf(const WeekendEventData& challenge) {
    using enum ProgressType;
    const ProgressType type = challenge.ChallengeType;
    return type == WatchAd || type == CardUnlocked || type == RaceWin ? -1 : challenge.LevelId;
}
/// How far the player is with a challenge.
inline double ProgressOf(const WeekendEventData& challenge) {
    return QuestSystem::QuestEventManager::GetProgress(ProgressUseType::Event, challenge.ChallengeType,
                                                       CarOf(challenge));
}

}  // namespace Events::UI

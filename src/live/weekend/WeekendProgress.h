#pragma once
#include "core/data/tables/rows/LiveEvents.h"
#include "core/hub/QuestEventManager.h"

namespace Events::UI {

/// How far the player is with a challenge. Ads count whatever car is driven.
inline double ProgressOf(const WeekendEventData& challenge) {
    const int car = challenge.ChallengeType == ProgressType::WatchAd ? -1 : challenge.LevelId;
    return QuestSystem::QuestEventManager::GetProgress(ProgressUseType::Event, challenge.ChallengeType, car);
}

}  // namespace Events::UI

#pragma once
#include "core/data/tables/rows/LiveEvents.h"
#include "core/hub/QuestEventManager.h"

namespace Events::UI {

/// With which a challenge counts; -1 is any.
inline int CarOf(const WeekendEventData& challenge) {
    return CountsWithAnyCar(challenge.ChallengeType) ? -1 : challenge.LevelId;
}
/// How far the player is with a challenge.
inline double ProgressOf(const WeekendEventData& challenge) {
    return QuestSystem::QuestEventManager::GetProgress(ProgressUseType::Event, challenge.ChallengeType,
                                                       CarOf(challenge));
}

}  // namespace Events::UI

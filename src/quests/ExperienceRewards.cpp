/*
 * Ties two kinds of experience reward to their balances, each asked anew from its challenge's
 * event hub when needed.
 */
#include "core/data/rewards/RewardKind.h"
#include "core/hub/ChallengeEventManagers.h"

REWARD_KINDS(ExperienceRewards) {
    return {{.type = RewardType::ChallengeXp,
             .balance = [] { return SevenDayChallenge::EventManager::GetCollectedXp(); }},
            {.type = RewardType::DailyMissionXp,
             .balance = [] { return DailyMission::EventManager::GetCollectedXp(); }}};
}

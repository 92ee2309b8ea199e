#pragma once
#include "core/data/tables/rows/Races.h"

namespace Race::RivalFunnel {

/// What a whole ladder gives.
using RivalRaceCompletionReward = RivalRaceCompletionRewardData;

/// A race against a rival, as the race screens show it.
struct RivalFunnelUIData {
    int FunnelId = 0;
    CarTier Tier{};
    ::RivalType RivalType{};
    BossType Boss{};
    int RivalRating = 0;  // the power that it asks for
    RacePopupUIItemState ItemState{};
    const Interfaces::IRaceRewardProvider* RewardProvider = nullptr;
    int PlayerCarID = 0;
};

}  // namespace Race::RivalFunnel

#pragma once
#include <vector>

#include "core/vocabulary/Rewards.h"
#include "platform/data/Fields.h"

struct PinPointExcelData;

namespace SevenDayChallenge {

struct RewardConfig {
    RewardType rewardType = RewardType::None;
    double rewardAmount = 0;
};

/// A point on a track of experience: who has collected so much takes its rewards.
struct PinPointConfig {
    int id = 0;
    int xp = 0;
    std::vector<RewardConfig> rewards;
    bool isCompleted = false;  // claimed

    static PinPointConfig From(const PinPointExcelData& row);
};

/// What saves hold of it.
struct SerializablePinPointData {
    int ID = 0;
    bool IsCompleted = false;
    FIELDS(ID, IsCompleted)
    SAVED_AS("SevenDayChallenge::SerializablePinPointData")
};

/// Marks those that a save calls claimed, and writes them all.
void LoadPinPoints(const char* key, std::vector<PinPointConfig>& pinPoints);
void SavePinPoints(const char* key, const std::vector<PinPointConfig>& pinPoints);

}  // namespace SevenDayChallenge

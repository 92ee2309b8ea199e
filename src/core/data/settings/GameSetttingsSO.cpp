/*
 * Checks the game's settings as they are read, and works out those answers that depend on the
 * garage, the level, chance or an experiment. Read repairs empty lists, and the later lookups rely
 * on that instead of testing for emptiness themselves. Experiment groups are asked on each call,
 * so an answer can change when the remote value does.
 */
#include "core/data/settings/GameSetttingsSO.h"

#include <algorithm>

#include "core/data/settings/Experiments.h"
#include "core/data/tables/ContentCheck.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/vocabulary/Levels.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/random/Random.h"

namespace Scriptables {

REGISTER(GameSetttingsSO)

void GameSetttingsSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    const ContentCheck check(content, reader);
    check.Complete("lanePositions", lanePositions);
    check.That(!trafficPatterns.empty(), "trafficPatterns", "traffic needs a pattern");
    for (const TrafficPattern& pattern : trafficPatterns) {
        const size_t lanes = pattern.laneTypes.size();
        check.That(lanes > 0 && pattern.safeLaneTypes.size() == lanes, "trafficPatterns",
                   "a pattern has lanes, and as many safe lanes");
    }
    // Patterns without lanes are dropped after they are reported. Those with a wrong number of
    // safe lanes are reported too, but stay.
    std::erase_if(trafficPatterns, [](const TrafficPattern& pattern) { return pattern.laneTypes.empty(); });
    // GetRandomTrafficPattern needs at least one pattern to pick from.
    if (trafficPatterns.empty()) trafficPatterns.push_back({.laneTypes = {{}}});  // all drive in one lane
    check.That(shopMoneyMultiplier > 0, "shopMoneyMultiplier", "packs of money would be empty");
    check.That(investorMoneyMultiplier > 0, "investorMoneyMultiplier", "investors would give nothing");
    check.That(!offlineEarningMultipliers.empty(), "offlineEarningMultipliers",
               "nothing would be earned offline");
    // One entry must exist, since GetOfflineEarningMultiplier takes the last one or clamps to a
    // range that starts at 1. The 0 means no offline earnings.
    if (offlineEarningMultipliers.empty()) offlineEarningMultipliers = {0};
}

float GameSetttingsSO::GetOfflineEarningMultiplier() const {
    // Customers' cars come after the last garage, whichever car he drove before.
    if (currentLevel->GetWorld() == GameWorld::CustomersGarage) return offlineEarningMultipliers.back();
    // Garages count from 1 and the list from 0. With three multipliers, garage 2 takes the second,
    // garage 5 the third and garage 0 the first.
    const int garage =
        std::clamp<int>(currentLevel->GetCurrentGarageID(), 1, offlineEarningMultipliers.size());
    return offlineEarningMultipliers[garage - 1];
}

float GameSetttingsSO::GetLanePosition(LaneType lane) const {
    if (!lanePositions.Contains(lane)) Log::Error("Lane Position not found for {}", NameOf(lane));
    return lanePositions.Get(lane);
}

// The pointer leads into trafficPatterns, so it holds only as long as that list isn't changed or
// read again.
const TrafficPattern* GameSetttingsSO::GetRandomTrafficPattern() { return &random->Pick(trafficPatterns); }

// Without a current level the cost is 0, which callers can't tell from a tuning that is free.
double GameSetttingsSO::GetTuningCost(int tuningID) const {
    const LevelData* level = carModification->GetCurrentLevelData();
    return level ? carModification->GetTuningCost(*level, tuningID) : 0;
}

bool GameSetttingsSO::ChestTierDef() const { return chestTierAb->ChestTierDef(); }
bool GameSetttingsSO::ChestTierA() const { return chestTierAb->ChestTierA(); }
bool GameSetttingsSO::ChestTierB() const { return chestTierAb->ChestTierB(); }
bool GameSetttingsSO::ChestTierC() const { return chestTierAb->ChestTierC(); }

// Variants A, B and E give 26, and C and D give 13. The default variant, or no remote value,
// leaves the number from the asset.
float GameSetttingsSO::GetInvestorMoneyMultiplier() const {
    const AB::InvestorMoneyAmountAb& group = *investorMoneyAmountAb;
    if (group.InvestorMoneyAmountA() || group.InvestorMoneyAmountB() || group.InvestorMoneyAmountE())
        return 26;
    if (group.InvestorMoneyAmountC() || group.InvestorMoneyAmountD()) return 13;
    return investorMoneyMultiplier;
}

// The variants are grouped differently here than for the money: A and D share 120 seconds but pay
// 26 and 13. Change both methods together when a variant is added.
float GameSetttingsSO::GetInvestorOfferTime() const {
    const AB::InvestorMoneyAmountAb& group = *investorMoneyAmountAb;
    if (group.InvestorMoneyAmountA() || group.InvestorMoneyAmountD()) return 120;
    if (group.InvestorMoneyAmountB() || group.InvestorMoneyAmountC()) return 60;
    if (group.InvestorMoneyAmountE()) return 180;
    return investorOfferTime;
}

// Returns minutes first and the income multiplier second. The remote value is in seconds, so 90
// becomes 1.5.
std::pair<float, float> GameSetttingsSO::GetIncomeBoostData() const {
    const float seconds = PipwhistleAPI::CastRemoteValue("rwAdDurationTime", 90.0f);
    return {seconds / 60, BaseIncomeMultiplier};
}

}  // namespace Scriptables

#pragma once
#include "platform/assets/Asset.h"

namespace EnergySystem::Configs {

/// How long fuel lasts, how fast it comes back, and what it costs.
class EnergySystemConfig final : public Asset {
public:
    int maxSegments = 9;                    // of a full tank
    float perSegmentDurationInMinutes = 5;  // of driving
    float regenDurationInMinutes = 20;      // until one is back
    double refillCost = 500;                // in gold, for the whole tank
    int emergencyBoostSegments = 2;         // for an ad, when little is left
    int outOfEnergyAdSegments = 1;          // for an ad, when nothing is left
    FIELDS(maxSegments, perSegmentDurationInMinutes, regenDurationInMinutes, refillCost,
           emergencyBoostSegments, outOfEnergyAdSegments)

    float PerSegmentDurationInSeconds() const { return perSegmentDurationInMinutes * 60; }
    float RegenDurationInSeconds() const { return regenDurationInMinutes * 60; }

    static constexpr int firstLevel = 3;  // before it, fuel never ends
};

}  // namespace EnergySystem::Configs

#pragma once

namespace Autopilot {

/// How well the autopilot drives. It presses when the stamina gauge is low and lets go when it is high.
struct AutopilotBehaviorData {
    int subTier = 1;
    float minStaminaThreshold = 0;  // from 0 to 1
    float maxStaminaThreshold = 0.99f;
    float earlyReleaseChance = 0;    // from 0 to 1, at each check
    float earlyReleaseInterval = 1;  // seconds between two checks
    float minReactionDelay = 0;      // seconds before a press
    float maxReactionDelay = 0;
};

}  // namespace Autopilot

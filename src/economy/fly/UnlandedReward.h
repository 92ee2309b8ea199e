#pragma once
#include <vector>

#include "platform/memory/PerGame.h"

enum class RewardType;
struct RewardKind;

/// A reward that the player has already, while it flies to its counter or waits to. The hub blocks the
/// counter's display until then, and only what lands brings it on.
class UnlandedReward {
public:
    /// Comes before the payment, so that the counter never shows it.
    UnlandedReward(RewardType type, double rest);
    ~UnlandedReward();
    UnlandedReward(const UnlandedReward&) = delete;
    UnlandedReward& operator=(const UnlandedReward&) = delete;

    double rest;  // what of it hasn't landed yet
    /// This balance without all that hasn't landed on the same counter.
    double Landed(double balance) const;

private:
    /// Chests of all tiers share one.
    bool HasCounterOf(const UnlandedReward& other) const;
    bool IsCounterHeld() const;

    const RewardKind& kind;
    PER_GAME inline static std::vector<const UnlandedReward*> all;
};

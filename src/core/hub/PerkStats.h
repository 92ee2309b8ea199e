#pragma once
#include "core/vocabulary/Perks.h"

/// What the perks of this car have changed, for those whom it concerns. Without perks factors are 1, and what
/// is added is 0.
class PerkStats {
public:
    static float Get(PerkSystem::EffectType type);

    /// Whether anything in the game goes by it.
    static bool IsRead(PerkSystem::EffectType type);

    // For those who apply perks: what holds all the time, and what a condition brings for a while.

    static float& Main(PerkSystem::EffectType type);
    static float& Conditional(PerkSystem::EffectType type);
    static void Reset();
};

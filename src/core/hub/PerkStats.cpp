/*
 * Keeps a lasting and a conditional number for each effect in one table, and joins them into the
 * single value that the game reads. Who applies perks writes through the references from `Main`
 * and `Conditional`; `Get` adds or multiplies at each call, so a change shows at once. `Reset`
 * puts the starting table back.
 */
#include "core/hub/PerkStats.h"

#include <algorithm>
#include <array>

#include "platform/memory/PerGame.h"

using PerkSystem::EffectType;

namespace {

// An effect with a value above this one would lie outside the table, and `at` in `Of` would throw.
constexpr size_t count = static_cast<size_t>(EffectType::PerfectShift) + 1;

/// Added up; the others are factors.
constexpr EffectType sums[] = {EffectType::TrafficDensity, EffectType::FreezeStaminaDuration,
                               EffectType::GearCount, EffectType::LargeOvertake, EffectType::Nos};
constexpr bool IsSum(EffectType type) { return std::ranges::find(sums, type) != std::end(sums); }

/// Here what a condition brings is added to what holds all the time.
constexpr EffectType undivided[] = {
    EffectType::GearCount,   EffectType::LargeOvertake,    EffectType::Nos,
    EffectType::NosDuration, EffectType::DriftComboIncome, EffectType::OvertakeComboIncome};

struct Stat {
    float main = 1, conditional = 1;
};
using Stats = std::array<Stat, count>;
constexpr Stats AtTheStart() {
    Stats stats{};
    // Left at 1 and 1, a sum would begin at 2.
    for (const EffectType type : sums) stats[static_cast<size_t>(type)] = {0, 0};
    // `Conditional` hands out `main` here, so the factor stays 1: with 2 added, `Get` gives (7 +
    // 2) * 1 = 9.
    stats[static_cast<size_t>(EffectType::NosDuration)] = {7, 1};  // seconds
    return stats;
}

PER_GAME_BEGIN
Stats stats = AtTheStart();
PER_GAME_END

Stat& Of(EffectType type) { return stats.at(static_cast<size_t>(type)); }

}  // namespace

float PerkStats::Get(EffectType type) {
    const Stat& stat = Of(type);
    return IsSum(type) ? stat.main + stat.conditional : stat.main * stat.conditional;
}
float& PerkStats::Main(EffectType type) { return Of(type).main; }
float& PerkStats::Conditional(EffectType type) {
    // Both parts share `main` for these, so assigning through the reference would also wipe what
    // holds all the time.
    const bool isUndivided = std::ranges::find(undivided, type) != std::end(undivided);
    return isUndivided ? Of(type).main : Of(type).conditional;
}
void PerkStats::Reset() { stats = AtTheStart(); }

/// Who begins to ask for another effect adds it here. Then perks may have it.
bool PerkStats::IsRead(EffectType type) {
    using enum EffectType;
    constexpr EffectType all[] = {
        OvertakeIncome,        DriftIncome, ShiftIncome, Stamina,      StaminaCapacity, FreezeStamina,
        FreezeStaminaDuration, Fuel,        TopSpeed,    Acceleration, TrafficDensity,  LargeOvertake,
        OvertakeCombo,         Nos,         NosDuration, Cooldown,     Duration};
    return std::ranges::find(all, type) != std::end(all);
}

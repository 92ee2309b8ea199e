/*
 * Lists the rewards still in the air, so that a balance can be shown without them. The first one
 * on a counter holds its display; the last to go frees it and asks for a refresh.
 */
#include "economy/fly/UnlandedReward.h"

#include <algorithm>

#include "core/data/rewards/RewardKind.h"
#include "core/hub/events/Currencies.h"

UnlandedReward::UnlandedReward(RewardType type, double rest) : rest(rest), kind(RewardKind::Of(type)) {
    // Asked before joining the list, else it would find itself there and never hold the display.
    if (kind.holdDisplay && !IsCounterHeld()) (*kind.holdDisplay)(true);
    all.push_back(this);
}

UnlandedReward::~UnlandedReward() {
    std::erase(all, this);
    if (!kind.holdDisplay || IsCounterHeld()) return;
    (*kind.holdDisplay)(false);
    Managers::EventManager::UpdateCurrencyDisplays();
}

double UnlandedReward::Landed(double balance) const {
    // A balance of 100 with rests of 30 and 20 on the same counter gives 50.
    for (const UnlandedReward* reward : all)
        if (HasCounterOf(*reward)) balance -= reward->rest;
    return std::max(0.0, balance);
}

bool UnlandedReward::HasCounterOf(const UnlandedReward& other) const {
    return &kind == &other.kind || (kind.holdDisplay && kind.holdDisplay == other.kind.holdDisplay);
}

bool UnlandedReward::IsCounterHeld() const {
    return std::ranges::any_of(all, [this](const UnlandedReward* other) { return HasCounterOf(*other); });
}

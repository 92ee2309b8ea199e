/*
 * Multiplies the values of all active boosts into one income factor. StartTimer announces the
 * present factor and starts Run, which waits for the stopwatches and then has Calculate work it
 * out each second. A change is stored, written to the shared parameter and announced, in that
 * order, so that listeners find the new value.
 */
#include "economy/income/BoostManager.h"

#include <limits>

#include "core/hub/events/Offers.h"
#include "core/interfaces/ICarUpgrades.h"
#include "core/time/Stopwatch.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/tasks/Cancel.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;
using StopwatchLib::Stopwatch;

namespace Boosters {

REGISTER(BoostManager)

float BoostManager::AskValueOf(BoostType type) const {
    switch (type) {
        case BoostType::ProfitX2:
        case BoostType::ForeverX2:
            return 2;
        case BoostType::ProfitX5:
            return 5;
        case BoostType::IncomeBoost:
            return Hub::GetOfferEffect(OfferType::IncomeBoost);
        case BoostType::GeneratorBoost:
            return carUpgrades->GetIncomeMultiplier();
        default:
            return 1;
    }
}

/// 1 when its owner fails to tell: the other boosts go on.
float BoostManager::ValueOf(BoostType type) const {
    try {
        return AskValueOf(type);
    } catch (...) {
        if (const auto reason = CaughtFailure()) Log::Error("Boost {}: {}", NameOf(type), *reason);
        return 1;
    }
}

std::optional<TimeSpan> BoostManager::IsBoostActive(BoostType type) const {
    const auto countdown = Stopwatch::TryGet(NameOf(type));
    // A running countdown takes precedence. An infinite boost without one answers the largest
    // TimeSpan, so adding to the result could overflow.
    if (countdown && !countdown->IsExpired()) return countdown->RemainingTime();
    const BoostItem* item = GetBoostItem(type);
    if (item && item->Infinite) return TimeSpan{std::numeric_limits<int64_t>::max()};
    return {};
}

std::optional<BoostState> BoostManager::GetBoost(BoostType type) const {
    const BoostItem* item = GetBoostItem(type);
    if (!item) return {};
    // A boost that isn't active still gets its value here, with zero time left; the value alone
    // doesn't tell that it counts.
    return BoostState{item->BoostName, ValueOf(type), IsBoostActive(type).value_or(TimeSpan()),
                      item->Infinite};
}

void BoostManager::StartTimer() {
    // Ends an earlier Run, so that a second start doesn't leave two loops going.
    _cancellationTokenSource.Renew();
    Hub::TotalBoostMultiplierChanged(TotalMutiplier);
    Run(_cancellationTokenSource.Token()).Forget();
}

Task<> BoostManager::Run(CancelToken token) {
    co_await Until(&Stopwatch::IsInitialized, token);
    for (;;) {
        co_await Seconds(1, token);
        Calculate();
    }
}

void BoostManager::Calculate() {
    float product = 1;
    // The product starts from 1 each time, so an expired boost drops out by itself: ProfitX2 with
    // ProfitX5 gives 10, and 5 once the first has run out.
    for (const auto& [type, item] : activeBoosts)
        if (IsBoostActive(type)) product *= ValueOf(type);
    // Comparing floats exactly works here, since the same factors in the same order give the same
    // product.
    if (product == TotalMutiplier) return;
    TotalMutiplier = product;
    totalProfitBoost->SetValue(product);
    Hub::TotalBoostMultiplierChanged(product);
}

}  // namespace Boosters

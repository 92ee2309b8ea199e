/*
 * Connects the code that runs ad offers, income boosts and offline earnings with the code that
 * shows them. Events carry a request, a claim or an expiry to listeners, while providers let a
 * caller ask for the present state. Full offer data travels by const pointer, so listeners can
 * read but not change it; elsewhere the kind of offer is enough.
 */
#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

struct TimeSpan;
enum class OfferType;
struct OfferData;

/// Offers for watching an ad, timed boosts and earnings while the player was away.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<float> TotalBoostMultiplierChanged;
inline Event<> IncomeBoostStatusChanged;
inline Event<> OfflineEarningRewardClaimed;
inline Event<> TriggerOfflineEarningMaxTime;
inline Event<const OfferData*> RewardedOfferRequested;
inline Event<OfferType> RewardedInfoRequested;
inline Event<> RewardedInfoDenied;
inline Event<const OfferData*> RewardedCounterRequested;
inline Event<const OfferData*> RewardedOfferClaimed;
inline Event<OfferType> RewardedOfferExpired;
inline Event<OfferType> RewardedOfferCounterExpired;
inline Event<> ClearAllOffers;
// Which, seconds left, of how many.
inline Event<OfferType, float, float> RewardedOfferTimePublished;
inline Event<OfferType, TimeSpan> RewardedCounterTimePublished;  // which, how much is left
inline Event<OfferType> RewardedEffectActivated;
inline Event<> RewardedEffectStatusChanged;

inline Provider<float()> GetIncomeBoostDuration;  // minutes
inline Provider<float()> GetIncomeBoostMultiplier{1};
// TimeSpan is only declared here, so whoever calls this must include its definition.
inline Provider<TimeSpan()> GetOfflineEarningTime;
inline Provider<double()> GetOfflineEarningReward;
inline Provider<float()> GetOfflineEarningMultiplier{1};
inline Provider<TimeSpan()> GetOfflineEarningTimeLimit;
inline Provider<bool()> OffersPaused;
inline Provider<bool(OfferType)> GetOfferStatus;
inline Provider<float(OfferType)> GetOfferEffect{1};
inline Provider<bool(OfferType)> IsOfferActive;
inline Provider<TimeSpan(OfferType)> GetRemainingCounterTime;
// Whole seconds, whereas the counter's remaining time comes as a TimeSpan.
inline Provider<int(OfferType)> GetRemainingOfferTime;  // seconds
inline Provider<int(OfferType)> GetOfferDuration;       // seconds
inline Provider<bool()> IsAnyOfferActive;

// Begins at 0, whereas GetIncomeBoostMultiplier begins at 1, so don't take it for a neutral factor
// before it is set.
inline float IncomeBoostMultiplier = 0;

PER_GAME_END

}  // namespace Managers::EventManager

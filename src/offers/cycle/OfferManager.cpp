/*
 * Runs the cycle of rewarded offers: it draws some from the pool, counts each down in a slot of
 * its own and rests between groups. An offer leaves its slot by running out or by being claimed.
 * Claiming anything but cash lengthens the effect's time and starts a counter, which tells the hub
 * how much is left and when it ends. slots holds what is on offer and counters what runs; a kind
 * found in either is not drawn. OfferTurn is held from the first slot to the last, so that other
 * offers wait.
 */
#include "offers/cycle/OfferManager.h"

#include <algorithm>
#include <cmath>

#include "core/data/tables/ContentCheck.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/time/Stopwatch.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "offers/OfferTurn.h"
#include "offers/cycle/RewardedOfferDatabaseSO.h"
#include "offers/cycle/TimedEffects.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;
using StopwatchLib::Stopwatch;

REGISTER(RewardedOfferDatabaseSO)
REGISTER(OfferManager)

namespace {
constexpr size_t mostSlots = 2;  // while effects run

/// The car drives, and is shown, by what its effects are now.
void TellEffect(OfferType type) {
    if (type == OfferType::PerformanceBoost) Hub::CalculateReachableSpeed();
    Hub::RewardedEffectStatusChanged();
}

bool IsIdle() { return Hub::RecentMainScreen == ScreenType::Idle; }
}  // namespace

void RewardedOfferDatabaseSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    const ContentCheck check(content, reader);
    check.That(offerDisplayTime > 0, "offerDisplayTime", "must be more than 0");
    for (const OfferData& offer : offerPool) {
        check.That(offer.type != OfferType::F1, "offerPool", "the race car comes by its own button only");
        // Cash has no counter and so needs no duration; another kind without one would add no time
        // to its effect.
        check.That(offer.type == OfferType::Cash || offer.counterDuration > 0, "offerPool",
                   std::string(NameOf(offer.type)) + " needs a counterDuration");
    }
}

// Null for a kind that the pool does not hold.
const OfferData* RewardedOfferDatabaseSO::Find(OfferType type) const {
    const auto offer = std::ranges::find(offerPool, type, &OfferData::type);
    return offer == offerPool.end() ? nullptr : &*offer;
}

void OfferManager::OnEnabled() {
    using Me = OfferManager;
    Listen(Hub::RewardedOfferClaimed, &Me::ClaimOffer);
    Listen(Hub::RewardedEffectActivated, &Me::OnEffectActivated);
    Listen(Hub::RewardedInfoRequested, &Me::Pause);
    Listen(Hub::RewardedInfoDenied, &Me::Resume);
    Listen(Hub::ChangeScreen, &Me::Resume);
    Listen(Hub::OnScreenChanged, &Me::OnScreenChanged);
    Listen(Hub::OffersPaused, &Me::OffersPaused);
    Listen(Hub::IsOfferActive, &Me::IsOfferActive);
    Listen(Hub::GetRemainingCounterTime, &Me::GetRemainingCounterTime);
    Listen(Hub::GetRemainingOfferTime, &Me::GetRemainingOfferTime);
    Listen(Hub::GetOfferDuration, &Me::GetOfferDuration);
}

Task<> OfferManager::Run() {
    co_await Until(&IsIdle);
    co_await Until([this] { return featureData->IsFeatureUnlocked(FeatureType::Shop); });
    co_await Until(&Stopwatch::IsInitialized);
    // Needs the stopwatches, hence the wait above. It comes before the wait for the first car, so
    // effects that still have time run on even while no offers are presented.
    RestoreCounters();
    isInitialized = true;
    co_await Until([this] { return reachedMaxLevelID->Value() >= database->firstCar; });
    co_await Seconds(database->betweenOffersDelay);

    Hub::ClearAllOffers();
    for (;;) {
        co_await Until([this] { return IsIdle() && slots.empty() && OfferTurn::IsFree(); });
        Present(database->offersPerGroup);
        // Without running effects a group must empty before the next one comes. With them a gap is
        // filled: two offers per group and one slot left call Present(1).
        while (!slots.empty()) {
            co_await Seconds(1);
            // While effects run, a place that is free is taken at once.
            if (!counters.empty() && !slots.empty() && slots.size() < mostSlots && IsIdle())
                Present(database->offersPerGroup - static_cast<int>(slots.size()));
        }
        co_await Until(&IsIdle);
        co_await Seconds(database->betweenOffersDelay);  // others have their turn
    }
}

bool OfferManager::HasTurn() const { return OfferTurn::IsFree() || OfferTurn::Has(*this); }

// Draws up to count kinds that are neither on offer nor running, and only cash while the formula
// car is active. A drawn kind leaves the candidates, so none comes twice, and a short list gives
// fewer offers. A count of zero or less presents nothing.
void OfferManager::Present(int count) {
    std::vector<const OfferData*> candidates;
    for (const OfferData& offer : database->offerPool)
        if (!FindSlot(offer.type) && !counters.contains(offer.type) &&
            (offer.type == OfferType::Cash || !Hub::FormulaActive))
            candidates.push_back(&offer);
    // Cash alone, while all effects run, would come again and again.
    const bool allEffectsRun = !counters.empty() && counters.size() + 1 == database->offerPool.size();
    // In a pool of four with three counters running, 3 + 1 equals 4; if cash is the one left,
    // nothing is presented.
    if (allEffectsRun && !candidates.empty() && candidates.front()->type == OfferType::Cash) return;
    for (; count > 0 && !candidates.empty(); count--) {
        const auto drawn = candidates.begin() + random->Range(0, static_cast<int>(candidates.size()));
        const OfferData& offer = **drawn;
        candidates.erase(drawn);
        // Whole seconds, rounded up: a display time of 7.5 counts from 8.
        Slot& slot = slots.emplace_back(&offer, static_cast<int>(std::ceil(database->offerDisplayTime)));
        OfferTurn::Take(*this);
        // The slot must be in the list by now, because CountDown looks it up by its kind without a
        // check for null.
        CountDown(offer.type, slot.countdown.Token()).Forget();
        Hub::RewardedOfferRequested(&offer);
    }
}

Task<> OfferManager::CountDown(OfferType type, CancelToken token) {
    for (int i = FindSlot(type)->remaining; i >= 1; i--) {
        // Looked up anew each round: other slots come and go meanwhile, and the vector moves its
        // elements, so a kept pointer would dangle.
        FindSlot(type)->remaining = i;
        Hub::RewardedOfferTimePublished(type, static_cast<float>(i), database->offerDisplayTime);
        co_await Seconds(1, token);
        // A pause holds the count here, after the second has passed and before the next number is
        // published.
        co_await Until([this] { return !isPaused; }, token);
    }
    Expire(type);
}

void OfferManager::Expire(OfferType type) {
    // The slot goes first, so whoever hears of the expiry already finds the kind off the list.
    RemoveSlot(type);
    Hub::RewardedOfferExpired(type);
}

/// The race car drives without other effects.
void OfferManager::OnEffectActivated(OfferType type) {
    if (type != OfferType::F1) return;
    // Walks the pool and not the slots, because Expire erases from the slots. Cash stays, being no
    // effect.
    for (const OfferData& offer : database->offerPool)
        if (offer.type != OfferType::Cash && FindSlot(offer.type)) Expire(offer.type);
}

OfferManager::Slot* OfferManager::FindSlot(OfferType type) {
    const auto slot = std::ranges::find(slots, type, [](const Slot& each) { return each.offer->type; });
    return slot == slots.end() ? nullptr : &*slot;
}

void OfferManager::RemoveSlot(OfferType type) {
    Slot* slot = FindSlot(type);
    if (!slot) return;
    // Moved out so that it outlives the erased slot and can be cancelled last, when the list and
    // the turn are settled.
    CancelSource countdown = std::move(slot->countdown);
    slots.erase(slots.begin() + (slot - slots.data()));
    // The turn covers the whole group and ends only with its last slot.
    if (slots.empty()) OfferTurn::End(*this);
    countdown.Cancel();
}

void OfferManager::ClaimOffer(const OfferData* offer) {
    Resume();
    // Also stops the countdown, so a claimed offer can't expire afterwards.
    RemoveSlot(offer->type);
    if (offer->type != OfferType::Cash) {
        // Has to come before StartCounter: RunCounter reads the time left and would end at once if
        // there were none.
        TimedEffects::Lengthen(NameOf(offer->type), TimeSpan::FromSeconds(offer->counterDuration));
        StartCounter(*offer);
    }
    PresentNext().Forget();
}

Task<> OfferManager::PresentNext() {
    co_await NextFrame();  // the same kind may come again: first everybody hears that the old one is gone
    // If that was the last slot, the turn was given up, and another offer may have taken it during
    // the frame. Then nothing is presented here, and Run brings the next group later.
    if (HasTurn()) Present(1);
}

void OfferManager::RestoreCounters() {
    for (const OfferData& offer : database->offerPool)
        if (TimedEffects::Remaining(NameOf(offer.type)) > TimeSpan()) StartCounter(offer);
}

void OfferManager::StartCounter(const OfferData& offer) {
    Hub::RewardedCounterRequested(&offer);
    Hub::RewardedEffectActivated(offer.type);
    // Follows the event by which OfferEffectController switches the effect on, so whoever is told
    // here finds it on.
    TellEffect(offer.type);
    CancelSource& counter = counters[offer.type];
    // An entry for this kind may exist already; it is reused with a fresh token for the new
    // RunCounter.
    counter.Renew();
    RunCounter(offer.type, counter.Token()).Forget();
}

Task<> OfferManager::RunCounter(OfferType type, CancelToken token) {
    // Others may have lengthened it meanwhile.
    while (TimedEffects::Remaining(NameOf(type)) > TimeSpan()) {
        Hub::RewardedCounterTimePublished(type, TimedEffects::Remaining(NameOf(type)));
        co_await Seconds(1, token);
    }
    // Erased before the events, so their listeners get zero from GetRemainingCounterTime and the
    // kind can be drawn again.
    counters.erase(type);
    Hub::RewardedOfferCounterExpired(type);
    // Comes after OfferEffectController has heard of the end, so the speed is not calculated with
    // a status still switched on.
    TellEffect(type);
}

TimeSpan OfferManager::GetRemainingCounterTime(OfferType type) {
    // Zero unless a counter runs here, whatever time is stored under the name.
    return counters.contains(type) ? TimedEffects::Remaining(NameOf(type)) : TimeSpan();
}
int OfferManager::GetRemainingOfferTime(OfferType type) {
    const Slot* slot = FindSlot(type);
    return slot ? slot->remaining : 0;
}
int OfferManager::GetOfferDuration(OfferType type) {
    return FindSlot(type) ? static_cast<int>(database->offerDisplayTime) : 0;
}

/// The idle screen may be a new one: it hears again what is on offer and what runs.
void OfferManager::OnScreenChanged(ScreenType screen) {
    // Before that Run has presented nothing, and RestoreCounters announces the running effects
    // itself.
    if (!isInitialized || screen != ScreenType::Idle) return;
    for (const Slot& slot : slots) Hub::RewardedOfferRequested(slot.offer);
    // The event needs the offer's data, which counters does not hold, so the pool is searched for
    // the running kinds.
    for (const OfferData& offer : database->offerPool)
        if (counters.contains(offer.type)) Hub::RewardedCounterRequested(&offer);
}

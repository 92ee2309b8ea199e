/*
 * Loads ads for one format by going down a list of units sorted by priority, and shows the first
 * one that is ready. Load() asks a unit; a failure moves on to the next after 5 seconds, silence
 * after 60, and success ends the descent until no ad is ready any more. One token, pendingLoad,
 * stands for the single wait under way, so a handler that starts a new wait renews it first.
 * Service events find their unit by id and run the callbacks that Show() stored in it; a closed ad
 * starts again from the top.
 */
#include "publishing/ads/SequentialAdController.h"

#include <algorithm>

#include "platform/partners/IAdMediation.h"
#include "platform/tasks/MainThread.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "publishing/RunSafely.h"
#include "publishing/SDKConfiguration.h"

namespace {
constexpr double waterfallHopDelay = 5;  // seconds
constexpr double longestAnswer = 60;     // seconds until a load, or a shown ad, counts as lost
constexpr double expiryCheck = 60;       // seconds between two looks whether a loaded ad is still there
}  // namespace

template <class... Args>
void SequentialAdController::Write(std::string_view pattern, const Args&... args) const {
    PipwhistleAPI::WriteLine("Sequential " + format + " " + Text::Format(pattern, args...));
}

std::string SequentialAdController::PlaceOf(const Unit& unit) const {
    // The tier is the position in units, counted from 1, as in tier1/3:p10:id. It comes from the
    // address, so the unit must be an element of the vector and not a copy.
    return Text::Format("tier{0}/{1}:p{2}:{3}", &unit - units.data() + 1, units.size(), unit.priority,
                        unit.id);
}

bool SequentialAdController::Begin(const char* name, IFullScreenAds& ads,
                                   const std::vector<AdUnitWithPriority>& configured,
                                   const AutoAdLoad& settings, const Event<const AdInfo&>& onPaid) {
    format = name;
    service = &ads;
    // The event and the service are kept by address and must outlive this controller.
    onRevenuePaid = &onPaid;
    AddUnits(configured);
    if (units.empty()) {
        Write("Init-Failed: reason=no-valid-ad-units-configured");
        return false;
    }
    Write("Init: units={0}, hopDelay={1}s, initialLoadDelay={2}s", units.size(), waterfallHopDelay,
          settings.loadAtStartDelay);
    Listen(ads.OnLoaded, &SequentialAdController::Loaded);
    Listen(ads.OnLoadFailed, &SequentialAdController::LoadFailed);
    Listen(ads.OnDisplayed, &SequentialAdController::Displayed);
    Listen(ads.OnClicked, &SequentialAdController::Clicked);
    Listen(ads.OnRewarded, &SequentialAdController::Rewarded);
    Listen(ads.OnDisplayFailed, &SequentialAdController::DisplayFailed);
    Listen(ads.OnHidden, &SequentialAdController::Hidden);
    Listen(ads.OnRevenuePaid, &SequentialAdController::Paid);
    if (settings.loadAtStart)
        LoadLater(units.front(), settings.loadAtStartDelay, pendingLoad.Token()).Forget();
    return true;
}

void SequentialAdController::AddUnits(const std::vector<AdUnitWithPriority>& configured) {
    for (const auto& [id, priority] : configured) {
        if (id.empty()) {
            Write("Init-Skip: reason=empty-ad-unit-id, priority={0}", priority);
        } else if (Find(id)) {
            // The first entry wins: if a comes with priority 1 and again with 9, it stays at 1.
            Write("Init-Skip: reason=duplicate-ad-unit-id, unit={0}", id);
        } else {
            units.push_back({id, priority});
        }
    }
    // Highest first; equal priorities keep their configured order, so 1, 5, 5 becomes the second,
    // the third, the first. Waiting tasks hold references to these elements, so the vector must
    // not change after Begin().
    std::stable_sort(units.begin(), units.end(),
                     [](const Unit& a, const Unit& b) { return a.priority > b.priority; });
}

const SequentialAdController::Unit* SequentialAdController::FindReady() const {
    const auto ready = std::find_if(units.begin(), units.end(),
                                    [this](const Unit& unit) { return service->IsReady(unit.id); });
    return ready == units.end() ? nullptr : &*ready;
}

SequentialAdController::Unit* SequentialAdController::Find(const std::string& id) {
    const auto found =
        std::find_if(units.begin(), units.end(), [&id](const Unit& unit) { return unit.id == id; });
    return found == units.end() ? nullptr : &*found;
}

void SequentialAdController::Load(const Unit& unit) {
    pendingLoad.Renew();
    if (service->IsReady(unit.id)) {
        Write("Load-Skipped: reason=already-loaded, unit={0}", PlaceOf(unit));
        return LoadOnceExpired(pendingLoad.Token()).Forget();
    }
    Write("Load-Attempt: unit={0}", PlaceOf(unit));
    // Set before the request, so an answer given within the service's Load() replaces this wait.
    // If none comes in 60 seconds, the unit is given up and the one from After() is asked.
    LoadLater(After(unit), longestAnswer, pendingLoad.Token()).Forget();
    service->Load(unit.id);
}

Task<> SequentialAdController::LoadLater(const Unit& unit, double seconds, CancelToken token) {
    co_await RealSeconds(seconds, token);
    Load(unit);
}

Task<> SequentialAdController::LoadOnceExpired(CancelToken token) {
    // Waits before it looks, as it is called when an ad has just been found. Any ready unit keeps
    // it waiting, not just the first.
    do {
        co_await RealSeconds(expiryCheck, token);
    } while (IsReady());
    Load(units.front());
}

void SequentialAdController::Show(const PipwhistleAPI::AdCallbacks& callbacks) {
    const Unit* ready = FindReady();
    if (!ready) {
        Write("Show-Failed: reason=no-ready-unit");
        MainThread::Run(callbacks.OnAdDisplayFailed);
        return;
    }
    // FindReady() gives a const unit, so Find() fetches it again to store the callbacks. They stay
    // with that unit, whatever is loaded meanwhile.
    Find(ready->id)->callbacks = callbacks;
    Write("Show-Dispatch: unit={0}", PlaceOf(*ready));
    pendingLoad.Renew();
    // Covers an ad that never reports its end; otherwise Hidden() or DisplayFailed() replaces this
    // wait.
    LoadLater(units.front(), longestAnswer, pendingLoad.Token()).Forget();
    service->Show(ready->id);
}

SequentialAdController::Unit* SequentialAdController::Note(const char* event, const std::string& id) {
    Unit* unit = Find(id);
    // Events for a unit that isn't in the list give null, and the handlers stop there without a
    // log line.
    if (unit) Write("{0}: unit={1}", event, PlaceOf(*unit));
    return unit;
}

void SequentialAdController::Loaded(const AdInfo& ad) {
    Unit* unit = Note("Load-Success", ad.unit);
    if (!unit) return;
    unit->failedLoads = 0;
    pendingLoad.Renew();
    LoadOnceExpired(pendingLoad.Token()).Forget();
}

void SequentialAdController::LoadFailed(const std::string& id, const AdError& error) {
    Unit* unit = Note("Load-Failed", id);
    if (!unit) return;
    unit->failedLoads++;
    const Unit& next = After(*unit);
    Write("Hop-Scheduled: error={0}:{1}, attempt={2}, next={3}, in={4}s", error.code, error.message,
          unit->failedLoads, PlaceOf(next), waterfallHopDelay);
    pendingLoad.Renew();
    LoadLater(next, waterfallHopDelay, pendingLoad.Token()).Forget();
}

void SequentialAdController::Displayed(const AdInfo& ad) {
    Unit* unit = Note("Display-Start", ad.unit);
    if (!unit) return;
    PipwhistleAPI::TrackUAEvent("ad_view", {});
    RunOnce(unit->callbacks.OnAdDisplayStart);
}

void SequentialAdController::Clicked(const AdInfo& ad) {
    Unit* unit = Note("Click", ad.unit);
    if (!unit) return;
    PipwhistleAPI::TrackUAEvent("ad_clicked", {});
    RunOnce(unit->callbacks.OnAdClicked);
}

void SequentialAdController::Paid(const AdInfo& ad) {
    Unit* unit = Note("Revenue-Paid", ad.unit);
    if (!unit) return;
    RunOnce(unit->callbacks.OnAdRevenuePaid, ad);
    PipwhistleAPI::OnAnyAdRevenuePaidGlobal(ad);
    (*onRevenuePaid)(ad);
}

void SequentialAdController::Rewarded(const AdInfo& ad) {
    if (Unit* unit = Note("Reward-Granted", ad.unit)) RunOnce(unit->callbacks.OnRewardReceived);
}

void SequentialAdController::DisplayFailed(const AdInfo& ad, const AdError& error) {
    Unit* unit = Note("Display-Failed", ad.unit);
    if (!unit) return;
    Write("Reload-Requested: error={0}:{1}", error.code, error.message);
    RunOnce(unit->callbacks.OnAdDisplayFailed);
    // The same unit is tried again, not the top one; if it still has an ad, Load() only watches
    // for its expiry.
    Load(*unit);
}

void SequentialAdController::Hidden(const AdInfo& ad) {
    Unit* unit = Note("Display-End", ad.unit);
    if (!unit) return;
    // The reward callback is left in the unit, so a reward reported after the end still reaches
    // the game.
    RunOnce(unit->callbacks.OnAdDisplayEnd);
    Load(units.front());
}

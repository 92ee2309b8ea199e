#pragma once
#include <vector>

#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "publishing/ads/IAdController.h"

class IFullScreenAds;
struct AdError;
struct AdInfo;
struct AdUnitWithPriority;
struct AutoAdLoad;

/// Asks the mediation's units of one format for an ad, the best first: a unit that has none passes the turn
/// to the next, as does one that doesn't answer, and nothing more is loaded while one has an ad.
class SequentialAdController : public Component, public IAdController {
public:
    /// Answers false when there is no usable unit. `format` is for the log, `onPaid` for who wants to know.
    bool Begin(const char* format, IFullScreenAds& service, const std::vector<AdUnitWithPriority>& units,
               const AutoAdLoad& settings, const Event<const AdInfo&>& onPaid);

    bool IsReady() const override { return FindReady(); }
    void Show(const PipwhistleAPI::AdCallbacks& callbacks) override;
    bool IsFirst(const std::string& unit) const { return units.front().id == unit; }

private:
    struct Unit {
        std::string id;
        int priority = 0;
        int failedLoads = 0;  // one after the other
        PipwhistleAPI::AdCallbacks callbacks;
    };
    const Unit* FindReady() const;
    /// None when it is another controller's.
    Unit* Find(const std::string& id);
    void AddUnits(const std::vector<AdUnitWithPriority>& configured);

    void Load(const Unit& unit);
    const Unit& After(const Unit& unit) const { return &unit == &units.back() ? units.front() : (&unit)[1]; }
    Task<> LoadLater(const Unit& unit, double seconds, CancelToken token);
    /// An ad may go without a word before anybody asks for it.
    Task<> LoadOnceExpired(CancelToken token);

    void Loaded(const AdInfo& ad);
    void LoadFailed(const std::string& id, const AdError& error);
    void Displayed(const AdInfo& ad);
    void Clicked(const AdInfo& ad);
    void Rewarded(const AdInfo& ad);
    void DisplayFailed(const AdInfo& ad, const AdError& error);
    void Hidden(const AdInfo& ad);
    void Paid(const AdInfo& ad);

    template <class... Args>
    void Write(std::string_view pattern, const Args&... args) const;
    std::string PlaceOf(const Unit& unit) const;
    /// Logs what happened to the unit, and finds it.
    Unit* Note(const char* event, const std::string& id);

    std::string format;
    IFullScreenAds* service = nullptr;
    const Event<const AdInfo&>* onRevenuePaid = nullptr;
    std::vector<Unit> units;  // the best first
    CancelSource pendingLoad;
};

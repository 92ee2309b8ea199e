#pragma once
#include <set>
#include <vector>

#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "publishing/Partner.h"

class Advertising;
class AttributionPartner;
class EventTracking;
class RemoteValues;

/// The publishing kit. It stands in the game's first scene, starts the outside services one after another,
/// and lets the game go on when those are ready that its configuration calls preconditions, and after some
/// seconds in any case.
class PipwhistleMono : public Component {
    void OnCreated() override;
    void OnApplicationQuit() override;

    void InitializePipwhistle(const PipwhistleAPI::Delegates& game);
    Task<> InitializePipwhistleRoutine();
    Task<> RunInitializer(Partner& partner);
    Task<> LogWhenReady(Partner& partner);
    bool IsThirdPartiesInitialized() const;
    bool IsSettled(const Partner& partner) const;
    bool IsLate() const;
    Task<> SlowUpdate();

    bool IsInitialized() { return isInitialized; }
    bool IsFirstSession();
    bool HasInternetConnection();
    bool IsDevModeEnabled() { return configs->pipwhistle.devMode; }
    void EnableDevMode(bool enabled);
    void AddDebugMethods();
    void WriteLine(std::string_view text);
    void TrackEvent(std::string_view name);

    Inject<SDKConfiguration> configs{this};
    Inject<RemoteValues> remoteValues{this};

    std::vector<Partner*> partners;   // on this object, in the order in which they start
    std::set<const Partner*> failed;  // of them, for whom nobody needs to wait
    AttributionPartner* attribution = nullptr;
    EventTracking* events = nullptr;
    Advertising* ads = nullptr;
    std::optional<PipwhistleAPI::Delegates> delegates;
    double began = 0;  // real time
    bool isInitialized = false;
};

#pragma once
#include <optional>
#include <string>

#include "platform/events/Event.h"
#include "platform/tasks/Task.h"

struct AttributionSettings {
    std::string appToken;
    bool isProduction = true;
    bool logsAll = false;
    std::string defaultTracker;
    std::string preinstallFile;
    bool tracksPreinstall = false;
    bool sendsInBackground = false;
    bool opensDeferredLinks = false;
    bool readsCosts = false;
    bool readsAdvertisingId = false;
    bool usesAdServices = false;
    bool usesAdNetworkAttribution = false;
    bool usesLinkMe = false;
    bool isForChildren = false;  // by law
    bool isKidsApp = false;      // by the store's programme
};

/// Which advertisement brought the player.
struct Attribution {
    std::string adgroup, campaign, creative, network, clickLabel;
    std::optional<double> costAmount;
    std::string costType, trackerName, trackerToken, socialInstallReferrer;
};

struct AttributionReply {
    std::string token;  // of the event; empty for a session
    std::string message;
    std::string response;  // JSON
};

struct AttributionAdRevenue {
    std::string source;  // the mediation platform
    double revenue = 0;
    std::string currency;
    std::string network, unit, placement;
};

/// Finds out which advertisement brought the player, and what that player is worth.
class IAttribution {
public:
    virtual ~IAttribution() = default;
    /// Goes with every event.
    virtual void AddParameter(const std::string& name, const std::string& value) = 0;
    virtual void Start(const AttributionSettings& settings) = 0;
    virtual void TrackEvent(const std::string& token) = 0;
    virtual void TrackAdRevenue(const AttributionAdRevenue& revenue) = 0;

    virtual Task<Attribution> GetAttribution() = 0;
    virtual Task<std::string> GetDeviceId() = 0;  // its own
    /// Nobody asks where the settings don't let it be read.
    virtual Task<std::string> GetAdvertisingId() = 0;
    virtual Task<std::string> GetVendorId() = 0;
    virtual Task<std::string> GetVersion() = 0;

    Event<const AttributionReply&> OnEventSent;
    Event<const AttributionReply&> OnEventFailed;
    Event<const AttributionReply&> OnSessionSent;
    Event<const AttributionReply&> OnSessionFailed;
    Event<const Attribution&> OnAttributionChanged;
};

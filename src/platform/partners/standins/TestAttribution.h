#pragma once
#include "platform/partners/IAttribution.h"
#include "platform/partners/standins/StandIn.h"

/// Knows a player who came by no advertisement, unless a test names one.
class TestAttribution : public IAttribution, public StandIn {
public:
    Attribution attribution{.network = "Organic", .trackerName = "Organic"};
    bool failsToSend = false;
    bool isSearching = false;  // has no attribution to tell yet
    bool hidesDeviceId = false;

    void AddParameter(const std::string& name, const std::string& value) override;
    void Start(const AttributionSettings& settings) override;
    void TrackEvent(const std::string& token) override;
    void TrackAdRevenue(const AttributionAdRevenue& revenue) override;

    Task<Attribution> GetAttribution() override;
    Task<std::string> GetDeviceId() override;
    Task<std::string> GetAdvertisingId() override;
    Task<std::string> GetVendorId() override;
    Task<std::string> GetVersion() override;

private:
    Task<> Send(std::string token);
    Task<std::string> Answer(std::string text);
};

#pragma once
#include "platform/partners/ICrashReports.h"
#include "platform/partners/IGameAnalytics.h"
#include "platform/partners/standins/StandIn.h"

struct AdInfo;

/// Writes what it is told to the partners' log.
class TestGameAnalytics : public IGameAnalytics {
public:
    void Start(const std::string& gameVersion) override;
    void FollowAdRevenue(IAdMediation& mediation) override;
    void TrackEvent(const std::string& name, const EventParameters& parameters) override;
    void TrackProgression(Progression progression, const std::string& level) override;
    void TrackPurchase(const std::string& currency, int cents, const std::string& category,
                       const std::string& product, const std::string& cart) override;

private:
    void OnAdPaid(const AdInfo& ad);
};

/// The same for crash reports; on this device nothing is missing, unless a test says so.
class TestCrashReports : public ICrashReports, public StandIn {
public:
    bool hasDependencies = true;

    Task<bool> CheckDependencies() override;
    void ReportUncaughtErrors(bool) override {}
    Task<std::string> GetAuthToken() override;
    void TrackEvent(const std::string& name, const std::vector<CrashReportParameter>& parameters) override;
};

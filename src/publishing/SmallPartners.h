/*
 * Declares three partners that have nothing but boot options in the configuration. Each hands out
 * its own section of the shared configs, and each has its own idea of being ready: after a check,
 * at once, or when the SDK says so.
 */
#pragma once
#include "platform/tasks/Task.h"
#include "publishing/Partner.h"

class IAdMediation;
class ICrashReports;
class IGameAnalytics;
class ISocial;

class CrashAnalyticsPartner : public Partner {
public:
    SdkType Type() const override { return SdkType::CrashAnalyticsSdk; }
    const BootConfiguration& Boot() const override { return configs->crashAnalytics; }
    void Initialize(const PipwhistleAPI::Delegates&) override { CheckDependencies().Forget(); }
    bool IsInitialized() const override { return isChecked; }

private:
    Task<> CheckDependencies();
    Inject<ICrashReports> crashReports{this};
    // True once the check has ended, whatever came out of it; it doesn't say that crash reports
    // work.
    bool isChecked = false;
};

class GameMetricsPartner : public Partner {
public:
    SdkType Type() const override { return SdkType::GameMetricsSdk; }
    const BootConfiguration& Boot() const override { return configs->gameMetrics; }
    void Initialize(const PipwhistleAPI::Delegates&) override;
    bool IsInitialized() const override { return true; }  // it starts at once

private:
    Inject<IGameAnalytics> analytics{this};
    Inject<IAdMediation> mediation{this};
};

class SocialPartner : public Partner {
public:
    SdkType Type() const override { return SdkType::Social; }
    const BootConfiguration& Boot() const override { return configs->social; }
    void Initialize(const PipwhistleAPI::Delegates&) override;
    // Asks the SDK itself, so a failed start keeps this partner unready.
    bool IsInitialized() const override;

private:
    Task<> Start();
    void ShowGame(bool shown);
    Inject<ISocial> social{this};
};

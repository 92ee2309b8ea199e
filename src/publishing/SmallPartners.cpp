/*
 * Starts the kit's crash reports, game metrics and social network, each through its injected
 * interface. Initialize sets the work going and returns; where that work is a task, IsInitialized
 * tells later how it went.
 */
#include "publishing/SmallPartners.h"

#include "platform/device/Device.h"
#include "platform/log/Log.h"
#include "platform/partners/ICrashReports.h"
#include "platform/partners/IGameAnalytics.h"
#include "platform/partners/ISocial.h"
#include "platform/time/Clock.h"

Task<> CrashAnalyticsPartner::CheckDependencies() {
    try {
        if (co_await crashReports->CheckDependencies())
            crashReports->ReportUncaughtErrors(true);
        else
            Log::Warning("[Pipwhistle] ERROR: No crash reports: the device lacks what they need");
    } catch (const std::exception& error) {
        Log::Warning("[Pipwhistle] ERROR: No crash reports: {}", error.what());
    }
    // Set after a failure too, so that a device without crash reports doesn't look unready for
    // ever.
    isChecked = true;
}

void GameMetricsPartner::Initialize(const PipwhistleAPI::Delegates&) {
    analytics->Start(Device::This().application.version);
    analytics->FollowAdRevenue(*mediation);
}

void SocialPartner::Initialize(const PipwhistleAPI::Delegates&) {
    Listen(social->OnGameShown, &SocialPartner::ShowGame);
    Start().Forget();
}

Task<> SocialPartner::Start() {
    if (!social->IsStarted()) co_await social->Start();
    if (social->IsStarted()) {
        social->TrackActivation();
    } else {
        Log::Warning("[Pipwhistle] ERROR: SocialSDK couldn't initialized.");
    }
}

bool SocialPartner::IsInitialized() const { return social->IsStarted(); }

// Game time stands still while the game is hidden: shown as false gives scale 0, as true gives 1.
void SocialPartner::ShowGame(bool shown) { Clock::SetTimeScale(shown ? 1 : 0); }

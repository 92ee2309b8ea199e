/*
 * Brings up the client and the sign-in, waits for a precondition, reads the remote configuration
 * and only then starts the save mirror. Initialize has to come before Boot, which throws when
 * there are settings but no client. The mirror starts to collect before the sign-in and may send
 * only after it, whether or not the sign-in went well. Apart from that, stamina reports arrive
 * through an event from OnEnabled on and end as a leaderboard record, if the sign-in is ready by
 * then.
 */
#include "backend/game/VessikBootstrap.h"

#include "backend/game/VessikCloudSaveRemoteSettings.h"
#include "backend/game/VessikDebug.h"
#include "backend/game/VessikLogger.h"
#include "backend/game/VessikSaveMirror.h"
#include "backend/game/VessikSettings.h"
#include "core/hub/PipwhistleRecords.h"
#include "core/hub/VessikStaminaLeaderboard.h"
#include "core/hub/WaitUntilWithTimeout.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Format.h"

using namespace VessikFramework;

REGISTER(VessikBootstrap)

namespace {

constexpr auto LeaderboardId = "weekly_stamina_test";
constexpr double StaminaDebounce = 5;  // real seconds

constexpr auto LastSettingsPrefsKey = "vessik.framework.cloud_settings";

/// An experiment about something else has a value that is no settings. Then the last ones hold.
std::optional<VessikCloudSaveRemoteSettings> CloudSettings() {
    const PipwhistleAPI::Experiments experiments = PipwhistleAPI::TryGetExperiments();
    if (!experiments.Primary) return std::nullopt;
    const std::string& value = experiments.Primary->Value;
    const auto settings = VessikCloudSaveRemoteSettings::TryParse(value);
    if (!settings) return VessikCloudSaveRemoteSettings::TryParse(Preferences::GetText(LastSettingsPrefsKey));
    // Only a text that parsed gets here, so an unrelated experiment can't replace the last good
    // one. Settings that say disabled are kept as well, and go on holding in the same way.
    Preferences::Set(LastSettingsPrefsKey, value);
    return settings;
}

}  // namespace

void VessikBootstrap::OnEnabled() {
    Listen(VessikStaminaLeaderboard::Report, &VessikBootstrap::OnStaminaReport);
}

void VessikBootstrap::Initialize() {
    if (!settings) return;  // the backend idles; what is missing was told when it was looked for
    Client = std::make_unique<VessikClient>(settings->BaseUrl, WebRequestHandler(settings->Timeout));
    // Either source is enough. The preference is read only here, so a change to it shows after the
    // next Initialize.
    VessikLogger::Enabled = settings->Logs || Preferences::GetInt(VessikDebug::LogsEnabledPrefsKey) == 1;
    Auth = std::make_unique<VessikAuth>(*Client, *signIn);
    Log::Info("Vessik initialized.");
}

void VessikBootstrap::Boot(std::function<bool()> precondition) {
    if (!settings) return;
    if (!Client) throw std::logic_error("Vessik not initialized. Call Initialize() first.");
    Log::Info("Vessik booting.");
    BootRoutine(std::move(precondition)).Forget();
}

Task<> VessikBootstrap::BootRoutine(std::function<bool()> precondition) {
    co_await WaitUntilWithTimeout(precondition, static_cast<float>(bootTimeoutSeconds));
    // The wait's own result isn't used; asking once more tells a timeout from success.
    if (!precondition()) co_return VessikLogger::Log("Vessik boot timed out.");
    const std::optional<VessikCloudSaveRemoteSettings> cloud = CloudSettings();
    if (!cloud || !cloud->enabled) co_return VessikLogger::Log("Disabled (settings/RC).");

    // Zeros leave the mirror its defaults, batches of 60 every 120 seconds.
    saveMirror->Configure(cloud->batch_size, static_cast<float>(cloud->flush_interval));
    saveMirror->Bind(*Client, *Auth);
    saveMirror->StartMirroring();
    VessikDebug::Register();

    const bool isSignedIn = co_await SignInAsync();
    if (isSignedIn) co_await saveMirror->HydrateCollectionAsync();
    // This comes even after a failed sign-in: without it the mirror's loop could never start a
    // flush, and it is the flush that signs in again.
    saveMirror->AllowFlush();
    if (!isSignedIn) co_return;  // the next flush tries again
    saveMirror->RequestFlush();
    VessikLogger::Log("Ready.");
}

Task<bool> VessikBootstrap::SignInAsync() {
    bool isSignedIn = false;
    std::string failure;
    try {
        isSignedIn = co_await Auth->BootAsync();
        failure = Auth->LastFailure;
    } catch (const std::exception&) {
        failure = VessikLogger::Format(std::current_exception());
    }
    VessikAuth::TrackEvent("vessik_auth", isSignedIn);
    if (isSignedIn) {
        VessikLogger::Log("Auth ok userId=" + Auth->UserId);
    } else {
        VessikLogger::Warn(
            Text::Format("Auth failed ({0}); flush will retry.", failure.empty() ? "unknown" : failure));
    }
    co_return isSignedIn;
}

void VessikBootstrap::OnStaminaReport(int levelId, int staminaLevel) {
    // Each report starts the wait anew. With reports at 0, 3 and 6 seconds there is one write, at
    // 11, with the values of the last.
    staminaReport.Renew();
    WriteStaminaRecord(levelId, staminaLevel, staminaReport.Token()).Forget();
}

Task<> VessikBootstrap::WriteStaminaRecord(int levelId, int staminaLevel, CancelToken token) {
    co_await RealSeconds(StaminaDebounce, token);
    // Asked after the wait, so a sign-in that finishes meanwhile still counts. A report that finds
    // it not ready is dropped, not kept for later.
    if (!IsReady()) co_return;
    try {
        co_await Client->WriteLeaderboardRecordAsync(
            LeaderboardId, {.Score = std::to_string(levelId), .Subscore = std::to_string(staminaLevel)});
        VessikLogger::Log(
            Text::Format("Stamina leaderboard write ok: score={0} subscore={1}", levelId, staminaLevel));
    } catch (const std::exception&) {
        VessikLogger::Warn("Stamina leaderboard write failed", std::current_exception());
    }
}

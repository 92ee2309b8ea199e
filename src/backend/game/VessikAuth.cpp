/*
 * Signs the player in by trying one way after another: the kept refresh token, then the Play Games
 * account, then the device id. Each way ends in ApplySession, which puts the access token into the
 * shared client, and that token alone decides IsReady. The refresh token in Credentials and the
 * provider in Preferences steer the next start. Through socialMayComeLater, a failed Play Games
 * step tells BootCoreAsync whether it is worth waiting for.
 */
#include "backend/game/VessikAuth.h"

#include "backend/client/ApiException.h"
#include "backend/client/VessikClient.h"
#include "backend/game/VessikLogger.h"
#include "core/hub/PipwhistleAPI.h"
#include "platform/partners/ISignIn.h"
#include "platform/random/Random.h"
#include "platform/storage/Credentials.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/AnswerWithin.h"

using namespace VessikFramework;

namespace {

constexpr double SocialTimeout = 20;  // seconds for each step, some of which ask the player

constexpr auto RefreshPrefsKey = "vessik.framework.refresh_token";
constexpr auto AuthTokenPrefsKey = "vessik.framework.auth_token";  // of earlier versions
constexpr auto DeviceIdPrefsKey = "vessik.framework.device_id";
constexpr auto ProviderPrefsKey = "vessik.framework.auth_provider";
constexpr auto SocialLinkedPrefsKey = "vessik.framework.social_linked";
constexpr auto SocialFailedPrefsKey = "vessik.framework.social_failed";  // in the last run

constexpr std::string_view ProviderDevice = "device";
constexpr std::string_view ProviderPlayGames = "playgames";
constexpr std::string_view ProviderGameCenter = "gamecenter";

void Keep(std::string_view key, const auto& value) {
    Preferences::Set(key, value);
    Preferences::Flush();
}

/// Whoever knows it can play as this guest: it goes to the backend, and nowhere else.
std::string DeviceId() {
    // Made once and written out before its first use, so that later starts send the same id and
    // come back to the same guest.
    if (Preferences::GetText(DeviceIdPrefsKey).empty())
        Keep(DeviceIdPrefsKey, Random(Random::NewSeed()).UniqueId());
    return std::string(Preferences::GetText(DeviceIdPrefsKey));
}

bool IsSocialUser() {
    return VessikAuth::Provider() == ProviderPlayGames || VessikAuth::Provider() == ProviderGameCenter;
}

bool IsDeviceGuest() {
    const std::string_view provider = VessikAuth::Provider();
    // Without a kept provider, the device id decides. A new installation has neither, so it tries
    // the social way first. Once an id was made, even if that sign-in failed, the player counts as
    // a guest.
    return provider.empty() ? Preferences::Has(DeviceIdPrefsKey) : provider == ProviderDevice;
}

/// Whether the backend knows the session no longer. Anything else may be over the next time.
bool IsRejection(int status) { return status == 400 || status == 401 || status == 403 || status == 404; }

}  // namespace

// The mark is read only here, so what BootCoreAsync writes during this run counts from the next
// one on.
VessikAuth::VessikAuth(VessikClient& client, ISignIn& signIn)
    : client(client), signIn(signIn), socialFailedBefore(Preferences::GetInt(SocialFailedPrefsKey) == 1) {}

bool VessikAuth::IsReady() const { return !client.AccessToken.empty(); }
std::string_view VessikAuth::Provider() { return Preferences::GetText(ProviderPrefsKey); }
bool VessikAuth::IsSocialLinked() { return Preferences::GetInt(SocialLinkedPrefsKey) == 1; }

void VessikAuth::TrackEvent(std::string_view name, bool success) {
    PipwhistleAPI::TrackCustomEvent(name, {{"success", success ? "True" : "False"}});
}

Task<bool> VessikAuth::BootAsync() {
    // While a boot runs, callers share its task, so the refresh token isn't sent twice at once.
    // After it has ended, the next call starts a new one.
    if (!bootTask.IsRunning()) bootTask = BootCoreAsync();
    return bootTask;
}

Task<bool> VessikAuth::BootCoreAsync() {
    bool isSignedIn = co_await TryRefreshAsync();
    // A session that the backend didn't reject waits for a better moment. Another way in could lead to
    // another account.
    if (!isSignedIn && !Credentials::Get(RefreshPrefsKey).empty()) co_return false;
    if (!isSignedIn && !IsDeviceGuest()) isSignedIn = co_await TryAuthenticateSocialAsync();
    // Who has such an account doesn't become a guest because it can't be reached now. Where that was so in
    // the last run, too, he is one for this run.
    const bool isLate = !isSignedIn && socialMayComeLater && IsSocialUser();
    // Say the provider is "playgames" and the backend answers 503. The first run sets the mark and
    // answers false; the next finds socialFailedBefore true and goes on with the device's account.
    if (isLate) Keep(SocialFailedPrefsKey, 1);
    if (isLate && !socialFailedBefore) co_return false;
    if (!isSignedIn) isSignedIn = co_await AuthenticateDeviceAsync();
    // The device sign-in has just kept the guest's refresh token. With it, the next start would
    // renew the guest's session instead of trying the player's own account.
    if (isLate) Credentials::Delete(RefreshPrefsKey);
    const bool isStillAsked = socialSignInTask && socialSignInTask->IsRunning();
    // Not awaited, so the boot doesn't wait for the player to answer a prompt. If an earlier
    // sign-in is still open, linking is left out.
    if (isSignedIn && IsDeviceGuest() && !isStillAsked) TryLinkSocialAsync().Forget();
    co_return isSignedIn;
}

Task<bool> VessikAuth::TryRefreshAsync() {
    const std::string token = Credentials::Get(RefreshPrefsKey);
    if (token.empty()) co_return false;
    try {
        if (ApplySession(co_await client.SessionRefreshAsync({.Token = token}), "")) co_return true;
    } catch (const std::exception&) {
        LastFailure = VessikLogger::Warn("SessionRefresh failed", std::current_exception());
        // The status is 0 when nobody answered, so a lost connection or a 503 keeps the refresh
        // token, and BootCoreAsync stops there. A 401 goes on to ClearSession, as does an answer
        // without a usable access token.
        if (!IsRejection(StatusOf(std::current_exception()))) {
            InvalidateAccess();
            co_return false;
        }
    }
    ClearSession();
    co_return false;
}

Task<bool> VessikAuth::AuthenticateDeviceAsync() {
    try {
        const Session session = co_await client.AuthenticateDeviceAsync(
            {.Device = Device{.Id = DeviceId(), .Platform = DevicePlatform::PLATFORM_ANDROID}});
        // A player with a social provider keeps it while he plays on the device's account, so that
        // a later start asks for the social one again.
        if (ApplySession(session, IsSocialUser() ? "" : ProviderDevice)) co_return true;
        LastFailure = "empty session";
        VessikLogger::Warn("Device auth returned empty session.");
    } catch (const std::exception&) {
        LastFailure = VessikLogger::Warn("Device auth failed", std::current_exception());
    }
    co_return false;
}

Task<bool> VessikAuth::TryAuthenticateSocialAsync() {
    socialMayComeLater = false;
    try {
        const std::optional<AccountPlayGames> account = co_await FetchPlayGamesAccountAsync();
        if (!account) co_return false;
        const Session session = co_await client.AuthenticatePlayGamesAsync({.Account = account});
        if (!ApplySession(session, ProviderPlayGames)) co_return false;
        Preferences::Delete(SocialFailedPrefsKey);
        TrackEvent("vessik_social_auth", true);
        co_return true;
    } catch (const std::exception&) {
        LastFailure = VessikLogger::Warn("Social auth failed", std::current_exception());
        socialMayComeLater = !IsRejection(StatusOf(std::current_exception()));
        TrackEvent("vessik_social_auth", false);
        co_return false;
    }
}

Task<> VessikAuth::TryLinkSocialAsync() {
    if (linkAttempted || IsSocialLinked()) co_return;
    // Set before the first wait, so that another boot in the meantime doesn't begin a second link.
    linkAttempted = true;
    try {
        const std::optional<AccountPlayGames> account = co_await FetchPlayGamesAccountAsync();
        if (!account) co_return;
        co_await client.LinkPlayGamesAsync(*account);
        Keep(SocialLinkedPrefsKey, 1);
        VessikLogger::Log("Social account linked to guest.");
        TrackEvent("vessik_social_link", true);
    } catch (const std::exception&) {
        // LastFailure is left alone here, because the player stays signed in.
        VessikLogger::Warn("Social link failed; staying guest", std::current_exception());
        TrackEvent("vessik_social_link", false);
    }
}

/// One that takes too long may well answer the next time.
template <class T>
Task<T> VessikAuth::AskDevice(Task<T> step, T otherwise) {
    // When the time is up, this gives the substitute while the step itself may go on. A step that
    // still runs afterwards has therefore timed out.
    const T answer = co_await AnswerWithin(SocialTimeout, step, otherwise);
    socialMayComeLater = step.IsRunning();
    if (step.IsRunning()) VessikLogger::Warn("Social step timed out.");
    co_return answer;
}

Task<std::optional<AccountPlayGames>> VessikAuth::FetchPlayGamesAccountAsync() {
    if (!socialSignInTask) socialSignInTask = SignInPlayGamesAsync();
    const SignInStatus status = co_await AskDevice(*socialSignInTask, SignInStatus::Error);
    // Replaces what AskDevice noted: an Error that came in time may pass as well, while Cancelled
    // stands for this run.
    socialMayComeLater = status == SignInStatus::Error;
    // Only a finished failure is dropped, and only for a player with such an account, so his next
    // boot asks anew. A sign-in that still runs is kept and waited for again.
    if (socialMayComeLater && IsSocialUser() && !socialSignInTask->IsRunning()) socialSignInTask.reset();
    if (status != SignInStatus::Success) co_return std::nullopt;
    // Sets socialMayComeLater once more: a timeout may pass, an empty code that came in time may
    // not.
    const std::string code = co_await AskDevice(signIn.GetServerCode(), std::string());
    if (code.empty()) co_return std::nullopt;
    co_return AccountPlayGames{.Auth_code = code};
}

Task<SignInStatus> VessikAuth::SignInPlayGamesAsync() {
    const SignInSettings settings = signIn.Settings();
    if (settings.appId.empty() || settings.webClientId.empty()) {
        VessikLogger::Warn("Play Games not configured (app id / web client id).");
        // Error would count as something that may pass, and a player with a social provider would
        // be kept waiting for it.
        co_return SignInStatus::Cancelled;
    }
    try {
        signIn.Activate();
        co_return co_await signIn.SignIn();
    } catch (const std::exception&) {
        VessikLogger::Warn("Play Games sign-in unavailable", std::current_exception());
        co_return SignInStatus::Cancelled;
    }
}

bool VessikAuth::ApplySession(const Session& session, std::string_view provider) {
    const std::string token = session.Access_token.value_or("");
    // It becomes part of a header, and a line break in it would begin another one.
    if (token.empty() || token.find_first_of("\r\n") != token.npos) return false;
    client.AccessToken = token;
    UserId = session.User_id.value_or("");
    LastFailure.clear();
    // An answer without a refresh token replaces the old one with an empty text, which
    // TryRefreshAsync takes as none.
    Credentials::Set(RefreshPrefsKey, session.Refresh_token.value_or(""));
    // After a refresh the provider comes in empty, and the kept one stays.
    if (!provider.empty()) Keep(ProviderPrefsKey, provider);
    return true;
}

void VessikAuth::InvalidateAccess() { client.AccessToken.clear(); }

// Provider and device id stay, so the boot that goes on from here still knows which way in the
// player used.
void VessikAuth::ClearSession() {
    InvalidateAccess();
    UserId.clear();
    Credentials::Delete(RefreshPrefsKey);
    Credentials::Delete(AuthTokenPrefsKey);
}

#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "backend/records/Accounts.h"
#include "platform/partners/ISignIn.h"
#include "platform/tasks/Task.h"
#include "platform/tasks/TaskOwner.h"

namespace VessikFramework {
class VessikClient;
}

/// Signs the player in to the backend, and keeps the session from one start to the next. A new player comes
/// in with the device's account for games, or else as a guest who is known by this installation only. A
/// guest's account for games is linked later on, so that his progress can be found again.
class VessikAuth : public TaskOwner {
public:
    VessikAuth(VessikFramework::VessikClient& client, ISignIn& signIn);
    ~VessikAuth() override { EndTasks(); }
    std::string Describe() const override { return "VessikAuth"; }

    /// Answers whether the player is signed in. Who asks meanwhile gets the same answer.
    Task<bool> BootAsync();
    /// The backend doesn't accept our token any more. The next `BootAsync` gets another one.
    void InvalidateAccess();

    /// Tells analytics how a step ended.
    static void TrackEvent(std::string_view name, bool success);

    bool IsReady() const;
    std::string UserId;       // empty before the player is signed in
    std::string LastFailure;  // of the last time; empty when it went well

    // Kept from one start to the next.

    static std::string_view Provider();
    static bool IsSocialLinked();

private:
    using Session = VessikFramework::Session;
    using AccountPlayGames = VessikFramework::AccountPlayGames;

    Task<bool> BootCoreAsync();
    Task<bool> TryRefreshAsync();
    Task<bool> AuthenticateDeviceAsync();
    Task<bool> TryAuthenticateSocialAsync();
    Task<> TryLinkSocialAsync();
    Task<std::optional<AccountPlayGames>> FetchPlayGamesAccountAsync();
    /// Cancelled when the player doesn't want to, or can't on this device.
    Task<SignInStatus> SignInPlayGamesAsync();
    template <class T>
    Task<T> AskDevice(Task<T> step, T otherwise);
    /// Answers false, and changes nothing, when there is no token in the session.
    bool ApplySession(const Session& session, std::string_view provider);
    void ClearSession();

    VessikFramework::VessikClient& client;
    ISignIn& signIn;
    Task<bool> bootTask;
    // One for each run of the game: the player is asked only once, unless he has an account that can't be
    // reached yet.
    std::optional<Task<SignInStatus>> socialSignInTask;
    const bool socialFailedBefore;
    bool socialMayComeLater = false;  // the last time it failed for a reason that may pass
    bool linkAttempted = false;
};

/*
 * Puts the backend's values and actions into the debug console. Each entry asks for the bootstrap
 * instance at the moment it is used and keeps no pointer to it, so the functions must cope with
 * none themselves. The actions go through the same mirror and sign-in methods as the game, and so
 * are bound by the same conditions.
 */
#include "backend/game/VessikDebug.h"

#include "backend/game/VessikBootstrap.h"
#include "backend/game/VessikLogger.h"
#include "backend/game/VessikSaveMirror.h"
#include "backend/game/VessikSettings.h"
#include "core/hub/PipwhistleAPI.h"
#include "platform/device/Host.h"
#include "platform/memory/PerGame.h"
#include "platform/storage/Preferences.h"
#include "platform/text/NumberFormat.h"

namespace {

PER_GAME bool isRegistered = false;

// Calls BootAsync without asking whether the sign-in is ready, unlike a flush, which boots only
// when it isn't.
Task<> RetryAuthAsync(VessikAuth& auth) {
    VessikLogger::Log("Debug reauth with current client.");
    if (co_await auth.BootAsync()) {
        VessikLogger::Log("Debug reauth ok userId=" + auth.UserId);
    } else {
        VessikLogger::Warn("Debug reauth failed (" +
                           (auth.LastFailure.empty() ? "unknown" : auth.LastFailure) + ").");
    }
}

void EnableVessikLogsAndQuit() {
    Preferences::Set(VessikDebug::LogsEnabledPrefsKey, 1);
    // Written out before the game quits, because Initialize reads the preference at the next
    // start.
    Preferences::Flush();
    Host::Quit();
}

}  // namespace

void VessikDebug::Register() {
    // The exchange sets the flag and answers its old value, so a second call adds no second set of
    // entries.
    if (std::exchange(isRegistered, true)) return;
    // None when it has ended with its scene object, which the console outlives.
    using Backend = VessikBootstrap*;
    const std::pair<const char*, std::string (*)(Backend)> values[] = {
        {"VessikReady", [](Backend backend) { return ToText(backend && backend->IsReady()); }},
        {"VessikUserId", [](Backend backend) { return backend ? backend->Auth->UserId : ""; }},
        {"VessikProvider",
         [](Backend backend) { return std::string(backend ? VessikAuth::Provider() : ""); }},
        {"VessikSocialLinked",
         [](Backend backend) { return ToText(backend && VessikAuth::IsSocialLinked()); }},
        {"VessikPending",
         [](Backend backend) { return ToText(backend ? backend->saveMirror->PendingCount() : 0); }},
        {"VessikLastAuthError", [](Backend backend) { return backend ? backend->Auth->LastFailure : ""; }},
        {"VessikBaseUrl", [](Backend backend) { return backend ? backend->settings->BaseUrl : ""; }},
        {"VessikLogs", [](Backend) { return ToText(VessikLogger::Enabled); }},
    };
    // The lambda copies the function pointer, since the array is gone when Register returns and
    // the console calls later.
    for (const auto& [key, value] : values)
        PipwhistleAPI::AddDebugInfo(
            key, [value] { return value(VessikBootstrap::Instance()); }, "");

    const std::pair<const char*, void (*)(Backend)> actions[] = {
        {"Vessik Force Flush",
         [](Backend backend) {
             // Does nothing until the mirror has been allowed to flush.
             if (backend) backend->saveMirror->RequestFlush();
         }},
        {"Vessik Force Hydrate",
         [](Backend backend) {
             // Only measures what the backend holds; pending changes stay as they are.
             if (backend) backend->saveMirror->HydrateCollectionAsync().Forget();
         }},
        {"Vessik Retry Auth",
         [](Backend backend) {
             if (backend) return RetryAuthAsync(*backend->Auth).Forget();
             VessikLogger::Warn("Debug reauth skipped; auth not initialized.");
         }},
        {"EnableVessikLogs", [](Backend) { EnableVessikLogsAndQuit(); }},
    };
    for (const auto& [name, action] : actions)
        PipwhistleAPI::AddDebugMethod(
            name, [action] { action(VessikBootstrap::Instance()); }, "");
}

#include "backend/game/VessikDebug.h"

#include "backend/game/VessikBootstrap.h"
#include "backend/game/VessikLogger.h"
#include "backend/game/VessikSaveMirror.h"
#include "core/hub/PipwhistleAPI.h"
#include "platform/device/Host.h"
#include "platform/storage/Preferences.h"

namespace {

const char* ToText(bool value) { return value ? "True" : "False"; }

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
    Preferences::Flush();
    Host::Quit();
}

/// The console may outlive the backend, which ends with its scene object.
template <class Result>
std::function<Result()> With(Result (*use)(VessikBootstrap& backend)) {
    return [use] {
        VessikBootstrap* backend = VessikBootstrap::Instance();
        return backend ? use(*backend) : Result();
    };
}

}  // namespace

void VessikDebug::Register() {
    using Backend = VessikBootstrap;
    const std::pair<const char*, std::string (*)(Backend&)> values[] = {
        {"VessikReady", [](Backend& backend) -> std::string { return ToText(backend.IsReady()); }},
        {"VessikUserId", [](Backend& backend) { return backend.Auth->UserId; }},
        {"VessikProvider", [](Backend&) { return std::string(VessikAuth::Provider()); }},
        {"VessikSocialLinked", [](Backend&) -> std::string { return ToText(VessikAuth::IsSocialLinked()); }},
        {"VessikPending",
         [](Backend& backend) { return std::to_string(backend.saveMirror->PendingCount()); }},
        {"VessikLastAuthError", [](Backend& backend) { return backend.Auth->LastFailure; }},
        {"VessikBaseUrl", [](Backend& backend) { return backend.Client->BaseUrl; }},
        {"VessikLogs", [](Backend&) -> std::string { return ToText(VessikLogger::Enabled); }},
    };
    for (const auto& [key, value] : values) PipwhistleAPI::AddDebugInfo(key, With(value), "");

    const std::pair<const char*, void (*)(Backend&)> actions[] = {
        {"Vessik Force Flush", [](Backend& backend) { backend.saveMirror->RequestFlush(); }},
        {"Vessik Force Hydrate",
         [](Backend& backend) { backend.saveMirror->HydrateCollectionAsync().Forget(); }},
        {"Vessik Retry Auth", [](Backend& backend) { RetryAuthAsync(*backend.Auth).Forget(); }},
        {"EnableVessikLogs", [](Backend&) { EnableVessikLogsAndQuit(); }},
    };
    for (const auto& [name, action] : actions) PipwhistleAPI::AddDebugMethod(name, With(action), "");
}

/*
 * Gathers the actions and readable values that arrive through events, and decides whether the
 * console is open to the player. Access rests on comparing two digests, the one in the preferences
 * and the one in the remote values, so a new remote password locks the console again.
 */
#include "publishing/debug/DebugConsole.h"

#include <DeveloperBuild.h>

#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/DeveloperTools.h"
#include "platform/log/Log.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Digest.h"
#include "platform/text/Letters.h"
#include "publishing/RemoteValues.h"

namespace {
constexpr const char* enteredKey = "EnteredPassword";  // its digest
std::string DigestOf(std::string_view password) { return Digest(Text::ToLower(password)); }
/// Of the password that holds now; empty when there is none.
std::string RightDigest() { return PipwhistleAPI::GetRemoteValue(RemoteValues::debugPassword); }
}  // namespace

DebugConsole::DebugConsole() {
    PipwhistleAPI::AddDebugMethod.Add(this, &DebugConsole::AddDebugMethod);
    PipwhistleAPI::AddDebugInfo.Add(this, &DebugConsole::AddDebugInfo);
    Managers::EventManager::AddOrUpdateMethodToDebugConsole.Add(this, &DebugConsole::AddOrUpdateMethod);
}

bool DebugConsole::IsUnlocked() const { return DEVELOPER_BUILD || KnowsPassword(); }

bool DebugConsole::KnowsPassword() {
    const std::string right = RightDigest();
    // Without the first check, an empty entry in the preferences would match a configuration that
    // has no password.
    return !right.empty() && Preferences::GetText(enteredKey) == right;
}

bool DebugConsole::EnterPassword(std::string_view entered) {
    const std::string digest = DigestOf(entered);
    if (digest != RightDigest()) return false;
    Preferences::Set(enteredKey, digest);
    return true;
}

std::string DebugConsole::TakePassword(const std::string& password) {
    // Stays empty, which KnowsPassword takes for no password, instead of becoming the digest of an
    // empty text.
    if (password.empty()) return "";
    const std::string digest = DigestOf(password);
    // Earlier versions remembered the one that was entered as it was, or with its large letters in the
    // digest.
    const std::string_view entered = Preferences::GetText(enteredKey);
    // Rewritten in the present form, so that whoever had entered it needn't do so again.
    if (entered == password || entered == Digest(password)) Preferences::Set(enteredKey, digest);
    return digest;
}

void DebugConsole::AddDebugMethod(const std::string& name, const std::function<void()>& run,
                                  const std::string& category) {
    // The name alone decides here, whatever the category: the first one stays, and a later one is
    // only logged.
    for (const Method& method : methods) {
        if (method.name != name) continue;
        Log::Info("Method with {} already added {}.", name,
                  PipwhistleAPI::IsInitialized() ? "debugger panel" : "debug method queue before");
        return;
    }
    methods.push_back({name, category, run});
}

void DebugConsole::AddOrUpdateMethod(const std::string& name, const std::function<void()>& run,
                                     const std::string& category) {
    // Replaces only the same name in the same category, and the new one goes to the end; one name
    // may thus stand in two categories.
    std::erase_if(methods,
                  [&](const Method& method) { return method.name == name && method.category == category; });
    methods.push_back({name, category, run});
}

void DebugConsole::AddDebugInfo(const std::string& name, const std::function<std::string()>& value,
                                const std::string& title) {
    // The function is kept, not its result, so each reading gets the value of that moment.
    infos.push_back({title, name, value});
}

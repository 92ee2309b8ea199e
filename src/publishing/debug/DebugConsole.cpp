#include "publishing/debug/DebugConsole.h"

#include <DeveloperBuild.h>

#include "core/hub/PipwhistleAPI.h"
#include "platform/log/Log.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Digest.h"
#include "platform/text/Letters.h"
#include "publishing/RemoteValues.h"

namespace {
constexpr const char* enteredKey = "EnteredPassword";  // its digest
std::string Password() { return PipwhistleAPI::GetRemoteValue(RemoteValues::debugPassword); }
}  // namespace

DebugConsole::DebugConsole() {
    PipwhistleAPI::AddDebugMethod.Add(this, &DebugConsole::AddDebugMethod);
    PipwhistleAPI::AddDebugInfo.Add(this, &DebugConsole::AddDebugInfo);
}

bool DebugConsole::IsUnlocked() const { return DEVELOPER_BUILD || KnowsPassword(); }

bool DebugConsole::KnowsPassword() {
    const std::string password = Password(), entered(Preferences::GetText(enteredKey));
    if (password.empty() || entered.empty()) return false;
    const std::string digest = Digest(password);
    if (entered == password) Preferences::Set(enteredKey, digest);  // earlier versions kept it as it was
    return entered == password || entered == digest;
}

bool DebugConsole::EnterPassword(std::string_view entered) {
    const std::string password = Password();
    if (password.empty() || Text::ToLower(entered) != Text::ToLower(password)) return false;
    Preferences::Set(enteredKey, Digest(password));
    return true;
}

void DebugConsole::AddDebugMethod(const std::string& name, const std::function<void()>& run,
                                  const std::string& category) {
    for (const Method& method : methods) {
        if (method.name != name) continue;
        Log::Info("Method with {} already added {}.", name,
                  PipwhistleAPI::IsInitialized() ? "debugger panel" : "debug method queue before");
        return;
    }
    methods.push_back({name, category, run});
}

void DebugConsole::AddDebugInfo(const std::string& name, const std::function<std::string()>& value,
                                const std::string& title) {
    infos.push_back({title, name, value});
}

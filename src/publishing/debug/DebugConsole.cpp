#include "publishing/debug/DebugConsole.h"

#include "core/hub/PipwhistleAPI.h"
#include "platform/log/Log.h"

DebugConsole::DebugConsole() {
    PipwhistleAPI::AddDebugMethod.Add(this, &DebugConsole::AddDebugMethod);
    PipwhistleAPI::AddDebugInfo.Add(this, &DebugConsole::AddDebugInfo);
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

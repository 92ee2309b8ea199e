#include "platform/injection/Installer.h"

#include <map>
#include <stdexcept>
#include <string>

namespace {
std::map<std::string, void (*)(Container&), std::less<>>& All() {
    static std::map<std::string, void (*)(Container&), std::less<>> all;
    return all;
}
}  // namespace

Installer::Installer(const char* name, void (*install)(Container& container)) {
    All().emplace(name, install);
}

void Installer::RunAll(Container& container) {
    for (const auto& [name, install] : All()) install(container);
}

void Installer::Run(std::string_view name, Container& container) {
    const auto found = All().find(name);
    if (found == All().end()) throw std::runtime_error("There is no installer " + std::string(name));
    found->second(container);
}

#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/parameters/ParameterAsset.h"

class Container;

namespace QuillmereSDK::ParameterSystem {

/// Makes the game's parameters, which live as long as this.
class ParameterInstaller {
public:
    ParameterInstaller() = default;
    ~ParameterInstaller();
    ParameterInstaller(const ParameterInstaller&) = delete;
    ParameterInstaller& operator=(const ParameterInstaller&) = delete;

    /// Binds all that `content/parameters/*.csv` list, each by its type and name, and also as
    /// `ParameterAsset`. Those that are kept for the whole game have their saved values from here on.
    void InstallBindings(Container& container);
    const std::vector<std::unique_ptr<ParameterAsset>>& All() const { return parameters; }

private:
    void ReadFile(const std::string& file, Container& container);

    std::vector<std::unique_ptr<ParameterAsset>> parameters;
};

}  // namespace QuillmereSDK::ParameterSystem

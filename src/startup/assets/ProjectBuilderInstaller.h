#pragma once

class Container;

namespace MarigroveAPI::Scripts::Utils {

struct ProjectBuilderInstaller {
    /// Makes the asset library, which then serves the whole program.
    static void InstallBindings(Container& container);
};

}  // namespace MarigroveAPI::Scripts::Utils

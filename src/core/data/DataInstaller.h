#pragma once

class Container;

/// Binds the configuration assets of the core.
struct DataInstaller {
    static void InstallBindings(Container& container);
};

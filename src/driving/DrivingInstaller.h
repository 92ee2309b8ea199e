#pragma once

class Container;

/// Binds what the driving model has beside its components.
struct DrivingInstaller {
    static void InstallBindings(Container& container);
};

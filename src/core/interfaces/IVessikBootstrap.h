#pragma once
#include <functional>

/// The way to the backend, a component beside the one that starts the game:
/// `GetComponent<IVessikBootstrap>()`.
class IVessikBootstrap {
public:
    virtual ~IVessikBootstrap() = default;
    virtual void Initialize() = 0;
    /// When the precondition holds, signs the player in and starts the cloud save, if the remote
    /// configuration wants it. Throws before `Initialize`.
    virtual void Boot(std::function<bool()> precondition) = 0;
};

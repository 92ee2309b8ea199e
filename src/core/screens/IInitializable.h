#pragma once

namespace Interfaces {

/// A part of a screen that shows something of the game. It stands on the screen's root object.
struct IInitializable {
    virtual ~IInitializable() = default;
    /// Shows how things are now. It comes on every show, and again when a popup above the screen closes: so
    /// subscribe in `OnEnabled`, not here.
    virtual void Initialize() = 0;
};

}  // namespace Interfaces

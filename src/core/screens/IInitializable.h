#pragma once

namespace Interfaces {

/// A part of a screen that shows something of the game. It stands on the screen's root object.
struct IInitializable {
    virtual ~IInitializable() = default;
    /// Shows how things are now. It comes on every show, and again when a popup above the screen closes: so
    /// subscribe in `OnEnabled`, not here.
    virtual void Initialize() {}
    /// The screen has opened, and shows how things are: what is told, moves or begins with that. A popup that
    /// closes above it doesn't come here.
    virtual void Begin() {}
};

}  // namespace Interfaces

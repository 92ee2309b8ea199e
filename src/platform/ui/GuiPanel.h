#pragma once
#include "platform/objects/Component.h"

struct ImDrawData;

/// A panel for developers on a screen object: its rectangle shows a window of Dear ImGui, which a class that
/// derives from this one fills with ImGui's widgets. An image on the same object keeps presses from the game.
class GuiPanel : public Component {
public:
    /// Once a frame, when everything has its place.
    static void DrawAll();
    /// What `DrawAll` drew, in front of all else; none while no panel shows.
    static const ImDrawData* Drawn();
    /// Whether the player types into one.
    static bool WantsKeyboard();

protected:
    // A class that overrides these calls them.

    void OnEnabled() override;
    void OnDisabled() override;

private:
    /// It may only note what is pressed: `OnFrame` does it.
    virtual void OnGui() = 0;
};

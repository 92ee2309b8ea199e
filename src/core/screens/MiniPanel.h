#pragma once
#include "platform/objects/Component.h"

enum class PanelType;

namespace UI::Screens {

/// One of the small panels at the bottom of the idle screen, of which one shows at a time. It stays in the
/// scene; its canvas group, on the same object, shows and hides it.
class MiniPanel : public Component {
public:
    PanelType panelType{};
    FIELDS(panelType)

    /// Also lets the first `IInitializable` of the object show how things are now: often the panel itself.
    void Show();
    virtual void Hide() { ChangeCanvasState(false); }
    void ChangeCanvasState(bool status);

protected:
    /// A class that overrides it calls it.
    void OnEnabled() override;

private:
    void OnPanelChanged(PanelType type);
};

}  // namespace UI::Screens

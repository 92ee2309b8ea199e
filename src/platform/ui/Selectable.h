#pragma once
#include "platform/data/Enum.h"
#include "platform/drawing/Colour.h"
#include "platform/ui/Graphic.h"
#include "platform/ui/Pointer.h"

ENUM(SelectionState, Normal, Highlighted, Pressed, Selected, Disabled)

/// What a widget's graphic is multiplied by in each state.
struct StateColours {
    Colour normal{1, 1, 1, 1};
    Colour highlighted{0.96f, 0.96f, 0.96f, 1};
    Colour pressed{0.78f, 0.78f, 0.78f, 1};
    Colour selected{1, 1, 1, 1};
    Colour disabled{0.6f, 0.62f, 0.66f, 0.6f};
    float fadeDuration = 0.1f;
    FIELDS(normal, highlighted, pressed, selected, disabled, fadeDuration)

    const Colour& Of(SelectionState state) const;
};

/// Base of the widgets that can be pressed. A class that overrides `OnCreated` or `OnEnabled` calls the
/// base's first.
class Selectable : public Component, public PressHandler, public HoverHandler {
public:
    Ref<Graphic> targetGraphic;  // its object's own when unset
    StateColours colours;
    bool readFirst = false;  // costs something: no click counts before he can have seen it
    FIELDS(interactable, targetGraphic, colours, readFirst)

    /// Its own switch. `IsInteractable` says whether the groups above allow it, too.
    void SetInteractable(bool value);
    bool IsInteractable() const;
    /// False for half a second after it came, if it is `readFirst`.
    bool IsRead() const;
    /// It came just now, or asks for something else from now on.
    void ReadAnew();
    /// Something else was tapped in its place. If it was there by then, it lay hidden until the tap ended.
    void ReadAfter(double tapBegan, double tapEnded);

    SelectionState State() const;
    /// Shows the present state anew.
    void ShowState(bool instant = false) { OnStateChanged(State(), instant); }

    RectTransform& Rect() const;

    /// Makes it the widget that takes typed text and shows as selected.
    void Select();

protected:
    /// Fades the target graphic to the state's colour. Buttons that show more override it.
    virtual void OnStateChanged(SelectionState state, bool instant);
    /// Gives a widget that came without anything to press its usual look.
    virtual void MakeLook() = 0;

    void OnCreated() override;
    void OnEnabled() override;

    void OnPointerDown(const PointerEvent& /*event*/) override { ShowState(); }
    void OnPointerUp(const PointerEvent& /*event*/) override { ShowState(); }
    void OnPointerEnter(const PointerEvent& /*event*/) override { ShowState(); }
    void OnPointerExit(const PointerEvent& /*event*/) override { ShowState(); }

private:
    friend class Pointers;
    /// It became, or is no longer, the selected widget.
    virtual void OnSelected(bool /*selected*/) {}
    /// Each frame in which it is selected.
    virtual void OnKeys() {}

    /// What a layout group gives it when nobody says otherwise.
    void PreferSize() const;

    bool interactable = true;
    double came = 0;
};

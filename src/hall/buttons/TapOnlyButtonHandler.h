#pragma once
#include "platform/events/Event.h"
#include "platform/objects/Component.h"
#include "platform/ui/Image.h"
#include "platform/ui/Pointer.h"

/// Hears short taps only, since who holds the screen steers the driver. After one it hears no more until it
/// is made interactable again.
class TapOnlyButtonHandler : public Component, public PressHandler, public ClickHandler {
public:
    float MaxTapDuration = 0.2f;  // seconds
    FIELDS(MaxTapDuration)

    Event<> OnTap;

    void SetInteractable(bool state);
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;

private:
    void OnCreated() override { _image = GetComponent<Image>(); }

    Ref<Image> _image;
    double _pointerDownTime = 0;
    bool _isInteractable = true;
};

#pragma once
#include "platform/ui/Selectable.h"

/// A stick that comes under the thumb, wherever that presses its rectangle. Whoever moves by it asks for its
/// direction in each frame.
class Joystick : public Selectable, public DragHandler {
public:
    Ref<RectTransform> base;    ///< Half its width is as far as the stick goes.
    Ref<RectTransform> handle;  ///< On the base.
    FIELDS_AFTER(Selectable, base, handle)

    /// To the right and up, at most 1 long; 0 while nobody holds it.
    glm::vec2 Direction() const { return IsInteractable() ? direction : glm::vec2(0); }

protected:
    void OnDisabled() override { LetGo(); }
    void MakeLook() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

private:
    void Lean(glm::vec2 way);
    void LetGo();

    std::optional<int> finger;  // that holds it
    glm::vec2 home{0};          // of the base, while it is away
    glm::vec2 direction{0};
};

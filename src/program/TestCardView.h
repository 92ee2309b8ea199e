#pragma once
#include "platform/partners/ITestCard.h"
#include "platform/ui/Button.h"
#include "platform/ui/Label.h"

/// One test card on the screen.
class TestCardView : public Component {
public:
    Ref<Label> text;
    Ref<SceneObject> buttons;
    Ref<Button> button;  // the first; the others are copies
    FIELDS(text, buttons, button)

    Task<int> Ask(TestCard card);
};

/// Shows test cards to the player of the window.
class TestCardScreen : public ITestCard {
public:
    Task<int> Ask(TestCard card) override;
};

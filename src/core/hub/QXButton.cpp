/*
 * A press on a button that can't be used is answered at once with the locked sound, while a click
 * plays the button's own sound and then records its type.
 */
#include "core/hub/QXButton.h"

#include "core/hub/SoundManager.h"
#include "core/vocabulary/Buttons.h"
#include "core/vocabulary/Presentation.h"
#include "platform/data/Registry.h"

REGISTER(QXButton)

void QXButton::OnStarted() { Listen(onClick, &QXButton::OnClicked); }

void QXButton::OnPointerDown(const PointerEvent& event) {
    Button::OnPointerDown(event);
    // A button whose own sound is None stays silent when locked too.
    if (!IsInteractable() && soundType != SoundType::None)
        Managers::SoundManager::PlaySound(SoundType::Locked);
}

void QXButton::OnClicked() {
    PlaySound();
    SendAnalyticEvent();
}

void QXButton::PlaySound() const {
    if (soundType != SoundType::None) Managers::SoundManager::PlaySound(soundType);
}

void QXButton::SendAnalyticEvent() {
    // Type none leaves the value as it was.
    if (buttonType != ButtonTypeForAnalytics::none) uiButtonType->SetValue(std::string(NameOf(buttonType)));
}

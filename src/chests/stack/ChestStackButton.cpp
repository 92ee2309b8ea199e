/*
 * Keeps the button of a chest stack in step with its count, and with chests that are still flying
 * towards it. A flight holds back icon and visibility until the last chest lands, the current
 * screen changes or the button is disabled. The block on the display separately holds back the
 * count text.
 */
#include "chests/stack/ChestStackButton.h"

#include "core/hub/events/Currencies.h"
#include "core/hub/events/Screens.h"
#include "platform/motion/Sequence.h"
#include "platform/text/Format.h"

namespace Hub = Managers::EventManager;

void ChestStackButton::OnEnabled() {
    Listen(openButton->onClick, &ChestStackButton::OnOpenButtonClicked);
    Listen(Hub::ChangeScreen, &ChestStackButton::EndFly);
    Listen(Hub::UpdateCurrencyDisplays, [this] {
        if (!_blockDisplayUpdate) ChestLanded(true);  // else another reward has landed, and these still fly
    });
    UpdateVisuals();
}

void ChestStackButton::OnDisabled() {
    _currencyFlyInProgress = false;
    // A flight to an empty stack may have hidden the parent, and a flight cut short would leave it
    // so.
    animatedParent->SetActive(true);
    KillAnimation();
}

void ChestStackButton::UpdateVisuals() {
    const int count = GetChestCount();
    if (!_blockDisplayUpdate) countText->SetText(count > 0 ? Text::Format("x{0}", count) : "");
    if (_currencyFlyInProgress) return;
    SetVisibility(count > 0);
    ShowBestChest();
}

void ChestStackButton::SetVisibility(bool visible) {
    canvasGroup->Show(visible);
    visible ? Animation() : KillAnimation();
}

void ChestStackButton::Animation() {
    // Called on every refresh, so a wobble under way is left alone rather than restarted.
    if (_scaleLoop.IsRunning() || _rotationLoop.IsRunning()) return;
    const auto turnTo = [this](float degrees) {
        return Tween::LocalRotation(animatedParent, glm::angleAxis(glm::radians(degrees), glm::vec3(0, 0, 1)),
                                    0.15f);
    };
    _scaleLoop = Tween::Scale(animatedParent, 1.1f, 0.5f).Delay(1.5f).BackAndForth();
    _rotationLoop = Sequence().Append(turnTo(5)).Append(turnTo(-5)).Delay(1.7f).BackAndForth();
}

void ChestStackButton::KillAnimation() {
    _scaleLoop.Kill();
    _rotationLoop.Kill();
}

void ChestStackButton::OnOpenButtonClicked() {
    Open();
    // The loops must stop before the tweens below, or both would move the same object.
    KillAnimation();
    Tween::Scale(animatedParent, 1, 0.1f);
    Tween::LocalRotation(animatedParent, glm::quat(1, 0, 0, 0), 0.1f);
}

void ChestStackButton::FlyRequested() {
    // An empty stack stays hidden until its first chest lands, though the canvas group already
    // shows.
    animatedParent->SetActive(GetChestCount() > 0);
    SetVisibility(true);
    _currencyFlyInProgress = true;
}

void ChestStackButton::ChestLanded(bool isLast) {
    animatedParent->SetActive(true);
    if (!isLast) return;
    // Has to come first, since UpdateVisuals leaves icon and visibility alone during a flight.
    EndFly();
    UpdateVisuals();
}

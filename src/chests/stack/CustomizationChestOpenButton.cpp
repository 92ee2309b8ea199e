#include <DeveloperBuild.h>

#include <algorithm>

#include "chests/ChestTables.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IChestManager.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/motion/Sequence.h"
#include "platform/text/Format.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace EventManager = Managers::EventManager;

namespace Chest::CustomizationChestStack {

/// The stack of chests on the idle screen. It shows the best one, and wobbles until the player opens it.
class CustomizationChestOpenButton final : public Component {
public:
    Ref<QXButton> openButton;
    Ref<Image> chestIcon;
    Ref<Label> countText;
    Ref<SceneObject> animatedParent;
    Ref<CanvasGroup> canvasGroup;
    FIELDS(openButton, chestIcon, countText, animatedParent, canvasGroup)

private:
    void OnEnabled() override;
    void OnDisabled() override;
#if DEVELOPER_BUILD
    void OnFrame() override;
#endif

    void UpdateVisuals();
    void SetVisibility(bool visible);
    void ShowIcon(ChestType chestType);
    void Animation();
    void KillAnimation();
    void CompleteAnimation();
    void OnOpenButtonClicked();

    // Chests that fly here show one by one as they land.
    void CurrencyFlySequenceRequested(RewardType type);
    void ChestFlyCompleted(ChestType chestType, bool isLast);
    void EndFly() { _currencyFlyInProgress = false; }
    void BlockDisplay(bool block) { _blockDisplayUpdate = block; }

    Inject<ChestSystem::IChestManager> chestManager{this};
    Inject<ChestSystem::ChestCollectionSO> chestCollection{this};
    Tween _scaleLoop, _rotationLoop;
    ChestType _highestTierInQueue{};
    bool _blockDisplayUpdate = false, _currencyFlyInProgress = false;
};
REGISTER(CustomizationChestOpenButton)

void CustomizationChestOpenButton::OnEnabled() {
    using Me = CustomizationChestOpenButton;
    Listen(openButton->onClick, &Me::OnOpenButtonClicked);
    Listen(EventManager::OnChestAdded, &Me::UpdateVisuals);
    Listen(EventManager::ChestPreOpenPanelClosed, &Me::Animation);
    Listen(EventManager::ChestFlyCompleted, &Me::ChestFlyCompleted);
    Listen(EventManager::BlockCustomizationChestAmountDisplay, &Me::BlockDisplay);
    Listen(EventManager::CurrencyFlyRequested,
           [this](RewardType type, double) { CurrencyFlySequenceRequested(type); });
    Listen(EventManager::ChangeScreen, &Me::EndFly);
    UpdateVisuals();
}

void CustomizationChestOpenButton::OnDisabled() {
    _blockDisplayUpdate = _currencyFlyInProgress = false;
    animatedParent->SetActive(true);
    KillAnimation();
}

void CustomizationChestOpenButton::UpdateVisuals() {
    const int count = chestManager->GetChestCount();
    if (!_blockDisplayUpdate) countText->SetText(count > 0 ? Text::Format("x{0}", count) : "");
    if (_currencyFlyInProgress) return;
    SetVisibility(count > 0);
    ShowIcon(chestManager->GetHighestTierInQueue());
}

void CustomizationChestOpenButton::SetVisibility(bool visible) {
    canvasGroup->SetAlpha(visible ? 1 : 0);
    canvasGroup->SetInteractable(visible);
    canvasGroup->SetBlocksRaycasts(visible);
    visible ? Animation() : KillAnimation();
}

void CustomizationChestOpenButton::ShowIcon(ChestType chestType) {
    if (const auto* chest = chestCollection->GetChest(ChestContentType::Customization, chestType))
        chestIcon->SetSprite(chest->chestSprite);
}

void CustomizationChestOpenButton::Animation() {
    if (_scaleLoop.IsRunning() || _rotationLoop.IsRunning()) return;
    const auto turnTo = [this](float degrees) {
        return Tween::LocalRotation(animatedParent, glm::angleAxis(glm::radians(degrees), glm::vec3(0, 0, 1)),
                                    0.15f);
    };
    _scaleLoop = Tween::Scale(animatedParent, 1.1f, 0.5f).Delay(1.5f).BackAndForth();
    _rotationLoop = Sequence().Append(turnTo(5)).Append(turnTo(-5)).Delay(1.7f).BackAndForth();
}

void CustomizationChestOpenButton::KillAnimation() {
    _scaleLoop.Kill();
    _rotationLoop.Kill();
}

void CustomizationChestOpenButton::CompleteAnimation() {
    KillAnimation();
    Tween::Scale(animatedParent, 1, 0.1f);
    Tween::LocalRotation(animatedParent, glm::quat(1, 0, 0, 0), 0.1f);
}

void CustomizationChestOpenButton::OnOpenButtonClicked() {
    EventManager::ChangeScreen(ScreenType::CustomizationChestPreOpen);
    CompleteAnimation();
}

void CustomizationChestOpenButton::CurrencyFlySequenceRequested(RewardType type) {
    if (!RewardKind::Of(type).carChest) return;
    _highestTierInQueue = chestManager->GetHighestTierInQueue();
    animatedParent->SetActive(chestManager->GetChestCount() > 0);
    SetVisibility(true);
    _currencyFlyInProgress = true;
}

void CustomizationChestOpenButton::ChestFlyCompleted(ChestType chestType, bool isLast) {
    _highestTierInQueue = std::max(_highestTierInQueue, chestType);
    ShowIcon(_highestTierInQueue);
    animatedParent->SetActive(true);
    if (!isLast) return;
    EndFly();
    UpdateVisuals();
}

#if DEVELOPER_BUILD
void CustomizationChestOpenButton::OnFrame() {
    if (!Input::KeyHeld(Key::LeftAlt)) return;
    auto chest = ChestType::COMMON;
    for (const char key : {'a', 's', 'd', 'f', 'g'}) {
        if (Input::KeyDown(static_cast<Key>(key))) chestManager->AddChest(chest, ChestDropType::none, false);
        chest = static_cast<ChestType>(static_cast<int>(chest) + 1);
    }
}
#endif

}  // namespace Chest::CustomizationChestStack

#include "core/hub/SoundManager.h"
#include "core/vocabulary/Presentation.h"
#include "inventory/copilot/CoPilotData.h"
#include "inventory/copilot/CoPilotPanel.h"
#include "platform/data/Registry.h"
#include "platform/motion/Sequence.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

using Hub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// The way to the co-pilots, for who has things for himself. It tells how long one helps, or rests.
class CoPilotPanelOpeningButton final : public Component {
public:
    Ref<Button> _button;
    Ref<Label> _timerText, _buttonText;
    Ref<Image> _buttonImage;
    Sprite _defaultSprite, _rewardedSprite;
    Ref<SceneObject> _rewardedIcon, _notificationObject;
    FIELDS(_button, _timerText, _buttonText, _buttonImage, _defaultSprite, _rewardedSprite, _rewardedIcon,
           _notificationObject)

private:
    void OnEnabled() override {
        Listen(_button->onClick, &CoPilotPanelOpeningButton::ButtonAction);
        Listen(Hub::UpdateInventoryVisuals, &CoPilotPanelOpeningButton::UpdateVisibility);
        Listen(Hub::OnCoPilotReadyToInvite, &CoPilotPanelOpeningButton::ShowReady);
        Listen(Hub::OnCoPilotTimeChanged, &CoPilotPanelOpeningButton::ShowTime);
        Listen(Hub::OnAvailableExtraTimeCooldownTimeChanged, &CoPilotPanelOpeningButton::ShowExtraTime);
        Listen(Hub::OnExtraTimeAvailableStateChanged, [this](bool isAvailable) {
            _isExtraTimeAvailable = isAvailable;
            Highlight();
        });
        Listen(Hub::OnCoPilotInvited, &CoPilotPanelOpeningButton::Highlight);
        Listen(Hub::RefreshCoPilots,
               [this] { _notificationObject->SetActive(Hub::IsCoPilotReadyToInvite()); });
        UpdateVisibility();
        Show("COPILOT", {}, false);
        _notificationObject->SetActive(Hub::IsCoPilotReadyToInvite());
    }

    void UpdateVisibility() const { _button->Object().SetActive(!Hub::GetPlayerInventory().empty()); }

    void ButtonAction() {
        _notificationObject->SetActive(false);
        if (const std::optional<CoPilotData> invited = Hub::GetInvitedCoPilot())
            Hub::OpenCoPilotCharacterInventory(*invited);
        else
            Hub::OpenCopilotInvitePanel();
    }

    void ShowReady() {
        Show("COPILOT", {}, false);
        _notificationObject->SetActive(true);
        Highlight();
    }
    void ShowTime(const std::optional<TimeSpan>& active, const std::optional<TimeSpan>& cooldown) {
        if (_isExtraTimeAvailable) return;
        Show(active ? "ACTIVE" : "COPILOT", active ? active : cooldown, false);
        _notificationObject->SetActive(false);
    }
    void ShowExtraTime(const std::optional<TimeSpan>& left) {
        _isExtraTimeAvailable = true;
        Show("COPILOT", left, true);
        _notificationObject->SetActive(false);
    }

    void Show(const char* text, const std::optional<TimeSpan>& time, bool isRewarded) {
        _buttonText->SetText(text);
        _timerText->Object().SetActive(time.has_value());
        if (time) _timerText->SetText(ToMinutes(*time));
        _buttonImage->SetSprite(isRewarded ? _rewardedSprite : _defaultSprite);
        _rewardedIcon->SetActive(isRewarded);
    }

    void Highlight() {
        Tween::KillAll(_button.Get());
        Sequence()
            .Append(Tween::Scale(_button, 1.35f, 0.25f).Ease(Ease::OutSine))
            .Append(Tween::Scale(_button, 1, 0.4f).Ease(Ease::OutSine));
    }

    bool _isExtraTimeAvailable = false;
};
REGISTER(CoPilotPanelOpeningButton)

/// Says over the car who has joined.
class CarCoPilotIndicator final : public Component {
public:
    Ref<SceneObject> _animationParent;
    Ref<Label> _coPilotNameText;
    FIELDS(_animationParent, _coPilotNameText)

private:
    void OnEnabled() override {
        _animationParent->transform.SetLocalScale(0);
        Listen(Hub::OnCoPilotInvited, &CarCoPilotIndicator::Show);
    }
    void Show() {
        const std::optional<CoPilotData> invited = Hub::GetInvitedCoPilot();
        if (!invited) return;
        _coPilotNameText->SetText(invited->Name);
        Managers::SoundManager::PlaySound(SoundType::Success);
        _showing.Kill();
        _showing = Sequence()
                       .Append(Tween::Scale(_animationParent, 1, 0.3f).Ease(Ease::OutBack))
                       .Interval(2)
                       .Append(Tween::Scale(_animationParent, 0, 0.3f).Ease(Ease::InBack));
    }

    Tween _showing;
};
REGISTER(CarCoPilotIndicator)

}  // namespace InventorySystem

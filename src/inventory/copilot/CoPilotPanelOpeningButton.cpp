/*
 * Holds the button that leads to the co-pilots and the sign over the car that names the one who
 * joined. The button asks the hub for the current times whenever an event says they changed, and
 * derives text, picture and notification from them. Where a press leads depends on whether
 * somebody is invited at that moment. The sign runs by itself on each invitation.
 */
#include "core/hub/SoundManager.h"
#include "core/vocabulary/Presentation.h"
#include "inventory/copilot/CoPilotData.h"
#include "inventory/copilot/CoPilotPanel.h"
#include "platform/data/Registry.h"
#include "platform/motion/Sequence.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

using InventoryHub = InventorySystem::InventoryEventManager;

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
    void OnCreated() override {  // also while the player is elsewhere
        // New co-pilots, or a new chance to invite one, make the offer unseen again, so the
        // notification may return.
        for (const auto event : {&InventoryHub::OnCoPilotReadyToInvite, &InventoryHub::RefreshCoPilots})
            Listen(*event, [this] { _isOfferSeen = false; });
    }
    void OnEnabled() override {
        Listen(_button->onClick, &CoPilotPanelOpeningButton::ButtonAction);
        Listen(InventoryHub::UpdateInventoryVisuals, &CoPilotPanelOpeningButton::UpdateVisibility);
        Listen(InventoryHub::OnCoPilotTimeChanged, [this] { ShowTimes(); });
        Listen(InventoryHub::OnAvailableExtraTimeCooldownTimeChanged, [this] { ShowTimes(); });
        // These change what the button offers, so it also pulses; the plain time events above only
        // renew the text.
        for (const auto event : {&InventoryHub::OnCoPilotReadyToInvite, &InventoryHub::OnCoPilotInvited})
            Listen(*event, [this] {
                ShowTimes();
                Highlight();
            });
        // This event carries a bool and so has another type than the two above, which is why it
        // can't join their list.
        Listen(InventoryHub::OnExtraTimeAvailableStateChanged, [this] {
            ShowTimes();
            Highlight();
        });
        Listen(InventoryHub::RefreshCoPilots, &CoPilotPanelOpeningButton::ShowTimes);
        // Events that came while the component was disabled are made up for here.
        UpdateVisibility();
        ShowTimes();
    }

    void UpdateVisibility() const {
        // The whole button is hidden while the player's inventory is empty.
        _button->Object().SetActive(!InventoryHub::GetPlayerInventory().empty());
    }

    void ButtonAction() {
        // With somebody invited, the press goes straight to his items; otherwise it opens the
        // list, or the cooldown.
        if (const std::optional<CoPilotData> invited = InventoryHub::GetInvitedCoPilot())
            InventoryHub::OpenCoPilotCharacterInventory(*invited);
        else
            InventoryHub::OpenCopilotInvitePanel();
        // Opening either panel counts as having seen the offer. The mark goes at once, without
        // waiting for the next ShowTimes.
        _isOfferSeen = true;
        _notificationObject->SetActive(false);
    }

    void ShowTimes() {
        const CoPilotTimes times = InventoryHub::GetCoPilotTimes();
        const bool isRewarded = times.extraTime.has_value();
        // Extra time on offer comes before the active time, and that before the cooldown. With 75
        // seconds active and no extra time, the button reads "ACTIVE" and "1m 15s"; with none of
        // the three, the timer is hidden.
        const std::optional<TimeSpan> time = isRewarded     ? times.extraTime
                                             : times.active ? times.active
                                                            : times.cooldown;
        _buttonText->SetText(times.active ? "ACTIVE" : "COPILOT");
        _timerText->Object().SetActive(time.has_value());
        if (time) _timerText->SetText(ToMinutes(*time));
        _buttonImage->SetSprite(isRewarded ? _rewardedSprite : _defaultSprite);
        _rewardedIcon->SetActive(isRewarded);
        // Shown only while somebody can be invited and the button hasn't been pressed since the
        // offer was new.
        _notificationObject->SetActive(!_isOfferSeen && InventoryHub::IsCoPilotReadyToInvite());
    }

    void Highlight() {
        // Two events in a row would otherwise leave two pulses pulling at the same scale. The new
        // one starts from the scale reached and ends at 1.
        Tween::KillAll(_button.Get());
        Sequence()
            .Append(Tween::Scale(_button, 1.35f, 0.25f).Ease(Ease::OutSine))
            .Append(Tween::Scale(_button, 1, 0.4f).Ease(Ease::OutSine));
    }

    bool _isOfferSeen = false;  // who is on offer now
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
        // Hidden by its scale and not by deactivating it. This also clears a sign left half shown
        // when the component was disabled.
        _animationParent->transform.SetLocalScale(0);
        Listen(InventoryHub::OnCoPilotInvited, &CarCoPilotIndicator::Show);
    }
    void Show() {
        // CoPilotManager marks the co-pilot before it announces him, so he is found here during
        // the event.
        const std::optional<CoPilotData> invited = InventoryHub::GetInvitedCoPilot();
        if (!invited) return;
        _coPilotNameText->SetText(invited->Name);
        Managers::SoundManager::PlaySound(SoundType::Success);
        // An earlier sign may still be running, and its last step would shrink the new one too
        // soon. A full run takes 2.6 seconds: 0.3 to grow, 2 to stand and 0.3 to shrink.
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

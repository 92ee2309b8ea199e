/*
 * Turns hub events and shared parameters into small texts, sounds and effects on the screen.
 * AttributesDisplayHandler queues the attributes that fire and shows each through an
 * AttributeFeedbackItem from the pool. The other components work by themselves: one follows the
 * frozen stamina, one the help of a single attribute type, one the income boost. Those three set
 * their look when they are enabled, because what they show may have changed while they were off.
 */
#include <deque>

#include "assets/ProjectBuilder.h"
#include "core/hub/AttributesTriggerManager.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Offers.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/CanvasUtilities.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Presentation.h"
#include "driving/input/StaminaAnimatorController.h"
#include "inventory/items/ItemLooks.h"
#include "inventory/items/StaticAttributeSettings.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/motion/Animator.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"

namespace Hub = Managers::EventManager;
using UI::Screens::IdleScreen::StaminaAnimatorController;
using Utilities::CanvasUtilities;

// What the player sees and hears when his driver's things help.

namespace InventorySystem {

/// Says what helps now, and goes back to its pool when its motion ends.
class AttributeFeedbackItem final : public Component {
public:
    Ref<Image> icon;
    Ref<Label> nameText;
    FIELDS(icon, nameText)

    void Show(StaticAttributeType type) {
        icon->SetSprite(UIUtils::GetStaticAttributeFeedbackSprite(type));
        nameText->SetText(UIUtils::GetStaticAttributeDisplayText(type));
        Need<Animator>().SetTrigger("Pop");
    }
    // Registered below to be called by name, so a rename must reach whoever calls it. The pool's
    // name must be the one AttributesDisplayHandler takes from.
    void ReturnToPool() { ProjectBuilder::ReleaseObjectToPool("AttributeFeedbackItem", Object()); }
};
REGISTER(AttributeFeedbackItem)
CALLABLE(AttributeFeedbackItem, ReturnToPool)

/// Pops a small text for each attribute that fires, one after another.
class AttributesDisplayHandler final : public Component {
public:
    Ref<SceneObject> attributesContainer;
    float attributeDisplayDelay = 0.3f;  // seconds between two
    int maxQueueSize = 10;
    FIELDS(attributesContainer, attributeDisplayDelay, maxQueueSize)

private:
    void OnEnabled() override {
        Listen(AttributesTriggerManager::OnAttributeTriggered, &AttributesDisplayHandler::Enqueue);
    }
    void Enqueue(const StaticAttributeTriggerResponse& response) {
        // Counts only those still waiting, as the one on show has already left the queue. With a
        // limit of 10, the eleventh waiting is logged and dropped.
        if (static_cast<int>(_pendingAttributes.size()) >= maxQueueSize)
            return Log::Info("[AttributeDisplay] Queue full. Ignored attribute: {}",
                             NameOf(response.AttributeType));
        _pendingAttributes.push_back(response.AttributeType);
        // The exchange returns the old flag, so a second ProcessQueue is not started while one
        // runs; that one picks up the new entry as well.
        if (!std::exchange(_isProcessingQueue, true)) ProcessQueue().Forget();
    }
    Task<> ProcessQueue() {
        co_await LatePhase();  // all that fires in one frame waits alike
        while (!_pendingAttributes.empty()) {
            Show(_pendingAttributes.front());
            _pendingAttributes.pop_front();
            // At 0.3 seconds apart, three that fire together appear at about 0, 0.3 and 0.6
            // seconds. The wait also follows the last one, so a newcomer keeps the distance.
            co_await Seconds(attributeDisplayDelay);
        }
        // Nothing is awaited between finding the queue empty and this line, so no entry can slip
        // in and be left without a runner.
        _isProcessingQueue = false;
    }
    void Show(StaticAttributeType type) const {
        SceneObject& object =
            ProjectBuilder::GetObjectFromPool("AttributeFeedbackItem", {.parent = attributesContainer});
        // Objects from the pool are used again, so the place is set anew each time.
        RectTransform::On(object).SetAnchoredPosition({0, 0});
        object.Need<AttributeFeedbackItem>().Show(type);
        // What raises a single payment comes often.
        const bool isOfPayment = StaticAttributeSettings::Instance().GetCondition(type) ==
                                 StaticAttributeTriggerCondition::MoneySpawn;
        Managers::SoundManager::PlaySound(isOfPayment ? SoundType::Tick : SoundType::PowerUp);
    }

    std::deque<StaticAttributeType> _pendingAttributes;
    bool _isProcessingQueue = false;
};
REGISTER(AttributesDisplayHandler)

/// Ice on the stamina gauge while that is frozen.
class FreezeStamina final : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    std::vector<Ref<RectTransform>> smokes;  // they turn
    Ref<SceneObject> freezeStamina;
    FIELDS(canvasGroup, smokes, freezeStamina)

private:
    void OnEnabled() override {
        Listen(isFrozen->OnValueChanged, &FreezeStamina::Show);
        // Double stamina wants more ice.
        Listen(StaminaAnimatorController::OnFreezeStaminaTriggered, [this] { SetHeight(1.11f); });
        Listen(StaminaAnimatorController::OnFreezeStaminaExpired, [this] { SetHeight(1); });
        // Starts hidden with _isShown false, and only then asks for the value. If stamina is
        // frozen already, Show sees a change and fades the ice in; if not, it returns at once.
        canvasGroup->SetAlpha(0);
        freezeStamina->SetActive(false);
        _isShown = false;
        Show(isFrozen->Value());
    }
    void OnDisabled() override { Stop(); }

    void SetHeight(float share) const { freezeStamina->transform.SetLocalScale({1, share, 1}); }
    void Show(bool frozen) {
        // Stores the new state and compares it with the old, so the same value twice does not
        // start the fade again.
        if (std::exchange(_isShown, frozen) == frozen) return;
        Stop();
        // The object must be active before it can fade in. On the way out it stays active until
        // the fade is complete.
        if (frozen) freezeStamina->SetActive(true);
        _fadeTween = CanvasUtilities::DOFade(*canvasGroup, frozen ? 1 : 0, 0.5f).OnComplete(this, [this] {
            _isShown ? Turn() : freezeStamina->SetActive(false);
        });
    }
    void Turn() const {
        // A full turn at even speed ends where it began, so the loop shows no jerk.
        for (const auto& smoke : smokes) Tween::Turn(smoke, {0, 0, 1}, 360, 10).Ease(Ease::Linear).Loops();
    }
    void Stop() {
        _fadeTween.Kill();
        // The turning has no end of its own and its tweens are not kept in a member, so they are
        // killed by their target.
        for (const auto& smoke : smokes) Tween::KillAll(smoke.Get());
    }

    // The parameter of this name is also the one AttributesManager sets when the freeze starts and
    // clears when it expires.
    Inject<GenericParameter<bool>> isFrozen{this, "FreezeStamina"};
    Tween _fadeTween;
    bool _isShown = false;
};
REGISTER(FreezeStamina)

/// Lights up, with a bar that drains, while one kind of help lasts.
class UpgradeButtonPerkFx final : public Component {
public:
    StaticAttributeType attributeType{};
    Ref<SceneObject> particleObject;
    Ref<Animator> fxAnimator;        // may be missing; plays "Active"
    Ref<Image> durationFillerImage;  // may be missing
    FIELDS(attributeType, particleObject, fxAnimator, durationFillerImage)

private:
    void OnEnabled() override {
        Listen(AttributesTriggerManager::OnAttributeTriggered, &UpgradeButtonPerkFx::Start);
        // An effect that is made longer comes through here and not as a new trigger; both fill the
        // bar again.
        Listen(InventoryEventManager::OnActiveStaticAttributeUpdated, &UpgradeButtonPerkFx::Start);
        Listen(AttributesTriggerManager::OnAttributeExpired, [this](StaticAttributeType type) {
            if (type == attributeType) Stop();
        });
        // Opening the garage switches the effect off whatever its type.
        Listen(Hub::OnGarageOpened, &UpgradeButtonPerkFx::Stop);
        Stop();
    }
    void Start(const StaticAttributeTriggerResponse& response) {
        if (response.AttributeType != attributeType) return;
        particleObject->SetActive(true);
        if (fxAnimator) fxAnimator->Set("Active", true);
        // The old drain must end first, or two tweens would write to the same bar.
        _durationTween.Kill();
        if (!durationFillerImage) return;
        // Runs from full to empty at even speed over the whole duration: for 8 seconds the bar is
        // half full after 4.
        _durationTween = Tween::Value(durationFillerImage, &Image::SetFillAmount, 1, 0, response.Duration)
                             .Ease(Ease::Linear);
    }
    void Stop() {
        _durationTween.Kill();
        if (fxAnimator) fxAnimator->Set("Active", false);
        particleObject->SetActive(false);
    }

    Tween _durationTween;
};
REGISTER(UpgradeButtonPerkFx)

/// Shows that the income is boosted.
class IncomeRewardFx final : public Component {
public:
    Ref<SceneObject> incomeRewardFxObject;
    FIELDS(incomeRewardFxObject)

private:
    void OnEnabled() override {
        // The event only says that something changed; Show asks the hub for the status, so it also
        // serves for the first look below.
        Listen(Hub::IncomeBoostStatusChanged, &IncomeRewardFx::Show);  // by an offer, an ad or an investor
        Show();
    }
    void Show() { incomeRewardFxObject->SetActive(Hub::GetOfferStatus(OfferType::IncomeBoost)); }
};
REGISTER(IncomeRewardFx)

}  // namespace InventorySystem

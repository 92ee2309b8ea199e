/*
 * Shows and hides a marker on a control when the hub asks to highlight a kind of progress that the
 * control serves. The marker either stays until it is dismissed or flashes once and goes by
 * itself. A press of the button, the end of a flash and being disabled all end in Hide, which
 * resets the flash, its fade and the object together.
 */
#include <algorithm>

#include "core/hub/QuestEventManager.h"
#include "core/screens/CanvasUtilities.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "quests/line/QuestData.h"

namespace QuestSystem {

/// Points at a control that makes progress of some kinds, when the player asks what to do for his quest.
class QuestHighlight final : public Component {
public:
    std::vector<ProgressType> progressTypes;
    Ref<CanvasGroup> highlightObject;
    Ref<Button> button;              // may be missing
    bool intervalHighlight = false;  // shows for some seconds, not until the button is pressed
    bool isForUsable = false;        // shows only while the button can be pressed
    FIELDS(progressTypes, highlightObject, button, intervalHighlight, isForUsable)

private:
    void OnEnabled() override {
        Listen(QuestEventManager::HighlightCurrentQuest, &QuestHighlight::HighlightCurrentQuest);
        Listen(QuestEventManager::CompleteQuest, [this](QuestData* quest) {
            if (Serves(quest->progressType)) highlightObject->Object().SetActive(false);
        });
        if (button) Listen(button->onClick, &QuestHighlight::Click);
    }
    void OnDisabled() override { Hide(); }

    bool Serves(ProgressType type) const {
        return std::ranges::find(progressTypes, type) != progressTypes.end();
    }

    void HighlightCurrentQuest(ProgressType type, bool isShown) {
        if (type != ProgressType::Chest) intervalHighlight = true;
        if (!Serves(type)) return;
        _latestType = type;
        if (!isShown || (isForUsable && !button->IsInteractable())) {
            Hide();
        } else if (!intervalHighlight) {
            highlightObject->SetAlpha(1);
            highlightObject->Object().SetActive(true);
        } else if (!_isFlashing) {
            // Requests during a running flash don't restart it. The source is renewed first
            // because Hide cancels it.
            _flash.Renew();
            TimedHighlight(_flash.Token()).Forget();
        }
    }

    Task<> TimedHighlight(CancelToken token) {
        _isFlashing = true;
        highlightObject->SetAlpha(0);
        highlightObject->Object().SetActive(true);
        _fade = Utilities::CanvasUtilities::DOFade(*highlightObject, 1, 0.5f);
        // The fade in of half a second lies within this wait: about 3 seconds at full, then 1 to
        // fade out, 4.5 in all.
        co_await Seconds(3.5, token);
        _fade = Utilities::CanvasUtilities::DOFade(*highlightObject, 0, 1);
        co_await Seconds(1, token);
        Hide();
    }

    void Click() {
        // Sent through the hub, so that other markers serving the same progress go out too.
        if (_latestType != ProgressType::None) QuestEventManager::HighlightCurrentQuest(_latestType, false);
        Hide();
    }
    void Hide() {
        _isFlashing = false;
        _flash.Cancel();
        // Without this a fade that still runs would go on changing the alpha of the hidden object.
        _fade.Kill();
        if (highlightObject) highlightObject->Object().SetActive(false);
    }

    ProgressType _latestType{};
    bool _isFlashing = false;
    CancelSource _flash;
    Tween _fade;
};

REGISTER(QuestHighlight)

}  // namespace QuestSystem

/*
 * Shows the autopilot's tier and, for each strength, a bar with a number, read afresh from the
 * manager and the upgrade data. A progress event starts a short wait that the next one restarts,
 * so a run of upgrades moves the bars once. A tier change goes through the animator, which calls
 * back to swap picture, text and colour; without an animator they swap at once. Enabling draws
 * everything immediately and so makes up for what a disabling cut short.
 */
#include <algorithm>
#include <cmath>

#include "core/data/looks/GenericSpriteMappingSo.h"
#include "core/hub/UntilPress.h"
#include "inventory/autopilot/AutopilotStats.h"
#include "inventory/autopilot/AutopilotUpgradeManager.h"
#include "platform/data/Registry.h"
#include "platform/motion/Animator.h"
#include "platform/motion/MethodCall.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

/// How good the autopilot is: its tier, and a bar for each of its strengths.
class AutopilotStatAreaController final : public Component {
public:
    struct Bar {
        Ref<Image> progressBar;
        Ref<Label> progressText;
        FIELDS(progressBar, progressText)
    };
    std::vector<Bar> bars;  // as the strengths are listed
    float animationDuration = 0.25f;
    Ease animationEase = Ease::OutQuad;
    float progressUpdateDelay = 0.35f;  // after the last of several upgrades
    Ref<Image> tierImage, bgStroke;
    Ref<Label> tierText;
    Ref<SceneObject> infoScreen;
    Ref<Button> infoScreenButton;
    Ref<Animator>
        statAreaAnimator;  // "Animate" calls `ApplyPendingTierVisualUpdate` when nobody sees it change
    FIELDS(bars, animationDuration, animationEase, progressUpdateDelay, tierImage, bgStroke, tierText,
           infoScreen, infoScreenButton, statAreaAnimator)

    void ApplyPendingTierVisualUpdate() {
        // The tier is read now and not taken from the event, so after two quick changes the later
        // one is shown. Keeping it in _shownTier lets further events of the same tier pass without
        // an animation.
        _shownTier = upgradeManager->GetCurrentTier();
        tierImage->SetSprite(genericSpriteMapping->GetAutopilotTierSprite(_shownTier));
        tierText->SetText(genericSpriteMapping->GetAutopilotTierText(_shownTier));
        bgStroke->SetColour(genericSpriteMapping->GetAutopilotTierColor(_shownTier));
    }

private:
    void OnEnabled() override {
        Listen(AutopilotUpgradeManager::OnAutopilotProgressChanged, [this] {
            // With a delay of 0.35, upgrades at 0, 0.2 and 0.3 seconds move the bars once, at
            // 0.65.
            _update.Renew();
            UpdateLater(_update.Token()).Forget();
        });
        Listen(AutopilotUpgradeManager::OnAutopilotTierChanged, [this](AutopilotTierType tier, int) {
            // A new sub-tier within the shown tier changes neither picture, text nor colour.
            if (tier == _shownTier) return;
            if (statAreaAnimator)
                statAreaAnimator->SetTrigger("Animate");
            else
                ApplyPendingTierVisualUpdate();
        });
        Listen(infoScreenButton->onClick, [this] { UntilPress::Show(*infoScreen, &SceneObject::SetActive); });
        infoScreen->SetActive(false);
        ApplyPendingTierVisualUpdate();
        UpdateAllProgressBars(true);
    }
    void OnDisabled() override { _update.Cancel(); }

    Task<> UpdateLater(CancelToken token) {
        co_await Seconds(progressUpdateDelay, token);
        UpdateAllProgressBars(false);
    }

    void UpdateAllProgressBars(bool instant) {
        const AutopilotTierType tier = upgradeManager->GetCurrentTier();
        const int subTier = upgradeManager->GetCurrentSubTier();
        // Bars and strengths are paired by position, so reordering autopilotStats moves the
        // numbers to other bars. Bars beyond that list stay as they are, and strengths without a
        // bar aren't shown.
        for (size_t i = 0; i < std::min(bars.size(), std::size(autopilotStats)); i++) {
            const Autopilot::AutopilotStat stat = autopilotStats[i].stat;
            Tween::Value(bars[i].progressBar, &Image::FillAmount, &Image::SetFillAmount,
                         upgradeData->GetProgress(stat, tier, subTier), instant ? 0 : animationDuration)
                .Ease(animationEase);
            // Halved like the rewards on the milestone points: level 14 of 40 reads 7/20. Ties go
            // to the even number, so 5 becomes 2.5 and reads 2.
            const auto shown = [](float levels) { return static_cast<int>(std::nearbyint(levels / 2)); };
            bars[i].progressText->SetText(
                Text::Format("{0}/{1}", shown(upgradeData->GetCurrentLevel(stat, tier, subTier)),
                             shown(upgradeData->GetMaxLevel(stat))));
        }
    }

    Inject<AutopilotUpgradeManager> upgradeManager{this};
    Inject<Autopilot::AutopilotUpgradeData> upgradeData{this};
    Inject<Scriptables::GenericSpriteMappingSo> genericSpriteMapping{this};
    AutopilotTierType _shownTier{};
    CancelSource _update;
};
REGISTER(AutopilotStatAreaController)
CALLABLE(AutopilotStatAreaController, ApplyPendingTierVisualUpdate)

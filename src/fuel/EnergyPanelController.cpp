/*
 * Shows the tank as a bar, a segment count and a countdown. The panel redraws on events of the
 * energy manager and asks it for the count, the maximum and the timer text; it changes no fuel
 * itself. Below the level with which fuel begins it shows a full bar and the endless label
 * instead, and a change of level goes through Show, which switches between the two. SegmentView
 * listens to nothing and displays what its caller hands it.
 */
#include <algorithm>

#include "fuel/EnergyManager.h"
#include "fuel/EnergySystemConfig.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace EnergySystem {

/// How much fuel is left, and when more comes.
class EnergyPanelController final : public Component {
public:
    Ref<Image> totalFillImage;
    Ref<Label> energyLabel, energyTimer;
    Ref<SceneObject> timerLabelBg;
    Ref<SceneObject> endlessLabel;  // instead, while fuel never ends
    FIELDS(totalFillImage, energyLabel, energyTimer, timerLabelBg, endlessLabel)

private:
    void OnEnabled() override {
        Listen(energyManager->OnTick, &EnergyPanelController::HandleTick);
        Listen(energyManager->OnFinished, [this] { HandleTick(0); });
        // ShowTimer takes no value from the event: it asks the manager for the text, which is
        // empty when the tank is full.
        Listen(energyManager->OnRegenTick, &EnergyPanelController::ShowTimer);
        Listen(reachedMaxLevelID->OnValueUpdated, &EnergyPanelController::Show);
        Show();
    }
    bool IsEndless() const { return reachedMaxLevelID->Value() < Configs::EnergySystemConfig::firstLevel; }

    void Show() {
        const bool isEndless = IsEndless();
        energyLabel->Object().SetActive(!isEndless);
        energyTimer->Object().SetActive(!isEndless);
        endlessLabel->SetActive(isEndless);
        // Set here because HandleTick returns early in the endless state.
        if (isEndless) totalFillImage->SetFillAmount(1);
        HandleTick(energyManager->GetRemainingSeconds());
        ShowTimer();
    }
    void HandleTick(double remaining) {
        if (IsEndless()) return;
        const int most = energyManager->EffectiveMaxSegments();
        // With a base of 5 segments of 300 s, a bonus tank shows 1501 of 1800 s, about 83 %. At
        // 1500 s the bonus is gone, the maximum drops to 1500 and the bar is full again.
        totalFillImage->SetFillAmount(
            static_cast<float>(remaining / energyManager->GetEffectiveMaxSeconds()));
        energyLabel->SetText(
            Text::Format("{0}/{1}", std::min(energyManager->GetCurrentSegmentsCeil(), most), most));
    }
    void ShowTimer() {
        const std::string time = energyManager->TimeToNextSegment();
        energyTimer->SetText(time);
        // The background goes away with the text, so no empty box stays behind.
        timerLabelBg->SetActive(!time.empty() && !IsEndless());
    }

    Inject<EnergyManager> energyManager{this};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
};
REGISTER(EnergyPanelController)

/// A segment of its own, and the time until it is full. The panel shows the tank as one bar and has none.
class SegmentView final : public Component {
public:
    Ref<Image> fillImage, frameImage;
    Ref<Label> countdownText;
    FIELDS(fillImage, frameImage, countdownText)

    void SetFill01(float v) const { fillImage->SetFillAmount(std::clamp(v, 0.0f, 1.0f)); }  // spare
    void SetActiveVisual(bool active) const {                                               // spare
        frameImage->SetEnabled(active);
        countdownText->Object().SetActive(active);
    }
    void SetCountdown(double remainingSec) const {  // spare
        countdownText->SetText(MinutesAndSeconds(std::max(remainingSec, 0.0)));
    }
    void ClearCountdown() const { countdownText->SetText(""); }  // spare
};
REGISTER(SegmentView)  // spare

}  // namespace EnergySystem

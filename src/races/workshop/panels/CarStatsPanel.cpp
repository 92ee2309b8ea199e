/*
 * Draws three stats of a car as texts and bars whenever UpdateCarStatsPanel is raised.
 * UpdatePropertiesDisplay picks the car by garageStats and passes the values of each stat to Show,
 * which sets the texts at once and lets the two bars glide to their new length. The garage variant
 * also gets a different layout at its start, without the preview of the next upgrade.
 */
#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"
#include "platform/motion/Sequence.h"
#include "platform/text/NumberFormat.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "races/workshop/data/CarDataSO.h"

namespace RaceMechanics::Scripts::UI {

/// What a car can do: in the garage the one that the player drives, in the hall the one that he upgrades,
/// with what the next upgrade gives.
class CarStatsPanel final : public Component {
public:
    struct Stat {
        Ref<Label> currentText, nextText;
        Ref<Image> currentFill, nextFill;
        FIELDS(currentText, nextText, currentFill, nextFill)

        Tween filling;
    };
    bool garageStats = false;
    Ref<RectTransform> bg;
    Stat handling, topSpeed, acceleration;
    Ref<Label> carNameText;
    FIELDS(garageStats, bg, handling, topSpeed, acceleration, carNameText)

private:
    void OnEnabled() override {
        Listen(Managers::EventManager::UpdateCarStatsPanel, &CarStatsPanel::UpdatePropertiesDisplay);
    }
    void OnStarted() override {
        if (!garageStats) return;
        for (const Stat* stat : {&handling, &topSpeed, &acceleration}) {
            // Show goes on filling these in the garage too; they just aren't seen there.
            stat->nextText->Object().SetActive(false);
            stat->nextFill->SetEnabled(false);
        }
        bg->SetAnchors(glm::vec2(0.5f), glm::vec2(0.5f));  // narrower, beside the way back
        bg->SetSizeDelta({620.4633f, 262.2998f});
        bg->SetAnchoredPosition({48.1275f, 0});
    }
    void UpdatePropertiesDisplay();
};
REGISTER(CarStatsPanel)

namespace {
/// Upgrades fill the last `share` of the bar.
void Show(CarStatsPanel::Stat& stat, AnyNumber now, AnyNumber more, int level, float share) {
    constexpr float seconds = 0.2f;
    stat.currentText->SetText(ToLocalText(now));
    stat.nextText->SetText("+" + ToLocalText(more));
    const auto fill = [&](Image* bar, int reached) {
        // The cast comes before the division, which would otherwise drop the fraction.
        const float part = static_cast<float>(reached) / Scriptables::CarData::GetTotalUpgradeAmount();
        // With a share of 0.35 and half of the upgrades, the target is 0.5 * 0.35 + 0.65 = 0.825.
        // No upgrades give 0.65 and all of them give 1.
        return Tween::Value(bar, &Image::FillAmount, &Image::SetFillAmount, part * share + 1 - share,
                            seconds);
    };
    // Finishes the previous glide, so that two tweens don't pull at the same bar when updates
    // follow quickly.
    stat.filling.Complete();
    stat.filling = Sequence().Append(fill(stat.currentFill, level)).Join(fill(stat.nextFill, level + 1));
}
}  // namespace

void CarStatsPanel::UpdatePropertiesDisplay() {
    auto& cars = Scriptables::CarDataSO::Instance();
    auto* car = garageStats ? cars.GetCurrentEquipedCar() : cars.GetUpgradableCar();
    // Without a car the panel keeps what it showed before.
    if (!car) return;
    // The shares differ between the stats: without upgrades the bars stand at 0.65 for handling,
    // 0.75 for top speed and 0.25 for acceleration.
    Show(handling, car->GetCurrentHandling(), car->AdditiveHandling, car->GetCurrentTotalHandlingLevel(),
         0.35f);
    Show(topSpeed, car->GetCurrentTopSpeed(), car->AdditiveTopSpeed, car->GetCurrentTotalTopSpeedLevel(),
         0.25f);
    Show(acceleration, car->GetCurrentAcceleration(), car->AdditiveAcceleration,
         car->GetCurrentTotalAccelerationLevel(), 0.75f);
    carNameText->SetText(car->CarDisplayName);
}

}  // namespace RaceMechanics::Scripts::UI

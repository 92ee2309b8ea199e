#include "core/hub/events/Currencies.h"
#include "core/util/TweenTextExtensions.h"
#include "platform/data/Registry.h"
#include "platform/motion/MethodCall.h"

namespace Chest {

/// Counts the wrenches that chests have brought since their screen was opened. Content calls it. Meanwhile
/// the counter of the idle screen stands still.
class ChestScreenTotalWrenchIndicator final : public Component {
public:
    Ref<Label> totalWrenchLabel;
    FIELDS(totalWrenchLabel)

    void OnChestScreenOpened() {
        _totalWrench = 0;
        totalWrenchLabel->SetText("0");
        Managers::EventManager::BlockWrenchCurrencyDisplay(true);
    }
    void AddWrench(double wrenchCount) {
        const double before = std::exchange(_totalWrench, _totalWrench + wrenchCount);
        _textTween.Kill();
        _textTween =
            Utilities::TweenTextExtensions::DoTextDouble(*totalWrenchLabel, before, _totalWrench, 0.3f, "F0");
        _textTween.Ease(Ease::Linear);
    }

private:
    void OnDisabled() override {
        _textTween.Kill();
        Managers::EventManager::BlockWrenchCurrencyDisplay(false);
    }

    double _totalWrench = 0;
    Tween _textTween;
};
REGISTER(ChestScreenTotalWrenchIndicator)  // spare
CALLABLE(ChestScreenTotalWrenchIndicator, OnChestScreenOpened)
CALLABLE(ChestScreenTotalWrenchIndicator, AddWrench)

}  // namespace Chest

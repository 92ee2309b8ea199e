#include "core/hub/events/Chests.h"
#include "core/hub/events/Currencies.h"
#include "core/interfaces/IChestManager.h"
#include "core/screens/CanvasUtilities.h"
#include "platform/data/Registry.h"
#include "platform/text/NumberFormat.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace Chest {

/// Shows how many chests wait. While there are none, it fades away with all that stands in its group.
class ChestCountIndicator final : public Component {
public:
    Ref<Label> chestCountLabel;
    Ref<CanvasGroup> chestCountIndicator;
    Ref<CanvasGroup> maxLabelIndicator;  // spare; what has shown in its place gives way to it
    FIELDS(chestCountLabel, chestCountIndicator, maxLabelIndicator)

private:
    void OnCreated() override { Listen(Hub::BlockChestCurrencyDisplay, &ChestCountIndicator::BlockCurrency); }
    void OnEnabled() override {
        Listen(ChestSystem::IChestManager::OnChestCountChanged, &ChestCountIndicator::UpdateChestCount);
        Listen(Hub::ChestCountChanged, &ChestCountIndicator::ConfigureMaxLabel);
        UpdateChestCount(chestManager->GetChestCount());
        _fadeInTween.Complete();  // else a screen without chests opens with a 0
    }

    void UpdateChestCount(int count) {
        if (_isBlocked) return;
        chestCountLabel->SetText(ToText(count));
        ConfigureMaxLabel();
    }
    void ConfigureMaxLabel() {
        const bool hasChests = chestManager->GetChestCount() > 0;
        chestCountIndicator->SetBlocksRaycasts(hasChests);
        Fade(*chestCountIndicator, hasChests ? 1 : 0, _fadeInTween);
        if (maxLabelIndicator) Fade(*maxLabelIndicator, 0, _fadeOutTween);
    }
    static void Fade(CanvasGroup& group, float to, Tween& tween) {
        tween.Kill();
        tween = Utilities::CanvasUtilities::DOFade(group, to, 0.33f).Ease(Ease::OutCirc);
    }
    void BlockCurrency(bool block) { _isBlocked = block; }

    Inject<ChestSystem::IChestManager> chestManager{this};
    Tween _fadeInTween, _fadeOutTween;
    bool _isBlocked = false;
};
REGISTER(ChestCountIndicator)

}  // namespace Chest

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
    FIELDS(chestCountLabel, chestCountIndicator)

private:
    void OnCreated() override { Listen(Hub::BlockChestCurrencyDisplay, &ChestCountIndicator::BlockCurrency); }
    void OnEnabled() override {
        Listen(ChestSystem::IChestManager::OnChestCountChanged, &ChestCountIndicator::UpdateChestCount);
        UpdateChestCount(chestManager->GetChestCount());
        _fade.Complete();  // else a screen without chests opens with a 0
    }

    void UpdateChestCount(int count) {
        if (_isBlocked) return;
        chestCountLabel->SetText(ToText(count));
        chestCountIndicator->SetBlocksRaycasts(count > 0);
        _fade.Kill();
        _fade = Utilities::CanvasUtilities::DOFade(*chestCountIndicator, count > 0 ? 1 : 0, 0.33f)
                    .Ease(Ease::OutCirc);
    }
    void BlockCurrency(bool block) { _isBlocked = block; }

    Inject<ChestSystem::IChestManager> chestManager{this};
    Tween _fade;
    bool _isBlocked = false;
};
REGISTER(ChestCountIndicator)

}  // namespace Chest

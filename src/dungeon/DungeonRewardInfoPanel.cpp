/*
 * Fills and shows the panel with the reward chances of the current level. The contents are read
 * anew on each activation, so a change of level in the menu needs no event here. UntilPress calls
 * SetVisibility to show and hide the panel.
 */
#include "dungeon/DungeonRewardInfoPanel.h"

#include "core/data/levels/DungeonRewardData.h"
#include "core/hub/UntilPress.h"
#include "core/screens/CanvasUtilities.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Label.h"

REGISTER(DungeonRewardInfoPanel)

void DungeonRewardInfoPanel::OnEnabled() { canvasGroup->Show(false); }

void DungeonRewardInfoPanel::Activate() {
    UntilPress::Show(*this, &DungeonRewardInfoPanel::SetVisibility);
    const Scriptables::DungeonRewardData& reward = dungeonData->GetDungeonRewardData();
    for (const Card& card : cards) {
        const float rate = reward.GetDropRateByTier(card.TierType);
        // A tier that can't drop loses its card, and gets it back when a later level offers it.
        card.object->SetActive(rate > 0);
        // The rate is already in percent: 12.5 shows as 12.50%, with the decimal sign of the
        // player's language.
        card.dropRatioText->SetText(Text::FormatLocal("{0:F2}%", rate));
    }
    itemCountText->SetText(Text::Format("{0} Items", reward.GetItemAmount()));
}

void DungeonRewardInfoPanel::SetVisibility(bool isVisible) {
    Utilities::CanvasUtilities::SetPanelVisibility(*canvasGroup, isVisible, _fade, _scale, 0.1f, 0.8f);
}

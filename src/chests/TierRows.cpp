/*
 * Fills a list of tier labels for one chest and hides the rows of tiers it cannot hold.
 */
#include "chests/TierRows.h"

#include "chests/ChestBase.h"
#include "platform/ui/Label.h"

void ChestSystem::ShowTierRows(const TierLabels& labels, const ChestBase& chest,
                               const std::function<std::string(CustomizationTierType)>& text) {
    // Labels carry no tier of their own; their position decides it. The third label gets the value
    // of `Common` plus 2, so the list must follow the enum without gaps.
    int number = static_cast<int>(CustomizationTierType::Common);
    for (const Ref<Label>& label : labels) {
        const auto tier = static_cast<CustomizationTierType>(number++);
        label->Object().Parent()->SetActive(chest.HasPercentage(tier));
        label->SetText(text(tier));
    }
}

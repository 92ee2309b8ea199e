/*
 * Turns won races into a stored percentage and draws rewards from the colours, wheels and neons
 * that are still locked and belong to no car. The draw remembers the name of its item, so that the
 * next one can leave it out, but unlocks nothing itself.
 */
#include "races/workshop/data/ItemProgressDataSO.h"

#include <cmath>

#include "platform/data/Registry.h"
#include "platform/random/Random.h"

namespace RaceMechanics::Scripts::Scriptables {

REGISTER(ItemProgressDataSO)

namespace {
constexpr auto lastItemName = "LastRewardedItemName";

std::vector<CustomizationData*> AvailableItems() {
    std::vector<CustomizationData*> found;
    const auto add = [&](auto& catalogue) {
        for (auto& item : catalogue.items)
            if (!item.Unlocked() && item.DependentCarName.empty()) found.push_back(&item);
    };
    add(CarColorDataSO::Instance());
    add(WheelDataSo::Instance());
    add(NeonDataSO::Instance());
    return found;
}
}  // namespace

void ItemProgressDataSO::AddProgress() {
    const auto needed = static_cast<float>(LevelAmountToUnlockItem);
    if (needed <= 0) return;
    // Counts in whole races, so that fractions don't add up: of 3 races, 33.33 percent rounds back
    // to 1 and becomes 2, stored as 66.67.
    const float won = std::round(GetCurrentProgress() * needed / 100) + 1;  // a third is no exact number
    GetCurrentProgress() = std::clamp(won / needed, 0.0f, 1.0f) * 100;
}

CustomizationData* ItemProgressDataSO::GetRewardedItem(Random& random) {
    std::vector<CustomizationData*>& items = AvailableCustomizationObjects;
    items = AvailableItems();
    std::erase_if(items, [](auto* item) { return item->SaveName == Preferences::GetText(lastItemName); });
    // If the last reward is the only item left, the filter empties the list, and that item may
    // come again.
    if (items.empty()) items = AvailableItems();
    if (items.empty()) return nullptr;
    CustomizationData* item = random.Pick(items);
    Preferences::Set(lastItemName, items.size() > 1 ? item->SaveName : "");
    return item;
}

int ItemProgressDataSO::TotalAvailableItemCount() { return static_cast<int>(AvailableItems().size()); }

}  // namespace RaceMechanics::Scripts::Scriptables

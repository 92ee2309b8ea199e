/*
 * Keeps the steps of a car type in three parallel lists, answers what is completed or still open,
 * and saves and restores that state. The queries go through GetTunings, which picks the list that
 * counts now, and then to the steps of the variant. Completion is a flag in the steps themselves:
 * saving writes the IDs of the completed ones, and loading sets the flags anew in the three lists.
 */
#include "garage/tuning/CarTuningSO.h"

#include <algorithm>

#include "core/save/SaveSystem.h"
#include "garage/ChestTable.h"

using Managers::SaveSystem;

/// A completed step, as it is saved.
struct SerializableTuningItem {
    int ID = 0;
    std::string IsCompleted;  // "T"
    FIELDS(ID, IsCompleted)
    SAVED_AS("SerializableTuningItem")
};

TuningItem* TuningItems::GetConnectedTuningItem(const TuningItem& item) {
    if (item.ConnectedQuestID == -1) return nullptr;
    // Searches the steps of this variant only. An ID that is not among them gives nullptr, just as
    // no connection does.
    const auto connected = std::ranges::find(TuningItemList, item.ConnectedQuestID, &TuningItem::ID);
    return connected == TuningItemList.end() ? nullptr : &*connected;
}

std::vector<TuningItems>& CarTuningSO::GetTunings() {
    std::vector<TuningItems>& tunings =
        ByChestTable(*settings, Tunings, Tunings_ChestTierA, Tunings_ChestTierB);
    // The fallback is for the whole car: if the chosen list has some variant but not the one asked
    // for, GetTuningItems gives nullptr and the usual list is not tried.
    return tunings.empty() ? Tunings : tunings;
}

TuningItems* CarTuningSO::GetTuningItems(CarVariantType variant) {
    std::vector<TuningItems>& tunings = GetTunings();
    const auto items = std::ranges::find(tunings, variant, &TuningItems::CarVariantType);
    return items == tunings.end() ? nullptr : &*items;
}

std::vector<TuningItem>& CarTuningSO::StepsOf(CarVariantType variant) {
    // Shared by the callers that find no steps, so nothing may be added to the list that StepsOf
    // returns.
    static std::vector<TuningItem> none;
    TuningItems* items = GetTuningItems(variant);
    return items ? items->TuningItemList : none;
}

std::vector<TuningItem*> CarTuningSO::GetCompletedTuningItems(CarVariantType variant) {
    std::vector<TuningItem*> completed;
    for (TuningItem& item : StepsOf(variant))
        if (item.IsCompleted) completed.push_back(&item);
    return completed;
}

bool CarTuningSO::IsTuningCompleted(CarVariantType variant, CustomizationType type) {
    return std::ranges::any_of(StepsOf(variant),
                               [type](auto& item) { return item.Type == type && item.IsCompleted; });
}

bool CarTuningSO::IsAllTuningCompleted(CarVariantType variant) {
    return !GetFirstAvailableTuningItem(variant);
}

TuningItem* CarTuningSO::GetFirstAvailableTuningItem(CarVariantType variant) {
    std::vector<TuningItem>& steps = StepsOf(variant);
    const auto available = std::ranges::find(steps, false, &TuningItem::IsCompleted);
    return available == steps.end() ? nullptr : &*available;
}

double CarTuningSO::GetAvailableTuningItemsTotalCost(CarVariantType variant) {
    double total = 0;
    // With prices of 2, 3 and 5 and the first step completed, the total is 8.
    for (const TuningItem& item : StepsOf(variant))
        if (!item.IsCompleted) total += settings->GetTuningCost(item.ID);
    return total;
}

int CarTuningSO::CompletedTuningCount(CarVariantType variant) {
    return static_cast<int>(std::ranges::count(StepsOf(variant), true, &TuningItem::IsCompleted));
}

std::pair<int, int> CarTuningSO::GetTuningCounts(CarVariantType variant) {
    return {static_cast<int>(StepsOf(variant).size()), CompletedTuningCount(variant)};
}

void CarTuningSO::SaveCurrentLevelData(const std::string& saveKey, CarVariantType variant) {
    std::vector<SerializableTuningItem> completed;
    for (const TuningItem* item : GetCompletedTuningItems(variant)) completed.push_back({item->ID, "T"});
    SaveSystem::Save(saveKey, completed);
    // If step 3 was completed in the usual list, a step 3 of the same variant in a chest list
    // becomes completed here as well.
    LoadCurrentLevelData(saveKey, variant);  // the other lists know it, too
}

void CarTuningSO::LoadCurrentLevelData(const std::string& saveKey, CarVariantType variant) {
    const auto saved = SaveSystem::Load<std::vector<SerializableTuningItem>>(saveKey);
    // Into all lists: which of them counts may become known only in the middle of the game.
    for (auto* tunings : {&Tunings, &Tunings_ChestTierA, &Tunings_ChestTierB}) {
        const auto items = std::ranges::find(*tunings, variant, &TuningItems::CarVariantType);
        if (items == tunings->end()) continue;
        for (TuningItem& item : items->TuningItemList) {
            const auto entry = std::ranges::find(saved, item.ID, &SerializableTuningItem::ID);
            // Works in both directions: a step without an entry is set back to open, which clears
            // what a car loaded earlier has left behind.
            item.IsCompleted = entry != saved.end() && entry->IsCompleted == "T";
        }
    }
}

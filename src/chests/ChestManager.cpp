/*
 * Keeps the queue of waiting chests in the preferences as two comma-separated lists, one of types
 * and one of manipulation flags, matched by place. No parsed copy is kept: readers parse the text
 * each time, while adding and removing read both lists, change them and write both back through
 * Store. Listeners hear of the new count only after that. Key decides which stored queue all of
 * this refers to.
 */
#include "chests/ChestManager.h"

#include <algorithm>
#include <charconv>

#include "core/hub/events/Chests.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Chests.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace ChestSystem {

namespace {

/// What is no number is left out.
std::vector<int> ReadNumbers(std::string_view text) {
    std::vector<int> numbers;
    while (!text.empty()) {
        const std::string_view piece = text.substr(0, text.find(','));
        // The last piece has no comma after it, so the step is capped at what is left;
        // remove_prefix must not go beyond the end.
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
        int number = 0;
        const auto [end, error] = std::from_chars(piece.data(), piece.data() + piece.size(), number);
        // The whole piece must have been read, so "2,x,3a,5" gives 2 and 5. A number too large for
        // an int is dropped as well.
        if (error == std::errc() && end == piece.data() + piece.size()) numbers.push_back(number);
    }
    return numbers;
}

// The cast to int lets one function write both chest types and flags: true, false becomes "1,0",
// which ReadNumbers can read back.
template <class List>
std::string WriteNumbers(const List& list) {
    std::string text;
    for (const auto& each : list) text += (text.empty() ? "" : ",") + std::to_string(static_cast<int>(each));
    return text;
}

}  // namespace

// With stacking on, each level and car has its own queue: on level 12 "ChestQueueStr" becomes
// "ChestQueueStr12" followed by the car's save key. Changing level or car therefore changes which
// chests are seen.
std::string ChestManager::Key(const char* start) const {
    if (!gameSettings->CustomizationChestStack()) return start;
    return start + std::to_string(currentLevel->GetCurrentLevelID()) +
           carModification->GetCurrentCarSaveKey();
}

int ChestManager::TotalChestCount() const {
    constexpr int most = 500'000'000;  // beyond is damage
    // Clamping turns a negative count into 0 and leaves room for AddChests to add 1 without
    // overflow.
    return std::clamp(Preferences::GetInt(Key("TotalChestCount")), 0, most);
}

std::vector<ChestType> ChestManager::GetNextChests() const {
    std::vector<ChestType> chests;
    for (int number : ReadNumbers(Preferences::GetText(Key("ChestQueueStr"))))
        chests.push_back(static_cast<ChestType>(number));
    return chests;
}

// With stacking on, this is the first of the highest chests: types 1, 3, 3 give place 1. An empty
// queue also gives 0, so the caller has to check that there is a chest.
size_t ChestManager::GetNextPlace() const {
    const std::vector<ChestType> chests = GetNextChests();
    return gameSettings->CustomizationChestStack() ? std::ranges::max_element(chests) - chests.begin() : 0;
}

std::vector<bool> ChestManager::GetNextManipulations() const {
    std::vector<bool> manipulations;
    for (int number : ReadNumbers(Preferences::GetText(Key("ChestManipulationStr"))))
        manipulations.push_back(number != 0);
    return manipulations;
}

// Sorts a copy, so places in the result are not places in the stored queue and must not be passed
// to RemoveChest.
std::vector<ChestType> ChestManager::GetNextChestsHigherToLowerTier() const {
    std::vector<ChestType> chests = GetNextChests();
    std::ranges::stable_sort(chests, std::greater());
    return chests;
}

ChestType ChestManager::GetLastAddedChest() const {
    const std::vector<ChestType> chests = GetNextChests();
    return chests.empty() ? ChestType::COMMON : chests.back();
}

ChestType ChestManager::GetHighestTierInQueue() const {
    const std::vector<ChestType> chests = GetNextChests();
    return chests.empty() ? ChestType::COMMON : std::ranges::max(chests);
}

void ChestManager::Store(const std::vector<ChestType>& chests, const std::vector<bool>& manipulations) const {
    Preferences::Set(Key("ChestQueueStr"), WriteNumbers(chests));
    Preferences::Set(Key("ChestManipulationStr"), WriteNumbers(manipulations));
}

void ChestManager::AddChests(const std::vector<ChestType>& types, ChestDropType from,
                             const std::vector<bool>& manipulated) {
    // Starts over with each call and so counts only the chests this call accepts.
    openedChestCount = 0;
    for (size_t i = 0; i < types.size(); i++) {
        // A skipped type still uses up its index, which keeps the later types in step with their
        // manipulated flags.
        if (types[i] < ChestType::COMMON || types[i] > ChestType::MYTHICAL) continue;  // there is none
        std::vector<ChestType> chests = GetNextChests();
        std::vector<bool> manipulations = GetNextManipulations();
        // The stored flags may be fewer than the chests. Padding with false puts the new flag at
        // the new chest's place: 3 chests with 1 flag get two more before the push.
        manipulations.resize(chests.size());
        chests.push_back(types[i]);
        manipulations.push_back(i < manipulated.size() && manipulated[i]);
        Store(chests, manipulations);
        openedChestCount++;
        Preferences::Set(Key("TotalChestCount"), TotalChestCount() + 1);
        OnChestCountChanged(GetChestCount());
        Hub::OnChestAdded(types[i]);
        chestType->SetValue("carChest");
        chestDropPlace->SetValue(std::string(NameOf(from)));
        chestTier->SetValue(GetChestName(types[i], false));
        carChestCount->Add(1);
    }
    SaveSystem::SaveCommonParameterAssets();
}

void ChestManager::RemoveChest(size_t place) {
    std::vector<ChestType> chests = GetNextChests();
    std::vector<bool> manipulations = GetNextManipulations();
    if (place < chests.size()) chests.erase(chests.begin() + place);
    // Checked apart from the chests because the flag list may be shorter. A place beyond both
    // lists removes nothing.
    if (place < manipulations.size()) manipulations.erase(manipulations.begin() + place);
    Store(chests, manipulations);
    OnChestCountChanged(GetChestCount());
}

void ChestManager::RemoveHighestTierChest() {
    const std::vector<ChestType> chests = GetNextChests();
    if (!chests.empty()) RemoveChest(std::ranges::max_element(chests) - chests.begin());
}

// Empties the current queue and resets carChestCount, but leaves TotalChestCount as it is.
void ChestManager::ClearChests() {
    Store({}, {});
    OnChestCountChanged(0);
    carChestCount->SetValue(0);
    SaveSystem::SaveCommonParameterAssets();
}

}  // namespace ChestSystem

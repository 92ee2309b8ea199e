#pragma once
#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "core/data/tables/ContentCheck.h"
#include "platform/ui/Sprite.h"
#include "races/workshop/data/WorkshopAsset.h"

namespace RaceMechanics::Scripts::Scriptables {

/// A car of the workshop, or something that its cars wear.
struct WorkshopItem {
    std::string SaveName;  // with which the names of its stored values begin
    int RequiredLevelToUnlock = 0;
    double UnlockPrice = 0;
    Sprite MenuSprite;
    FIELDS(SaveName, RequiredLevelToUnlock, UnlockPrice, MenuSprite)

    // As last read or written; what counts is stored.
    bool IsUnlocked = false, IsEquiped = false;
    int Order = 0;

    Stored<bool> Unlocked() { return {SaveName + "UnlockState", false, &IsUnlocked}; }
    Stored<bool> Equiped() { return {SaveName + "EquipState", false, &IsEquiped}; }
    /// From 1 on, in the order in which the player got them.
    Stored<int> OrderIndex() { return {SaveName + "OrderIndex", 1, &Order}; }

    /// Still locked, but the player's level is high enough.
    bool ReadyToUnlock();
};

/// All that the workshop has of one kind. At most one of them is equipped.
template <class Self, class Row>
class Catalogue : public WorkshopAsset<Self> {
public:
    std::vector<Row> items;

    // None when there is no such one.

    Row* GetBySaveName(std::string_view saveName) { return Find(&Row::SaveName, saveName); }
    Row* GetCurrentEquiped() {
        const auto found = std::ranges::find_if(items, [](Row& item) -> bool { return item.Equiped(); });
        return found == items.end() ? nullptr : &*found;
    }

    int GetUnlockedItemCount() {
        return std::ranges::count_if(items, [](Row& item) -> bool { return item.Unlocked(); });
    }

    void Unlock(Row& item) {
        item.Unlocked() = true;
        item.OrderIndex() = GetUnlockedItemCount();
    }
    void Equip(Row& item) {
        if (Row* last = GetCurrentEquiped()) last->Equiped() = false;
        item.Equiped() = true;
    }

protected:
    void Read(const Json& content, DataReader& reader) override {
        Asset::Read(content, reader);
        for (const Row& item : items) {
            const bool isOnlyOne = std::ranges::count(items, item.SaveName, &Row::SaveName) == 1;
            ContentCheck(content, reader)
                .That(isOnlyOne, "SaveName", item.SaveName + " is there more than once");
        }
    }

    template <class Key>
    Row* Find(Key key, std::string_view value) {
        const auto found = std::ranges::find(items, value, key);
        return found == items.end() ? nullptr : &*found;
    }
};

}  // namespace RaceMechanics::Scripts::Scriptables

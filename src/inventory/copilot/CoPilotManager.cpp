/*
 * Owns the list of co-pilots, saves it, and answers the hub's questions about them and their
 * items. The list is loaded on request and made up afresh when the save holds none or a refresh is
 * asked for. A new co-pilot gets a share of the driver's power, which is broken down into item
 * tiers and then turned into random items, tab by tab. Changes to the list are saved before the
 * hub is told of an invitation, and callers receive copies of the co-pilots, so they can't alter
 * the list itself.
 */
#include <algorithm>
#include <array>

#include "core/data/items/BaseInventoryItem.h"
#include "core/hub/InventoryEventManager.h"
#include "core/save/SaveSystem.h"
#include "inventory/InventoryLogger.h"
#include "inventory/copilot/CoPilotData.h"
#include "inventory/copilot/CoPilotSettings.h"
#include "inventory/items/ItemLooks.h"
#include "inventory/items/ItemUpgradeData.h"
#include "platform/data/Registry.h"
#include "platform/math/Rounding.h"
#include "platform/objects/Component.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"

using Managers::SaveSystem;
using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// Those who can ride along. What they wear is worth about what the driver wears himself.
class CoPilotManager final : public Component {
    void OnEnabled() override {
        Listen(InventoryHub::LoadCoPilots, &CoPilotManager::LoadCoPilots);
        Listen(InventoryHub::RefreshCoPilots, &CoPilotManager::GenerateNewCoPilots);
        Listen(InventoryHub::InviteCoPilot, &CoPilotManager::InviteCoPilot);
        Listen(InventoryHub::BringCoPilotBack, &CoPilotManager::BringBack);
        Listen(InventoryHub::GetCoPilots, [this] { return _coPilots; });
        Listen(InventoryHub::GetInvitedCoPilot, &CoPilotManager::GetInvitedCoPilot);
        Listen(InventoryHub::GetCoPilotEquipedItemsStaticAttributes, &CoPilotManager::GetStaticAttributes);
        Listen(InventoryHub::GetCoPilotEquipedItemsDynamicAttribute, &CoPilotManager::GetDynamicAttribute);
        Listen(InventoryHub::GetInvitedCoPilotEquipedItemsStaticAttributes, [this] {
            const std::optional<CoPilotData> invited = GetInvitedCoPilot();
            return invited ? GetStaticAttributes(*invited) : std::vector<StaticAttribute>();
        });
        Listen(InventoryHub::GetInvitedCoPilotEquipedItemsDynamicAttribute, [this] {
            const std::optional<CoPilotData> invited = GetInvitedCoPilot();
            return invited ? GetDynamicAttribute(*invited) : 0;
        });
    }

    void LoadCoPilots() {
        _coPilots = SaveSystem::LoadSoundItems<CoPilotData>(key);
        // Covers the first start as well as a save that holds no co-pilots.
        if (_coPilots.empty()) GenerateNewCoPilots();
    }

    void InviteCoPilot(const std::string& id) {
        if (!InventoryHub::IsCoPilotReadyToInvite()) return;  // a second tap
        for (CoPilotData& coPilot : _coPilots)
            if (coPilot.ID == id) coPilot.IsInvited = true;
        constexpr const char* countKey = "param_CopilotTriggerCount";
        Preferences::Set(countKey, Preferences::GetInt(countKey) + 1);
        // Marked and saved before the events go out, since those who hear OnCoPilotInvited ask for
        // the invited co-pilot at once.
        SaveSystem::Save(key, _coPilots);
        InventoryLogger::Log("CoPilot {} invited", id);
        InventoryHub::OnCoPilotInvited();
        InventoryHub::OnAttributesUpdated();
    }

    /// In place of the one who has his name and face by now.
    void BringBack(const CoPilotData& coPilot) {
        // Names are unique in the list, and faces go by name. If the list was renewed since he
        // left, another Emma may be in it with a different ID, so the match is made on the name.
        std::erase_if(_coPilots, [&](const CoPilotData& other) { return other.Name == coPilot.Name; });
        _coPilots.push_back(coPilot);
        SaveSystem::Save(key, _coPilots);
    }

    std::optional<CoPilotData> GetInvitedCoPilot() const {
        const auto invited = std::ranges::find(_coPilots, true, &CoPilotData::IsInvited);
        // Returns a copy, which outlives a later change of the list.
        return invited == _coPilots.end() ? std::nullopt : std::optional(*invited);
    }

    // What they wear.

    std::vector<StaticAttribute> GetStaticAttributes(const CoPilotData& coPilot) const {
        std::vector<StaticAttribute> all;
        // Empty slots and items without a known base add nothing. Attributes are strung together,
        // not merged, so one that two items share appears twice.
        for (const OwnedItem& item : coPilot.Items)
            if (const BaseInventoryItem* base = item ? InventoryHub::GetBaseItem(item) : nullptr)
                std::ranges::copy(base->StaticAttributes, std::back_inserter(all));
        return all;
    }
    float GetDynamicAttribute(const CoPilotData& coPilot) const {
        // Percentages are added, not multiplied: items of 2.5 and 3 give 5.5.
        float sum = 0;
        for (const OwnedItem& item : coPilot.Items)
            if (const BaseInventoryItem* base = item ? InventoryHub::GetBaseItem(item) : nullptr)
                sum += ItemTierUtils::GetDynamicAttributeValue(*item, *base);
        return sum;
    }

    // Where they come from.

    void GenerateNewCoPilots() {
        auto names = std::to_array({"Jack", "Emma", "Oliver", "Grace", "Sam"});
        random->Shuffle(names);  // each has a face of his own
        // The invited one goes as well, and the new ones start out uninvited.
        _coPilots.clear();
        for (const char* name : names) {
            const auto* strength = CoPilotSettings::Instance().GetRandomMultiplier(*random);
            if (!strength) {
                InventoryLogger::LogError("Failed to retrieve a random multiplier for CoPilot.");
                // Those made so far are kept and saved, so the list may be shorter than the names.
                break;
            }
            _coPilots.push_back({.ID = random->UniqueId(),
                                 .Name = name,
                                 .Items = GenerateItemsForCoPilot(strength->Multiplier)});
        }
        SaveSystem::Save(key, _coPilots);
        InventoryLogger::Log("Refreshing CoPilots");
    }

    /// One for each tab, none where the tab is locked.
    std::vector<OwnedItem> GenerateItemsForCoPilot(float multiplier) {
        constexpr int leastPower = 10;
        // A driver with little or nothing on still gets co-pilots with a budget: with a power of 4
        // the sum starts from 10, and a multiplier of 1.5 makes it 15.
        const int power = std::max(leastPower, InventoryHub::GetPlayersEquipedItemsPower());
        std::vector<ItemTierType> tiers = TiersWorth(RoundToInt(multiplier * static_cast<float>(power)));
        // The tiers come sorted from the best down. Without the shuffle the same tabs would get
        // the best items every time, and when there are more tiers than open tabs, chance decides
        // which are left out.
        random->Shuffle(tiers);
        std::vector<OwnedItem> items;
        for (const EnumNames::Member& member : EnumNamesOf(ItemType{}).members) {
            const auto tab = static_cast<ItemType>(member.value);
            // The entry is added before the lock is tested, so a locked tab leaves a null in its
            // place and the list keeps one entry for each tab.
            OwnedItem& item = items.emplace_back();
            if (!InventoryHub::IsTabUnlocked(tab)) continue;
            // Used for the open tabs that are left when the budget is spent, so they aren't empty
            // for want of a tier.
            ItemTierType tier = ItemTierType::COMMON;
            if (!tiers.empty()) {
                tier = tiers.back();
                tiers.pop_back();
            }
            item = MakeItem(tab, tier);
        }
        return items;
    }

    /// The fewest tiers that are worth as much together; what is left over is worth less than any.
    static std::vector<ItemTierType> TiersWorth(int value) {
        std::vector<std::pair<int, ItemTierType>> byWorth;
        for (const auto& [tier, worth] : CoPilotSettings::Instance().TierValues)
            if (worth > 0) byWorth.emplace_back(worth, tier);
        std::ranges::stable_sort(byWorth, std::greater(), &std::pair<int, ItemTierType>::first);
        std::vector<ItemTierType> tiers;
        for (const auto& [worth, tier] : byWorth) {
            // Takes as many of the dearest tier as fit, then goes on with the remainder. With
            // worths of 50, 20 and 10, a value of 95 gives one of 50 and two of 20, and the last 5
            // are dropped. Of two tiers with the same worth, only the one listed first is used.
            tiers.insert(tiers.end(), value / worth, tier);
            value %= worth;
        }
        return tiers;
    }

    OwnedItem MakeItem(ItemType tab, ItemTierType tier) {
        std::vector<const BaseInventoryItem*> candidates = InventoryHub::GetBaseItems(tab);
        const auto isOther = [tier](const BaseInventoryItem* item) { return item->Tier != tier; };
        // Narrows the choice to the wanted tier only if the tab has such an item. Otherwise items
        // of other tiers stay in, so the result can differ from the tier asked for.
        if (!std::ranges::all_of(candidates, isOther)) std::erase_if(candidates, isOther);
        // A tab without base items leaves the slot empty, and Pick is never given an empty list.
        if (candidates.empty()) return nullptr;
        const BaseInventoryItem& base = *random->Pick(candidates);
        OwnedItem item = BaseInventoryInstanceItem::Make(base.SpecificItemType, random->UniqueId());
        // Goes by the tier of the item picked, which need not be the one asked for. The level
        // stays below the maximum: with a maximum of 6, a roll of 8 becomes 5.
        const int lastLevel = InventoryHub::GetItemUpgradeData()->GetMaxLevel(base.Tier) - 1;
        item->Level = std::min(random->Range(1, 10), lastLevel);
        item->CurrentExp = random->Range(0.f, 100.f);
        return item;
    }

    static constexpr const char* key = "CoPilotData";
    Inject<Random> random{this};
    std::vector<CoPilotData> _coPilots;
};
REGISTER(CoPilotManager)

}  // namespace InventorySystem

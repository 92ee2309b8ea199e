/*
 * Turns a blueprint into the finished thing at the cost of other things. Selecting a blueprint
 * stores it and rebuilds the rows of needed things; that rebuilding also picks which owned things
 * would be used up, and the forge button works on those very picks. Forging pours their experience
 * into the blueprint, converts it, removes them and announces the result through the hub. A
 * further popup previews the thing to be made.
 */
#include <algorithm>

#include "core/data/items/BaseInventoryItem.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/parameters/GenericParameter.h"
#include "inventory/InventoryLogger.h"
#include "inventory/items/BaseInventoryInstanceItem.h"
#include "inventory/items/ItemLooks.h"
#include "inventory/items/ItemUpgradeData.h"
#include "inventory/screens/InventoryPopup.h"
#include "inventory/screens/ItemCard.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "platform/text/Format.h"

using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// A thing that forging uses up, or that is missing.
class NeededItemDisplay final : public Component {
public:
    Ref<ItemCard> card;
    Ref<SceneObject> _completedDisplay, _equipedInfoDisplay, missingDisplay;
    FIELDS(card, _completedDisplay, _equipedInfoDisplay, missingDisplay)

    void Initialize(const BaseInventoryItem& base, const OwnedItem& pick, bool isWorn) {
        card->Show(base, pick.get());
        // A pick that is worn gets the mark below instead, and an unworn blueprint gets none of
        // the three.
        _completedDisplay->SetActive(pick && !pick->IsBlueprint && !isWorn);
        _equipedInfoDisplay->SetActive(pick && isWorn);
        missingDisplay->SetActive(!pick);
    }
};
REGISTER(NeededItemDisplay)

/// A blueprint, and what it takes to make the thing. That is used up; its experience goes on in the new one.
class ForgePanel final : public InventoryPopup {
public:
    Ref<ItemCard> card;
    Ref<Label> _tierText;
    AssetRef<Template> neededItem;
    Ref<SceneObject> _neededItemsParent;
    Ref<QXButton> _forgeButton, _infoButton;
    FIELDS_AFTER(InventoryPopup, card, _tierText, neededItem, _neededItemsParent, _forgeButton, _infoButton)

private:
    void OnEnabled() override;
    void Activate(const OwnedItem& item, const BaseInventoryItem& base);
    void UpdateVisuals();
    OwnedItem PickFor(const ItemKind& needed) const;
    static bool IsWorn(const OwnedItem& item) {
        return InventoryHub::IsItemEquiped(item, *InventoryHub::GetBaseItem(item));
    }
    void ForgeButtonAction();

    Inject<GenericParameter<std::string>> drItemName{this, "drItemName"};
    Inject<GenericParameter<std::string>> drItemTier{this, "drItemTier"};

    OwnedItem _instanceItem;
    Ref<const BaseInventoryItem> _baseItem;
    // One pick for each needed thing that is owned, fit or not; the button stays off while one is
    // unfit.
    std::vector<OwnedItem> _usedInstances;
};
REGISTER(ForgePanel)

void ForgePanel::OnEnabled() {
    InventoryPopup::OnEnabled();
    Listen(InventoryHub::OnBlueprintItemSelected, &ForgePanel::Activate);
    Listen(_infoButton->onClick, [this] { InventoryHub::OpenForgeItemInfoPanel(_instanceItem, *_baseItem); });
    Listen(_forgeButton->onClick, &ForgePanel::ForgeButtonAction);
}

void ForgePanel::Activate(const OwnedItem& item, const BaseInventoryItem& base) {
    _instanceItem = item;
    // Keeps the address, not a copy: base has to live as long as the panel works with it.
    _baseItem = &base;
    SetVisibility(true);
    UpdateVisuals();
}

void ForgePanel::UpdateVisuals() {
    card->Show(*_baseItem, _instanceItem.get());
    _tierText->SetText(Text::Format("{0} BLUEPRINT", _baseItem->Tier));
    _tierText->SetColour(ItemTierUtils::GetColorForTier(_baseItem->Tier));

    // Walks a copy of the list, since destroying a child changes the list itself.
    for (SceneObject* old : std::vector(_neededItemsParent->Children())) World::DestroyNow(old);
    // Has to be empty before the loop, because PickFor passes over what is in it. If two of a kind
    // are needed and one is owned, the first row takes it and the second shows it as missing.
    _usedInstances.clear();
    bool canForge = true;
    for (const ItemKind& needed : _baseItem->NeededItems) {
        const BaseInventoryItem* base = InventoryHub::GetBaseItemFromEnum(needed);
        if (!base) continue;
        const OwnedItem pick = PickFor(needed);
        const bool isWorn = pick && IsWorn(pick);
        canForge &= pick && !isWorn && !pick->IsBlueprint;
        if (pick) _usedInstances.push_back(pick);
        Copy(neededItem->Root(), _neededItemsParent.Get())
            .Need<NeededItemDisplay>()
            .Initialize(*base, pick, isWorn);
    }
    _forgeButton->SetInteractable(canForge);
}

/// What can be spared best: neither worn nor a blueprint itself.
OwnedItem ForgePanel::PickFor(const ItemKind& needed) const {
    std::vector<OwnedItem> owned = InventoryHub::GetAvailableInstances(needed);
    std::erase_if(owned, [this](const OwnedItem& item) {
        return item == _instanceItem || std::ranges::find(_usedInstances, item) != _usedInstances.end();
    });
    // Scores 0 for a free finished thing, 1 for a worn one, 2 for a blueprint and 3 for a worn
    // blueprint. The lowest wins, and the first among equals.
    const auto best = std::ranges::min_element(
        owned, {}, [](const OwnedItem& item) { return 2 * item->IsBlueprint + IsWorn(item); });
    return best == owned.end() ? nullptr : *best;
}

void ForgePanel::ForgeButtonAction() {
    const ItemUpgradeData* upgrades = InventoryHub::GetItemUpgradeData();
    bool hasAll = true;
    // Asks the hub once more at the click, since the picks date from the last drawing.
    for (const auto& [needed, isThere] : InventoryHub::GetAvailableRequiredItems(*_baseItem))
        hasAll &= isThere;
    if (!hasAll || !upgrades || !_instanceItem->IsBlueprint)
        return InventoryLogger::LogWarning("Required items are not available. Forge action cannot proceed.");

    float experience = 0;
    for (const OwnedItem& used : _usedInstances) experience += used->CurrentExp;
    // If levels 1 and 2 need 10 and 20, used things with 8 and 7 give 15, which is level 2.
    // Upgrade is given the difference, so 1 for a blueprint at level 1; max keeps that from going
    // below 0.
    const int level = upgrades->GetPlusLevel(_baseItem->Tier, experience);
    _instanceItem->Upgrade(std::max(level - _instanceItem->Level, 0), experience,
                           experience >= upgrades->GetMaxCumulativeExp(_baseItem->Tier));
    _instanceItem->ConvertToNormalItem(experience);
    // Moves the picks out of the field, so that the loop has a list of its own and the panel holds
    // on to none of them.
    for (const OwnedItem& used : std::exchange(_usedInstances, {}))
        InventoryHub::RemoveItemFromInventory(used);
    InventoryHub::SaveTabInventory(_baseItem->TabType());

    // Set before the event is tracked, so that they already name this thing.
    drItemName->SetValue(_baseItem->ItemName);
    drItemTier->SetValue(std::string(NameOf(_baseItem->Tier)));
    PipwhistleAPI::TrackEvent("drItemCraft");
    SetVisibility(false);
    InventoryHub::UpdateInventoryVisuals();
    InventoryHub::OnItemForged(_instanceItem, *_baseItem);
}

/// What a blueprint's thing will be good for.
class ForgeItemInfoPanel final : public InventoryPopup {
public:
    Ref<ItemCard> card;
    FIELDS_AFTER(InventoryPopup, card)

private:
    void OnEnabled() override {
        InventoryPopup::OnEnabled();
        Listen(InventoryHub::OpenForgeItemInfoPanel,
               [this](const OwnedItem& /*blueprint*/, const BaseInventoryItem& base) {
                   SetVisibility(true);
                   // Shows a new instance of the same kind, not the blueprint itself; the handler
                   // doesn't keep it after the call.
                   card->Show(base, BaseInventoryInstanceItem::Make(base.SpecificItemType, "").get());
               });
    }
};
REGISTER(ForgeItemInfoPanel)

}  // namespace InventorySystem

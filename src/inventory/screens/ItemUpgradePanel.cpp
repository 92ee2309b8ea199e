/*
 * Lets the player feed other items of the same tab to one item. Activate remembers the item and
 * builds a list of candidates; taps and the quick buttons flip isSelected on the shared entries,
 * and each change leads to UpdateVisuals, which adds up the selected experience and moves the bar
 * to the level it would give. Nothing is spent until the upgrade button applies the experience,
 * removes the selected items, saves, and builds the list anew.
 */
#include <algorithm>
#include <cmath>

#include "core/data/items/BaseInventoryItem.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/parameters/GenericParameter.h"
#include "inventory/InventoryLogger.h"
#include "inventory/items/BaseInventoryInstanceItem.h"
#include "inventory/items/ItemLooks.h"
#include "inventory/items/ItemUpgradeData.h"
#include "inventory/screens/InventoryItemDisplay.h"
#include "inventory/screens/InventoryPopup.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"

using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// Selects all things of a tier, or none of them.
struct QuickSelectionButton {
    // Stands for one tier; its button takes in all candidates of it that aren't worn.
    ItemTierType tier{};
    Ref<QXButton> SelectionButton;
    Ref<Image> _buttonImage;
    Ref<SceneObject> _counterLabel, _selectedOverlay, _unselectedOverlay;
    Ref<Label> _counterText;
    FIELDS(tier, SelectionButton, _buttonImage, _counterLabel, _selectedOverlay, _unselectedOverlay,
           _counterText)
};

/// Makes a thing better: others of its tab are salvaged, and it gains their experience.
class ItemUpgradePanel final : public InventoryPopup, public ItemListOwner {
public:
    Ref<ItemCard> card;
    Ref<Label> _detailedLevelText, _plusLevelText, _dynamicAttributePlusText, _salvagedItemsCounterText;
    Ref<Image> _levelProgressImage;
    Ref<QXButton> _upgradeButton;
    Ref<Label> upgradeText;
    std::vector<QuickSelectionButton> quickSelections;
    Ref<ScrollContent> _content;
    float _minAnimationDuration = 0.15f, _maxAnimationDuration = 0.8f;  // of the bar
    FIELDS_AFTER(InventoryPopup, card, _detailedLevelText, _plusLevelText, _dynamicAttributePlusText,
                 _salvagedItemsCounterText, _levelProgressImage, _upgradeButton, upgradeText, quickSelections,
                 _content, _minAnimationDuration, _maxAnimationDuration)

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void Activate(const OwnedItem& item, const BaseInventoryItem& base);
    void CloseButtonAction() override;

    void ShowTabItems();
    void OnItemTapped(ItemEntry& entry) override;
    void SalvageItemsByRarity(ItemTierType rarity);
    float SalvageExp(const ItemEntry& entry) const;
    float ExpPool() const;  // of all that are selected

    void UpdateVisuals(bool updateProgressBarInstantly);
    void UpdateQuickSelection(const QuickSelectionButton& button) const;
    void UpdateProgressBar(bool instantly);
    void ShowProgress(float experience);
    // Where the bar would stand after the upgrade, capped at the tier's maximum: with 80 on the
    // item, 50 selected and a maximum of 100, this is 100 and not 130.
    float TargetExp() const { return std::min(_instanceItem->CurrentExp + ExpPool(), MaxExp()); }
    float MaxExp() const { return _itemUpgradeData->GetMaxCumulativeExp(_baseItem->Tier); }
    int PlusLevel(float experience) const {
        // Levels gained over the present one, never below 0. If the experience reaches level 5 and
        // the item is at 3, the result is 2.
        return std::max(_itemUpgradeData->GetPlusLevel(_baseItem->Tier, experience) - _instanceItem->Level,
                        0);
    }
    void UpgradeButtonAction();

    Inject<GenericParameter<std::string>> drItemName{this, "drItemName"};
    Inject<GenericParameter<std::string>> drItemTier{this, "drItemTier"};
    Inject<GenericParameter<int>> drItemNewLevel{this, "drItemNewLevel"};
    Inject<GenericParameter<float>> drExtraProfit{this, "drExtraProfit"};

    OwnedItem _instanceItem;
    Ref<const BaseInventoryItem> _baseItem;
    // Set by Activate, and needed by all that computes experience, so nothing here may run before
    // a successful Activate.
    Ref<const ItemUpgradeData> _itemUpgradeData;
    // Shares its entries with _content, so a flag set here is what the cells draw.
    ItemEntries _tabItems;
    float _currentXP = 0;   // that the bar shows
    float _previousXP = 0;  // to which it moved last
    Tween _progressImageTween;
};
REGISTER(ItemUpgradePanel)

void ItemUpgradePanel::OnEnabled() {
    InventoryPopup::OnEnabled();
    Listen(InventoryHub::OnUpgradeAreaOpened, &ItemUpgradePanel::Activate);
    Listen(_upgradeButton->onClick, &ItemUpgradePanel::UpgradeButtonAction);
    // The tier is copied into the handler, so it doesn't depend on the loop's reference.
    for (const QuickSelectionButton& button : quickSelections)
        Listen(button.SelectionButton->onClick, [this, tier = button.tier] { SalvageItemsByRarity(tier); });
}

void ItemUpgradePanel::OnDisabled() {
    _progressImageTween.Kill();
    InventoryPopup::OnDisabled();
}

void ItemUpgradePanel::Activate(const OwnedItem& item, const BaseInventoryItem& base) {
    _itemUpgradeData = InventoryHub::GetItemUpgradeData();
    // Without the upgrade data no maximum or level can be worked out, so the panel stays as it
    // was.
    if (!_itemUpgradeData) return;
    _instanceItem = item;
    _baseItem = &base;
    SetVisibility(true);
    // Reads the item and entry set above, and must precede UpdateVisuals, which counts the
    // selection in _tabItems.
    ShowTabItems();
    UpdateVisuals(true);
}

void ItemUpgradePanel::CloseButtonAction() {
    SetVisibility(false);
    // ShowTabItems emptied the list behind, so closing has to ask for the current tab again to
    // fill it.
    InventoryHub::ActivateTab(InventoryHub::GetCurrentTab());
}

// What can be salvaged.

void ItemUpgradePanel::ShowTabItems() {
    InventoryHub::ClearInventoryVisuals();  // else the list behind shows below this one
    std::vector<ItemWithBase> things = GetOrderedTabItems(_baseItem->TabType());
    std::vector<ItemKind> needed;
    // Gathered before the item being upgraded is dropped below, so if that is a blueprint, the
    // things it needs are still marked.
    for (const auto& [item, base] : things)
        if (item->IsBlueprint)
            needed.insert(needed.end(), base->NeededItems.begin(), base->NeededItems.end());
    // An item can't be salvaged for itself. It is matched by its UniqueID, so another copy of the
    // same kind stays in the list.
    std::erase_if(things, [this](const ItemWithBase& thing) {
        return thing.first->UniqueID == _instanceItem->UniqueID;
    });
    // New entries start unselected, so every rebuild also drops the selection.
    _tabItems.clear();
    for (const ItemWithBase& thing : things) {
        auto entry = std::make_shared<ItemEntry>(static_cast<int>(_tabItems.size()), thing);
        // A worn item stays visible, but it can't be tapped and the quick buttons pass over it.
        entry->isPassive = InventoryHub::IsItemEquiped(thing.first, *thing.second);
        entry->isNeeded = !entry->isPassive && std::ranges::find(needed, thing.first->Kind()) != needed.end();
        _tabItems.push_back(std::move(entry));
    }
    _content->RefreshContent({_tabItems.begin(), _tabItems.end()});
}

void ItemUpgradePanel::OnItemTapped(ItemEntry& entry) {
    entry.isSelected = !entry.isSelected;
    // Only the totals and the bar are updated here; the tapped cell redraws itself after this
    // call.
    UpdateVisuals(false);
}

void ItemUpgradePanel::SalvageItemsByRarity(ItemTierType rarity) {
    const auto isOther = [rarity](const auto& entry) {
        return entry->base->Tier == rarity && !entry->isPassive && !entry->isSelected;
    };
    // One unselected candidate is enough to select the whole tier; only when all are selected does
    // a tap clear them. With 2 of 3 selected, the first tap gives 3 and the next gives 0.
    const bool select = std::ranges::any_of(_tabItems, isOther);
    for (const auto& entry : _tabItems)
        if (entry->base->Tier == rarity && !entry->isPassive) entry->isSelected = select;
    // These flags changed without a tap on the cells, so the cells have to be told to redraw.
    for (auto* cell : _content->Object().GetComponentsInChildren<InventoryItemDisplay>())
        cell->UpdateVisuals();
    UpdateVisuals(false);
}

float ItemUpgradePanel::SalvageExp(const ItemEntry& entry) const {
    // An item is worth what it has gained so far plus a fixed part for its tier, which may differ
    // for a blueprint.
    return entry.item->CurrentExp +
           _itemUpgradeData->GetSalvageExp(entry.base->Tier, entry.item->IsBlueprint);
}

float ItemUpgradePanel::ExpPool() const {
    float pool = 0;
    for (const auto& entry : _tabItems)
        if (entry->isSelected) pool += SalvageExp(*entry);
    return pool;
}

// What it shows.

void ItemUpgradePanel::UpdateVisuals(bool updateProgressBarInstantly) {
    const auto selected =
        std::ranges::count_if(_tabItems, [](const auto& entry) { return entry->isSelected; });
    card->Show(*_baseItem, _instanceItem.get());
    _detailedLevelText->SetText(Text::Format("Level {0}", _instanceItem->Level));
    upgradeText->SetText(_instanceItem->IsMaximized ? "MAXIMIZED" : "UPGRADE");
    // Needs at least one selected item, and an item at its maximum takes no more.
    _upgradeButton->SetInteractable(!_instanceItem->IsMaximized && selected > 0);
    _salvagedItemsCounterText->SetText(selected < 1 ? "Select items to salvage"
                                                    : Text::Format("{0} items will be salvaged", selected));
    for (const QuickSelectionButton& button : quickSelections) UpdateQuickSelection(button);
    UpdateProgressBar(updateProgressBarInstantly);
}

void ItemUpgradePanel::UpdateQuickSelection(const QuickSelectionButton& button) const {
    int count = 0, selected = 0;
    for (const auto& entry : _tabItems) {
        // Worn items are left out, so a tier with only worn items counts as empty and its button
        // is off.
        if (entry->base->Tier != button.tier || entry->isPassive) continue;
        count++;
        selected += entry->isSelected;
    }
    button._buttonImage->SetSprite(UIUtils::GetTabIcon(_baseItem->TabType()));
    // A tier with no candidates is dimmed to 89 / 255, about 0.35.
    button._buttonImage->SetAlpha(count > 0 ? 1 : 89 / 255.0f);
    button.SelectionButton->SetInteractable(count > 0);
    button._counterLabel->SetActive(selected > 0);
    button._counterText->SetText(std::to_string(selected));
    button._selectedOverlay->SetActive(selected > 0);
    // Neither overlay shows for an empty tier; otherwise exactly one of them does, and a single
    // selected item is enough for the selected one.
    button._unselectedOverlay->SetActive(count > 0 && selected == 0);
}

void ItemUpgradePanel::UpdateProgressBar(bool instantly) {
    const float target = TargetExp();
    // The share of the whole scale to travel sets the duration. From 100 to 300 with a maximum of
    // 1000 it is 0.2, which with the default limits gives 0.15 + 0.2 * 0.65 = 0.28.
    const float way = std::clamp(std::abs(target - _previousXP) / MaxExp(), 0.0f, 1.0f);
    _previousXP = target;
    _progressImageTween.Kill();
    if (instantly) return ShowProgress(target);
    // Starts from what the bar shows now, not from the last target, so a tap during a run doesn't
    // make it jump.
    _progressImageTween = Tween::Value(this, &ItemUpgradePanel::ShowProgress, _currentXP, target,
                                       std::lerp(_minAnimationDuration, _maxAnimationDuration, way))
                              .Ease(Ease::Linear);
}

// Draws one moment of the bar, and is called for each step of the tween, so the texts count up
// along with the fill.
void ItemUpgradePanel::ShowProgress(float experience) {
    _currentXP = experience;
    const auto [start, end] = _itemUpgradeData->GetCumulativeBounds(_baseItem->Tier, experience);
    // The fill is the share of the present level: 150 between 100 and 300 gives 0.25. Where the
    // bounds leave no room, the bar is full, which also avoids a division by zero.
    _levelProgressImage->SetFillAmount(end > start ? (experience - start) / (end - start) : 1);

    const int plus = PlusLevel(experience);
    const bool isMaximized = experience >= MaxExp();
    _plusLevelText->Object().SetActive(plus > 0);
    _dynamicAttributePlusText->Object().SetActive(plus > 0);
    _plusLevelText->SetText(Text::Format(isMaximized ? "+{0} (MAX)" : "+{0}", plus));
    float gain = 0;
    // Sums the levels gained, not the present one: from level 3 with plus 2, it adds the values of
    // levels 4 and 5.
    for (int level = 1; level <= plus; level++)
        gain += _itemUpgradeData->GetBaseXP(_baseItem->Tier, _instanceItem->Level + level);
    _dynamicAttributePlusText->SetText(Text::FormatLocal("+{0}%", gain));
}

void ItemUpgradePanel::UpgradeButtonAction() {
    // Both are taken before Upgrade changes the item, since TargetExp starts from the item's own
    // experience.
    const float pool = ExpPool(), experience = TargetExp();
    if (pool <= 0) return InventoryLogger::LogWarning("No salvage items selected!");
    _instanceItem->Upgrade(PlusLevel(experience), pool, experience >= MaxExp());
    // Runs while _tabItems still holds the selection, which ShowTabItems clears further down.
    for (const auto& entry : _tabItems)
        if (entry->isSelected) InventoryHub::RemoveItemFromInventory(entry->item);
    // One save after all removals, so the stored tab has both the upgraded item and the shorter
    // list.
    InventoryHub::SaveTabInventory(_baseItem->TabType());

    // The parameters must hold their values before TrackEvent. Level and profit are read after
    // Upgrade, so they are the new ones.
    drItemName->SetValue(_baseItem->ItemName);
    drItemTier->SetValue(std::string(NameOf(_baseItem->Tier)));
    drItemNewLevel->SetValue(_instanceItem->Level);
    drExtraProfit->SetValue(ItemTierUtils::GetDynamicAttributeValue(*_instanceItem, *_baseItem));
    PipwhistleAPI::TrackEvent("drItemUpg");
    // Only an item that is worn bears on the driver's attributes, so for others nobody is told.
    if (InventoryHub::IsItemEquiped(_instanceItem, *_baseItem)) InventoryHub::OnAttributesUpdated();
    // This fills the list behind again, so ShowTabItems must come later to empty it.
    InventoryHub::UpdateInventoryVisuals();
    InventoryHub::OnItemUpgraded(_instanceItem, *_baseItem);
    ShowTabItems();
    // The bar is set at once: the item now has the experience, and its level is the new base for
    // the plus texts.
    UpdateVisuals(true);
}

}  // namespace InventorySystem

/*
 * Runs the garage's item list: tabs for the kinds, and a pool of buttons for the items of one
 * kind. A tab passes its click to the screen above it and keeps its dot in the preferences. The
 * list takes the items from the current car's catalogue, sorts them and hands them to the buttons.
 * A click on an item goes out as events, and the buttons hear one of these themselves, so the
 * selection moves without the list being filled again.
 */
#include "garage/screens/CustomizationPanel.h"

#include <algorithm>

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/NotificationKeys.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Tuning.h"
#include "core/util/EnumFormatter.h"
#include "core/vocabulary/Levels.h"
#include "garage/CustomizationLogger.h"
#include "garage/catalogue/CarCustomizationSO.h"
#include "platform/data/Registry.h"
#include "platform/objects/Copy.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;
using Utilities::EnumFormatter;

namespace UI::Customization {

REGISTER(CustomizationPanelTabButton)
REGISTER(CustomizationItemButton)
REGISTER(CustomizationPanelItemContent)

// The tabs.

void CustomizationPanelTabButton::OnCreated() {
    tabNameText->SetText(EnumFormatter::FormatEnum(CustomizationType));
}

void CustomizationPanelTabButton::OnEnabled() {
    Listen(Hub::OnTuningApplied, &CustomizationPanelTabButton::OnTuningApplied);
    Listen(Need<Button>().onClick, &CustomizationPanelTabButton::ClickAction);
}

void CustomizationPanelTabButton::Initialize(TuningItem* connectedTuningItem) {
    ConnectedTuningItem = connectedTuningItem;
    UpdateNotification();
}

bool CustomizationPanelTabButton::IsTabUnlocked() const {
    // A tab without a tuning item is open from the start. With one, completion alone is not
    // enough: the item must also be one that unlocks the tab.
    return !ConnectedTuningItem || (ConnectedTuningItem->IsCompleted && ConnectedTuningItem->UnlockTab);
}

void CustomizationPanelTabButton::SetSelectedState(bool isSelected) {
    if (isSelected) CloseNotification();
    const bool unlocked = IsTabUnlocked();
    // Selection goes before the lock: a locked tab that is selected has the selected colour, but
    // still shows its lock.
    const Colour& colour = isSelected ? selectedColor : unlocked ? unlockedColor : lockedColor;
    lockedIcon->SetActive(!unlocked);
    iconImage->SetColour(colour);
    tabNameText->SetColour(colour);
}

void CustomizationPanelTabButton::OnTuningApplied(TuningItem* item) {
    if (item == ConnectedTuningItem) UpdateNotification();
}

void CustomizationPanelTabButton::ClickAction() {
    CloseNotification();
    Ref(Object().GetComponentInParent<ICustomizaitonScreen>())->OnButtonClicked(*this);
}

std::string CustomizationPanelTabButton::NotificationKey() const {
    // All five values make up the key, so the dot is kept separately for each combination. Whoever
    // lights it must write 1 under the very same key. The current car must be known by now.
    return Managers::TabKey(
        CustomizationType, currentLevelID->Value(), carModification->GetCurrentLevelData()->CarType,
        currentLevel->GetCurrentLevelMode(), customerGarageData->GetCustomerGarageLevelID());
}

void CustomizationPanelTabButton::UpdateNotification() {
    notificationObject->SetActive(Preferences::GetInt(NotificationKey()) == 1);
}

void CustomizationPanelTabButton::CloseNotification() {
    Preferences::Set(NotificationKey(), 0);
    UpdateNotification();
}

// An item.

void CustomizationItemButton::OnEnabled() {
    Listen(Hub::CustomizationButtonClicked, &CustomizationItemButton::OnItemClicked);
    Listen(Need<Button>().onClick, &CustomizationItemButton::OnButtonClick);
}

void CustomizationItemButton::Initialize(CustomizationItemBase* item) {
    // Must come first, as `SelectionChanged` reads it. A pooled button still has its former item
    // until here.
    _item = item;
    SelectionChanged(item->IsEquipped);
    idText->SetText("Item ID: " + std::to_string(item->ID));
    idText->Object().SetActive(carModification->TestCustomization());
    tierText->SetText(std::string(NameOf(item->CustomizationTierType)));
    tierBg->SetColour(tierMapping->GetTierColor(item->CustomizationTierType));
    picture.Show(*item);
}

void CustomizationItemButton::SelectionChanged(bool selected) {
    // The click event reaches buttons that have not been given an item yet.
    if (!_item) return;
    // Comes before the dot is set below, so that selecting an item puts out its dot in the same
    // call.
    if (selected) _item->SetNotification(false);
    lockedObject->SetActive(!_item->IsUnlocked);
    selectedObject->SetActive(selected);
    notificationObject->SetActive(_item->NotificationEnabled);
}

void CustomizationItemButton::OnButtonClick() {
    _item->SetNotification(false);
    // Raised before the item is applied, while `IsEquipped` still tells how things stood before
    // the tap. Locked items and those already worn don't count for the quest.
    if (!_item->IsEquipped && _item->IsUnlocked) Hub::CustomizationAppliedQuest(_item);
    Hub::ApplyCustomization(_item, false);
    // This button hears the event too: it gets its frame the same way as the others lose theirs.
    Hub::CustomizationButtonClicked(_item);
    CustomizationLogger::Log("Button clicked for item: {}", NameOf(_item->CustomizationType));
    Managers::SoundManager::PlaySound(soundSettings->GetCustomizationSound(_item->CustomizationType));
}

// The list.

void CustomizationPanelItemContent::FillContent(CustomizationType type,
                                                const TuningItem* connectedTuningItem) {
    // Locked only if all of this holds: no testing, a tuning item that unlocks the tab, and that
    // item not completed. Without a tuning item the list is open.
    const bool isLocked = !carModification->TestCustomization() && connectedTuningItem &&
                          !connectedTuningItem->IsCompleted && connectedTuningItem->UnlockTab;
    lockedLabel->Object().SetActive(isLocked);
    if (isLocked) {
        lockedLabel->SetText("UNLOCK " + EnumFormatter::FormatString(connectedTuningItem->Header) +
                             " IN TUNING");
        // An empty list hides the buttons left from the kind shown before.
        Show({});
    } else {
        Show(ItemsToShow(type));
    }
}

std::vector<CustomizationItemBase*> CustomizationPanelItemContent::ItemsToShow(CustomizationType type) const {
    const LevelData* level = carModification->GetCurrentLevelData();
    CarCustomizationSO* catalogue =
        level ? carModification->GetSelectedCarCustomization(level->CarType) : nullptr;
    if (!catalogue) return {};
    const bool all = carModification->TestCustomization();
    auto items = all ? catalogue->GetItemsByType(type) : catalogue->GetCustomizationItemsByType(type);
    // Sorted by the least important key first; each later stable sort keeps the earlier order
    // among equals. In the end unlocked items lead, then lower tiers, then default ones. An
    // unlocked default of the second tier thus stands after an unlocked item of the first, but
    // before a locked one of the first. A sort that isn't stable would lose this.
    std::ranges::stable_sort(items, std::greater(), &CustomizationItemBase::IsDefaultItem);
    // While testing, only the default items are moved to the front; tier and lock don't matter.
    if (all) return items;
    std::ranges::stable_sort(items, {}, &CustomizationItemBase::CustomizationTierType);
    std::ranges::stable_sort(items, std::greater(), &CustomizationItemBase::IsUnlocked);
    return items;
}

void CustomizationPanelItemContent::Show(const std::vector<CustomizationItemBase*>& items) {
    // The pool only grows. With five buttons and three items nothing is made and the last two are
    // hidden; twelve items afterwards need seven more.
    while (_buttonPool.size() < items.size()) {
        SceneObject& made = Copy(itemButton->Root(), content);
        _buttonPool.push_back(made.GetComponent<CustomizationItemButton>());
    }
    for (size_t i = 0; i < _buttonPool.size(); i++) {
        _buttonPool[i]->Object().SetActive(i < items.size());
        // Only buttons in use get an item; hidden ones keep their old one until they are needed
        // again.
        if (i < items.size()) _buttonPool[i]->Initialize(items[i]);
    }
}

}  // namespace UI::Customization

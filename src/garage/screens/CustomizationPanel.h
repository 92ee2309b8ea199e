#pragma once
#include <vector>

#include "core/hub/QXButton.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/ISoundSettingsProvider.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/parameters/GenericParameter.h"
#include "garage/catalogue/CustomizationItems.h"
#include "garage/screens/ItemPicture.h"
#include "garage/tuning/CarTuningSO.h"
#include "platform/assets/Template.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace UI::Customization {

class CustomizationPanelTabButton;

/// A screen with a tab for each kind of item.
struct ICustomizaitonScreen {
    virtual ~ICustomizaitonScreen() = default;
    virtual void OnButtonClicked(CustomizationPanelTabButton& tab) = 0;
};

/// The tab of a kind. Tuning unlocks it; a dot tells that there is something new in it.
class CustomizationPanelTabButton : public Component {
public:
    ::CustomizationType CustomizationType{};
    Ref<Label> tabNameText;
    Ref<Image> iconImage;
    Ref<SceneObject> lockedIcon, notificationObject;
    Colour lockedColor, unlockedColor, selectedColor;
    FIELDS(CustomizationType, tabNameText, iconImage, lockedIcon, notificationObject, lockedColor,
           unlockedColor, selectedColor)

    void Initialize(TuningItem* connectedTuningItem);
    void SetSelectedState(bool isSelected);
    bool IsTabUnlocked() const;

    TuningItem* ConnectedTuningItem = nullptr;  // what unlocks it

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnTuningApplied(TuningItem* item);
    void ClickAction();
    void UpdateNotification();
    void CloseNotification();
    std::string NotificationKey() const;

    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
};

/// An item in the list: a tap puts it onto the car, or shows it there while it is locked.
class CustomizationItemButton : public Component {
public:
    ItemPicture picture;
    Ref<Image> tierBg;
    Ref<Label> tierText, idText;  // the number is for who tests all items
    Ref<SceneObject> selectedObject, lockedObject, notificationObject;
    FIELDS(picture, tierBg, tierText, idText, selectedObject, lockedObject, notificationObject)

    void Initialize(CustomizationItemBase* item);

private:
    void OnEnabled() override;
    void OnButtonClick();
    void OnItemClicked(CustomizationItemBase* item) { SelectionChanged(item == _item); }
    void SelectionChanged(bool selected);

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<ITierMappingProvider> tierMapping{this};
    Inject<Interfaces::ISoundSettingsProvider> soundSettings{this};
    Ref<CustomizationItemBase> _item;
};

/// The items of the selected kind.
class CustomizationPanelItemContent : public Component {
public:
    AssetRef<Template> itemButton;
    Ref<SceneObject> content;
    Ref<Label> lockedLabel;
    FIELDS(itemButton, content, lockedLabel)

    void FillContent(CustomizationType type, const TuningItem* connectedTuningItem);

private:
    std::vector<CustomizationItemBase*> ItemsToShow(CustomizationType type) const;
    void Show(const std::vector<CustomizationItemBase*>& items);

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    std::vector<Ref<CustomizationItemButton>> _buttonPool;
};

}  // namespace UI::Customization

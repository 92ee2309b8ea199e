/*
 * Fills the garage's lists with buttons for what the player has, and equips what he taps. One
 * template serves the five catalogues, and the overloads of ShowIcon() and PutOn() supply what
 * differs between them. When the garage opens, CustomizationPanels has each list build its
 * buttons; when a list's own screen opens, MarkNew() shows what is new in it. A tap equips the
 * item in its catalogue, refreshes the list and hands the item to PutOn(). Buttons carry a
 * SaveName by which the item is found again, so names must be unique within a catalogue.
 */
#include "races/workshop/panels/SelectionPanel.h"

#include <algorithm>

#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/RectTransform.h"
#include "races/workshop/data/CarDataSO.h"
#include "races/workshop/data/CustomizationData.h"
#include "races/workshop/garage/GarageController.h"
#include "races/workshop/panels/Widgets.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::UI {

using namespace Scriptables;
using Garage::GarageController;

REGISTER(CustomizationSelectButton)

// What sets the kinds apart: what their buttons show, and how the garage's car puts them on.

namespace {
void ShowIcon(const CarData& car, Image& icon) { icon.SetSprite(car.MenuSprite); }
void ShowIcon(const CarColorData& color, Image& icon) { icon.SetColour(color.ShopColor); }
void ShowIcon(const WheelData& wheel, Image& icon) {
    icon.SetSprite(wheel.MenuSprite);
    // A colour with alpha 0 counts as none, and the picture keeps the one it has.
    if (wheel.ShopColor.a > 0) icon.SetColour(wheel.ShopColor);
}
void ShowIcon(const SpoilerData& /*spoiler*/, Image& /*icon*/) {}
void ShowIcon(const NeonData& neon, Image& icon) {
    icon.SetSprite(neon.MenuSprite);
    if (neon.SaveName != "Neon_1") return;
    // Anchors at both corners and no size delta make this icon fill its parent; the scale then
    // shrinks it to 80% of that.
    icon.Rect().SetAnchors({0, 0}, {1, 1});
    icon.Rect().SetSizeDelta({0, 0});
    icon.Rect().SetAnchoredPosition({0, 0});
    icon.Place().SetLocalScale(0.8f);
}

void PutOn(const CarData& car, GarageController& garage) {
    garage.UpdateCar(*car.CarModel, car.CarGaragePosition);
}
void PutOn(const CarColorData& color, const GarageController& garage) {
    garage.UpdateCarColor(color.Color1, color.Color2, color.Metallic, color.Smoothness);
}
void PutOn(const WheelData& wheel, const GarageController& garage) {
    garage.UpdateWheels(wheel.WheelObject->Root(), wheel.ShopColor);
}
void PutOn(const SpoilerData& /*spoiler*/, const GarageController& /*garage*/) {}
void PutOn(const NeonData& neon, const GarageController& garage) { garage.UpdateNeon(neon.NeonColor); }

/// Cars and spoilers are never marked as new.
template <class Item>
constexpr bool canBeNew = std::is_base_of_v<CustomizationData, Item> && !std::is_same_v<Item, SpoilerData>;
}  // namespace

/// The list of one catalogue, on the tab of a screen.
template <class Catalogue, UIScreenType screen>
class SelectionPanel : public CustomizationSelectionPanelBase {
    using Item = typename decltype(Catalogue::items)::value_type;

    void OnEnabled() override {
        if constexpr (canBeNew<Item>)
            Listen(RaceHub::OnChangeScreen, [this](UIScreenType newScreen) {
                if (newScreen == screen) MarkNew();
            });
    }

    void Initialize() override {
        // The entries go before their objects are destroyed, so that none is left pointing to a
        // button that is gone.
        _buttons.clear();
        Clear(*content);
        std::vector<Item*> unlocked;
        for (Item& item : Catalogue::Instance().items)
            if (item.Unlocked()) unlocked.push_back(&item);
        // Stable, so that items with the same OrderIndex stay in catalogue order.
        std::ranges::stable_sort(unlocked, {}, [](Item* item) -> int { return item->OrderIndex(); });
        for (Item* item : unlocked) {
            auto& button = Copy(selectButton->Root(), content).template Need<CustomizationSelectButton>();
            button.SaveName = item->SaveName;
            ShowIcon(*item, *button.displayImage);
            // Holds a pointer into the catalogue's items, which therefore must not move while the
            // button lives.
            Listen(button.button->onClick, [this, item] { ButtonAction(*item); });
            _buttons.emplace_back(&button);
        }
        RefreshButtons();
    }

    void RefreshButtons() override {
        for (CustomizationSelectButton* button : _buttons) {
            Item& item = *Catalogue::Instance().GetBySaveName(button->SaveName);
            button->State = StateOf(item);
            button->equipedPanel->SetActive(button->State == CustomizationButtonState::Equiped);
            // Left out for cars and spoilers at compile time, so a kind needs ItemSeen() and
            // SetItemSeen() just where canBeNew holds.
            if constexpr (canBeNew<Item>) {
                // What is on the car counts as seen. This comes before the next line reads it, so
                // the mark goes in the same refresh.
                if (button->State == CustomizationButtonState::Equiped) item.SetItemSeen(true);
                button->notifObject->SetActive(!item.ItemSeen());
            }
        }
    }

    // The order of the tests decides: an unlocked item that isn't on the car is Unlocked at once,
    // while one that is on it becomes Equiped just if ReadyToUnlock() is false.
    static CustomizationButtonState StateOf(Item& item) {
        if (item.Unlocked() && !item.Equiped()) return CustomizationButtonState::Unlocked;
        if (item.ReadyToUnlock()) return CustomizationButtonState::ReadyToUnlock;
        return item.Equiped() ? CustomizationButtonState::Equiped : CustomizationButtonState::Locked;
    }

    /// While the player looks at the list for the first time.
    void MarkNew() {
        for (CustomizationSelectButton* button : _buttons) {
            Item& item = *Catalogue::Instance().GetBySaveName(button->SaveName);
            // Shown before the item is set as seen: the mark stays while he looks, and the next
            // RefreshButtons() hides it.
            button->notifObject->SetActive(!item.ItemSeen());
            item.SetItemSeen(true);
        }
    }

    void ButtonAction(Item& item) {
        // Equip() comes first, since RefreshButtons() asks the items which one is on.
        Catalogue::Instance().Equip(item);
        RefreshButtons();
        PutOn(item, *GarageController::Instance());
    }
};

class CarSelectionPanel final : public SelectionPanel<CarDataSO, UIScreenType::CARSELECTION> {};
class ColorSelectionPanel final : public SelectionPanel<CarColorDataSO, UIScreenType::CARCOLORSELECTION> {};
class WheelSelectionPanel final : public SelectionPanel<WheelDataSo, UIScreenType::CARWHEELSELECTION> {};
class SpoilerSelectionPanel final : public SelectionPanel<SpoilerDataSo, UIScreenType::CARSPOILERSELECTION> {
};
class NeonSelectionPanel final : public SelectionPanel<NeonDataSO, UIScreenType::CARNEONSELECTION> {};
REGISTER(CarSelectionPanel)
REGISTER(ColorSelectionPanel)
REGISTER(WheelSelectionPanel)
REGISTER(SpoilerSelectionPanel)
REGISTER(NeonSelectionPanel)

/// Brings all lists up to date when the garage opens.
class CustomizationPanels final : public Component {
public:
    std::vector<Ref<CustomizationSelectionPanelBase>> panels;
    FIELDS(panels)

private:
    void OnEnabled() override {
        Listen(RaceHub::OnChangeScreen, [this](UIScreenType newScreen) {
            if (newScreen != UIScreenType::GARAGE) return;
            // Built anew at each opening, so that items unlocked in the meantime appear. MarkNew()
            // works on these buttons; before the first opening it finds none.
            for (const Ref<CustomizationSelectionPanelBase> panel : panels) panel->Initialize();
        });
    }
};
REGISTER(CustomizationPanels)

}  // namespace RaceMechanics::Scripts::UI

/*
 * Checks that the driver's figure shows the models of what is equipped, and that the things in the
 * catalogue have an object to show. The first test copies the stage from its template, equips
 * things through the inventory hub and looks for model pieces by name under the figure. The second
 * needs no figure and asks the item object container directly.
 */
#include "inventory/figure/CharacterFigure.h"

#include "GameTest.h"
#include "core/data/items/BaseInventoryItem.h"
#include "inventory/figure/ItemObjectContainer.h"
#include "inventory/items/BaseInventoryInstanceItem.h"
#include "platform/assets/Template.h"
#include "platform/drawing/ModelView.h"

using namespace InventorySystem;
using Inventory = InventoryEventManager;

namespace {

class CharacterFigureTest : public GameTest {
protected:
    /// Whether a piece of this model is on him.
    static bool Shows(const SceneObject& figure, const std::string& model) {
        return std::ranges::any_of(figure.GetComponentsInChildren<ModelView>(true),
                                   [&](ModelView* piece) { return piece->Name() == model; });
    }
    static OwnedItem Own(const char* name) {
        const ItemKind kind = *ItemKind::Named(name);
        Inventory::AddItem(kind.tab, kind.value);
        // With none of its kind owned before, the first instance is the one just added.
        return Inventory::GetAvailableInstances(kind).front();
    }
};

TEST_F(CharacterFigureTest, TheDriverFollowsWhatHeWears) {
    PlayToTheRoad();
    SceneObject& stage = Copy(Assets::Load<Template>("driver/DriverStage")->Root());
    const SceneObject& figure = *stage.Find("Figure");
    EXPECT_TRUE(Shows(figure, "Clothes"));

    // Outfit12 puts RaceSuit in place of Clothes. Hat4 is a Headband that leaves the Hair on,
    // whereas Hat1 is a Cap that takes the Hair away.
    const OwnedItem suit = Own("Outfit12"), cap = Own("Hat1"), band = Own("Hat4");
    Inventory::EquipItem(ItemType::OutfitTab, suit);
    Inventory::EquipItem(ItemType::HatTab, band);
    EXPECT_TRUE(Shows(figure, "RaceSuit"));
    EXPECT_FALSE(Shows(figure, "Clothes"));
    EXPECT_TRUE(Shows(figure, "Headband") && Shows(figure, "Hair"));
    Inventory::EquipItem(ItemType::HatTab, cap);
    EXPECT_TRUE(Shows(figure, "Cap"));
    EXPECT_FALSE(Shows(figure, "Headband") || Shows(figure, "Hair"));

    // What changes while nobody sees him, he wears when he comes back.
    stage.SetActive(false);
    Inventory::RemoveEquippedItem(ItemType::OutfitTab);
    stage.SetActive(true);
    EXPECT_TRUE(Shows(figure, "Clothes"));
    EXPECT_FALSE(Shows(figure, "RaceSuit"));
}

TEST_F(CharacterFigureTest, EveryThingInTheCatalogueHasALook) {
    // Walks the enum's own members, so a new tab is covered without a change here. The item's name
    // is printed on failure, since the loop would not tell which one lacks a look.
    for (const EnumNames::Member& tab : EnumNamesOf(ItemType{}).members)
        for (const BaseInventoryItem* item : Inventory::GetBaseItems(static_cast<ItemType>(tab.value)))
            EXPECT_TRUE(
                ItemObjectContainer::Instance()->GetItemObjectByTypeKey(item->SpecificItemType.Name()))
                << item->SpecificItemType.Name();
}

}  // namespace

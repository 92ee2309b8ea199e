/*
 * Plays the driver's screen as a player would, by pressing buttons by path, and checks the result
 * in the inventory, the event hub and the shown texts. The fixture gets the earlier lessons out of
 * the way and begins the idle screen again; Open then enters with the screen's own lesson finished
 * or still to come. Things are given through Own before the screen opens or between two cards.
 * Where something must last, the test restarts the game and compares saved values, since the
 * instances are new by then.
 */
#include "GameTest.h"
#include "core/data/items/BaseInventoryItem.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Rewards.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "economy/fly/CurrencyUIRegistry.h"
#include "inventory/items/BaseInventoryInstanceItem.h"
#include "inventory/items/ItemUpgradeData.h"
#include "platform/injection/Container.h"
#include "platform/storage/Preferences.h"
#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"

using namespace InventorySystem;
using Inventory = InventoryEventManager;
namespace Hub = Managers::EventManager;

namespace {

/// The player taps on the driver's screen.
class DriverScreenTest : public GameTest {
protected:
    DriverScreenTest() {
        PlayToTheRoad();
        // These lessons must be over before the idle screen begins again, or they would stand
        // between the tests and its buttons.
        for (const auto lesson : {TutorialType::RivalRaceButton, TutorialType::InventoryChestOpenButton,
                                  TutorialType::InventoryButtonForce})
            Hub::CompleteSpesificTutorial(lesson);
        Hub::CleanLoadedScreens();
        Hub::ChangeScreen(ScreenType::Idle);  // whose buttons ask only as it begins
        Play(0.5);
    }
    // With false the lesson of this screen is left unfinished and runs on opening.
    void Open(bool knowsIt = true) {
        if (knowsIt) Hub::CompleteSpesificTutorial(TutorialType::InventoryInside);
        Tap("Idle/Panel/Driver");
        Play(0.3);
    }
    // Plays on after the press, so that the next step finds the screen that this one opened.
    void Tap(const std::string& path) {
        EXPECT_TRUE(Taps::Press(path)) << path;
        Play(0.3);
    }
    static bool CanPress(const std::string& path) {
        return Find(path).GetComponent<Button>()->IsInteractable();
    }
    void TapItem(int column, int row) {
        Tap("DriverScreen/Panel/Inventory/Sheet/Items/Content/" + std::to_string(column) + "_" +
            std::to_string(row));
    }
    static OwnedItem Own(const char* name) {
        const ItemKind kind = *ItemKind::Named(name);
        Inventory::AddItem(kind.tab, kind.value);
        // Takes the last instance, so asking for a second Outfit4 gives the spare and not the one
        // already worn.
        return Inventory::GetAvailableInstances(kind).back();
    }
    static OwnedItem Worn(ItemType tab) { return Inventory::GetEquipedItem(tab).first; }
};

TEST_F(DriverScreenTest, TheFirstLessonLeadsToWearingSomething) {
    const OwnedItem suit = Own("Outfit12");
    Open(false);
    // A tap at a place on the screen, unlike a press by path, goes to whatever lies on top. The
    // lesson covers the button, so the screen must stay.
    Taps::Tap(*Taps::MiddleOf(Find("DriverScreen/Panel/Inventory/Back")));  // out of reach
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::DriverScreen);
    // Static because the handler is a plain function pointer and can't capture. It keeps the item
    // for the repeated selection below.
    static const InventorySystem::BaseInventoryItem* tapped;
    Inventory::OnInventoryItemSelected.Add(
        +[](const OwnedItem&, const InventorySystem::BaseInventoryItem& item) { tapped = &item; });
    TapItem(0, 0);
    Taps::Tap(*Taps::MiddleOf(Find("DriverScreen/Item/Group/Card/Close")));
    Inventory::OnInventoryItemSelected(suit, *tapped);  // a second tap, just before he wears it
    Tap("DriverScreen/Item/Group/Card/Buttons/Wear");
    EXPECT_EQ(Worn(ItemType::OutfitTab), suit);
    EXPECT_TRUE(Hub::IsTutorialCompleted(TutorialType::InventoryInside));
    Play(0.5);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::DriverMetaInfo);
    Tap("DriverMetaInfo/Panel/Close");
    Tap("DriverScreen/Panel/Inventory/Back");
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
    Restart();
    PlayToTheRoad();
    // Compared by UniqueID, because the restart loads new instances and the pointers differ.
    EXPECT_EQ(Worn(ItemType::OutfitTab)->UniqueID, suit->UniqueID);
}

TEST_F(DriverScreenTest, TheFirstLessonPointsAtSomethingThatShows) {
    for (int i = 0; i < 20; i++) Own("Outfit1");
    // Nothing is put on in the first visit, so the lesson is not over and runs again in the
    // second. Both times the first thing in a long list must be there to tap.
    for (int visit = 0; visit < 2; visit++) {
        Open(false);
        TapItem(0, 0);
        Hub::ChangeScreen(ScreenType::Idle);  // as a weekend's end does
        Play(0.5);
    }
}

TEST_F(DriverScreenTest, SalvagingMakesAThingBetterAndUsesTheOthersUp) {
    for (int i = 0; i < 12; i++) Own("Outfit1");
    const OwnedItem suit = Own("Outfit12"), jacket = Own("Outfit3");
    Inventory::EquipItem(ItemType::OutfitTab, jacket);
    Open();
    TapItem(1, 0);  // what he wears comes first
    Tap("DriverScreen/Item/Group/Card/Buttons/Upgrade");
    // Nothing is chosen yet, so there is nothing to pay with.
    EXPECT_FALSE(CanPress("DriverScreen/Upgrade/Group/Card/Upgrade"));
    EXPECT_FALSE(CanPress("DriverScreen/Upgrade/Group/Card/Items/Content/0_0"));
    // Chooses the 12 common ones at once. The tap on 1_0 takes one of them out again, which leaves
    // 11.
    Tap("DriverScreen/Upgrade/Group/Card/Quick/Common");
    Tap("DriverScreen/Upgrade/Group/Card/Items/Content/1_0");  // but not this one
    EXPECT_EQ(TextOf("DriverScreen/Upgrade/Group/Card/Words"), "11 items will be salvaged");
    Tap("DriverScreen/Upgrade/Group/Card/Upgrade");

    const ItemUpgradeData& upgrades = *Inventory::GetItemUpgradeData();
    EXPECT_EQ(suit->CurrentExp, 11 * upgrades.GetSalvageExp(ItemTierType::COMMON, false));
    EXPECT_EQ(suit->Level, upgrades.GetPlusLevel(ItemTierType::RARE, suit->CurrentExp));
    // 12 + 2 things less the 11 salvaged: the suit, the worn jacket and the one that was spared.
    EXPECT_EQ(Inventory::GetItemsByTab(ItemType::OutfitTab).size(), 3);
    EXPECT_FALSE(World::FindObject("DriverScreen/Panel/Inventory/Sheet/Items/Content/0_0"));  // behind
    Restart();
    PlayToTheRoad();
    const auto kept = Inventory::GetAvailableInstances(*ItemKind::Named("Outfit12"));
    EXPECT_EQ(kept.front()->Level, suit->Level);
    EXPECT_EQ(Inventory::GetItemsByTab(ItemType::OutfitTab).size(), 3);
}

TEST_F(DriverScreenTest, AThingIsCompleteAsSoonAsItReachesItsLastLevel) {
    // An experience far beyond the last level gives that level's bounds, and the first of them is
    // where it begins. One point less leaves the overalls at level 4, so a single salvaged thing
    // is enough to reach 5.
    const float lastLevel =
        Inventory::GetItemUpgradeData()->GetCumulativeBounds(ItemTierType::COMMON, 1e9f).first;
    const OwnedItem overalls = Own("Outfit1");
    overalls->CurrentExp = lastLevel - 1;
    overalls->Level = 4;
    Own("Outfit2");
    Open();
    TapItem(0, 0);
    Tap("DriverScreen/Item/Group/Card/Buttons/Upgrade");
    Tap("DriverScreen/Upgrade/Group/Card/Quick/Common");
    Tap("DriverScreen/Upgrade/Group/Card/Upgrade");
    EXPECT_EQ(overalls->Level, 5);
    EXPECT_EQ(TextOf("DriverScreen/Upgrade/Group/Card/Upgrade"), "MAXIMIZED");

    overalls->IsMaximized = false;  // as saved when its tier went further
    // The field was changed directly, so the tab must be saved by hand for the restart to find it.
    Inventory::SaveTabInventory(ItemType::OutfitTab);
    Restart();
    PlayToTheRoad();
    EXPECT_TRUE(Inventory::GetItemsByTab(ItemType::OutfitTab).front()->IsMaximized);
}

TEST_F(DriverScreenTest, ForgingSparesWhatHeWearsAndKeepsTheExperience) {
    const OwnedItem tuxedo = Own("Outfit14"), worn = Own("Outfit4"), coat = Own("Outfit13");
    Inventory::EquipItem(ItemType::OutfitTab, worn);
    Open();
    TapItem(1, 0);
    // There is one Outfit4 and he wears it, so it does not count as material.
    EXPECT_FALSE(CanPress("DriverScreen/Forge/Group/Card/Forge"));
    Tap("DriverScreen/Forge/Group/Card/Close");

    const OwnedItem spare = Own("Outfit4");
    static InventorySystem::BaseInventoryItem needsTwo;
    needsTwo = *Inventory::GetBaseItem(tuxedo);
    // Now two Outfit4 are needed. There is one spare beside the worn one, so the same kind asked
    // for twice must not be met by a single thing.
    needsTwo.NeededItems = {spare->Kind(), spare->Kind()};
    Inventory::OnBlueprintItemSelected(tuxedo, needsTwo);
    EXPECT_FALSE(CanPress("DriverScreen/Forge/Group/Card/Forge"));
    Tap("DriverScreen/Forge/Group/Card/Close");

    const ItemUpgradeData& upgrades = *Inventory::GetItemUpgradeData();
    // One point above what level 1 requires, so the tuxedo that takes over this experience comes
    // out at level 2.
    coat->CurrentExp = upgrades.GetRequiredExp(ItemTierType::LEGEND, 1) + 1;
    Inventory::SaveTabInventory(ItemType::OutfitTab);
    TapItem(1, 0);
    Tap("DriverScreen/Forge/Group/Card/Forge");
    EXPECT_FALSE(tuxedo->IsBlueprint);
    EXPECT_EQ(tuxedo->Level, 2);
    EXPECT_EQ(tuxedo->CurrentExp, coat->CurrentExp);
    // The coat and the spare are used up. The tuxedo is the same instance as before, no longer a
    // blueprint, and what he wears is untouched.
    EXPECT_EQ(Inventory::GetItemsByTab(ItemType::OutfitTab), (std::vector{tuxedo, worn}));
    Play(2);
    Tap("DriverScreen/Forged/Group/Claim");
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Inventory::GetAvailableInstances(*ItemKind::Named("Outfit14")).front()->Level, 2);
}

TEST_F(DriverScreenTest, TheNameIsAskedForOnceAtTheSecondVisit) {
    const auto isAsked = [] { return Find("DriverScreen/AskName").Find("Group")->IsActive(); };
    // Visits during the lesson don't count towards the second visit, at which the name is asked
    // for.
    for (int lesson = 0; lesson < 2; lesson++) {  // the first one begins again until it is over
        Open(false);
        EXPECT_FALSE(isAsked());
        Tap("DriverScreen/Panel/Inventory/Back");
    }
    Open();
    ASSERT_TRUE(isAsked());
    Tap("DriverScreen/AskName/Group/Card/Done");
    const std::string name(Preferences::GetText("_playerName"));
    // Done without typing gives a name made of Player and three more characters, 9 in all.
    EXPECT_TRUE(name.starts_with("Player") && name.size() == 9) << name;
    EXPECT_EQ(TextOf("DriverScreen/Panel/Inventory/Name/Text"), name);
    // The name is emptied to show that the question does not depend on it: once asked, it does not
    // come again.
    Preferences::Set("_playerName", "");
    Tap("DriverScreen/Panel/Inventory/Back");
    Open();
    EXPECT_FALSE(isAsked());
}

TEST_F(DriverScreenTest, TheAutopilotsFirstLessonIsFree) {
    Container::Root().Find<GenericParameter<int>>("CurrentLevelID")->SetValue(5);
    Hub::CompleteSpesificTutorial(TutorialType::AutoPilotUpgradePanelButton);
    // Two things are due at this visit, the lesson and the question for his name. The lesson must
    // win, because the card would lie over what it points at.
    Preferences::Set("InventoryOpenedCount", 1);  // now he would be asked for his name
    Open();
    EXPECT_FALSE(Find("DriverScreen/AskName").Find("Group")->IsActive());
    Taps::Tap(*Taps::MiddleOf(Find("DriverScreen/Panel/Inventory/Back")));  // out of reach
    Tap("DriverScreen/Panel/Inventory/Autopilot");
    Taps::Tap(*Taps::MiddleOf(Find("DriverScreen/Panel/Lessons/Back")));
    // He has no tokens, so this press works because the lesson is free. The one after it can't be
    // pressed for the same lack.
    Tap("DriverScreen/Panel/Lessons/Learn");
    EXPECT_TRUE(Hub::IsTutorialCompleted(TutorialType::AutoPilotUpgradeInside));
    EXPECT_FALSE(CanPress("DriverScreen/Panel/Lessons/Learn"));  // the next costs tokens
    Tap("DriverScreen/Panel/Lessons/Back");
    Tap("DriverScreen/Panel/Inventory/Back");
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
}

TEST_F(DriverScreenTest, WhatAMilestoneGivesHasACounterToFlyTo) {
    Open();
    const auto& counters = *Container::Root().Find<CurrencyUIRegistry>();
    using enum RewardType;
    // Looked up for this screen in particular, since a counter on another one would be out of
    // sight when the reward flies.
    for (const RewardType reward : {Gold, ReflexXp, AwarenessXp, WildcardXp})
        EXPECT_TRUE(counters.Find(reward, ScreenType::DriverScreen)) << NameOf(reward);
}

TEST_F(DriverScreenTest, TheCounterOnlyGoesUpWhenAMilestoneGivesGold) {
    Hub::AddDriverToken(1000);
    Hub::CompleteSpesificTutorial(TutorialType::AutoPilotUpgradeInside);
    Open();
    Tap("DriverScreen/Panel/Inventory/Autopilot");
    const double gold = Hub::GetHardCurrency();
    while (Hub::GetHardCurrency() == gold) EXPECT_TRUE(Taps::Press("DriverScreen/Panel/Lessons/Learn"));
    double shown = gold;
    // 180 frames of 1/60 second are three seconds, by which time the shown amount must have
    // reached the real one.
    for (int frame = 0; frame < 180; frame++) {
        const double now = std::stoi(TextOf("DriverScreen/Panel/Gold"));
        EXPECT_GE(now, shown);
        if (frame == 0) EXPECT_EQ(now, gold);
        shown = now;
        Play(1.0 / 60);
    }
    EXPECT_EQ(shown, Hub::GetHardCurrency());
}

TEST_F(DriverScreenTest, ALockedTabSaysWhenItOpens) {
    Own("Outfit1");
    Open();
    // The locked tab can be tapped but must not become the current one, whereas Shoes, which is
    // open, does.
    Tap("DriverScreen/Panel/Inventory/Sheet/Tabs/Charm");
    EXPECT_EQ(Inventory::GetCurrentTab(), ItemType::OutfitTab);
    Tap("DriverScreen/Panel/Inventory/Sheet/Tabs/Shoes");
    EXPECT_EQ(Inventory::GetCurrentTab(), ItemType::ShoesTab);
}

TEST_F(DriverScreenTest, WhatRisesOverTheRoadDoesNotRiseOverTheDriver) {
    // The same canvas is held through both changes of screen: it must stop while the driver is
    // shown and run again on the road.
    const Canvas& gains = Find("Gains").Need<Canvas>();
    Open();
    EXPECT_FALSE(gains.IsRunning());
    Hub::ChangeScreen(ScreenType::Idle);
    Play(0.1);
    EXPECT_TRUE(gains.IsRunning());
}

}  // namespace

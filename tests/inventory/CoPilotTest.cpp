/*
 * Follows an invited co-pilot through his help, the ad that can prolong it and the rest before the
 * next invitation, across restarts, kills and other screens. Tests invite through the inventory
 * hub, let game time pass with Play and then ask who is invited and whether another may be. His
 * help lasts about three minutes, an ad adds one, and the rest takes about half an hour, so the
 * seconds played are chosen to fall just before or after those limits.
 */
#include <filesystem>

#include "GameTest.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IAdManager.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Screens.h"
#include "inventory/copilot/CoPilotData.h"
#include "platform/partners/TestPartners.h"
#include "platform/storage/Preferences.h"
#include "platform/time/Clock.h"

using namespace InventorySystem;
using InventoryHub = InventoryEventManager;

namespace {

struct CoPilotTest : GameTest {
    CoPilotTest() { PlayToTheRoad(); }

    /// The next process finds what this one has written by now.
    void Kill() {
        // The folder is copied before End, so whatever the shutdown still writes is lost, as in a
        // real kill. The old folder must be removed before the rename, because a directory can't
        // be renamed onto one that has files in it.
        const std::string left = folder + "-left";
        std::filesystem::copy(folder, left, std::filesystem::copy_options::recursive);
        // Read while the game still runs, so that the next start goes on from the same moment and
        // no time is lost or gained.
        date = Clock::UtcNow();
        End();
        std::filesystem::remove_all(folder);
        std::filesystem::rename(left, folder);
        Start();
        PlayToTheRoad();
    }
    static std::string Invite() {
        const std::string id = InventoryHub::GetCoPilots().at(2).ID;
        InventoryHub::InviteCoPilot(id);
        return id;
    }
    static std::string Invited() {
        const std::optional<CoPilotData> coPilot = InventoryHub::GetInvitedCoPilot();
        // An empty text stands for nobody, so tests can compare with a plain string.
        return coPilot ? coPilot->ID : "";
    }
};

TEST_F(CoPilotTest, HelpAndRestStandThoughTheGameIsKilled) {
    EXPECT_TRUE(InventoryHub::IsCoPilotReadyToInvite());
    const std::string id = Invite();
    // A moment of play before the kill, since what is not written by then does not survive.
    Play(0.1);
    Kill();
    EXPECT_FALSE(InventoryHub::IsCoPilotReadyToInvite());
    EXPECT_EQ(Invited(), id);
    InventoryHub::InviteCoPilot(InventoryHub::GetCoPilots().at(0).ID);  // nobody else meanwhile
    EXPECT_EQ(Invited(), id);

    // The offer of an ad still holds him after 185 seconds. The kill ends that offer, and the next
    // process finds him gone and resting.
    Play(185);  // his time is over, and an ad could bring him back
    EXPECT_EQ(Invited(), id);
    Kill();
    EXPECT_EQ(Invited(), "");
    EXPECT_FALSE(InventoryHub::IsCoPilotReadyToInvite());

    // Moves the date that the next start begins with, here by 1860 seconds, which is enough for
    // the rest to be over.
    date = date.AddSeconds(31 * 60);
    Restart();
    PlayToTheRoad();
    EXPECT_TRUE(InventoryHub::IsCoPilotReadyToInvite());
}

TEST_F(CoPilotTest, EachWearsOneThingOfEveryOpenTab) {
    const std::vector<CoPilotData> coPilots = InventoryHub::GetCoPilots();
    ASSERT_EQ(coPilots.size(), 5);
    for (const CoPilotData& coPilot : coPilots) {
        // The place in Items is the tab's number, so a locked tab keeps an empty place instead of
        // moving the later ones up.
        ASSERT_EQ(coPilot.Items.size(), 6);
        for (int tab = 0; tab < 6; tab++) {
            const OwnedItem& item = coPilot.Items[tab];
            EXPECT_EQ(item != nullptr, InventoryHub::IsTabUnlocked(ItemType(tab))) << tab;
            if (item) EXPECT_EQ(item->TabType(), ItemType(tab));
        }
        EXPECT_GT(InventoryHub::GetCoPilotEquipedItemsDynamicAttribute(coPilot), 0);
    }
    Restart();
    PlayToTheRoad();
    // The co-pilots are saved with their things and not drawn anew: both the ID and the UniqueID
    // of the thing in place 1 must come back.
    EXPECT_EQ(InventoryHub::GetCoPilots().at(4).ID, coPilots[4].ID);
    EXPECT_EQ(InventoryHub::GetCoPilots().at(4).Items[1]->UniqueID, coPilots[4].Items[1]->UniqueID);
}

TEST_F(CoPilotTest, AnAdBringsHimBackHoweverLongItTakes) {
    const std::string id = Invite();
    Play(181);  // the first time his panel opens by itself
    Play(25);
    // The ad gives one more minute. 40 seconds after the tap he still helps, and after 70 he is
    // gone, with no second offer to hold him.
    ASSERT_TRUE(Taps::Press("Idle/CoPilotDetails/Body/Sheet/ExtraTime"));
    Play(40);
    EXPECT_EQ(Invited(), id);
    Play(30);
    EXPECT_EQ(Invited(), "");  // no second time
    EXPECT_FALSE(InventoryHub::IsCoPilotReadyToInvite());
}

TEST_F(CoPilotTest, AnAdIsOfferedOnlyWhileOneIsReady) {
    const std::string button = "Idle/CoPilotDetails/Body/Sheet/ExtraTime";
    const std::string id = Invite();
    Play(190);
    EXPECT_EQ(TextOf(button), "<icon=fa-video-camera> +1 MIN");
    Get<TestCards>().Choose(TestCards::closeEarly);
    // The first ad is closed early and brings nothing, and one load fails after it. The button
    // therefore waits on LOADING... and can't be pressed until a later load succeeds, within the
    // next 10 seconds.
    static_cast<TestAdMediation&>(*Container::Root().Find<IAdMediation>()).rewarded.failingLoads = 1;
    ASSERT_TRUE(Taps::Press(button));
    Play(5);
    EXPECT_EQ(TextOf(button), "LOADING...");
    EXPECT_FALSE(Find(button).Need<Button>().IsInteractable());
    Play(10);
    ASSERT_TRUE(Taps::Press(button));
    Play(10);
    EXPECT_TRUE(InventoryHub::GetCoPilotTimes().active);
    EXPECT_EQ(Invited(), id);
}

TEST_F(CoPilotTest, HisTimeStandsStillWhileAnAdIsOnTheScreen) {
    Invite();
    Play(170);
    // 170 and 20 seconds make 190, which is past the end of his time, yet he is still active
    // because the seconds of the ad don't count. Ten more seconds use up what was left.
    static_cast<TestAdMediation&>(*Container::Root().Find<IAdMediation>()).rewarded.lateShows = 1;
    Container::Root().Find<Managers::IAdManager>()->ShowReward([](bool /*isWatched*/) {});
    Play(20);
    EXPECT_TRUE(InventoryHub::GetCoPilotTimes().active);
    Play(10);
    EXPECT_FALSE(InventoryHub::GetCoPilotTimes().active);
}

TEST_F(CoPilotTest, AnAdThatEndsLateBringsHimBackThoughOthersAreOnOffer) {
    const std::string id = Invite();
    Play(181);
    // 208 seconds in, the offer is nearly over. It runs out while the ad is still going, so for a
    // while nobody is invited. When the ad ends he comes back by himself, with his things, and the
    // list still holds five others.
    Play(27);
    static_cast<TestAdMediation&>(*Container::Root().Find<IAdMediation>()).rewarded.lateShows = 1;
    ASSERT_TRUE(Taps::Press("Idle/CoPilotDetails/Body/Sheet/ExtraTime"));
    Play(12.5);
    EXPECT_EQ(Invited(), "");
    Play(5);
    EXPECT_EQ(Invited(), id);
    EXPECT_EQ(InventoryHub::GetCoPilots().size(), 5);
    EXPECT_GT(InventoryHub::GetInvitedCoPilotEquipedItemsDynamicAttribute(), 0);
    Play(60);
    EXPECT_EQ(Invited(), "");
    EXPECT_FALSE(InventoryHub::IsCoPilotReadyToInvite());
}

TEST_F(CoPilotTest, HisButtonTellsTheTruthAfterAnyOtherScreen) {
    using enum ScreenType;
    InventoryHub::AddItem(ItemType::HatTab, 1);  // who owns nothing has no co-pilots
    Preferences::Set("IsHighlightedCoPilotInvitePanel", 1);
    // Leaves for a screen, comes back and plays 0.2 seconds so that the button has frames to catch
    // up before its text is read.
    const auto visit = [this](ScreenType screen, double seconds) {
        Managers::EventManager::ChangeScreen(screen);
        Play(seconds);
        Managers::EventManager::ChangeScreen(Idle);
        Play(0.2);
        return TextOf("Idle/Panel/CoPilot/State");
    };
    const auto isMarked = [] { return Find("Idle/Panel/CoPilot").Find("Notification")->IsActive(); };
    visit(Shop, 1);
    EXPECT_TRUE(isMarked());
    ASSERT_TRUE(Taps::Press("Idle/Panel/CoPilot"));
    Play(0.5);
    ASSERT_TRUE(Taps::Press("Idle/CoPilots/Card/Close"));
    visit(Shop, 1);
    EXPECT_FALSE(isMarked()) << "he knows them";
    // A new set of co-pilots brings the mark back, though the list has been opened before.
    InventoryHub::RefreshCoPilots();
    EXPECT_TRUE(isMarked());
    // One full round for each screen: 170 seconds leave him ACTIVE, 15 more end his time, the ad
    // brings him back, 70 seconds use that up and 1810 let the rest pass. A round must end ready,
    // or the Invite of the next would be refused.
    for (const ScreenType screen : {Shop, DriverScreen, Garage, CardUpgradeScreen}) {
        const std::string id = Invite();
        EXPECT_EQ(visit(screen, 170), "ACTIVE") << NameOf(screen);
        EXPECT_EQ(visit(screen, 15), "COPILOT") << NameOf(screen);
        ASSERT_TRUE(Taps::Press("Idle/Panel/CoPilot"));
        Play(0.3);
        ASSERT_TRUE(Taps::Press("Idle/CoPilotDetails/Body/Sheet/ExtraTime")) << NameOf(screen);
        Play(10);
        EXPECT_EQ(Invited(), id);
        EXPECT_EQ(TextOf("Idle/Panel/CoPilot/State"), "ACTIVE") << NameOf(screen);
        visit(screen, 70);
        EXPECT_EQ(Invited(), "") << NameOf(screen);
        visit(screen, 1810);
        EXPECT_TRUE(InventoryHub::IsCoPilotReadyToInvite());
    }
}

TEST_F(CoPilotTest, WhoTapsOneWhileTheListStillOpensSeesHimAlone) {
    InventoryHub::AddItem(ItemType::HatTab, 1);
    ASSERT_TRUE(Taps::Press("Idle/Panel/CoPilot"));
    // No frame is played after the press, so the list is still opening when the details come. It
    // must give way to them and return once they are closed.
    InventoryHub::OpenCoPilotCharacterInventory(InventoryHub::GetCoPilots().at(0));
    Play(0.5);
    EXPECT_FALSE(Find("Idle").Find("CoPilots")->IsActive());
    ASSERT_TRUE(Taps::Press("Idle/CoPilotDetails/Body/Close"));
    EXPECT_TRUE(Find("Idle").Find("CoPilots")->IsActive());
}

}  // namespace

/*
 * Plays the quest card of the idle screen through whole runs of the game: a quest is followed,
 * reached, claimed and still known after a restart. Tests read the state from the static quest
 * manager and from shared parameters, and look at the card by its object path. Progress isn't
 * driven but reported at its target value. A test that needs another starting point first writes
 * parameters and the list of completed quests to the save, then restarts and plays to the road
 * again, so that the next run begins from them.
 */
#include "GameTest.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/OpenScreens.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Progress.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Container.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "quests/line/QuestData.h"

namespace Hub = Managers::EventManager;
using QuestSystem::QuestData;
using QuestSystem::QuestEventManager;

namespace {

struct QuestLineTest : GameTest {
    QuestLineTest() { PlayToTheRoad(); }
    // Dereferences without a check, so there must be a current quest whenever a test calls this.
    static QuestData& Current() { return *QuestEventManager::GetCurrentQuest(); }
    void Reach() {
        const QuestData& quest = Current();
        // The whole target is reported at once, under the quest's own type and level, so whatever
        // quest is current gets reached.
        QuestEventManager::UpdateProgress(ProgressUseType::Quest, quest.progressType, quest.targetValue, true,
                                          quest.levelID);
        Play(0.1);
    }
    const std::string card = "Idle/Panel/Quests/Card/";
};

TEST_F(QuestLineTest, AQuestIsFollowedClaimedAndKept) {
    // A copy, because Current() gives a reference and the old header, reward and id are still
    // needed after the claim.
    const QuestData first = Current();
    EXPECT_EQ(TextOf(card + "Open/Title"), first.header);
    EXPECT_FALSE(World::FindObject(card + "Claim"));
    Reach();
    // Read after the quest is reached and just before the press, so that the difference is the
    // reward alone.
    const double before = Hub::GetSoftCurrency();
    EXPECT_TRUE(Taps::Press(card + "Claim"));
    EXPECT_EQ(Hub::GetSoftCurrency() - before, first.rewardAmount);
    EXPECT_NE(Current().questID, first.questID);
    EXPECT_EQ(TextOf("Idle/Panel/Quests/Group/Text"), "1/3");
    const int second = Current().questID;
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Current().questID, second);
}

TEST_F(QuestLineTest, WhatTheCardPointsAtComesBackWhenTheStepsOfTuningHideIt) {
    const std::string upgrade = "Idle/Panel/Upgrades/Stamina/QuestHint/Frame";
    Play(1);
    EXPECT_TRUE(Taps::Press("Idle/Panel/TuningButton/Open"));
    Play(2);
    EXPECT_TRUE(Taps::Press(card + "Open"));
    Play(1);
    // The press on the card has to lead out of tuning to the upgrades and show the frame again.
    // This counts on the starting quest pointing at stamina; with another first quest the path
    // would have to change.
    EXPECT_EQ(Hub::CurrentPanelType, PanelType::Upgrade);
    EXPECT_TRUE(World::FindObject(upgrade));
}

/// Whoever is past a car isn't called back to a quest that an update adds there.
TEST_F(QuestLineTest, ANewQuestWaitsOnlyForWhoHasNotPassedItsCar) {
    constexpr int car = 6, firstOfCar = 1032;
    for (const char* name : {"CurrentLevelID", "ReachedMaxLevelID", "LastSelectedActiveCarID"})
        Get<GenericParameter<int>>(name).SetValue(car);
    Managers::SaveSystem::SaveCommonParameterAssets();
    // The list holds 1032 alone, so the quests of earlier cars look as undone as freshly added
    // ones. The next quest must still be 1033.
    Managers::SaveSystem::Save("QuestCompletedData",
                               std::vector<QuestSystem::SerializableQuestData>{{firstOfCar, true, true}});
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Current().questID, firstOfCar + 1);
}

/// Two groups: only the second one opens a hall.
TEST_F(QuestLineTest, WhoKnowsOnlyOtherQuestsJoinsAtHisCarAndGoesOnToTheNextHall) {
    constexpr int car = 6;
    // Looks the parameter up at each call, so no pointer is held across Restart().
    const auto number = [](const char* name) { return Container::Root().Find<GenericParameter<int>>(name); };
    for (const char* name : {"CurrentLevelID", "ReachedMaxLevelID", "LastSelectedActiveCarID"})
        number(name)->SetValue(car);
    Managers::SaveSystem::SaveCommonParameterAssets();
    // The player has finished something, but it is quest 1 and none of car 6, where he stands.
    Managers::SaveSystem::Save("QuestCompletedData",
                               std::vector<QuestSystem::SerializableQuestData>{{1, true, true}});
    Restart();
    PlayToTheRoad();
    const int halls = number("GarageAreaIDToUnlock")->Value();
    // Six claims make two groups of three. The number of the hall must stay the same after each of
    // them, the sixth included: it grows by one when Go is pressed below.
    for (int quest = 0; quest < 6; quest++) {
        EXPECT_EQ(Current().levelID, car);
        Reach();
        Find(card + "Claim").Need<Button>().onClick();  // there are lessons about other things
        Play(3);
        EXPECT_EQ(number("GarageAreaIDToUnlock")->Value(), halls);
    }
    EXPECT_TRUE(Current().isCompleted);  // but for the last step
    EXPECT_EQ(TextOf(card + "Go/Title"), "See the new room");
    Find(card + "Go").Need<Button>().onClick();
    Play(5);
    EXPECT_TRUE(Hub::IsHallOpened);
    EXPECT_EQ(number("GarageAreaIDToUnlock")->Value(), halls + 1);
    Restart();
    PlayToTheRoad();
    // The quests have moved on from car 6 to car 7, but their panel stays invisible.
    EXPECT_EQ(Current().levelID, car + 1);
    EXPECT_EQ(Find("Idle/Panel/Quests").GetComponent<CanvasGroup>()->Alpha(), 0);  // a car must come first
}

TEST_F(QuestLineTest, WhoDrivesForCustomersHasQuestsWhicheverOfHisCarsWaits) {
    // The first entry spells out the pair type, which the braced ones take over.
    for (const auto& [name, value] : {std::pair("CurrentLevelID", 3),
                                      {"LastSelectedActiveCarID", 3},
                                      {"ReachedMaxLevelID", 24},
                                      {"CustomerGarageLevelID", 10}})
        Container::Root().Find<GenericParameter<int>>(name)->SetValue(value);
    Container::Root().Find<GenericParameter<LevelMode>>("LevelMode")->SetValue(LevelMode::CustomerGarage);
    Managers::SaveSystem::Save("CustomerGarageUnlocked", 1);
    Managers::SaveSystem::Save("QuestCompletedData",
                               std::vector<QuestSystem::SerializableQuestData>{{1, true, true}});
    Managers::SaveSystem::SaveCommonParameterAssets();
    Restart();
    PlayToTheRoad();
    // Of the cars 3, 10 and 24 it is the farthest one reached that decides, although 3 is current
    // and selected.
    EXPECT_EQ(Current().levelID, 24);
    EXPECT_EQ(Find("Idle/Panel/Quests").GetComponent<CanvasGroup>()->Alpha(), 1);
}

}  // namespace

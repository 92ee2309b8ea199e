#include "GameTest.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Garages.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Progress.h"
#include "platform/injection/Container.h"
#include "platform/ui/CanvasGroup.h"
#include "quests/line/QuestData.h"

namespace Hub = Managers::EventManager;
using QuestSystem::QuestData;
using QuestSystem::QuestEventManager;

namespace {

struct QuestLineTest : GameTest {
    QuestLineTest() { PlayToTheRoad(); }
    static QuestData& Current() { return *QuestEventManager::GetCurrentQuest(); }
    void Reach() {
        const QuestData& quest = Current();
        QuestEventManager::UpdateProgress(ProgressUseType::Quest, quest.progressType, quest.targetValue, true,
                                          quest.levelID);
        Play(0.1);
    }
    const std::string card = "Idle/Panel/Quests/Card/";
};

TEST_F(QuestLineTest, AQuestIsFollowedClaimedAndKept) {
    const QuestData first = Current();
    EXPECT_EQ(TextOf(card + "Open/Title"), first.header);
    EXPECT_FALSE(World::FindObject(card + "Claim"));
    Reach();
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

TEST_F(QuestLineTest, AGroupEndsInTheGarageOnlyIfItOpensAHall) {
    std::vector<int> halls;
    auto& unlocked = *Container::Root().Find<GenericParameter<int>>("GarageAreaIDToUnlock");
    for (int quest = 0; quest < 12; quest++) {
        EXPECT_EQ(unlocked.Value(), 0);
        Reach();
        EXPECT_TRUE(Taps::Press(card + "Claim")) << Current().header;
        Play(3);
    }
    EXPECT_TRUE(Current().isCompleted);  // but for the last step
    EXPECT_EQ(TextOf(card + "Go/Title"), "See your garage");
    Hub::OnGarageOpened();
    EXPECT_EQ(unlocked.Value(), 1);
    EXPECT_EQ(Current().levelID, 2);
    EXPECT_EQ(Find("Idle/Panel/Quests").GetComponent<CanvasGroup>()->Alpha(), 0);  // a car must come first
}

}  // namespace

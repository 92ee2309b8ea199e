/*
 * Checks the road screen when it is crowded with extras: its buttons must be reachable on several
 * screen shapes, and the flash for a gear shift must come and go. The fixture brings the game to
 * the road and piles on panels, chests and investors before a test begins. The button test then
 * changes the screen, gives the layout time to follow and asks Ui::Front what a finger would hit.
 */
#include "GameTest.h"
#include "core/data/rewards/IAPRewardMap.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/Investors.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/IRewardProvider.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Rewards.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/ui/Button.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Ui.h"

namespace Hub = Managers::EventManager;

namespace {

/// With everything that a long played game shows at once.
struct RoadScreenTest : GameTest {
    RoadScreenTest() {
        // The tutorial goes off before the game reaches the road, so that no guide stands in front
        // of the buttons.
        Container::Root().Find<Interfaces::IGameSettingsProvider>()->DisableTutorial();
        PlayToTheRoad();
        for (const char* late : {"Boosts", "CoPilot"})
            Find("Idle").Find("Panel/" + std::string(late))->SetActive(true);
        for (const RewardType chest : {RewardType::ChestRare, RewardType::DriverChestRare})
            Container::Root().Find<IAP::IRewardProvider>()->PurchaseComplete(
                {.rewardType = chest, .quantity = 1});
        Hub::ShowInvestorOffer(InvestorType::Cash);
        Hub::ShowInvestorCounter(InvestorType::IncomeBoost);
        Play(4);
    }
};

TEST_F(RoadScreenTest, EveryButtonCanBePressedOnEveryDevice) {
    const struct {
        const char* device;
        glm::vec2 screen;
        float notch;
    } cases[] = {{"small phone", {360, 640}, 0},
                 {"the same with a notch", {360, 640}, 30},
                 {"long phone", {1080, 2400}, 100},
                 {"tablet", {1536, 2048}, 0},
                 {"computer's window", {1920, 1080}, 0}};
    for (const auto& [device, screen, notch] : cases) {
        SCOPED_TRACE(device);
        const Area safe{{0, notch / 2}, {screen.x, screen.y - notch}};
        Input::SetScreen(screen, safe);
        Play(0.5);
        for (Button* button : Find("Idle/Panel").GetComponentsInChildren<Button>()) {
            const auto middle = Taps::MiddleOf(button->Object());
            const bool isSeen = middle && Area{{0, 0}, screen}.Contains(*middle);  // visitors wait beside it
            if (!isSeen || !button->IsInteractable()) continue;
            SCOPED_TRACE(button->Object().name);
            const auto corners = *button->Rect().ScreenCorners();
            for (const glm::vec2 corner : corners) {
                // The probe lies 30 % of the way from the corner to the middle. On a button 100
                // wide that is 15 inside its edge, so a neighbour may cover the rim but nothing
                // further in.
                const glm::vec2 point = glm::mix(corner, *middle, 0.3f);
                const SceneObject* front = Ui::Front(point);
                EXPECT_TRUE(safe.Contains(corner));
                EXPECT_EQ(front ? front->GetComponentInParent<Button>() : nullptr, button);
            }
        }
    }
    // The loop leaves 1920 by 1080 behind, and the screen is set through a static call, so it is
    // put back here.
    Input::SetScreen({1080, 1920});
}

TEST_F(RoadScreenTest, AShiftInNoTimeFlashesOverTheEnginesSpeed) {
    const SceneObject& flash = *Find("Idle").Find("Panel/Rpm/Instant");
    EXPECT_FALSE(flash.IsActive());
    Hub::OnGearShifting(0.4f, 0.05f, true);
    Play(0.2);
    EXPECT_TRUE(flash.IsActive());
    Play(1);
    EXPECT_FALSE(flash.IsActive());
    // The flash is already off at this point, so the check shows that this call doesn't switch it
    // on, not even for a moment.
    Hub::OnGearShifting(0.4f, 0.5f, false);
    EXPECT_FALSE(flash.IsActive());
}

}  // namespace

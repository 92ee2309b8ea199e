/*
 * Money gains appear as texts that rise and fade, and these tests follow the texts while the game
 * plays in small steps. Each test drives to the road first, brings about gains through the hub or
 * by real driving, then reads position, opacity or running state from the live scene objects.
 */
#include <cmath>

#include "../LongTimePlayer.h"
#include "core/hub/events/Currencies.h"
#include "economy/display/CurrencyTexts.h"
#include "garage/screens/GarageDoor.h"
#include "platform/ui/Canvas.h"

namespace Hub = Managers::EventManager;

/// Payments come faster than their texts rise.
TEST_F(GameTest, GainsAreNotPrintedOverEachOther) {
    PlayToTheRoad();
    SceneObject& start = SceneObject::New("Start");
    SceneObject& end = SceneObject::New("End", &start);
    end.transform.SetPosition({0, 1.4f, 0});
    for (int frame = 0; frame < 180; frame++) {
        // Ten gains in three seconds: at frames 0, 18, 36 and so on up to 162, 0.3 seconds apart.
        if (frame % 18 == 0) Hub::ShowCurrencyGain("8", &start, &end, false);
        Play(1.0 / 60);
        const auto texts = start.GetComponentsInChildren<UpgradeButtonCurrencyDisplayerWorld>();
        for (const auto* one : texts) {
            for (const auto* other : texts) {
                // With opacity at most 1, a sum of 1.5 means both texts are at least half visible:
                // 1 and 0.4 are let go, 1 and 0.6 are compared.
                if (one == other ||
                    one->CurrencyText->GetColour().a + other->CurrencyText->GetColour().a < 1.5f)
                    continue;
                EXPECT_GT(std::abs(one->Place().Position().y - other->Place().Position().y), 0.25f) << frame;
            }
        }
    }
}

TEST_F(GameTest, AGainRisesAsHighWhereTheRoadClimbs) {
    PlayToTheRoad();
    SceneObject& start = SceneObject::New("Start");
    SceneObject& end = SceneObject::New("End", &start);
    end.transform.SetPosition({0, 1.4f, 0});
    Hub::ShowCurrencyGain("8", &start, &end, false);
    for (int frame = 0; frame < 60; frame++) {
        // The start climbs to 2.95 and carries its child, the end, along. A text that aimed at
        // where the end was when the gain came would stop almost 3 too low.
        start.transform.SetPosition({0, 0.05f * static_cast<float>(frame), 0});
        Play(1.0 / 60);
    }
    const auto* text = start.GetComponentInChildren<UpgradeButtonCurrencyDisplayerWorld>();
    ASSERT_TRUE(text);
    EXPECT_NEAR(text->Place().Position().y, end.transform.Position().y, 0.1f);
}

TEST_F(GameTest, AShiftIsNotPrintedOverAnOvertake) {
    PlayToTheRoad();
    SceneObject* start = World::FindObject("Gains/Start");
    SceneObject* end = World::FindObject("Gains/End");
    Hub::ShowIncomeCurrencyGain("8", start, end, false, true);
    Play(0.4);
    Hub::ShowIncomeCurrencyGain("5", start, end, false, false);
    for (int frame = 0; frame < 90; frame++) {
        Play(1.0 / 60);
        const auto texts = end->GetComponentsInChildren<IncomeButtonCurrencyDisplay>();
        if (texts.size() < 2 || texts[0]->CurrencyText->GetColour().a < 0.3f) continue;
        // There is no absolute value here: the first text must be the upper one. The scale turns
        // its size into the units of the positions.
        EXPECT_GT(texts[0]->Place().Position().y - texts[1]->Place().Position().y,
                  texts[0]->CurrencyText->size * end->GetComponentInParent<Canvas>()->Scale())
            << frame;
    }
}

TEST_F(LongTimePlayerTest, AShiftThatEndsInTheGarageIsNotPrintedThere) {
    PlayToTheRoad();
    Play(3);
    ASSERT_TRUE(Taps::Press("OfflineEarning/Panel/noButton"));
    Get<GenericParameter<bool>>("AutoBot").SetValue(true);
    const auto& isShifting = Get<GenericParameter<bool>>("Shifting");
    const auto& isHeld = Get<GenericParameter<bool>>("CarThrottleInput");
    // Waits up to 30 seconds of play, in steps fine enough to stop inside a shift while the
    // throttle is held.
    for (int i = 0; i < 3000 && !(isShifting.Value() && isHeld.Value()); i++) Play(0.01);
    const double money = Hub::GetSoftCurrency();
    GarageDoor::Enter(Get<Interfaces::ICurrentLevelProvider>());
    Play(1.5);
    EXPECT_GT(Hub::GetSoftCurrency(), money) << "though it pays";
    EXPECT_FALSE(Find("Gains").Need<Canvas>().IsRunning());
}

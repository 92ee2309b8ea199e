#include <cmath>

#include "../GameTest.h"
#include "core/hub/events/Currencies.h"
#include "economy/display/CurrencyTexts.h"

/// Payments come faster than their texts rise.
TEST_F(GameTest, GainsAreNotPrintedOverEachOther) {
    PlayToTheRoad();
    SceneObject& start = SceneObject::New("Start");
    SceneObject& end = SceneObject::New("End", &start);
    end.transform.SetPosition({0, 1.4f, 0});
    for (int frame = 0; frame < 180; frame++) {
        if (frame % 18 == 0) Managers::EventManager::ShowCurrencyGain("8", &start, &end, false);
        Play(1.0 / 60);
        const auto texts = start.GetComponentsInChildren<UpgradeButtonCurrencyDisplayerWorld>();
        for (const auto* one : texts) {
            for (const auto* other : texts) {
                if (one == other ||
                    one->CurrencyText->GetColour().a + other->CurrencyText->GetColour().a < 1.5f)
                    continue;
                EXPECT_GT(std::abs(one->Place().Position().y - other->Place().Position().y), 0.25f) << frame;
            }
        }
    }
}

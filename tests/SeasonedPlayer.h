#pragma once
#include "GameTest.h"
#include "core/hub/events/Tutorials.h"
#include "core/vocabulary/Tutorials.h"
#include "orders/ServedCustomers.h"

/// On the road with someone who has the first lessons behind him, so that nobody interrupts.
struct SeasonedPlayerTest : GameTest {
    SeasonedPlayerTest() {
        using enum TutorialType;
        PlayToTheRoad();
        Play(0.1);  // the screens are there
        Managers::EventManager::CompleteTutorial(FirstTuning);
        for (const auto lesson :
             {TabDependentTuning, CompleteCar_B, RivalRaceButton, InventoryChestOpenButton,
              InventoryButtonForce, AutoPilotUpgradePanelButton})
            Managers::EventManager::CompleteSpesificTutorial(lesson);
        ServedCustomers::SetDelivered(3);
        Play(0.5);
    }
    void Press(const char* button) {
        Play(0.5);
        EXPECT_TRUE(Taps::Press(Find(button))) << button;
        Play(0.5);
    }
};

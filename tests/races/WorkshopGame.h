#pragma once
#include "GameTest.h"
#include "core/vocabulary/Screens.h"

/// Begins in the workshop, before the first race.
struct WorkshopGame : GameTest {
    WorkshopGame() {
        scene = SceneType::Workshop;
        Open();
    }
    /// Again, with the same player.
    void Open() {
        Restart();
        Play(4);
    }
};

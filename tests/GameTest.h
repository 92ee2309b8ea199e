#pragma once
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "NoErrors.h"
#include "core/hub/events/GameFlow.h"
#include "core/parameters/GenericParameter.h"
#include "platform/assets/Assets.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/objects/World.h"
#include "platform/time/Clock.h"
#include "platform/ui/Label.h"
#include "platform/ui/Taps.h"
#include "program/Program.h"

/// What the running game has behind a contract, or the parameter of this name.
template <class T>
T& Get(const char* id = "") {
    return *Container::Root().Find<T>(id);
}

/// Plays the real game, with its real content, for a player of its own.
class GameTest : public testing::Test {
protected:
    GameTest() { Start(); }
    ~GameTest() override {
        End();
        std::filesystem::remove_all(folder);
    }

    void Start() {
        game = std::make_unique<Program>(
            Options{.seed = 1, .date = date, .data = folder, .scene = scene, .isNewPlayer = isNewPlayer});
    }
    void End() { game.reset(); }
    /// Ends the game in order and starts it again with the same player, like a new process. So nobody listens
    /// to the hubs any more, the test neither.
    void Restart() {
        End();
        Start();
    }
    void Play(double seconds) { game->Play(seconds); }
    /// From the first scene until the player can drive.
    void PlayToTheRoad() {
        for (int frame = 0; !Managers::EventManager::GameStarted && frame < 600; frame++) Play(1.0 / 60);
        ASSERT_TRUE(Managers::EventManager::GameStarted);
    }
    /// The game is in the background for so long: the phone sleeps, or shows a service's own window.
    static void PutAway(double seconds) {
        World::Pause(true);
        Clock::Advance(seconds);
        World::Pause(false);
    }

    /// Holds the road, with short rests, until the car has driven for so many seconds. After twenty,
    /// something may come by itself as soon as the thumb rests.
    void DriveFor(double seconds = 21) {
        const auto& throttle = Get<GenericParameter<bool>>("CarThrottleInput");
        for (int pull = 0; pull < 20 && seconds > 0; pull++) {
            Input::TouchChanged(1, TouchPhase::Began, Input::ScreenSize() * 0.5f);
            for (int frame = 0; frame < 5 * 60 && seconds > 0; frame++) {
                Play(1.0 / 60);
                if (throttle.Value()) seconds -= 1.0 / 60;
            }
            Input::TouchChanged(1, TouchPhase::Ended, Input::ScreenSize() * 0.5f);
            Play(1);
        }
    }

    /// An active object by path; the test ends when there is none.
    static SceneObject& Find(const std::string& path) {
        SceneObject* object = World::FindObject(path);
        if (!object) throw std::runtime_error("There is no " + path);
        return *object;
    }
    static std::string TextOf(const std::string& path) {
        return Find(path).GetComponentInChildren<Label>()->Text();
    }

    const NoErrors noErrors;
    const std::string folder = std::filesystem::temp_directory_path() / "game";
    DateTime date{2026, 3, 2, 12};   // a Monday, without a live event
    std::optional<SceneType> scene;  // to begin in, instead of the first
    bool isNewPlayer = false;        // whose first customer comes before he can drive
    std::unique_ptr<Program> game;
};

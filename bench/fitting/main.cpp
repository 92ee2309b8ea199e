/*
 * Starts a game, sets up copies of the driver's figure in a grid at a height of 500, and takes one
 * orthographic picture of them. The first figure stays as the template has it, and each of the
 * others wears one item whose key begins with `kinds`. The grid, the window and the camera share
 * the same measures, a cell being 1 wide and 2.1 high, so a change to one needs a change to the
 * others.
 */
#include <fmt/core.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <optional>

#include "core/hub/events/GameFlow.h"
#include "inventory/figure/CharacterFigure.h"
#include "inventory/figure/ItemObjectContainer.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/drawing/Picture.h"
#include "platform/drawing/Stage.h"
#include "platform/math/Angles.h"
#include "platform/objects/World.h"
#include "platform/text/Parse.h"
#include "platform/window/Renderer.h"
#include "platform/window/Window.h"
#include "program/Program.h"

// One picture of people who wear what the driver can wear, each a thing.
//
// All hats, from behind; shoes as he shows them off, after so many seconds:
//
//     xvfb-run -a build/game/bench/fitting kinds=Hat turn=180 to=/tmp/hats.png
//     xvfb-run -a build/game/bench/fitting kinds=Shoes joy=0.6

using namespace InventorySystem;

int main(int count, char** arguments) {
    std::map<std::string, std::string> wishes{{"to", "/tmp/fitting.png"}, {"columns", "8"}};
    for (int i = 1; i < count; i++) {
        const std::string wish = arguments[i];
        const size_t equals = std::min(wish.find('='), wish.size() - 1);
        wishes[wish.substr(0, equals)] = wish.substr(equals + 1);
    }
    const std::string data = "/tmp/fitting-" + std::to_string(getpid());
    {
        Program game({.seed = 1, .data = data});
        while (!Managers::EventManager::GameStarted) game.Step(1.0 / 60);
        // The empty entry is the figure without an item, so there is a guest even when no key
        // matches.
        std::vector<std::optional<ItemKind>> guests{std::nullopt};
        for (const auto& [key, look] : ItemObjectContainer::Instance()->Items)
            if (key.starts_with(wishes["kinds"])) guests.push_back(ItemKind::Named(key));
        // No more columns than guests: three guests get a picture three wide, not eight.
        const int columns =
            std::min<int>(Parse<int>(wishes["columns"]).value_or(8), static_cast<int>(guests.size()));
        // Rounds up: 17 guests in 8 columns make (17 + 7) / 8 = 3 rows.
        const int rows = (static_cast<int>(guests.size()) + columns - 1) / columns;
        const float turn = Parse<float>(wishes["turn"]).value_or(20);
        const auto figure = Assets::Load<Template>("driver/Figure");
        for (size_t i = 0; i < guests.size(); i++) {
            const int row = static_cast<int>(i) / columns, column = static_cast<int>(i) % columns;
            SceneObject& person = Copy(
                figure->Root(),
                {.position = glm::vec3(-static_cast<float>(column), 500 - 2.1f * static_cast<float>(row), 0),
                 .rotation = RotationFrom({0, turn, 0})});
            auto& guest = *person.GetComponent<CharacterFigure>();
            if (!guests[i]) continue;
            guest.Wear(*guests[i]);
            if (wishes.contains("joy")) guest.Rejoice(guests[i]->tab);
        }
        // Time passes for all guests together once they are dressed, so `joy` picks the moment of
        // the gesture that is seen.
        game.Play(Parse<float>(wishes["joy"]).value_or(0.1f));

        // 200 by 420 pixels have the proportions of a cell, 1 by 2.1, so nobody is stretched.
        Window window{"Fitting", {200 * columns, 420 * rows}};
        window.Read();
        Renderer renderer{window};
        Picture picture;
        Stage::Fill(picture);
        // Stage::Fill has to come first, since these lines replace parts of what it filled in with
        // a plain environment and a camera on the grid.
        picture.over.clear();
        picture.environment = {};
        picture.environment.sunDirection = {0.3f, -0.7f, -1};
        const float far = 30;
        // The middle of the grid. Eight columns run from x = 0 to -7, so the camera is at -3.5.
        // Each further row lowers it by 1.05, half the height of a row.
        picture.camera = {.position = {-0.5f * static_cast<float>(columns - 1),
                                       501.85f - 1.05f * static_cast<float>(rows), far},
                          .forward = {0, 0, -1},
                          .orthographic = 2.1f * static_cast<float>(rows)};
        // No interface is passed, so the game's own screens stay out of the picture.
        renderer.Screenshot(picture, nullptr, wishes["to"]);
    }
    std::filesystem::remove_all(data);
}

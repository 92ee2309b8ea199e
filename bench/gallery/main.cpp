#include <fmt/core.h>

#include <filesystem>
#include <glm/common.hpp>

#include "../Wishes.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/GameFlow.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "platform/drawing/Picture.h"
#include "platform/drawing/Stage.h"
#include "platform/injection/Container.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Taps.h"
#include "platform/ui/Ui.h"
#include "platform/window/Renderer.h"
#include "platform/window/Window.h"
#include "program/Program.h"

// A picture of every screen and popup, with much money, and a list of the buttons that a thumb would miss.
//
//     xvfb-run -a -s "-screen 0 1600x2400x24" build/game/bench/gallery to=/tmp/screens size=360x640 car=8
//     money=98765 only=Shop

namespace Hub = Managers::EventManager;

namespace {

std::string PathOf(const SceneObject& object) {
    return (object.Parent() ? PathOf(*object.Parent()) + "/" : "") + object.name;
}

/// How far a thumb may be off a button's middle to either side, and up or down, in units of the canvas.
glm::vec2 Reach(const Button& button, glm::vec2 middle, float unit) {
    glm::vec2 reach(0);
    for (const glm::vec2 way : {glm::vec2(1, 0), {-1, 0}, {0, 1}, {0, -1}}) {
        for (float off = 0; off < 90; off += 3) {
            const SceneObject* front = Ui::Front(middle + way * off * unit);
            if (!front || front->GetComponentInParent<Button>() != &button) break;
            reach += glm::abs(way) * 3.0f;
        }
    }
    return reach;
}

void TellSmallButtons(std::string_view screen) {
    constexpr float thumb = 160, millimetre = 1080 / 56.0f;
    for (const Button* button : World::FindAll<Button>()) {
        const auto middle = Taps::MiddleOf(button->Object());
        const Canvas* canvas = button->Rect().GetCanvas();
        if (!middle || !canvas || canvas->IsInWorld() || !button->IsInteractable()) continue;
        const glm::vec2 reach = Reach(*button, *middle, button->Rect().GetCanvas()->Scale());
        if (reach == glm::vec2(0) || (reach.x >= thumb && reach.y >= thumb)) continue;
        fmt::print("{:24} {:4.1f} x {:4.1f} mm  {}\n", screen, reach.x / millimetre, reach.y / millimetre,
                   PathOf(button->Object()));
    }
}

}  // namespace

int main(int count, char** arguments) {
    Wishes wishes(count, arguments);
    const std::string folder = wishes["to"].empty() ? "/tmp/screens" : wishes["to"];
    const std::string data = folder + "/data";
    std::filesystem::create_directories(folder);
    Window window("Gallery", wishes.Size("size", {360, 640}));
    window.notch = wishes.Number("notch", 0);
    window.Read();
    for (const auto& [name, number] : EnumNamesOf(ScreenType{}).members) {
        if (name.find(wishes["only"]) == name.npos) continue;
        std::filesystem::remove_all(data);
        Options options{.seed = 3, .data = data, .screen = static_cast<ScreenType>(number)};
        for (const char* level : {"CurrentLevelID", "ReachedMaxLevelID", "LastSelectedActiveCarID"})
            options.parameters.emplace_back(level, std::to_string(wishes.Number("car", 2)));
        Program game(options);
        Container::Root().Find<Interfaces::IGameSettingsProvider>()->DisableTutorial();
        while (!Hub::GameStarted) game.Step(1.0 / 60);
        for (const char* purse : {"SoftCurrency", "HardCurrency", "UpgradeCurrency", "WrenchCount"})
            Container::Root().Find<GenericParameter<double>>(purse)->SetValue(
                Parse<double>(wishes["money"]).value_or(98765));
        Hub::UpdateCurrencyDisplays();  // not all follow the purse itself
        game.Play(5);
        Picture picture;
        Stage::Fill(picture);
        Renderer renderer(window);  // one for all would run out of room for the models of so many games
        renderer.Screenshot(picture, &Ui::Draw(), fmt::format("{}/{}.png", folder, name));
        TellSmallButtons(name);
    }
    std::filesystem::remove_all(data);
}

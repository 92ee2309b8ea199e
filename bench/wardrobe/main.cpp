/*
 * Builds cars one after another inside a running game, puts items on them and saves screenshots as
 * PNG files. main() splits the arguments into `wishes`, which the other functions read, and runs
 * the game until it has started, since cameras and catalogues come from its container. Each car
 * then goes to ShootAll, which takes either three pictures of a whole outfit or one picture per
 * item. Items go on through Wear, and Studio::Shoot steps the game by a frame before it draws.
 */
#include <fmt/core.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <map>

#include "assets/ProjectBuilder.h"
#include "core/data/looks/PlayerCarKeysHolder.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/data/tables/rows/Tunings.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Tuning.h"
#include "core/interfaces/ICarModificationLoader.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "driving/ICarContext.h"
#include "garage/catalogue/CarCustomizationSO.h"
#include "garage/dressing/CustomizationHandlers.h"
#include "garage/world/CameraPresets.h"
#include "platform/assets/Assets.h"
#include "platform/drawing/Picture.h"
#include "platform/drawing/Stage.h"
#include "platform/injection/Container.h"
#include "platform/math/Angles.h"
#include "platform/objects/World.h"
#include "platform/text/Parse.h"
#include "platform/window/Renderer.h"
#include "platform/window/Window.h"
#include "program/Program.h"

// Pictures of all that cars can wear, each from where tuning shows it.
//
//     xvfb-run -a build/game/bench/wardrobe to=/tmp/wardrobe cars=L001,M003 kinds=Spoiler,Wheel
//     xvfb-run -a build/game/bench/wardrobe all=6      every car wears the sixth item of each kind at once
//     xvfb-run -a build/game/bench/wardrobe tuned=1    every car as its steps of tuning leave it

namespace Hub = Managers::EventManager;

namespace {

// Reading a missing name with [] adds it with an empty text, so a wish that was not given and one
// given without a value look the same.
std::map<std::string, std::string> wishes;

/// Without a wish, everything is wished for.
bool IsWished(const char* list, std::string_view name) {
    // Commas around both texts make only whole names match: "Spoiler,Wheel" becomes
    // ",Spoiler,Wheel,", in which ",Wheel," is found but ",Whee," is not.
    return wishes[list].empty() ||
           ("," + wishes[list] + ",").find(fmt::format(",{},", name)) != std::string::npos;
}

// Does nothing without an item, so callers can pass on the result of a lookup unchecked. The event
// comes last, when the handler already names the new item as worn and has applied it.
void Wear(CustomizationHandlerBase& handler, CustomizationItemBase* item) {
    if (!item) return;
    handler.worn = item;
    handler.Apply(*item);
    Hub::OnCustomizationApplied(item);
}

// Must be made after the game, whose container supplies the cameras, and must go before it,
// because it keeps a reference to it.
class Studio {
public:
    Studio(Program& game, std::string folder) : game(game), folder(std::move(folder)) {
        window.Read();
        std::filesystem::create_directories(this->folder);
    }

    // The step gives the game a frame to act on what was just put on. The camera and `over` are
    // set after Stage::Fill, so that they replace whatever it left there.
    void Shoot(const SceneObject& car, CustomizationType kind, const std::string& name) {
        game.Step(1.0 / 60);
        Stage::Fill(picture);
        picture.over.clear();
        const auto pose = cameras.GetTuningTransformSettings(kind);
        const glm::quat turn = car.transform.Rotation();
        // The pose is relative to the car: its offset is turned with the car and added to the
        // car's position. With a car turned 90 degrees about Y, an offset of (0, 0, -5) becomes
        // (-5, 0, 0).
        picture.camera = {.position = car.transform.Position() + turn * pose.Position,
                          .forward = turn * RotationFrom(pose.Rotation) * glm::vec3(0, 0, 1),
                          .fieldOfView = 45};
        renderer.Screenshot(picture, nullptr, folder + "/" + name + ".png");
    }

private:
    Program& game;
    std::string folder;
    // The window has to stay above the renderer, which is built from it: members are initialized
    // in the order of their declaration.
    Window window{"Wardrobe", {480, 360}};
    Renderer renderer{window};
    Picture picture;
    Scriptables::CustomizationCameraTransformSettingsHolderSO& cameras =
        *Container::Root().Find<Scriptables::CustomizationCameraTransformSettingsHolderSO>();
};

/// Customers' cars come rusty, which hides their paint.
void TakeRustOff(const std::vector<CustomizationHandlerBase*>& handlers,
                 const CarCustomizationSO& catalogue) {
    using enum CustomizationType;
    // The outer loop goes by kind, so rust is dealt with on the whole car before paint goes on.
    for (const CustomizationType kind : {BodyRust, RimRust, BodyPaint, WheelPaint})
        for (auto* handler : handlers)
            if (handler->customizationType == kind) Wear(*handler, catalogue.GetItem(kind, 1));
}

/// The last item of each step.
void Tune(const std::vector<CustomizationHandlerBase*>& handlers, const CarCustomizationSO& catalogue) {
    // Rows are applied in the order of the table, so a later step of the same type replaces an
    // earlier one. Unlocks of 3, 5 and 0 give item 5, and a row with three zeros changes nothing.
    for (const TuningData& step : catalogue.excelData->Rows(Tables::TuningData)) {
        if (NameOf(step.CarType) != catalogue.Name()) continue;
        const int id = std::max({step.ItemIDToUnlock1, step.ItemIDToUnlock2, step.ItemIDToUnlock3});
        for (auto* handler : handlers)
            if (handler->customizationType == step.TuningType && id > 0)
                Wear(*handler, catalogue.GetItem(step.TuningType, id));
    }
}

// Here `id` is a place in the list counted from 1, not an item's ID, and it must not be 0, or the
// subtraction would wrap around. With 6 wished, a kind of 8 items gives index 5, and a kind of 4
// gives its last, index 3. Rust is left out so that what TakeRustOff did stays visible.
void WearAll(const std::vector<CustomizationHandlerBase*>& handlers, const CarCustomizationSO& catalogue,
             size_t id) {
    for (auto* handler : handlers) {
        const CustomizationType kind = handler->customizationType;
        const auto items = catalogue.GetItemsByType(kind);
        if (kind == CustomizationType::BodyRust || kind == CustomizationType::RimRust || items.empty())
            continue;
        Wear(*handler, items[std::min(id, items.size()) - 1]);
    }
}

void ShootAll(Studio& studio, SceneObject& car, const CarCustomizationSO& catalogue) {
    const auto handlers = car.GetComponentsInChildren<CustomizationHandlerBase>(true);
    TakeRustOff(handlers, catalogue);
    // A text that is no number counts as 0, which leaves this mode off.
    const int all = Parse<int>(wishes["all"]).value_or(0);
    if (all > 0) WearAll(handlers, catalogue, static_cast<size_t>(all));
    // Tuning comes after WearAll, so with both wishes its items win for the types it covers.
    if (!wishes["tuned"].empty()) Tune(handlers, catalogue);
    if (all > 0 || !wishes["tuned"].empty()) {
        for (auto kind : {CustomizationType::Spoiler, CustomizationType::Hood, CustomizationType::Wheel})
            studio.Shoot(car, kind, fmt::format("{} {}", NameOf(kind), catalogue.Name()));
        return;
    }
    for (auto* handler : handlers) {
        const CustomizationType kind = handler->customizationType;
        if (!IsWished("kinds", NameOf(kind))) continue;
        // Remembered so that this handler's last item does not show up in the pictures of the next
        // kinds.
        CustomizationItemBase* before = handler->worn;
        for (CustomizationItemBase* item : catalogue.GetItemsByType(kind)) {
            Wear(*handler, item);
            studio.Shoot(car, kind, fmt::format("{} {} {}", catalogue.Name(), NameOf(kind), item->ID));
        }
        Wear(*handler, before);
    }
}

}  // namespace

int main(int count, char** arguments) {
    for (int i = 1; i < count; i++) {
        const std::string wish = arguments[i];
        // The first '=' splits the wish, so "kinds=Spoiler,Wheel" is cut at 5, and further '='
        // signs belong to the value. A name given twice keeps its last value.
        const size_t equals = std::min(wish.find('='), wish.size() - 1);
        wishes[wish.substr(0, equals)] = wish.substr(equals + 1);
    }
    const std::string data = "/tmp/wardrobe-" + std::to_string(getpid());
    {
        // The inner block ends the game's life before its data folder is deleted below.
        Program game({.seed = 1, .data = data});
        while (!Hub::GameStarted) game.Step(1.0 / 60);
        game.Play(1);
        Studio studio(game, wishes["to"].empty() ? "/tmp/wardrobe" : wishes["to"]);
        SceneObject& own = *Container::Root().Find<Mechanic::Car::ICarContext>("Player")->Car;
        // The player's own car only lends its place: it is hidden, and each built car stands
        // exactly where it stood.
        own.SetActive(false);
        auto& cars = *Container::Root().Find<Interfaces::ICarModificationProvider>();
        for (const std::string& key : Assets::List("assets/CarCustomizationSOCollection/Cars")) {
            const std::string name = key.substr(key.rfind('/') + 1);
            if (!IsWished("cars", name)) continue;
            // The last part of the asset's key has to be the name of a CarType, as in "L001".
            const LevelData level{.LevelID = 900, .CarType = *EnumFrom<CarType>(name)};
            const auto [container, asset] = Generated::PlayerCarKeysHolder::GetPlayerCarKeys(level.CarType);
            SceneObject& car = *ProjectBuilder::GetGameAsset(container, asset);
            car.transform.SetPosition(own.transform.Position());
            car.transform.SetRotation(own.transform.Rotation());
            auto& loader = *car.GetComponentInChildren<Interfaces::ICarModificationLoader>();
            loader.SetLevelData(&level);
            loader.Initialize();
            ShootAll(studio, car, *cars.GetSelectedCarCustomization(level.CarType));
            // `level` lives only for this round of the loop, so the loader is told to forget its
            // address first. The car is then destroyed at once, since the next one takes the same
            // place.
            loader.SetLevelData(nullptr);
            World::DestroyNow(&car);
        }
    }
    std::filesystem::remove_all(data);
}

/*
 * Plays the game with a finger that follows the driver's stamina, and records the largest loss of
 * speed on the throttle and the contacts with traffic. The constructor brings a new game to the
 * chosen car and past the loading screen. After that, each call of Frame moves the finger, steps
 * the game and then looks for contacts. StartRace turns the same game into a race against a rival.
 * Readings come from the container, so they are those of the game that runs at the moment.
 */
#include "Drive.h"

#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <glm/geometric.hpp>
#include <limits>

#include "../Get.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Races.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Races.h"
#include "driving/ICarContext.h"
#include "driving/path/PathFollower.h"
#include "driving/traffic/ITrafficSettingsProvider.h"
#include "driving/traffic/NpcGroup.h"
#include "driving/traffic/TrafficController.h"
#include "platform/drawing/ModelView.h"
#include "platform/input/Input.h"
#include "platform/objects/World.h"

namespace Hub = Managers::EventManager;

namespace {

// T has to be the parameter's own type, since the container is asked for a GenericParameter<T> of
// that name.
template <class T>
T ValueOf(const char* parameter) {
    return Get<GenericParameter<T>>(parameter).Value();
}

/// A car as seen from above.
struct Outline {
    glm::vec2 middle, forward, right;  // the last two as long as half of it

    static glm::vec2 Flat(glm::vec3 place) { return {place.x, place.z}; }
    explicit Outline(const SceneObject& car) {
        const auto& view = *car.GetComponentInChildren<ModelView>();
        const glm::vec3 min = view.GetMesh()->Min(), max = view.GetMesh()->Max();
        const glm::mat4& world = view.Object().transform.WorldMatrix();
        // With a last coordinate of 1 the matrix moves and turns the point. The two directions
        // below have 0 and are only turned and scaled.
        middle = Flat(world * glm::vec4((min + max) / 2.0f, 1));
        forward = Flat(world * glm::vec4(0, 0, (max.z - min.z) / 2, 0));
        right = Flat(world * glm::vec4((max.x - min.x) / 2, 0, 0, 0));
    }
    /// How far it would have to move to be clear of another; below 0 when it is.
    float DepthIn(const Outline& other) const {
        // Two rectangles are apart if their shadows are apart along one of their side directions.
        // Along each, `reach` is the sum of the half widths less the distance of the middles, and
        // the smallest counts. Two cars 2 wide and 4 long, side by side with middles 1.5 apart,
        // give 1 + 1 - 1.5 = 0.5 across and 2 + 2 - 0 = 4 along, so the depth is 0.5.
        float depth = std::numeric_limits<float>::max();
        for (const glm::vec2 side : {forward, right, other.forward, other.right}) {
            const glm::vec2 axis = glm::normalize(side);
            float reach = -std::abs(glm::dot(axis, other.middle - middle));
            for (const glm::vec2 half : {forward, right, other.forward, other.right})
                reach += std::abs(glm::dot(axis, half));
            depth = std::min(depth, reach);
        }
        return depth;
    }
};

std::string EmptyFolder() {
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("pace-" + std::to_string(getpid()));
    // Drives made one after another in a process share this name, so what the last one saved is
    // deleted first.
    std::filesystem::remove_all(folder);
    return folder;
}

}  // namespace

Drive::Drive(int car, Finger finger, int framesPerSecond)
    : frame(1.0 / framesPerSecond),
      game({.seed = static_cast<uint64_t>(framesPerSecond + car), .data = EmptyFolder()}),
      finger(finger) {
    constexpr int mainCars = 24;
    for (const char* level : {"CurrentLevelID", "ReachedMaxLevelID", "LastSelectedActiveCarID"})
        Get<GenericParameter<int>>(level).SetValue(std::min(car, mainCars));
    if (car > mainCars) {
        auto& customers = Get<Interfaces::ICustomerGarageDataProvider>();
        customers.UnlockCustomerGarage();
        customers.JoinCustomerGarage();
        for (int next = mainCars + 1; next < car; next++) customers.ChangeToNextCustomerGarageLevel();
    }
    Managers::SaveSystem::SaveCommonParameterAssets();
    Get<Interfaces::IGameSettingsProvider>().DisableTutorial();
    while (!Hub::GameStarted) game.Step(frame);
    game.Play(2);                                               // until the loading screen has gone
    Get<GenericParameter<double>>("Progress").SetValue(-1e30);  // no perk interrupts
    // Added last, so overtaking during the start is not passed on.
    Hub::OnOvertake.Add(this, &Drive::OnOvertake);
}

Drive::~Drive() {
    Hub::OnOvertake.Remove(this, &Drive::OnOvertake);
    // This flag belongs to the namespace and not to the game. The constructor of a later Drive
    // waits for it, and could otherwise find it still true.
    Hub::GameStarted = false;
    if (down) Touch(false);
}

void Drive::StartRace() {
    // The race begins with the finger up, whatever the drive before it was doing.
    if (down) Touch(false);
    Hub::GameStarted = false;
    Hub::RaceLaunch = true;
    Get<GenericParameter<bool>>("RaceActive").SetValue(true);
    Get<GenericParameter<RaceMode>>("RaceMode").SetValue(RaceMode::Rivalry);
    Get<Interfaces::ITrafficSettingsProvider>().TrafficPattern =
        Get<Interfaces::IGameSettingsProvider>().GetRandomTrafficPattern();
    Get<Mechanic::Car::ICarContext>("Player").PathFollower->Initialize();  // at the start of the road
    auto& traffic = *World::FindAll<Mechanic::Traffic::TrafficController>().front();
    // Neither task is waited for here; the second of play below lets them get on before the race
    // starts.
    traffic.ClearAsync().Forget();
    traffic.SpawnFirstTrafficSlots().Forget();
    game.Play(1);
    Hub::GameStarted = true;
    Hub::StartGame();
}

// What the game makes of the finger. It can be false while `down` is true, which MoveFinger takes
// for being forced off.
bool Drive::IsHeld() const { return ValueOf<bool>("CarThrottleInput"); }
float Drive::Speed() const { return ValueOf<float>("Speed"); }
double Drive::Distance() const {
    return Get<Mechanic::Car::ICarContext>("Player").PathFollower->GetTotalDistanceTravelled();
}

float Drive::Side() const {
    return Get<Mechanic::Car::ICarContext>("Player").PathFollower->GetOffsetRadius();
}

void Drive::Frame() {
    // Read before the step, so that the drop is the loss within this one frame: from 50 to 42 is
    // 8.
    const float before = Speed();
    if (finger != Finger::Away) MoveFinger();
    game.Step(frame);
    // Remembers that the throttle has answered since the last change of the finger.
    pressed = pressed || IsHeld();
    if (IsHeld()) largestDrop = std::max(largestDrop, before - Speed());
    FindContacts();
}

// Lifts the finger once the stamina value has climbed to `nextChange`, or when the game has cut
// the throttle, and puts it down again once the value has fallen to `nextChange`. A steady finger
// holds on until it is forced off and comes back at 0.15.
void Drive::MoveFinger() {
    constexpr float nearlyEmpty = 0.15f, never = 2;
    const float stamina = ValueOf<float>("StaminaValue");
    // `pressed` is needed because the throttle follows a touch only after a step; a finger just
    // put down would otherwise count as forced off.
    const bool isForcedOff = pressed && !IsHeld();
    if (down ? !isForcedOff && stamina < nextChange : stamina > nextChange) return;
    Touch(!down);
    if (finger == Finger::Steady)
        nextChange = down ? never : nearlyEmpty;
    else
        nextChange = down ? stamina + random.Range(0.01f, 1.5f) : stamina * random.Value();
}

void Drive::Touch(bool begins) {
    down = begins;
    pressed = false;
    Input::TouchChanged(0, down ? TouchPhase::Began : TouchPhase::Ended, {500, 500});
}

void Drive::FindContacts() {
    constexpr double near = 15;
    const auto& car = Get<Mechanic::Car::ICarContext>("Player").Car;
    if (!car) return;  // another world is being built
    const Outline player(*car);
    auto& traffic = Get<Interfaces::ITrafficSettingsProvider>();
    // Starts at 0, so the negative depths of cars that are clear of the player do not count.
    float depth = 0;
    for (const auto* group : {&traffic.FrontGroup(), &traffic.BackGroup(), &traffic.DummyGroup()}) {
        for (const Mechanic::Traffic::TrafficSlot* slot : group->AllSlots) {
            // The distance along the road is compared first, so outlines are worked out only for
            // cars nearby.
            if (slot->IsNpcSlot() && std::abs(slot->GetTotalDistanceTravelled() - Distance()) < near)
                depth = std::max(depth, player.DepthIn(Outline(slot->Object())));
        }
    }
    deepestContact = std::max(deepestContact, depth);
    // Counts only the change from clear to touching: 30 frames against one car are one contact,
    // and a second car touched meanwhile adds none.
    if (depth > 0 && !touches) contacts++;
    touches = depth > 0;
}

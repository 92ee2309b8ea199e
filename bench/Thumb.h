#pragma once
#include <algorithm>
#include <cmath>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "core/interfaces/ILevelSettingsProvider.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/objects/Component.h"
#include "platform/physics/Physics.h"
#include "platform/random/Random.h"
#include "races/rival/car/CarController.h"

/// A thumb on the throttle of a race against a rival, which drags the car from lane to lane.
class Thumb {
public:
    static constexpr double frame = 1.0 / 60;

    /// What somebody is like.
    struct Driver {
        const char* name;
        float sees;       // seconds before he would be there: the faster the car, the further one looks
        float reacts;     // seconds after he saw something
        bool looksAside;  // before he changes lanes
        float rests;      // seconds, each time he has changed lanes, for which he lets go
    };

    Thumb(const Driver& driver, const RaceMechanics::Scripts::Car::CarController& car, Random& random)
        : driver(driver), car(car), random(random) {
        Touch(TouchPhase::Began);
    }
    ~Thumb() { Touch(TouchPhase::Ended); }

    void Step() {
        constexpr float lane = 0.15f, swipe = 0.15f;  // widths of the screen, seconds
        if (resting > 0) {
            if ((resting -= frame) <= 0) Touch(TouchPhase::Began);
        } else if (drag != 0) {
            const float step = std::copysign(std::min(std::abs(drag), lane / swipe * float(frame)), drag);
            drag -= step;
            x += step;
            Touch(TouchPhase::Moved);
            if (drag == 0 && driver.rests > 0) {
                resting = driver.rests;
                Touch(TouchPhase::Ended);
            }
        } else if (car.IsCrashed || FreeRoad(Lane(), traffic) >= Metres(driver.sees)) {
            sinceSeen = 0;
        } else if ((sinceSeen += frame) > driver.reacts) {
            drag = lane * static_cast<float>(Choose() - Lane());
            sinceSeen = 0;
        }
    }

private:
    static constexpr float lanes[] = {-3.5f, -1.2f, 1.2f, 3.5f};
    static constexpr uint32_t traffic = 1, rival = 2;  // layers

    void Touch(TouchPhase phase) const {
        Input::TouchChanged(1, phase, Input::ScreenSize() * glm::vec2(x, 0.3f));
    }
    /// How far ahead of him traffic is that he reaches in so many seconds at full speed.
    float Metres(float seconds) const {
        const auto& level = *Container::Root().Find<Interfaces::ILevelSettingsProvider>();
        return seconds * RaceMechanics::Scripts::Car::CarController::KmhToMs(car.GetMaxForwardSpeed() -
                                                                             level.GetIdleSpeed());
    }
    int Lane() const {
        const float at = car.Place().Position().x;
        return static_cast<int>(
            std::ranges::min_element(lanes, {}, [at](float l) { return std::abs(l - at); }) - lanes);
    }
    /// Metres ahead, as wide as he is. Who is beside him counts.
    float FreeRoad(int lane, uint32_t layers) const {
        constexpr float behind = 5, far = 4.3f, side = 0.9f;
        float free = Metres(far);
        for (const float x : {-side, 0.0f, side}) {
            const glm::vec3 from(lanes[lane] + x, 0.6f, car.Place().Position().z - behind);
            if (const auto hit = Physics::CastRay(from, {0, 0, 1}, free, layers)) free = hit->distance;
        }
        return free - behind;
    }
    int Choose() const {
        const int lane = Lane();
        std::vector<int> next;
        for (const int other : {lane - 1, lane + 1})
            if (other >= 0 && other < 4) next.push_back(other);
        if (!driver.looksAside) return random.Pick(next);
        next.push_back(lane);
        return *std::ranges::max_element(next, {},
                                         [this](int other) { return FreeRoad(other, traffic | rival); });
    }

    const Driver& driver;
    const RaceMechanics::Scripts::Car::CarController& car;
    Random& random;
    float x = 0.5f, drag = 0;  // widths of the screen
    float sinceSeen = 0, resting = 0;
};

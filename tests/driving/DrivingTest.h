#pragma once
#include "core/DataTest.h"
#include "core/data/tables/rows/LevelSettings.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "driving/ICarContext.h"
#include "driving/path/IPathSettingsProvider.h"
#include "driving/path/PathFollower.h"
#include "platform/app/Frame.h"
#include "platform/objects/World.h"

/// A closed road of 2000 m and a car's numbers, around which tests put what they need.
class DrivingTest : public DataTest {
protected:
    DrivingTest() {
        Get<Interfaces::ILevelSettingsProvider>().SetLevelSettings(&level);

        auto& path = SceneObject::New("Road").AddComponent<SplinePath>();
        path.spline = Spline({{{0, 0, 0}}, {{500, 0, 0}}, {{500, 0, 500}}, {{0, 0, 500}}}, true);
        // Rounded corners take some metres off: give them back.
        const auto scale = static_cast<float>(2000 / path.spline.Length());
        for (Spline::Point& point : path.spline.points) point.position *= scale;
        path.spline.Changed();
        Get<Interfaces::IPathSettingsProvider>().SetActiveSpline(&path);
    }
    ~DrivingTest() override { World::Quit(); }

    /// A component on a new object, which carries a follower of the road too.
    template <class T>
    T& Make(const char* name) {
        SceneObject& object = SceneObject::New(name);
        object.AddComponent<SplineFollower>();
        return object.AddComponent<T>();
    }
    static void Play(double seconds, double secondsPerFrame = 1.0 / 60) {
        Frame::RunFor(seconds, secondsPerFrame);
    }

    LevelSettings level{.TrafficDensity = 5, .IdleSpeed = 60, .StaminaBase = 6, .TopSpeedBase = 200};
};

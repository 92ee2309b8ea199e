#include <gtest/gtest.h>

#include "driving/CarParameterSets.h"
#include "driving/DriftUtils.h"
#include "driving/ICarContext.h"
#include "driving/path/PathSettings.h"
#include "driving/target/TargetSlot.h"
#include "driving/traffic/DummyNpcController.h"
#include "driving/traffic/ICarTrafficView.h"
#include "driving/traffic/ITrafficSettingsProvider.h"
#include "driving/traffic/NpcGroup.h"

using namespace Mechanic::Path;

TEST(PathTest, RoadIsMeasuredWhenItIsSet) {
    auto& path = SceneObject::New("Road").AddComponent<SplinePath>();
    path.spline = Spline({{{0, 0, 0}}, {{0, 0, 100}}});
    PathSettings road;
    road.SetActiveSpline(&path);
    EXPECT_NEAR(road.GetLength(), 100, 1e-3);
    EXPECT_THROW(road.SetActiveSpline(nullptr), std::exception);
}

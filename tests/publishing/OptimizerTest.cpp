/*
 * Checks on both sides of the memory limit, at 4499 and 4500, what the optimizer does to quality,
 * fog and render scale, and that destroying it takes its callback away.
 */
#include <gtest/gtest.h>

#include "platform/device/Device.h"
#include "platform/drawing/RenderQuality.h"
#include "platform/objects/World.h"
#include "publishing/gamekit/AndroidOptimizer.h"

using QuillmereGDK::Optimizers::AndroidOptimizer;

TEST(OptimizerTest, LittleMemoryMeansLowQualityWithoutFog) {
    const RenderQuality& quality = RenderQuality::Current();
    for (const int memory : {4499, 4500}) {
        Device::This().memory = memory;
        SceneObject& object = SceneObject::New("Optimizer");
        object.AddComponent<AndroidOptimizer>();
        EXPECT_EQ(AndroidOptimizer::IsHighQuality(), memory == 4500);
        EXPECT_EQ(quality.hasFog, memory == 4500);
        EXPECT_EQ(quality.renderScale == 1, memory == 4500);
        // Asking for high quality brings the full scale even where memory is 4499.
        AndroidOptimizer::OnQualityChanged(true);
        EXPECT_EQ(quality.renderScale, 1);
        World::DestroyNow(&object);
    }
    EXPECT_TRUE(AndroidOptimizer::IsHighQuality.IsEmpty());
}

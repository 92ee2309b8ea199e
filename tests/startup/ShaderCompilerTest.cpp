/*
 * Checks which shader variants are compiled for a scene and quality level, and that the work is
 * spread over frames. A hook in place of the real warm-up records what is asked for.
 */
#include "startup/ShaderCompiler.h"

#include <set>

#include "GameTest.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Presentation.h"
#include "startup/QualityController.h"

using Managers::ShaderCompiler;
using Utilities::QualityLevel;

namespace {

TEST_F(GameTest, AWeakPhoneCompilesAllItsShadersBeforeThePlayerSeesTheRoad) {
    std::set<std::pair<ShaderMaterial, bool>> compiled;
    std::set<int64_t> frames;
    size_t count = 0;
    bool isBusy = false;
    // Answers "not yet" on every first call and accepts on the second, so a variant is recorded
    // only if the compiler asks for it again.
    ShaderVariant::warmUp = [&](const ShaderVariant& variant) {
        isBusy = !isBusy;
        if (isBusy) return false;
        compiled.emplace(variant.material, variant.hasShadows);
        frames.insert(Clock::FrameCount());
        count++;
        return true;
    };
    QualityController::CurrentTier = QualityLevel::LowMid;
    PlayToTheRoad();
    for (const ShaderMaterial model : {ShaderMaterial::Solid, ShaderMaterial::Glass, ShaderMaterial::Scenery})
        for (const bool hasShadows : {false, true}) EXPECT_TRUE(compiled.contains({model, hasShadows}));
    EXPECT_EQ(frames.size(), count) << "one in each, so that none takes long";

    // Sums up the Solid variants as a number: 1 is without shadows, 2 with them, 3 would be both
    // and 0 neither. The garage gives 2 even at Low.
    const auto compile = [&](SceneType scene, QualityLevel quality) {
        compiled.clear();
        Get<Interfaces::IGameSettingsProvider>().SetQualityLevel(quality);
        World::Find<ShaderCompiler>()->CompileShaders(scene, false).Forget();
        Play(0.5);
        return compiled.contains({ShaderMaterial::Solid, false}) +
               2 * compiled.contains({ShaderMaterial::Solid, true});
    };
    EXPECT_EQ(compile(SceneType::Init, QualityLevel::Low), 0);
    EXPECT_EQ(compile(SceneType::Main, QualityLevel::Low), 1);
    EXPECT_EQ(compile(SceneType::Main, QualityLevel::LowMid), 2);
    EXPECT_EQ(compile(SceneType::Garage, QualityLevel::Low), 2);
    // The hook refers to locals of this test, so it must be gone before they are.
    ShaderVariant::warmUp = nullptr;
}

}  // namespace

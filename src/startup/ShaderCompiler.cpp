/*
 * Warms up shader variants spread over many frames, so that no single frame bears the whole cost.
 * CompileAtStart runs when the component starts, the garage set when its event comes; both leave
 * the work to Compile.
 */
#include "startup/ShaderCompiler.h"

#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Presentation.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"

using Utilities::QualityLevel;

namespace Managers {

REGISTER(ShaderCompiler)

void ShaderCompiler::OnCreated() { World::KeepForever(Object()); }

void ShaderCompiler::OnEnabled() {
    Listen(CompileGarageShaders, [this] { CompileGarageSceneShader().Forget(); });
}

/// While the player sees the first screens. Weak phones have no shadows on the road, but in the garage.
Task<> ShaderCompiler::CompileAtStart() {
    co_await NextFrame();  // the window has drawn something
    // Low and LowMid get both sets, one after the other. ByQuality is narrower: it picks the low
    // set for Low alone.
    if (gameSettings->GetQualityLevel() <= QualityLevel::LowMid) co_await Compile(mainSceneShadersL);
    co_await Compile(mainSceneShaders);
}

const ShaderCompiler::Collection& ShaderCompiler::ByQuality(const Collection& normal,
                                                            const Collection& low) const {
    return gameSettings->GetQualityLevel() == QualityLevel::Low ? low : normal;
}

// Taken by value, since the coroutine may outlive the argument of its caller.
Task<> ShaderCompiler::Compile(Collection collection) {
    if (!ShaderVariant::warmUp || !collection) co_return;
    for (const ShaderVariant& variant : collection->variants) {
        while (!ShaderVariant::warmUp(variant)) co_await NextFrame();
        // One frame passes after each finished variant: three that succeed at the first try take
        // three frames.
        co_await NextFrame();
    }
}

Task<> ShaderCompiler::CompileShaders(SceneType type, bool abGroup) {
    if (type == SceneType::Main)
        return abGroup ? CompileMainSceneArcadeIdleVariant() : CompileMainSceneShader();
    return type == SceneType::Garage ? CompileGarageSceneShader() : Compile({});
}

}  // namespace Managers

#pragma once
#include "core/vocabulary/Screens.h"
#include "platform/drawing/ShaderVariant.h"
#include "platform/memory/PerGame.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

namespace Interfaces {
class IGameSettingsProvider;
}

namespace Managers {

/// Lets the graphics card compile what a scene shows before anybody sees it, one variant in each frame. Those
/// with an L are for the lowest quality.
class ShaderCompiler : public Component {
public:
    using Collection = AssetRef<ShaderVariantCollection>;
    Collection garageFrontShaders, garageFrontShadersL;
    Collection mainSceneShaders, mainSceneShadersL;
    Collection garageSceneShaders, garageSceneShadersL;
    Collection idleGarageScene;
    Collection mainSceneArcadeIdleVariant;
    FIELDS(garageFrontShaders, garageFrontShadersL, mainSceneShaders, mainSceneShadersL, garageSceneShaders,
           garageSceneShadersL, idleGarageScene, mainSceneArcadeIdleVariant)

    PER_GAME inline static Event<> CompileGarageShaders;  // spare

    /// Is over at once without a window.
    static Task<> Compile(Collection collection);
    Task<> CompileGarageFrontShaders() {  // spare
        return Compile(ByQuality(garageFrontShaders, garageFrontShadersL));
    }
    Task<> CompileMainSceneShader() { return Compile(ByQuality(mainSceneShaders, mainSceneShadersL)); }
    Task<> CompileGarageSceneShader() { return Compile(ByQuality(garageSceneShaders, garageSceneShadersL)); }
    Task<> CompileIdleGarageScene() { return Compile(idleGarageScene); }  // spare
    Task<> CompileMainSceneArcadeIdleVariant() { return Compile(mainSceneArcadeIdleVariant); }
    /// Of the main scene, for one of two groups of players, or of the garage. Other scenes have none.
    Task<> CompileShaders(SceneType type, bool abGroup);  // spare

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override { CompileAtStart().Forget(); }
    Task<> CompileAtStart();
    const Collection& ByQuality(const Collection& normal, const Collection& low) const;

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};

}  // namespace Managers

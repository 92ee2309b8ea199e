#pragma once
#include <concepts>

#include "assets/Builder.h"

class MaterialAsset;
class ModelAsset;
class Texture;

namespace MarigroveAPI::Scripts::Builders {

/// Where the whole game gets its cars, roads, screens, icons and sounds by key, and what appears often out of
/// pools.
///
/// A container key joins a collection and a group, "UIAssets-UI-Assets": `Containers::Assets` tells where
/// they lie. What isn't there is an error that is thrown, or ends the task. The first load of an asset takes
/// time: at once, or in a later frame with the `Async` forms. Then it stays loaded until it is released by
/// its keys.
class ProjectBuilder : public Component {
public:
    AssetRef<Containers::Assets> gameAssets;
    FIELDS(gameAssets)

    /// Loads and copies what the game needs from the start. All else works before that, too.
    Task<> Initialize();
    bool IsInitialized() const { return isInitialized; }
    void ReleaseUnusedAssets();

    // A new copy of an asset, whatever it is.

    static Utils::AssetCopy GetGameAsset(Key containerKey, Key assetKey, const Placement& where = {}) {
        return Game().Build(containerKey, assetKey, where);
    }
    static Task<Utils::AssetCopy> GetGameAssetAsync(Key containerKey, Key assetKey, CancelToken token = {}) {
        return Game().BuildAsync(containerKey, assetKey, std::move(token));
    }
    /// Destroys the copy at the end of the frame, and releases its asset.
    static void DestroyGameAsset(SceneObject* instance, Key containerKey, Key assetKey);

    // The asset itself, which is shared. Whoever looks for one of a kind gets none when it is of another.

    static Task<Loaded> LoadGameAssetAsync(Key containerKey, Key assetKey, CancelToken token = {}) {
        return Game().LoadAssetAsync(containerKey, assetKey, std::move(token));
    }
    static std::shared_ptr<MaterialAsset> GetMaterial(Key containerKey, Key assetKey);
    static std::shared_ptr<Texture> GetTexture(Key containerKey, Key assetKey);
    static std::shared_ptr<ModelAsset> GetMesh(Key containerKey, Key assetKey);

    // Shared ones that stand together under one key, or all of a group. In a list of one kind, another is an
    // error.

    static List<Asset> GetGameAssets(Key containerKey, Key assetKey) {
        return Game().LoadMultipleAssetSync(containerKey, assetKey);
    }
    static List<MaterialAsset> GetGameMaterials(Key containerKey, Key assetKey);  // spare
    static List<Texture> GetGameTextures(Key containerKey, Key assetKey);         // spare
    static List<ModelAsset> GetGameMeshes(Key containerKey, Key assetKey);        // spare
    static List<MaterialAsset> LoadAllMaterials(Key containerKey);                // spare
    static List<Texture> LoadAllTextures(Key containerKey);                       // spare
    static Task<List<Asset>> GetGameAssetsAsync(Key containerKey, Key assetKey, CancelToken token = {}) {
        return Game().LoadMultipleAssetAsync(containerKey, assetKey, std::move(token));
    }
    static Task<List<MaterialAsset>> GetGameMaterialsAsync(Key containerKey, Key assetKey,
                                                           CancelToken token = {});  // spare
    static Task<List<Texture>> GetGameTexturesAsync(Key containerKey, Key assetKey,
                                                    CancelToken token = {});  // spare
    static Task<List<ModelAsset>> GetGameMeshesAsync(Key containerKey, Key assetKey,
                                                     CancelToken token = {});  // spare
    static void ReleaseGameAssets(Key containerKey, Key assetKey) {            // spare
        Game().ReleaseMultipleAssets(containerKey, assetKey);
    }

    // The same for what belongs to screens, which has collections of its own.

    static Utils::AssetCopy GetUIAsset(Key containerKey, Key assetKey, const Placement& where = {}) {
        return UI().Build(containerKey, assetKey, where);
    }
    static Task<Utils::AssetCopy> GetUIAssetAsync(Key containerKey, Key assetKey,
                                                  CancelToken token = {}) {  // spare
        return UI().BuildAsync(containerKey, assetKey, std::move(token));
    }
    static void DestroyUIAsset(SceneObject* instance, Key containerKey, Key assetKey);  // spare
    static Loaded LoadUIAsset(Key containerKey, Key assetKey) {
        return UI().LoadAssetSync(containerKey, assetKey);
    }
    static Task<Loaded> LoadUIAssetAsync(Key containerKey, Key assetKey, CancelToken token = {}) {  // spare
        return UI().LoadAssetAsync(containerKey, assetKey, std::move(token));
    }
    static List<Asset> GetUIAssets(Key containerKey, Key assetKey) {  // spare
        return UI().LoadMultipleAssetSync(containerKey, assetKey);
    }
    static Task<List<Asset>> GetUIAssetsAsync(Key containerKey, Key assetKey,
                                              CancelToken token = {}) {  // spare
        return UI().LoadMultipleAssetAsync(containerKey, assetKey, std::move(token));
    }
    static void ReleaseUIAssets(Key containerKey, Key assetKey) {  // spare
        UI().ReleaseMultipleAssets(containerKey, assetKey);
    }

    // Copies of what is loaded already.

    static Utils::AssetCopy InstantiateAssetSync(const Loaded& original,
                                                 const Placement& where = {}) {  // spare
        return Utils::FactoryUtils::Instantiate(original, where);
    }
    static Task<Utils::AssetCopy> InstantiateAssetAsync(Loaded original, const Placement& where = {},
                                                        CancelToken token = {}) {
        return Utils::FactoryUtils::InstantiateAsync(std::move(original), where, std::move(token));
    }
    static Task<Utils::AssetCopy> ContinuationFunction(Loaded original, CancelToken token = {}) {  // spare
        return InstantiateAssetAsync(std::move(original), {}, std::move(token));
    }
    /// Its asset stays loaded.
    static void DestroyInstant(SceneObject* instance) { Utils::FactoryUtils::Destroy(instance); }
    /// Destroys a copy and releases the asset of these keys.
    static void Destroy(Containers::AssetType type, SceneObject* instance, Key containerKey, Key assetKey);

    // Pools.

    /// It stands at the world's origin, unturned, with the parent and scale that it had, unless `where` says
    /// more.
    static SceneObject& GetObjectFromPool(Key poolKey, const Placement& where = {}, bool isActive = true);
    static SceneObject& GetObjectFromPool(Key poolKey, std::same_as<bool> auto isActive) {
        return GetObjectFromPool(poolKey, {}, isActive);
    }
    /// It sleeps where it is until somebody gets it. To return it twice is an error.
    static void ReleaseObjectToPool(Key poolKey, SceneObject& object) {
        Utils::FactoryUtils::ReturnToPool(poolKey, object);
    }
    /// The pool is the one that its name tells.
    static void ReleaseObjectToPool(SceneObject& object);
    /// Destroys what lies idle.
    static void ClearAllPools() { Utils::FactoryUtils::ClearAllPools(); }

private:
    static const Builder& Game();
    static const Builder& UI();

    void OnCreated() override;
    void OnDestroyed() override;

    bool isInitialized = false;
};

}  // namespace MarigroveAPI::Scripts::Builders

using MarigroveAPI::Scripts::Builders::ProjectBuilder;

#include "startup/assets/ProjectBuilder.h"

#include <stdexcept>

#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/data/TypeName.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "startup/assets/AssetSystemUtils.h"
#include "startup/assets/Extensions.h"
#include "startup/assets/PoolBuilder.h"

namespace MarigroveAPI::Scripts::Builders {

using Containers::AssetType;

REGISTER(ProjectBuilder)

namespace {
Ref<ProjectBuilder> instance;
}

ProjectBuilder::ProjectBuilder() : poolBuilder(std::make_unique<PoolBuilder>()) {}
ProjectBuilder::~ProjectBuilder() = default;

const Builder& ProjectBuilder::Game() { return instance->gameBuilder; }
const Builder& ProjectBuilder::UI() { return instance->uiBuilder; }

void ProjectBuilder::OnCreated() {
    World::KeepForever(Object());
    gameBuilder.Container = uiBuilder.Container = poolBuilder->Container = gameAssets;
    instance = this;
    Log::Info("ProjectBuilder initialized: {} ({})", gameAssets->Name(), TypeName<Containers::Assets>());
}

void ProjectBuilder::OnDestroyed() { Utils::AssetSystemUtils::ReleaseAllAssets(); }

Task<> ProjectBuilder::Initialize() {
    co_await gameAssets->preloadedAssetGroups.PreloadAssetsAsync();
    isInitialized = true;
}

void ProjectBuilder::ReleaseUnusedAssets() { ::Assets::ReleaseUnused(); }

void ProjectBuilder::Destroy(AssetType type, SceneObject* object, Key containerKey, Key assetKey) {
    if (type == AssetType::PoolAsset) throw std::runtime_error("Cannot destroy a pool asset!");
    World::Destroy(object);
    (type == AssetType::UIAsset ? UI() : Game()).ReleaseAsset(containerKey, assetKey);
}

void ProjectBuilder::DestroyGameAsset(SceneObject* object, Key containerKey, Key assetKey) {
    if (!object) return Log::Error("Cannot destroy a null object!");
    Destroy(AssetType::GameAsset, object, containerKey, assetKey);
}

void ProjectBuilder::DestroyUIAsset(SceneObject* object, Key containerKey, Key assetKey) {
    Destroy(AssetType::UIAsset, object, containerKey, assetKey);
}

SceneObject& ProjectBuilder::GetObjectFromPool(Key poolKey, const Placement& where, bool isActive) {
    SceneObject& object = instance->poolBuilder->GetFromPool(poolKey);
    object.SetActive(isActive);
    object.transform.SetRotation({1, 0, 0, 0});
    object.transform.SetPosition({0, 0, 0});
    where.Apply(object);
    return object;
}

void ProjectBuilder::ReleaseObjectToPool(Key poolKey, SceneObject& object) {
    instance->poolBuilder->ReturnToPool(poolKey, object);
}

void ProjectBuilder::ReleaseObjectToPool(SceneObject& object) {
    ReleaseObjectToPool(Utils::Extensions::GetAssetKey(object), object);
}

void ProjectBuilder::ClearAllPools() { instance->poolBuilder->ClearAllPools(); }

void ProjectBuilder::ThrowWrongKind(const Asset& asset, const std::type_info& wanted) {
    throw std::runtime_error(asset.Key() + " is no " + TypeName(wanted));
}

}  // namespace MarigroveAPI::Scripts::Builders

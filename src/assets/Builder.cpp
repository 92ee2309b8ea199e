/*
 * Turns a collection path and an asset key into a loaded asset or a copy of it. GetGroup finds the
 * group in the list that `type` selects, the group gives the reference, and AssetSystemUtils loads
 * it. The Build functions pass the result on to FactoryUtils. Copies of one key therefore come
 * from the same cached asset until it is released.
 */
#include "assets/Builder.h"

#include <stdexcept>

#include "assets/AssetSystemUtils.h"
#include "assets/Extensions.h"
#include "platform/log/Log.h"
#include "platform/tasks/All.h"

// Tasks look up what they need before they first wait: the keys last no longer than the call.

namespace MarigroveAPI::Scripts::Builders {

using Containers::AssetGroup;
using Containers::AssetType;
using Containers::References::ObjectReference;
using namespace Utils::AssetSystemUtils;

// The path is split into a collection and a group, and a miss at either level throws.
const AssetGroup& Builder::GetGroup(Key collectionPath) const {
    const auto [collection, group] = Utils::Extensions::GetKeys(collectionPath);
    return Container->GetAssetCollection(type, collection).GetAssetContainer(group);
}

// Only logs: the caller goes on to load, and a failure there is what throws. IsUsedPath decides
// which field is checked, not which one is loaded.
void Builder::CheckReferenceIsNull(const AssetGroup& group, const ObjectReference& entry) const {
    if (entry.IsUsedPath ? !entry.Path.empty() : !entry.Reference.IsEmpty()) return;
    Log::Error("{} is null, Container: {}, AssetKey: {}",
               entry.IsUsedPath             ? "Asset path"
               : type == AssetType::UIAsset ? "Asset reference"
                                            : "Asset reference.Reference",
               group.ContainerKey, entry.Key);
}

Loaded Builder::LoadAssetSync(Key collectionPath, Key assetKey) const {
    const AssetGroup& group = GetGroup(collectionPath);
    const ObjectReference& entry = group.GetAssetReference(assetKey);
    CheckReferenceIsNull(group, entry);
    return LoadObjectSync(entry.Reference);
}

Task<Loaded> Builder::LoadAssetAsync(Key collectionPath, Key assetKey, CancelToken token) const {
    const AssetGroup& group = GetGroup(collectionPath);
    const ObjectReference& entry = group.GetAssetReference(assetKey);
    // Here just interface assets are checked, whereas LoadAssetSync checks both kinds.
    if (type == AssetType::UIAsset) CheckReferenceIsNull(group, entry);
    co_return co_await LoadObjectAsync(entry.Reference, std::move(token));
}

// Takes the group's single entries in table order and skips its multiple ones. If one fails, the
// exception discards the list, but those loaded before it stay in the cache.
List<Asset> Builder::LoadAllAsset(Key collectionPath) const {
    List<Asset> assets;
    for (const ObjectReference& entry : GetGroup(collectionPath).container) {
        assets.push_back(LoadObjectSync(entry.Reference));
    }
    return assets;
}

// The cache goes by the reference's key, so this also releases the asset for other entries that
// refer to it.
void Builder::ReleaseAsset(Key collectionPath, Key assetKey) const {
    Utils::AssetSystemUtils::ReleaseAsset(GetGroup(collectionPath).GetAssetFromReference(assetKey));
}

// Makes an empty result an error, be it from a group of single assets or from an entry without
// references.
std::span<const AssetKey> Builder::GetMultiple(Key collectionPath, Key assetKey) const {
    const AssetGroup& group = GetGroup(collectionPath);
    const std::span<const AssetKey> references = group.GetMultipleAssetReferences(assetKey);
    if (!references.empty()) return references;
    throw std::runtime_error(
        fmt::format("Multiple references null/empty! Container: {}, Key: {}", group.ContainerKey, assetKey));
}

List<Asset> Builder::LoadMultipleAssetSync(Key collectionPath, Key assetKey) const {
    List<Asset> assets;
    for (const AssetKey& reference : GetMultiple(collectionPath, assetKey)) {
        assets.push_back(LoadObjectSync(reference));
    }
    return assets;
}

// The loads are all created before the first wait, each with its own copy of the token, so they
// wait side by side and not one after another.
Task<List<Asset>> Builder::LoadMultipleAssetAsync(Key collectionPath, Key assetKey, CancelToken token) const {
    std::vector<Task<Loaded>> loads;
    for (const AssetKey& reference : GetMultiple(collectionPath, assetKey)) {
        loads.push_back(LoadObjectAsync(reference, token));
    }
    co_return co_await All(std::move(loads));
}

void Builder::ReleaseMultipleAssets(Key collectionPath, Key assetKey) const {
    // Asks the group directly and not through GetMultiple, so a group of single assets brings a
    // warning and nothing to release, not an exception. An unknown key still throws.
    for (const AssetKey& reference : GetGroup(collectionPath).GetMultipleAssetReferences(assetKey)) {
        Utils::AssetSystemUtils::ReleaseAsset(reference);
    }
}

Utils::AssetCopy Builder::Build(Key collectionPath, Key assetKey, const Placement& where) const {
    return Utils::FactoryUtils::Instantiate(LoadAssetSync(collectionPath, assetKey), where);
}

Task<Utils::AssetCopy> Builder::BuildAsync(Key collectionPath, Key assetKey, CancelToken token) const {
    // The token is copied here because it is needed again for the copying below. Both keys are
    // used only in this call, before the first wait.
    Loaded asset = co_await LoadAssetAsync(collectionPath, assetKey, token);
    co_return co_await Utils::FactoryUtils::InstantiateAsync(std::move(asset), {}, token);
}

}  // namespace MarigroveAPI::Scripts::Builders

/*
 * Completes the asset table with files found beside it and with a pool for each traffic car, then
 * answers lookups by key. Read does this once the base class has read the content, and AddFile
 * sorts each file into its collection and group. The lookups throw on an unknown key and return
 * references into the table's vectors.
 */
#include "assets/Assets.h"

#include <fmt/format.h>

#include <filesystem>
#include <stdexcept>

#include "core/data/settings/NpcSpawnerSO.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"

namespace MarigroveAPI::Scripts::Containers {

REGISTER(Assets)

namespace {
// The reference it returns is good only until the vector next grows, so callers use it at once.
template <class Entry>
Entry& FindOrAdd(std::vector<Entry>& entries, std::string Entry::*key, std::string_view wanted) {
    if (Entry* found = FindByKey(entries, key, wanted)) return *found;
    Entry& added = entries.emplace_back();
    added.*key = wanted;
    return added;
}
}  // namespace

void Assets::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    const std::filesystem::path folder = std::filesystem::path(Key()).parent_path();
    for (const std::string& key : ::Assets::List(folder.native())) {
        const std::filesystem::path place = std::filesystem::path(key).lexically_relative(folder);
        const std::vector<std::string> names(place.begin(), place.end());
        // Only files exactly two folders below the table count: "Sounds/UISounds/Button" has three
        // names, while the table's own file has one and is passed over.
        if (names.size() == 3) AddFile(key, names[0], names[1], names[2]);
    }
    const auto cars = traffic.IsEmpty() ? nullptr : ::Assets::Load<Scriptables::NpcSpawnerSO>(traffic.key);
    if (!cars) return;
    // Key stays empty here, because pools are found by PoolKey. A car "Taxi" gets the pool "Taxi"
    // with the reference "traffic/Taxi" and the default capacities of 10 and 100.
    for (const std::string& car : cars->GetNpcKeys())
        objectPoolContainers.push_back({{.Reference = {"traffic/" + car}}, car});
}

void Assets::AddFile(const std::string& file, std::string_view collectionKey, std::string_view groupKey,
                     const std::string& assetKey) {
    // The interface's collections are searched first, and new ones are added only to the game's
    // list. Files go behind entries that are already in a group, so on equal keys the earlier
    // entry wins.
    AssetCollection* collection = FindByKey(uiAssetContainer, &AssetCollection::CollectionKey, collectionKey);
    if (!collection) {
        collection = &FindOrAdd(gameAssetCollection, &AssetCollection::CollectionKey, collectionKey);
    }
    AssetGroup& group = FindOrAdd(collection->assetContainers, &AssetGroup::ContainerKey, groupKey);
    group.container.push_back({.Key = assetKey, .Reference = {file}});
}

const AssetCollection& Assets::GetAssetCollection(AssetType type, std::string_view containerName) const {
    // Pools have a list of their own, reached through GetObjectPoolContainer, so asking for one
    // here is an error.
    if (type == AssetType::PoolAsset) {
        throw std::runtime_error(fmt::format("Asset Container not found: Asset Type: {} | Container Name {}",
                                             NameOf(type), containerName));
    }
    return GetAssetCollectionByKey(containerName,
                                   type == AssetType::UIAsset ? uiAssetContainer : gameAssetCollection);
}

const AssetCollection& Assets::GetAssetCollectionByKey(std::string_view key,
                                                       const std::vector<AssetCollection>& collections) {
    if (const auto* found = FindByKey(collections, &AssetCollection::CollectionKey, key)) return *found;
    throw std::runtime_error(fmt::format("Asset Container with key {} not found", key));
}

const References::ObjectPoolReference& Assets::GetObjectPoolContainer(std::string_view containerName) const {
    const auto* found =
        FindByKey(objectPoolContainers, &References::ObjectPoolReference::PoolKey, containerName);
    if (found) return *found;
    throw std::runtime_error(fmt::format("Object Pool Container with key {} not found", containerName));
}

}  // namespace MarigroveAPI::Scripts::Containers

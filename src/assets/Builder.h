#pragma once
#include "assets/Assets.h"
#include "assets/FactoryUtils.h"

namespace MarigroveAPI::Scripts::Builders {

using Key = std::string_view;
using Loaded = std::shared_ptr<Asset>;
template <class T>
using List = std::vector<std::shared_ptr<T>>;

/// Finds assets of one type in the table, by "collection-group" and key, and loads them.
class Builder {
public:
    explicit Builder(Containers::AssetType type) : type(type) {}
    AssetRef<Containers::Assets> Container;

    Loaded LoadAssetSync(Key collectionPath, Key assetKey) const;
    Task<Loaded> LoadAssetAsync(Key collectionPath, Key assetKey, CancelToken token) const;
    /// All single assets of a group, in order.
    List<Asset> LoadAllAsset(Key collectionPath) const;
    void ReleaseAsset(Key collectionPath, Key assetKey) const;

    // Those that stand together under one key.

    List<Asset> LoadMultipleAssetSync(Key collectionPath, Key assetKey) const;
    Task<List<Asset>> LoadMultipleAssetAsync(Key collectionPath, Key assetKey, CancelToken token) const;
    void ReleaseMultipleAssets(Key collectionPath, Key assetKey) const;

    /// Loads an asset and copies it.
    Utils::AssetCopy Build(Key collectionPath, Key assetKey, const Placement& where) const;
    Task<Utils::AssetCopy> BuildAsync(Key collectionPath, Key assetKey, CancelToken token) const;

private:
    const Containers::AssetGroup& GetGroup(Key collectionPath) const;
    std::span<const AssetKey> GetMultiple(Key collectionPath, Key assetKey) const;
    /// Logs what the entry lacks; the load goes on.
    void CheckReferenceIsNull(const Containers::AssetGroup& group,
                              const Containers::References::ObjectReference& entry) const;

    const Containers::AssetType type;
};

}  // namespace MarigroveAPI::Scripts::Builders

#pragma once
#include "assets/AssetCollection.h"
#include "assets/PreloadedAssetGroup.h"
#include "platform/assets/Asset.h"

namespace MarigroveAPI::Scripts::Containers {

/// Which list an asset is looked up in.
ENUM(AssetType, GameAsset, UIAsset, PoolAsset)

namespace References {
/// A pool and the template of its objects. An object goes back by its name, cut before the first '_': so the
/// template's name should begin with the pool's key.
struct ObjectPoolReference : ObjectReference {
    std::string PoolKey;
    int InitialCapacity = 10;  ///< Room for idle objects. None is made in advance.
    int MaxCapacity = 100;     ///< Idle objects that are kept. There is no limit to those in use.
    FIELDS_AFTER(ObjectReference, PoolKey, InitialCapacity, MaxCapacity)
};
}  // namespace References

/// The table of all that the game asks for by key. What is missing in it is an error that says where the
/// search ended.
///
/// The files beside the table are in it without being listed, each by its place: Sounds/UISounds/Button.json
/// is the asset "Button" of the collection "Sounds" and its group "UISounds". A collection belongs to the
/// world, unless `uiAssetContainer` names it. Deeper down lie the parts that assets are made of.
class Assets : public Asset {
public:
    std::vector<AssetCollection> gameAssetCollection;
    std::vector<AssetCollection> uiAssetContainer;
    std::vector<References::ObjectPoolReference> objectPoolContainers;
    AssetKey traffic;  // an NpcSpawnerSO, each of whose cars has a pool. This table outlives it
    PreloadedAssetGroup preloadedAssetGroups;
    FIELDS(gameAssetCollection, uiAssetContainer, objectPoolContainers, traffic, preloadedAssetGroups)

    const AssetCollection& GetAssetCollection(AssetType type, std::string_view containerName) const;
    static const AssetCollection& GetAssetCollectionByKey(std::string_view key,
                                                          const std::vector<AssetCollection>& collections);
    const References::ObjectPoolReference& GetObjectPoolContainer(std::string_view containerName) const;

private:
    void Read(const Json& content, DataReader& reader) override;
    void AddFile(const std::string& file, std::string_view collectionKey, std::string_view groupKey,
                 const std::string& assetKey);
};

}  // namespace MarigroveAPI::Scripts::Containers

#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/AssetKey.h"
#include "platform/data/Fields.h"

namespace MarigroveAPI::Scripts::Containers {

namespace References {

/// An asset, and the key by which the game asks for it.
struct ObjectReference {
    std::string Key;
    AssetKey Reference;
    std::string Path;  ///< For notes. What is loaded is always the reference.
    bool IsUsedPath = false;
    FIELDS(Key, Reference, Path, IsUsedPath)
};

/// Several assets that belong together, such as the pictures of one surface.
struct MultipleObjectReference {
    std::string Key;
    std::vector<AssetKey> Reference;
    FIELDS(Key, Reference)
};

}  // namespace References

/// Assets of one purpose. They are searched in order, and the first match counts, as everywhere in these
/// tables.
struct AssetGroup {
    std::string ContainerKey;
    std::vector<References::ObjectReference> container;
    bool isMultipleAsseGroup = false;
    std::vector<References::MultipleObjectReference> multipleContainer;
    FIELDS(ContainerKey, container, isMultipleAsseGroup, multipleContainer)

    const References::ObjectReference& GetAssetReference(std::string_view assetKey) const;
    const AssetKey& GetAssetFromReference(std::string_view assetKey) const {
        return GetAssetReference(assetKey).Reference;
    }
    const std::string& GetAssetPath(std::string_view assetKey) const {  // spare
        return GetAssetReference(assetKey).Path;
    }
    /// None, with a warning, when the group holds single assets.
    std::span<const AssetKey> GetMultipleAssetReferences(std::string_view assetKey) const;
};

struct AssetCollection {
    std::string CollectionKey;
    std::vector<AssetGroup> assetContainers;
    FIELDS(CollectionKey, assetContainers)

    const AssetGroup& GetAssetContainer(std::string_view containerKey) const;
};

/// The first entry with a key, or none.
template <class Entries, class Record>
auto FindByKey(Entries& entries, std::string Record::*key, std::string_view wanted) -> decltype(&entries[0]) {
    for (auto& entry : entries) {
        if (entry.*key == wanted) return &entry;
    }
    return nullptr;
}

}  // namespace MarigroveAPI::Scripts::Containers

/*
 * Looks up entries in the asset tables by key, from a collection to its group and on to the
 * references. A single asset or group that is missing throws with the names searched. Results
 * point into the tables' own vectors, so they hold only while those stay unchanged.
 */
#include "assets/AssetCollection.h"

#include <stdexcept>

#include "platform/log/Log.h"

namespace MarigroveAPI::Scripts::Containers {

using References::MultipleObjectReference;
using References::ObjectReference;

const ObjectReference& AssetGroup::GetAssetReference(std::string_view assetKey) const {
    if (const auto* found = FindByKey(container, &ObjectReference::Key, assetKey)) return *found;
    throw std::runtime_error(fmt::format("Asset Key {} not found in container {}", assetKey, ContainerKey));
}

// A group of single assets yields an empty span, while an unknown key in a group of multiple
// assets throws.
std::span<const AssetKey> AssetGroup::GetMultipleAssetReferences(std::string_view assetKey) const {
    if (!isMultipleAsseGroup) {
        Log::Warning(
            "Trying to get multiple asset references while isMultipleAsseGroup is false in container {}",
            ContainerKey);
        return {};
    }
    const auto* found = FindByKey(multipleContainer, &MultipleObjectReference::Key, assetKey);
    // An entry that lists no assets also gives an empty span, which Builder::GetMultiple turns
    // into an error.
    if (found) return found->Reference;
    throw std::runtime_error(fmt::format("Multiple asset references for key '{}' not found in container '{}'",
                                         assetKey, ContainerKey));
}

const AssetGroup& AssetCollection::GetAssetContainer(std::string_view containerKey) const {
    if (const auto* found = FindByKey(assetContainers, &AssetGroup::ContainerKey, containerKey))
        return *found;
    throw std::runtime_error(fmt::format("Asset Container not found: Collection Key: {} | Container Name {}",
                                         CollectionKey, containerKey));
}

}  // namespace MarigroveAPI::Scripts::Containers

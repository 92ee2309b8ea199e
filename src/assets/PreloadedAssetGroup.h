#pragma once
#include "assets/AssetCollection.h"
#include "assets/FactoryUtils.h"

namespace MarigroveAPI::Scripts::Containers {

namespace References {
struct ObjectReferenceByOrder : ObjectReference {
    int ExecutionOrder = 0;  ///< From -5 to 4; what has another one is never loaded.
    FIELDS_AFTER(ObjectReference, ExecutionOrder)
};
}  // namespace References

/// What is loaded and copied into the scene while the game starts.
struct PreloadedAssetGroup {
    std::vector<References::ObjectReferenceByOrder> container;
    FIELDS(container)

    /// Loads everything side by side, then makes the copies, those of one order after those of the order
    /// before.
    Task<std::vector<Utils::AssetCopy>> PreloadAssetsAsync() const;

    std::vector<AssetKey> GetAssetByExecutionOrder(int order) const;

    // All at once; the results are in order.

    /// None may be there twice.
    static Task<std::vector<std::shared_ptr<Asset>>> LoadAssetsParallelAsync(std::vector<AssetKey> references,
                                                                             CancelToken token = {});
    static Task<std::vector<Utils::AssetCopy>> InstantiateAssetsParallelAsync(
        std::vector<std::shared_ptr<Asset>> originals, CancelToken token = {});
};

}  // namespace MarigroveAPI::Scripts::Containers

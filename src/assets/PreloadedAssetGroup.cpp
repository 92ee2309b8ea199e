/*
 * Loads the start assets in groups by execution order and copies them into the scene.
 * PreloadAssetsAsync makes one loading task for each order that has entries, then walks through
 * them from the lowest order up: it waits for a group's assets, copies them side by side and only
 * then turns to the next. An error in a group surfaces at its await and ends the preload.
 */
#include "assets/PreloadedAssetGroup.h"

#include <algorithm>
#include <stdexcept>

#include "assets/AssetSystemUtils.h"
#include "platform/log/Log.h"
#include "platform/tasks/All.h"

namespace MarigroveAPI::Scripts::Containers {

using Loaded = std::vector<std::shared_ptr<Asset>>;
using Copies = std::vector<Utils::AssetCopy>;

std::vector<AssetKey> PreloadedAssetGroup::GetAssetByExecutionOrder(int order) const {
    std::vector<AssetKey> references;
    for (const References::ObjectReferenceByOrder& entry : container) {
        if (entry.ExecutionOrder == order) references.push_back(entry.Reference);
    }
    return references;
}

Task<Loaded> PreloadedAssetGroup::LoadAssetsParallelAsync(std::vector<AssetKey> references,
                                                          CancelToken token) {
    std::vector<Task<std::shared_ptr<Asset>>> loads;
    for (auto reference = references.begin(); reference != references.end(); ++reference) {
        // Looks for an equal reference among those before this one: for A, B, A the third finds
        // the first and throws. The same asset in two different orders passes, since each order
        // has a list of its own.
        if (std::find(references.begin(), reference, *reference) != reference) {
            throw std::runtime_error(reference->key + " is preloaded twice in one order");
        }
        loads.push_back(Utils::AssetSystemUtils::LoadObjectAsync(*reference, token));
    }
    co_return co_await All(std::move(loads));
}

Task<Copies> PreloadedAssetGroup::InstantiateAssetsParallelAsync(Loaded originals, CancelToken token) {
    std::vector<Task<Utils::AssetCopy>> copying;
    for (const std::shared_ptr<Asset>& original : originals) {
        copying.push_back(Utils::FactoryUtils::InstantiateAsync(original, {}, token));
    }
    co_return co_await All(std::move(copying));
}

Task<Copies> PreloadedAssetGroup::PreloadAssetsAsync() const {
    std::vector<Task<Loaded>> orders;
    for (int order = -5; order < 5; order++) {
        std::vector<AssetKey> references = GetAssetByExecutionOrder(order);
        if (!references.empty()) orders.push_back(LoadAssetsParallelAsync(std::move(references)));
    }
    Log::Info("Preloading {} asset groups", orders.size());

    Copies copies;
    // The loads of all orders exist by now, so a slow asset in order -5 holds back the copies of
    // order 0, but not their loading.
    for (const Task<Loaded>& order : orders) {
        const Copies made = co_await InstantiateAssetsParallelAsync(co_await order);
        copies.insert(copies.end(), made.begin(), made.end());
    }
    Log::Info("Preloaded {} assets", copies.size());
    co_return copies;
}

}  // namespace MarigroveAPI::Scripts::Containers

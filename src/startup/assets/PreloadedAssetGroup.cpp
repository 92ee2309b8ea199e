/*
 * Loads a list of assets and makes one copy of each entry, in ascending execution order. The loads
 * of all orders are set up first; then each order is awaited and copied completely before copying
 * starts for the next.
 */
#include "startup/assets/PreloadedAssetGroup.h"

#include <algorithm>
#include <stdexcept>

#include "platform/log/Log.h"
#include "platform/tasks/All.h"
#include "startup/assets/AssetSystemUtils.h"

namespace MarigroveAPI::Scripts::Containers {

std::vector<AssetKey> PreloadedAssetGroup::GetAssetByExecutionOrder(int order) const {
    std::vector<AssetKey> references;
    for (const References::ObjectReferenceByOrder& entry : container) {
        if (entry.ExecutionOrder != order) continue;
        if (std::find(references.begin(), references.end(), entry.Reference) != references.end()) {
            // Applies within one order only; the same asset may come again in another. The throw
            // ends the preloading before any copy is made.
            throw std::runtime_error(entry.Reference.key + " is preloaded twice in one order");
        }
        references.push_back(entry.Reference);
    }
    return references;
}

Task<std::vector<Utils::AssetCopy>> PreloadedAssetGroup::PreloadAssetsAsync() const {
    using Loads = std::vector<Task<std::shared_ptr<Asset>>>;
    std::vector<Loads> orders;
    // Covers -5 to 4, and entries with another order are left out. Three entries with the orders
    // 0, 0 and 3 give two groups, and the pair of order 0 is copied first.
    for (int order = -5; order < 5; order++) {
        Loads loads;
        for (const AssetKey& reference : GetAssetByExecutionOrder(order)) {
            loads.push_back(Utils::AssetSystemUtils::LoadObjectAsync(reference));
        }
        if (!loads.empty()) orders.push_back(std::move(loads));
    }
    Log::Info("Preloading {} asset groups", orders.size());

    std::vector<Utils::AssetCopy> copies;
    for (Loads& loads : orders) {
        std::vector<Task<Utils::AssetCopy>> copying;
        for (const std::shared_ptr<Asset>& asset : co_await All(std::move(loads))) {
            copying.push_back(Utils::FactoryUtils::InstantiateAsync(asset));
        }
        for (Utils::AssetCopy& copy : co_await All(std::move(copying))) copies.push_back(std::move(copy));
    }
    Log::Info("Preloaded {} assets", copies.size());
    co_return copies;
}

}  // namespace MarigroveAPI::Scripts::Containers

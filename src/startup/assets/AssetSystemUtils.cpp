/*
 * Loads assets by key and keeps them in one map, which the direct and the delayed way share. The
 * map and the callers own an asset together, so a release drops only the map's hold on it.
 */
#include "startup/assets/AssetSystemUtils.h"

#include <fmt/format.h>

#include <map>

#include "platform/assets/Assets.h"
#include "platform/tasks/Waits.h"

namespace MarigroveAPI::Scripts::Utils {

namespace {
std::map<std::string, std::shared_ptr<Asset>>& Loaded() {
    static auto& loaded = *new std::map<std::string, std::shared_ptr<Asset>>;  // outlives every static object
    return loaded;
}
}  // namespace

std::shared_ptr<Asset> AssetSystemUtils::LoadObjectSync(const AssetKey& reference) {
    const auto found = Loaded().find(reference.key);
    if (found != Loaded().end()) return found->second;
    try {
        // Require runs before anything is stored, so a failed load leaves no entry and the next
        // call tries again.
        return Loaded().emplace(reference.key, ::Assets::Require(reference.key)).first->second;
    } catch (const std::exception& error) {
        throw AddressableLoadException(
            fmt::format("Operation failed for {}. Error: {}", reference.key, error.what()));
    }
}

Task<std::shared_ptr<Asset>> AssetSystemUtils::LoadObjectAsync(AssetKey reference, CancelToken token) {
    // Only the start is put off: after the wait the load runs in one go.
    if (!Loaded().contains(reference.key)) co_await NextFrame(std::move(token));
    co_return LoadObjectSync(reference);
}

void AssetSystemUtils::ReleaseAsset(const AssetKey& reference) { Loaded().erase(reference.key); }
void AssetSystemUtils::ReleaseAllAssets() { Loaded().clear(); }

}  // namespace MarigroveAPI::Scripts::Utils

#pragma once
#include <memory>
#include <stdexcept>

#include "platform/assets/AssetKey.h"
#include "platform/tasks/Task.h"

class Asset;

/// Loads what the tables refer to, and keeps it loaded until it is released. What copies still use stays,
/// even then.
namespace MarigroveAPI::Scripts::Utils::AssetSystemUtils {

struct AddressableLoadException : std::runtime_error {
    using runtime_error::runtime_error;
};

std::shared_ptr<Asset> LoadObjectSync(const AssetKey& reference);
/// In a later frame, unless it is loaded already.
Task<std::shared_ptr<Asset>> LoadObjectAsync(AssetKey reference, CancelToken token = {});
void ReleaseAsset(const AssetKey& reference);
void ReleaseAllAssets();

}  // namespace MarigroveAPI::Scripts::Utils::AssetSystemUtils

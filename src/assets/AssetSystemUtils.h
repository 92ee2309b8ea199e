#pragma once
#include <memory>
#include <stdexcept>

#include "platform/assets/AssetKey.h"
#include "platform/assets/Scenes.h"
#include "platform/tasks/Task.h"

class Asset;

/// Loads what the tables refer to, and keeps it loaded until it is released. What copies still use stays,
/// even then.
namespace MarigroveAPI::Scripts::Utils::AssetSystemUtils {

struct AddressableLoadException : std::runtime_error {
    using runtime_error::runtime_error;
};

/// Makes sure that there is content. Loads need not wait for it.
Task<> InitializeAsync();

std::shared_ptr<Asset> LoadObjectSync(const AssetKey& reference);
/// In a later frame, unless it is loaded already.
Task<std::shared_ptr<Asset>> LoadObjectAsync(AssetKey reference, CancelToken token = {});
void ReleaseAsset(const AssetKey& reference);
void Release(const std::string& runtimeKey);
void ReleaseAllAssets();
/// Frees the memory of what nobody holds or uses.
void UnloadUnusedAssets();

/// A scene by the key of its file, `scenes/2 Main`, when it is awake.
Task<Scene*> LoadSceneAsync(std::string path, Scenes::Mode mode, CancelToken token = {});  // spare
Task<> UnloadSceneAsync(Scene& scene);                                                     // spare

}  // namespace MarigroveAPI::Scripts::Utils::AssetSystemUtils

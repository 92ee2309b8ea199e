#pragma once
#include "core/data/looks/AddressableKeyMapperSO.h"
#include "platform/assets/Assets.h"
#include "platform/data/TypeName.h"
#include "platform/log/Log.h"

namespace Managers {

/// Loads assets by what they are for.
struct AssetLoader {  // spare
    /// None when there is none for this, or of another class; the log says why. It stays loaded.
    template <class T>
    static Task<std::shared_ptr<T>> LoadAssetAsync(AddressableAssetType assetType) {
        const std::string& key = Scriptables::AddressableKeyMapperSO::Instance().GetAddressableKey(assetType);
        if (key.empty()) co_return nullptr;
        auto asset = std::dynamic_pointer_cast<T>(co_await Assets::LoadAsync(key));
        if (asset) {
            static auto& kept = *new std::vector<std::shared_ptr<Asset>>;
            kept.push_back(asset);
            Log::Info("{} loaded successfully: {}", TypeName(typeid(T)), asset->Name());
        } else {
            Log::Error("Failed to load {} with key {}", TypeName(typeid(T)), key);
        }
        co_return asset;
    }
};

}  // namespace Managers

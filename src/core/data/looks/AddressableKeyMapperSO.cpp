/*
 * Answers under which key an asset of a given purpose lies, from one shared table whose keys are
 * checked against the content while it is read.
 */
#include "core/data/looks/AddressableKeyMapperSO.h"

#include <fmt/format.h>

#include "core/data/tables/ContentCheck.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"

namespace Scriptables {

REGISTER(AddressableKeyMapperSO)

const AddressableKeyMapperSO& AddressableKeyMapperSO::Instance() {
    // Loaded at the first call and held from then on, so the reference stays good for later
    // callers.
    static const AssetRef asset(Assets::Load<AddressableKeyMapperSO>("GameSettings/AddressableKeyMapper"));
    return *asset;
}

void AddressableKeyMapperSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    // Only entries that are there get checked; a type left out of the map shows up when its key is
    // asked for.
    for (const auto& [type, key] : keyMap) {
        ContentCheck(content, reader).Exists(fmt::format("keyMap/{}", NameOf(type)), key);
    }
}

const std::string& AddressableKeyMapperSO::GetAddressableKey(AddressableAssetType assetType) const {
    const std::string& key = keyMap.Get(assetType);
    // An entry with an empty key counts as missing, too. The caller still gets the empty string
    // and must cope with it.
    if (key.empty()) Log::Error("No Addressable key found for enum value {}", NameOf(assetType));
    return key;
}

}  // namespace Scriptables

#pragma once
#include <string>

#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"

inline namespace Enums {

/// Assets that are loaded by what they are for.
ENUM(AddressableAssetType, PlayerCar, RivalCar, Highway, CarTexture)

}  // namespace Enums

namespace Scriptables {

/// Under which key each of these assets lies.
class AddressableKeyMapperSO : public Asset {
public:
    OrderedMap<AddressableAssetType, std::string> keyMap;
    FIELDS(keyMap)

    static const AddressableKeyMapperSO& Instance();
    /// Empty, with an error, when there is none.
    const std::string& GetAddressableKey(AddressableAssetType assetType) const;

private:
    void Read(const Json& content, DataReader& reader) override;
};

}  // namespace Scriptables

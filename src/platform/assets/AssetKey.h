#pragma once
#include <string>

#include "platform/data/Type.h"

/// A field that names an asset without loading it, for what is needed later or never. Content writes the key
/// as a plain text, and the file must be there.
struct AssetKey {
    std::string key;

    bool IsEmpty() const { return key.empty(); }
    bool operator==(const AssetKey&) const = default;
};

template <>
struct ValueFormat<AssetKey> {
    static constexpr auto expected = "the key of an asset";
    static bool Read(const Json& from, AssetKey& to);
    static void Write(JsonWriter& to, const AssetKey& value);
};

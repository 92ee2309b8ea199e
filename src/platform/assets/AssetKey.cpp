/*
 * Reads and writes an asset's key as plain text, and on reading checks that its file exists
 * without loading it.
 */
#include "platform/assets/AssetKey.h"

#include "platform/assets/Assets.h"
#include "platform/data/Json.h"
#include "platform/data/JsonWriter.h"

bool ValueFormat<AssetKey>::Read(const Json& from, AssetKey& to) {
    const std::string* key = from.AsText();
    if (!key) return false;
    // Stored before the check, so the field holds the key even when reading fails for want of a
    // file.
    to.key = *key;
    return Assets::Exists(*key);
}

void ValueFormat<AssetKey>::Write(JsonWriter& to, const AssetKey& value) { to.Text(value.key); }

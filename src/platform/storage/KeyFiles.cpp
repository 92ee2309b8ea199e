/*
 * Stores texts under a name made of folder, prefix and key: in files once Open was called, before
 * that in a map which all objects share. What the map holds is not carried over into the folder.
 */
#include "platform/storage/KeyFiles.h"

#include <map>

#include "platform/storage/Files.h"
#include "platform/text/NumberFormat.h"
#include "platform/text/Parse.h"

namespace {
std::string folder;
std::map<std::string, std::string> inMemory;  // while there is no folder
}  // namespace

// The slash also makes the folder's name not empty, which is how the others tell that there is
// one.
void KeyFiles::Open(const std::string& parent) { folder = parent + "/"; }

std::string KeyFiles::NameOf(std::string_view key) const {
    return folder + prefix + std::string(key) + ".json";
}

std::optional<std::string> KeyFiles::Get(std::string_view key) const {
    if (!folder.empty()) return Files::Read(NameOf(key));
    // The full name is the key here too, so equal keys with different prefixes stay apart.
    const auto found = inMemory.find(NameOf(key));
    return found == inMemory.end() ? std::nullopt : std::optional(found->second);
}

bool KeyFiles::GetBool(std::string_view key, bool otherwise) const {
    const std::optional<std::string> text = Get(key);
    // The fallback counts only when there is no text at all.
    return text ? Parse<bool>(*text).value_or(false) : otherwise;
}

void KeyFiles::Set(std::string_view key, std::string_view text) const {
    if (folder.empty()) {
        inMemory.insert_or_assign(NameOf(key), text);
    } else {
        Files::Write(NameOf(key), text);
    }
}
void KeyFiles::SetBool(std::string_view key, bool value) const { Set(key, ToText(value)); }

void KeyFiles::Delete(std::string_view key) const {
    if (folder.empty()) {
        inMemory.erase(NameOf(key));
    } else {
        Files::Delete(NameOf(key));
    }
}

#pragma once
#include <string>
#include <string_view>

#include "platform/data/Fields.h"
#include "platform/data/Type.h"

/// Keys, tokens and addresses: what every installation has of its own, and what stands neither in the
/// repository nor in the log. A described class names what it wants:
///
///     struct ServerSettings {
///         std::string address = "http://localhost:8080";
///         FIELDS(address)
///     };
///     const auto server = Settings::Get<ServerSettings>("server");
namespace Settings {
/// Reads "settings.json" in this folder, { "server": { "address": "https://..." } }. The environment variable
/// GAME_SETTINGS, with such text itself, takes its place.
void Open(const std::string& folder);
/// The same from a text.
void Read(std::string_view text, std::string_view source);

/// Fills the fields that the section has; the others keep what they hold.
void Fill(std::string_view section, const Type& type, void* record);

template <HasFields T>
T Get(std::string_view section) {
    T settings;
    Fill(section, typeOf<T>, &settings);
    return settings;
}
}  // namespace Settings

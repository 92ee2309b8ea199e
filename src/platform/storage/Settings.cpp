/*
 * Parses a JSON text into one tree for the whole program, and copies values from it into the
 * fields of described records. `Open` or `Read` has to run before `Fill` can find anything. A text
 * that doesn't parse is logged and leaves the earlier tree in place.
 */
#include "platform/storage/Settings.h"

#include <cstdlib>

#include "platform/data/Json.h"
#include "platform/data/Records.h"
#include "platform/log/Log.h"
#include "platform/storage/Files.h"

namespace {
Json settings;

/// Lists and records look as they do in content.
bool ReadValue(const Json& value, const Type& type, void* to) {
    // A plain value reports a mismatch by its answer, a list or record by throwing. Both become
    // false here, so that `Fill` can log one bad field and go on with the next.
    if (type.kind == Type::Kind::Value) return type.read(value, to);
    try {
        ReadMessage(value, type, to);
        return true;
    } catch (const JsonError&) {
        return false;
    }
}
}  // namespace

void Settings::Open(const std::string& folder) {
    const std::string file = folder + "/settings.json";
    // When the variable is set, the file isn't read, even if the variable's text doesn't parse.
    if (const char* text = std::getenv("GAME_SETTINGS")) {
        Read(text, "GAME_SETTINGS");
    } else if (const auto content = Files::Read(file)) {
        Read(*content, file);
    }
}

void Settings::Read(std::string_view text, std::string_view source) {
    try {
        settings = Json::Parse(text, source);
    } catch (const JsonError& error) {
        Log::Error("{}", error.what());
    }
}

void Settings::Fill(std::string_view name, const Type& type, void* record) {
    const Json* section = settings.Find(name);
    if (!section) return;
    for (const Field& field : type.fields(record)) {
        const Json* value = section->Find(field.name);
        // What was found instead may be a secret, so the message leaves it out.
        if (value && !ReadValue(*value, *field.type, field.In(record))) {
            const std::string_view expected = field.type->expected;
            Log::Error("Settings, line {}: {}/{} should be {}", value->line, name, field.name,
                       expected.empty() ? "as it is in content" : expected);
        }
    }
}

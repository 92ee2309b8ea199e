/*
 * Takes the cloud save part out of the remote configuration's JSON, or answers none. NeedObject
 * throws the error type that the catch below expects, so a wrong kind of value ends as a warning
 * too.
 */
#include "backend/game/VessikCloudSaveRemoteSettings.h"

#include "backend/game/VessikLogger.h"
#include "platform/data/Records.h"
#include "platform/text/Letters.h"

namespace {
const Json& NeedObject(const Json& value) {
    if (value.kind == Json::Kind::Object) return value;
    throw JsonError("", value.line, "expected an object, found " + value.Describe());
}
}  // namespace

std::optional<VessikCloudSaveRemoteSettings> VessikCloudSaveRemoteSettings::TryParse(std::string_view json) {
    // An empty text ends here, without a warning.
    if (Text::Trim(json).empty()) return std::nullopt;
    try {
        const Json value = Json::Parse(json);
        // Both the whole text and the part found must be objects.
        if (const Json* settings = NeedObject(value).FindPath("vessik_settings.cloud_save_settings"))
            return ReadMessage<VessikCloudSaveRemoteSettings>(NeedObject(*settings));
        VessikLogger::Warn("vessik_settings JSON missing cloud_save_settings.");
    } catch (const JsonError& error) {
        VessikLogger::Warn(std::string("Failed to parse vessik_settings JSON: ") + error.what());
    }
    return std::nullopt;
}

/*
 * Completes the screen table after reading: an empty key becomes the screen type's name, and
 * missing screens come from the defaults.
 */
#include "core/data/ScreenDataSO.h"

#include "core/data/ContentCheck.h"

namespace Scriptables {

REGISTER(ScreenDataSO)

void ScreenDataSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    for (auto& [type, settings] : screenKeys) {
        if (settings.Key.empty()) settings.Key = NameOf(type);
    }
    if (defaults) {
        for (const auto& [type, settings] : defaults->screenKeys) {
            // A screen's own entry wins as a whole; its fields are not merged.
            if (!screenKeys.Contains(type)) screenKeys[type] = settings;
        }
    }
    ContentCheck(content, reader).Complete("screenKeys", screenKeys);
}

}  // namespace Scriptables

#include "core/data/settings/ScreenDataSO.h"

#include "core/data/tables/ContentCheck.h"
#include "platform/data/Registry.h"

namespace Scriptables {

REGISTER(ScreenDataSO)

void ScreenDataSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    for (auto& [type, settings] : screenKeys) {
        if (settings.Key.empty()) settings.Key = NameOf(type);
    }
    if (defaults) {
        for (const auto& [type, settings] : defaults->screenKeys) {
            if (!screenKeys.Contains(type)) screenKeys[type] = settings;
        }
    }
    ContentCheck(content, reader).Complete("screenKeys", screenKeys);
}

}  // namespace Scriptables

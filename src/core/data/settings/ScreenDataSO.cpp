/*
 * Finds the key of a screen's template: the one set for its type, or else the type's own name.
 */
#include "core/data/settings/ScreenDataSO.h"

#include "platform/data/Registry.h"

namespace Scriptables {

REGISTER(ScreenDataSO)

std::string ScreenDataSO::KeyOf(ScreenType type) const {
    const std::string* other = screenKeys.Find(type);
    return other ? *other : std::string(NameOf(type));
}

}  // namespace Scriptables

/*
 * Cuts keys and object names into parts; the returned views point into the key or the object's
 * name and hold no longer than that text.
 */
#include "assets/Extensions.h"

#include "platform/objects/SceneObject.h"

namespace MarigroveAPI::Scripts::Utils {

std::pair<std::string_view, std::string_view> Extensions::GetKeys(std::string_view key) {
    const size_t dash = key.find('-');
    if (dash == key.npos) return {key, key};
    return {key.substr(0, dash), key.substr(dash + 1)};
}

std::string_view Extensions::GetAssetKey(const SceneObject& object) {
    constexpr std::string_view mark = "(Clone)";
    std::string_view name = object.name;
    if (name.ends_with(mark)) name.remove_suffix(mark.size());
    // Without a '_', find gives npos and the whole name remains.
    return name.substr(0, name.find('_'));
}

}  // namespace MarigroveAPI::Scripts::Utils

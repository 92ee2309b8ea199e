#pragma once
#include <string_view>
#include <utility>

class SceneObject;

/// What the names of assets and objects say.
namespace MarigroveAPI::Scripts::Utils::Extensions {

/// The collection and the group of a key such as "UIAssets-Event-UI-Assets": it is cut at the first '-'. A
/// key without one names both.
std::pair<std::string_view, std::string_view> GetKeys(std::string_view key);

/// The pool to which an object goes back: "CardStatItem" for "CardStatItem(Clone)" and "CardStatItem_2".
std::string_view GetAssetKey(const SceneObject& object);

template <class T>
bool IsDefault(const T& value) {  // spare
    return value == T();
}

}  // namespace MarigroveAPI::Scripts::Utils::Extensions

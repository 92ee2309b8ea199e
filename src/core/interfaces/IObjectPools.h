#pragma once
#include <string_view>

class SceneObject;

namespace Interfaces {

/// Keeps objects that appear and disappear often, by key.
class IObjectPools {
public:
    virtual ~IObjectPools() = default;

    /// An active object at the world's origin. Throws when the key has none.
    virtual SceneObject& GetObjectFromPool(std::string_view key) = 0;
    /// Back under the key that its name tells.
    virtual void ReleaseObjectToPool(SceneObject& object) = 0;
    /// Forgets what lies idle.
    virtual void ClearAllPools() = 0;
};

}  // namespace Interfaces

#pragma once
#include <functional>
#include <vector>

#include "platform/objects/Ref.h"

class SceneObject;

/// Keeps objects that appear and disappear often. A released object is deactivated and kept for the next
/// `Get`; releasing one twice is an error. Objects that died meanwhile, with their scene, are never handed
/// out.
class ObjectPool {
public:
    /// `create` makes a new object when none is idle. At most `maxIdle` are kept; more are destroyed on
    /// release.
    ObjectPool(std::function<SceneObject*()> create, int initialCapacity, int maxIdle);

    /// In whatever state it was released, and still inactive.
    SceneObject* Get();
    void Release(SceneObject& object);
    /// Destroys the idle objects.
    void Clear();
    int HandedOut() const { return handedOut; }

private:
    std::function<SceneObject*()> create;
    std::vector<Ref<SceneObject>> idle;
    size_t maxIdle;
    int handedOut = 0;
};

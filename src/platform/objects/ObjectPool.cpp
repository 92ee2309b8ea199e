/*
 * Lends out objects and keeps released ones in a stack of references, so that the latest released
 * goes out first. The object's own idleInPool flag is set when it is laid there, by which Release
 * notices a second release.
 */
#include "platform/objects/ObjectPool.h"

#include <algorithm>
#include <stdexcept>

#include "platform/objects/World.h"

ObjectPool::ObjectPool(std::function<SceneObject*()> create, int initialCapacity, int maxIdle)
    : create(std::move(create)), maxIdle(static_cast<size_t>(maxIdle)) {
    if (maxIdle < 1) throw std::runtime_error("A pool must be allowed to keep at least one object");
    constexpr int mostReserved = 1000;
    idle.reserve(static_cast<size_t>(std::clamp(initialCapacity, 0, mostReserved)));
}

SceneObject* ObjectPool::Get() {
    SceneObject* object = nullptr;
    while (!object && !idle.empty()) {
        object = idle.back();
        idle.pop_back();
        // A reference to a dead object reads as none; one that is doomed is dropped too, and the
        // search goes on.
        if (object && object->IsDoomed()) object = nullptr;
    }
    if (object) {
        object->idleInPool = false;
    } else {
        object = create();
    }
    handedOut++;
    return object;
}

void ObjectPool::Release(SceneObject& object) {
    if (object.idleInPool) throw std::runtime_error(object.name + " was released to its pool twice");
    handedOut--;
    object.SetActive(false);
    // Dead references fill places until they are removed: with maxIdle 2 and one of two dead, this
    // makes room and the object is kept.
    if (idle.size() == maxIdle) std::erase_if(idle, [](const Ref<SceneObject>& one) { return !one; });
    if (idle.size() < maxIdle) {
        object.idleInPool = true;
        idle.emplace_back(&object);
    } else {
        World::Destroy(&object);
    }
}

void ObjectPool::Clear() {
    for (SceneObject* object : idle) World::Destroy(object);
    idle.clear();
}

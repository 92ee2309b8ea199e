#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "platform/objects/Component.h"
#include "platform/objects/Ref.h"
#include "platform/objects/Transform.h"

class Scene;

/// A thing in a scene: a name, a place, components, children. What it does, its components do.
class SceneObject final : public Referable {
public:
    /// A new active object, a root of the active scene when it has no parent.
    static SceneObject& New(std::string name, SceneObject* parent = nullptr);

    std::string name;
    std::string tag;  // what it counts as, to whoever meets it
    int layer = 0;    // from 0 to 31, by which cameras and rays choose what they see
    Transform transform{*this};

    // The tree.

    SceneObject* Parent() const { return parent; }
    /// With `keepPlace` it stays where it is in the world, else it keeps its local values. What is being
    /// destroyed can't be moved.
    void SetParent(SceneObject* newParent, bool keepPlace = true);
    /// In order. Objects that are to be destroyed at the end of the frame are still among them.
    const std::vector<SceneObject*>& Children() const { return children; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsLastSibling() { SetSiblingIndex(-1); }
    /// A descendant by path, "Panel/Title"; none when there is none.
    SceneObject* Find(std::string_view path) const;
    /// Call it after putting a new copy somewhere: a part of the user interface then keeps to that place.
    void TellMoved(bool keptPlace = true);
    Scene& GetScene() const { return *scene; }

    // Activity.

    /// Runs the enable or disable callbacks of all it concerns before it returns. What is being destroyed, or
    /// whose scene is, never wakes again.
    void SetActive(bool value);
    bool IsActiveSelf() const { return activeSelf; }
    /// Whether it and all above it are active.
    bool IsActive() const { return active; }

    // Components.

    /// On an active object it is created and enabled before this returns.
    template <class T>
    T& AddComponent() {
        auto* component = new T;
        Attach(*component);
        WakeNew(*component);
        return *component;
    }
    /// The first component of a class or interface, or none.
    template <class T>
    T* GetComponent() const {
        for (Component* component : components) {
            if (auto* found = As<T>(component)) return found;
        }
        return nullptr;
    }
    /// One that has to be there. Where content lacks it, the callback that asked ends with an error.
    template <class T>
    T& Need() const {
        T* found = GetComponent<T>();
        if (!found) ThrowMissing(__PRETTY_FUNCTION__);
        return *found;
    }
    template <class T>
    std::vector<T*> GetComponents() const {
        std::vector<T*> found;
        for (Component* component : components) {
            if (auto* match = As<T>(component)) found.push_back(match);
        }
        return found;
    }
    template <class T>
    T& GetOrAddComponent() {
        T* found = GetComponent<T>();
        return found ? *found : AddComponent<T>();
    }
    /// On this object or the nearest above it.
    template <class T>
    T* GetComponentInParent(bool includeInactive = false) const {
        for (const SceneObject* object = this; object; object = object->parent) {
            if (!object->active && !includeInactive) continue;
            if (T* found = object->GetComponent<T>()) return found;
        }
        return nullptr;
    }
    /// On this object and those below it, depth first, in child order.
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool includeInactive = false) const {
        std::vector<T*> found;
        ForEachBelow(includeInactive, [&](Component* component) {
            if (auto* match = As<T>(component)) found.push_back(match);
            return true;
        });
        return found;
    }
    template <class T>
    T* GetComponentInChildren(bool includeInactive = false) const {
        T* found = nullptr;
        ForEachBelow(includeInactive, [&](Component* component) { return !(found = As<T>(component)); });
        return found;
    }
    const std::vector<Component*>& Components() const { return components; }

    /// Adds a component of a class known by name only; it does not wake before `World::Wake`.
    void Attach(Component& component);

private:
    friend class World;
    friend class ObjectPool;
    explicit SceneObject(std::string name) : name(std::move(name)) {}
    ~SceneObject() override = default;

    template <class T>
    static T* As(Component* component) {
        if constexpr (std::is_same_v<T, Component>) {
            return component;
        } else if constexpr (std::is_final_v<T>) {  // nothing derives from it: one comparison tells
            return &typeid(*component) == &typeid(T) ? static_cast<T*>(component) : nullptr;
        } else {
            return dynamic_cast<T*>(component);
        }
    }
    /// Stops when `visit` answers false, and then answers false.
    template <class Visit>
    bool ForEachBelow(bool includeInactive, const Visit& visit) const {
        if (!active && !includeInactive) return true;
        for (Component* component : components) {
            if (!visit(component)) return false;
        }
        for (const SceneObject* child : children) {
            if (!child->ForEachBelow(includeInactive, visit)) return false;
        }
        return true;
    }
    void WakeNew(Component& component);
    void SettleActivity();
    void MoveTo(Scene& newScene);
    std::vector<SceneObject*>& Siblings() const;
    void LeaveSiblings();
    /// Throw when it is too late to move it, or to change what belongs to it.
    void RequireMovable() const;
    void RequireOpen() const;
    /// Whether it goes at the end of this frame, with what it stands on or its scene.
    bool IsDoomed() const;

    SceneObject* parent = nullptr;
    Scene* scene = nullptr;
    std::vector<SceneObject*> children;
    std::vector<Component*> components;
    bool activeSelf = true;
    bool active = false;  // itself and all above
    bool asleep = true;   // still being built
    bool doomed = false;  // goes at the end of the frame
    bool ending = false;  // its destruction has begun
    bool closed = false;  // from its first OnDestroyed on: nothing comes or goes any more
    bool idleInPool = false;
};

template <class T>
T* Component::GetComponent() const {
    return inWorld.object->GetComponent<T>();
}
template <class T>
T& Component::Need() const {
    return inWorld.object->Need<T>();
}
template <class T>
T& Component::AddComponent() const {
    return inWorld.object->AddComponent<T>();
}
inline Transform& Component::Place() const { return inWorld.object->transform; }
inline const std::string& Component::Name() const { return inWorld.object->name; }

#pragma once
#include <string>
#include <vector>

#include "platform/objects/SceneObject.h"

/// The root objects that were loaded together and go together.
class Scene : public Referable {
public:
    explicit Scene(std::string name, int index = -1) : name(std::move(name)), index(index) {}
    const std::string name;
    const int index;
    const std::vector<SceneObject*>& Roots() const { return roots; }
    /// Says that it will be removed at the end of this frame: pools hand out nothing of it any more.
    void Announce() { doomed = true; }

private:
    friend class SceneObject;
    friend class World;
    std::vector<SceneObject*> roots;
    bool loaded = false;  // in the list of scenes
    bool doomed = false;
    bool ending = false;  // nothing wakes in it any more
};

/// A class or interface that somebody looks for, and the classes of components that fit.
struct Sought {
    bool (*includes)(const Component& component);
    std::vector<const struct ClassFacts*> classes{};
};

/// All scenes and the life of what is in them.
class World {
public:
    // Scenes. The first is always there; it holds what survives the others.

    static Scene& AddScene(std::string name, int index = -1);
    /// Destroys its objects at once. What they make in it as their last deed goes, too, and never wakes.
    static void RemoveScene(Scene& scene);
    static const std::vector<Scene*>& Scenes();
    static Scene& ActiveScene();
    static void SetActiveScene(Scene& scene);
    /// Moves a root object to where no scene's end reaches it.
    static void KeepForever(SceneObject& root);

    /// The first component of a class or interface in the loaded scenes, on active objects unless asked
    /// otherwise.
    template <class T>
    static T* Find(bool includeInactive = false) {
        const Only only = FindOnly(SoughtFor<T>(), includeInactive);
        if (!only.hasMore) return only.component ? SceneObject::As<T>(only.component) : nullptr;
        for (const Scene* scene : Scenes()) {
            for (const SceneObject* root : scene->Roots()) {
                if (T* found = root->GetComponentInChildren<T>(includeInactive)) return found;
            }
        }
        return nullptr;
    }
    template <class T>
    static std::vector<T*> FindAll(bool includeInactive = false) {
        std::vector<T*> all;
        const Only only = FindOnly(SoughtFor<T>(), includeInactive);
        if (!only.hasMore) {
            if (only.component) all.push_back(SceneObject::As<T>(only.component));
            return all;
        }
        for (const Scene* scene : Scenes()) {
            for (const SceneObject* root : scene->Roots()) {
                for (T* found : root->GetComponentsInChildren<T>(includeInactive)) all.push_back(found);
            }
        }
        return all;
    }
    /// An active object anywhere, by path.
    static SceneObject* FindObject(std::string_view path);

    // Life.

    /// A new object that sleeps: it can be given components, fields and children before `Wake`.
    static SceneObject& NewAsleep(std::string name, Scene& scene, SceneObject* parent = nullptr);
    /// Injects, creates and enables a tree or several, each step for all before the next.
    static void Wake(const std::vector<SceneObject*>& roots);

    /// At the end of the frame. Until then the object is still found and usable.
    static void Destroy(SceneObject* object);
    static void Destroy(Component* component);
    static void DestroyNow(SceneObject* object);
    static void DestroyNow(Component* component);

    // The frame's steps, in the order of `Frame::Run`.

    static void StartNew();  // and once more before it is drawn
    static void PhysicsStep();
    static void Frame();
    static void LateFrame();
    static void RemoveDestroyed();

    static void Pause(bool paused);
    static void Focus(bool focused);
    /// Tells all components, then destroys everything.
    static void Quit();

private:
    friend class SceneObject;
    friend class Component;
    struct FrameList;
    struct State;
    static State& Get();

    /// The component of a kind in the loaded scenes, when there is only one: most searches are for what is
    /// there once or not at all, and then need no walk through the scenes.
    struct Only {
        Component* component = nullptr;
        bool hasMore = false;
    };
    static Only FindOnly(const Sought& sought, bool includeInactive);
    static const Sought& Seek(bool (*includes)(const Component& component));
    template <class T>
    static const Sought& SoughtFor() {
        static const Sought& sought =
            Seek([](const Component& one) { return dynamic_cast<const T*>(&one) != nullptr; });
        return sought;
    }

    static void Activate(SceneObject* const* roots, size_t count);
    static void Deactivate(SceneObject& root);
    static void Enable(Component& component);
    static void Disable(Component& component);
    static void Created(Component& component);
    static void End(Component& component);
    static void Attach(SceneObject& object, Component& component);
    static void Inject(Component& component);
    static void WakeNew(Component& component);
};

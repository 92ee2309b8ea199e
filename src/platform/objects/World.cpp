#include "platform/objects/World.h"

#include <algorithm>
#include <typeindex>
#include <unordered_map>

#include "platform/injection/Container.h"
#include "platform/log/Log.h"
#include "platform/tasks/Waits.h"

/// Which frame callbacks a class overrides: all, until the empty base one has been called.
struct ClassFacts {
    uint8_t callbacks = 0xff;
};

namespace {

/// Logs what came out of a callback of a component; call it from a catch block.
void Report(const Component& component, const char* name) {
    if (const auto reason = CaughtFailure())
        Log::Error("{}: {} failed: {}", component.Describe(), name, *reason);
}

/// Runs a callback of a component; what comes out of it ends it and is logged.
template <class Callback>
void Guard(const Component& component, const char* name, const Callback& callback) {
    try {
        callback();
    } catch (...) {
        Report(component, name);
    }
}

}  // namespace

/// The components that get one of the frame callbacks, in the order in which they were made.
struct World::FrameList {
    const char* name;
    uint8_t bit;
    void (Component::*callback)();
    std::vector<Component*> members{};
    std::vector<Component*> joining{};
    bool stale = false;

    bool Wants(const Component& component) const {
        return component.IsRunning() && (component.inWorld.facts->callbacks & bit);
    }

    void Join(Component& component) {
        if (!Wants(component) || (component.inWorld.inLists & bit)) return;
        component.inWorld.inLists |= bit;
        joining.push_back(&component);
    }

    void TidyUp() {
        if (std::exchange(stale, false)) {
            const auto leaves = [this](Component* component) {
                if (Wants(*component)) return false;
                component->inWorld.inLists &= static_cast<uint8_t>(~bit);
                return true;
            };
            std::erase_if(members, leaves);
            std::erase_if(joining, leaves);
        }
        if (joining.empty()) return;
        const auto byOrder = [](const Component* a, const Component* b) {
            return a->inWorld.order < b->inWorld.order;
        };
        std::sort(joining.begin(), joining.end(), byOrder);
        const auto middle = static_cast<std::ptrdiff_t>(members.size());
        members.insert(members.end(), joining.begin(), joining.end());
        std::inplace_merge(members.begin(), members.begin() + middle, members.end(), byOrder);
        joining.clear();
    }

    void Run() {
        // One guard for all, so that a frame of thousands pays nothing for it.
        for (size_t next = 0; next < members.size();) {
            try {
                while (next < members.size()) {
                    Component& component = *members[next++];
                    if (component.IsRunning()) (component.*callback)();
                }
            } catch (...) {
                Report(*members[next - 1], name);
            }
        }
    }
};

struct World::State {
    std::vector<Scene*> scenes{new Scene("Forever")};
    Scene* activeScene = scenes.front();
    std::unordered_map<std::type_index, ClassFacts> classes;
    uint32_t componentsMade = 0;

    FrameList frame{"OnFrame", 1, &Component::OnFrame};
    FrameList late{"OnLateFrame", 2, &Component::OnLateFrame};
    FrameList physics{"OnPhysicsStep", 4, &Component::OnPhysicsStep};

    std::vector<Component*> starting;  // enabled since the last frame
    std::vector<SceneObject*> doomedObjects;
    std::vector<Component*> doomedComponents;
    std::vector<SceneObject*> deadObjects;  // ended, but something may still stand in their code
    std::vector<Component*> deadComponents;
    std::vector<Component*> walk;  // of the trees that are woken or put to sleep now, the innermost last

    void Leave(const Component& component) {
        for (FrameList* list : {&frame, &late, &physics})
            list->stale |= (component.inWorld.inLists & list->bit) != 0;
    }
    void TidyUp() {
        for (FrameList* list : {&frame, &late, &physics}) list->TidyUp();
    }
    void Lacks(Component& component, FrameList& list) {
        component.inWorld.facts->callbacks &= static_cast<uint8_t>(~list.bit);
        list.stale = true;
    }
};

World::State& World::Get() {
    static State& state = *new State;  // outlives every static object
    return state;
}

// The empty callbacks: whoever gets here overrides none.
void Component::OnFrame() { World::Get().Lacks(*this, World::Get().frame); }
void Component::OnLateFrame() { World::Get().Lacks(*this, World::Get().late); }
void Component::OnPhysicsStep() { World::Get().Lacks(*this, World::Get().physics); }

// Scenes.

Scene& World::AddScene(std::string name, int index) {
    return *Get().scenes.emplace_back(new Scene(std::move(name), index));
}

void World::RemoveScene(Scene& scene) {
    while (!scene.roots.empty()) DestroyNow(scene.roots.back());
    State& state = Get();
    if (&scene == state.scenes.front()) return;
    std::erase(state.scenes, &scene);
    if (state.activeScene == &scene) state.activeScene = state.scenes.back();
    delete &scene;
}

const std::vector<Scene*>& World::Scenes() { return Get().scenes; }
Scene& World::ActiveScene() { return *Get().activeScene; }
void World::SetActiveScene(Scene& scene) { Get().activeScene = &scene; }

void World::KeepForever(SceneObject& root) { root.MoveTo(*Get().scenes.front()); }

SceneObject* World::FindObject(std::string_view path) {
    const size_t slash = path.find('/');
    for (const Scene* scene : Scenes()) {
        for (SceneObject* root : scene->roots) {
            if (!root->active || root->name != path.substr(0, slash)) continue;
            SceneObject* found = slash == path.npos ? root : root->Find(path.substr(slash + 1));
            if (found && found->active) return found;
        }
    }
    return nullptr;
}

// Waking and sleeping.

SceneObject& World::NewAsleep(std::string name, Scene& scene, SceneObject* parent) {
    auto* object = new SceneObject(std::move(name));
    object->scene = parent ? parent->scene : &scene;
    object->parent = parent;
    object->Siblings().push_back(object);
    return *object;
}

void World::Wake(const std::vector<SceneObject*>& roots) {
    const auto fill = [](const auto& self, SceneObject& object) -> void {
        object.asleep = false;
        for (Component* component : object.components) Inject(*component);
        for (SceneObject* child : object.children) self(self, *child);
    };
    for (SceneObject* root : roots) fill(fill, *root);
    Activate(roots.data(), roots.size());
}

void World::Attach(SceneObject& object, Component& component) {
    State& state = Get();
    component.inWorld.object = &object;
    component.inWorld.facts = &state.classes[typeid(component)];
    component.inWorld.order = state.componentsMade++;
    object.components.push_back(&component);
}

void World::Inject(Component& component) {
    component.inWorld.lacksContract = !Container::Root().Fill(component);
}

void World::WakeNew(Component& component) {
    Inject(component);
    Created(component);
    Enable(component);
}

void World::Activate(SceneObject* const* roots, size_t count) {
    std::vector<Component*>& walk = Get().walk;
    const size_t begin = walk.size();
    const auto mark = [&walk](const auto& self, SceneObject& object) -> void {
        if (!object.activeSelf || object.active || object.asleep) return;
        object.active = true;
        walk.insert(walk.end(), object.components.begin(), object.components.end());
        for (SceneObject* child : object.children) self(self, *child);
    };
    for (size_t i = 0; i < count; i++) {
        if (!roots[i]->parent || roots[i]->parent->active) mark(mark, *roots[i]);
    }
    const size_t end = walk.size();
    // By index: callbacks may wake other trees, which grows the list.
    for (size_t i = begin; i < end; i++) Created(*walk[i]);
    for (size_t i = begin; i < end; i++) Enable(*walk[i]);
    walk.resize(begin);
}

void World::Deactivate(SceneObject& root) {
    std::vector<Component*>& walk = Get().walk;
    const size_t begin = walk.size();
    const auto mark = [&walk](const auto& self, SceneObject& object) -> void {
        if (!object.active) return;
        object.active = false;
        walk.insert(walk.end(), object.components.begin(), object.components.end());
        for (SceneObject* child : object.children) self(self, *child);
    };
    mark(mark, root);
    const size_t end = walk.size();
    for (size_t i = begin; i < end; i++) {
        if (walk[i]->Object().active) continue;  // woken again by a callback
        Disable(*walk[i]);
        walk[i]->EndRoutines();
    }
    walk.resize(begin);
}

void World::Created(Component& component) {
    if (component.inWorld.created || component.inWorld.lacksContract) return;
    if (!component.Object().active || !component.Life().Alive()) return;
    component.inWorld.created = true;
    component.inWorld.inOnceOnly = true;
    Guard(component, "OnCreated", [&] { component.OnCreated(); });
    component.inWorld.inOnceOnly = false;
}

void World::Enable(Component& component) {
    if (component.IsRunning() || !component.IsEnabled() || !component.inWorld.created ||
        !component.Object().active)
        return;
    component.inWorld.running = true;
    if (!std::exchange(component.inWorld.isStarting, true)) Get().starting.push_back(&component);
    Guard(component, "OnEnabled", [&] { component.OnEnabled(); });
}

void World::Disable(Component& component) {
    if (!component.IsRunning()) return;
    component.inWorld.running = false;
    Get().Leave(component);
    component.inWorld.untilDisabled.clear();
    Guard(component, "OnDisabled", [&] { component.OnDisabled(); });
}

// Ends.

void World::Destroy(SceneObject* object) {
    if (object) Get().doomedObjects.push_back(object);
}
void World::Destroy(Component* component) {
    if (component) Get().doomedComponents.push_back(component);
}

void World::DestroyNow(SceneObject* root) {
    if (!root || std::exchange(root->ending, true)) return;
    Deactivate(*root);
    std::vector<SceneObject*> objects{root};
    for (size_t i = 0; i < objects.size(); i++) {
        objects[i]->ending = true;
        objects.insert(objects.end(), objects[i]->children.begin(), objects[i]->children.end());
    }
    std::erase(root->Siblings(), root);
    for (SceneObject* object : objects) {
        const std::vector<Component*> components = object->components;
        for (Component* component : components) End(*component);
    }
    State& state = Get();
    for (SceneObject* object : objects) {
        object->EndLife();
        state.deadObjects.push_back(object);
    }
}

void World::DestroyNow(Component* component) {
    if (!component || !component->Life().Alive()) return;
    Disable(*component);
    End(*component);
    std::erase(component->Object().components, component);
}

void World::End(Component& component) {
    if (!component.Life().Alive()) return;
    if (component.inWorld.created) Guard(component, "OnDestroyed", [&] { component.OnDestroyed(); });
    component.inWorld.untilDestroyed.clear();
    component.EndLife();
    component.EndTasks();
    Get().deadComponents.push_back(&component);
}

void World::RemoveDestroyed() {
    State& state = Get();
    while (!state.doomedObjects.empty() || !state.doomedComponents.empty()) {
        for (Component* component : std::exchange(state.doomedComponents, {})) DestroyNow(component);
        for (SceneObject* object : std::exchange(state.doomedObjects, {})) DestroyNow(object);
    }
    if (state.deadComponents.empty() && state.deadObjects.empty()) return;
    // Nothing of theirs runs between frames, except tasks that still hold on.
    state.TidyUp();
    std::erase_if(state.starting, [](const Component* component) { return !component->Life().Alive(); });
    std::erase_if(state.deadComponents, [](Component* component) {
        if (component->HasTasks()) return false;
        delete component;
        return true;
    });
    if (!state.deadComponents.empty()) return;
    for (SceneObject* object : std::exchange(state.deadObjects, {})) delete object;
}

// Frames.

void World::StartNew() {
    State& state = Get();
    for (size_t i = 0; i < state.starting.size(); i++) {
        Component& component = *state.starting[i];
        component.inWorld.isStarting = false;
        if (!component.IsRunning()) continue;
        if (!std::exchange(component.inWorld.started, true)) {
            component.inWorld.inOnceOnly = true;
            Guard(component, "OnStarted", [&] { component.OnStarted(); });
            component.inWorld.inOnceOnly = false;
        }
        for (FrameList* list : {&state.frame, &state.late, &state.physics}) list->Join(component);
    }
    state.starting.clear();
    state.TidyUp();
}

void World::PhysicsStep() { Get().physics.Run(); }
void World::Frame() { Get().frame.Run(); }
void World::LateFrame() { Get().late.Run(); }

namespace {
template <class Callback>
void TellAll(const char* name, const Callback& callback) {
    for (Component* component : World::FindAll<Component>()) {
        if (component->IsRunning()) Guard(*component, name, [&] { callback(*component); });
    }
}
}  // namespace

void World::Pause(bool paused) {
    TellAll("OnApplicationPause", [=](Component& component) { component.OnApplicationPause(paused); });
}
void World::Focus(bool focused) {
    TellAll("OnApplicationFocus", [=](Component& component) { component.OnApplicationFocus(focused); });
}

void World::Quit() {
    TellAll("OnApplicationQuit", [](Component& component) { component.OnApplicationQuit(); });
    State& state = Get();
    while (state.scenes.size() > 1) RemoveScene(*state.scenes.back());
    RemoveScene(*state.scenes.front());
    Tasks::CancelAll();
    RemoveDestroyed();
}

/*
 * Runs the lives of scenes, objects and components, and calls the callbacks of components so that
 * an exception ends one callback and not the frame. Waking or putting to sleep first marks a whole
 * tree and collects its components, then calls them, since callbacks may change the tree. What is
 * enabled waits in `starting` until StartNew starts it and lets it join the frame lists.
 * Destroying has two stages: DestroyNow ends lives and runs the last callbacks at once, while
 * RemoveDestroyed frees the memory after the lists have let go of the pointers. Components are
 * also indexed by class, for searches.
 */
#include "platform/objects/World.h"

#include <algorithm>
#include <deque>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

#include "platform/injection/Container.h"
#include "platform/log/ErrorOnce.h"
#include "platform/objects/MissingMembers.h"
#include "platform/tasks/Waits.h"

// One for each concrete class. Components keep a pointer to theirs, which holds because an
// unordered_map doesn't move its elements when it grows.
struct ClassFacts {
    uint8_t callbacks = 0xff;  // for frames, that it overrides: all, until the empty base one has been called
    std::vector<Component*> members{};  // that live, templates included
    // Searches are only ever appended, so this count is also the index of the next one that the
    // class has yet to meet.
    size_t soughtBy = 0;                // the searches that know it
};

namespace {

/// What came out of a callback of a component, if that is an error; call it from a catch block.
std::optional<std::string> FailureOf(const Component& component, const char* name) {
    const auto reason = CaughtFailure();
    if (!reason) return {};
    return fmt::format("{}: {} failed: {}", component.Describe(), name,
                       WithMissingMembers(*reason, component));
}

/// Runs a callback of a component; what comes out of it ends it and is logged.
template <class Callback>
void Guard(const Component& component, const char* name, const Callback& callback) {
    try {
        callback();
    } catch (...) {
        if (const auto failure = FailureOf(component, name)) Log::Error("{}", *failure);
    }
}

}  // namespace

/// The components that get one of the frame callbacks, in the order in which they were made.
struct World::FrameList {
    const char* name;
    uint8_t bit;
    void (Component::*callback)();
    std::vector<Component*> members{};
    // Newcomers wait here because only TidyUp changes `members`; a Join during Run leaves the walk
    // undisturbed.
    std::vector<Component*> joining{};
    bool stale = false;

    bool Wants(const Component& component) const {
        return component.IsRunning() && (component.inWorld.facts->callbacks & bit);
    }

    void Join(Component& component) {
        // One that was switched off and on again before the next TidyUp still has its bit, and so
        // keeps its place instead of being listed twice.
        if (!Wants(component) || (component.inWorld.inLists & bit)) return;
        component.inWorld.inLists |= bit;
        joining.push_back(&component);
    }

    void TidyUp() {
        if (std::exchange(stale, false)) {
            const auto leaves = [this](Component* component) {
                if (Wants(*component)) return false;
                // Without its bit it can join again later.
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
        // Both parts are sorted by now: members 1, 4, 9 and newcomers 7, 3 end up as 1, 3, 4, 7,
        // 9.
        std::inplace_merge(members.begin(), members.begin() + middle, members.end(), byOrder);
        joining.clear();
    }

    void Run() {
        // One guard for all, so that a frame of thousands pays nothing for it.
        for (size_t next = 0; next < members.size();) {
            try {
                while (next < members.size()) {
                    Component& component = *members[next++];
                    // Those switched off stay listed until TidyUp, hence the check. A class
                    // without its own override lands in the empty base callback, which takes the
                    // whole class off this list.
                    if (component.IsRunning()) (component.*callback)();
                }
            } catch (...) {
                // `next` has already moved on, so the one that threw is just before it, and the
                // outer loop goes on with the one after.
                if (const auto failure = FailureOf(*members[next - 1], name)) Log::ErrorOnce("{}", *failure);
            }
        }
    }
};

struct World::State {
    // The first is made with the state and is never taken out, so front() and back() can be used
    // without a check.
    std::vector<Scene*> scenes;
    Scene* activeScene;
    std::unordered_map<std::type_index, ClassFacts> classes;
    std::deque<Sought> searches;  // never move
    uint32_t componentsMade = 0;

    FrameList frame{"OnFrame", 1, &Component::OnFrame};
    FrameList late{"OnLateFrame", 2, &Component::OnLateFrame};
    FrameList physics{"OnPhysicsStep", 4, &Component::OnPhysicsStep};

    std::vector<Component*> starting;  // enabled since the last frame
    std::vector<SceneObject*> doomedObjects;
    std::vector<Component*> doomedComponents;
    std::vector<Scene*> deadScenes;  // ended, but something may still stand in their code
    std::vector<SceneObject*> deadObjects;
    std::vector<Component*> deadComponents;
    bool quitting = false;
    std::vector<Component*> walk;  // of the trees that are woken or put to sleep now, the innermost last

    State() { activeScene = &AddScene("Forever", -1); }
    Scene& AddScene(std::string name, int index) {
        Scene& scene = *scenes.emplace_back(new Scene(std::move(name), index));
        scene.loaded = true;
        // While quitting, a new scene counts as ending from the start, so Activate wakes nothing
        // in it.
        scene.ending = quitting;
        return scene;
    }

    // The index of components by class.

    void Enlist(Component& component) {
        ClassFacts& facts = *component.inWorld.facts;
        component.inWorld.place = static_cast<uint32_t>(facts.members.size());
        // It has to be in the list before the searches are met, because Introduce judges the class
        // by its first member.
        facts.members.push_back(&component);
        while (facts.soughtBy < searches.size()) Introduce(facts, searches[facts.soughtBy]);
    }
    static void Strike(const Component& component) {
        std::vector<Component*>& members = component.inWorld.facts->members;
        // The last member fills the gap, which spares a search: striking b from a, b, c, d gives
        // a, d, c, with d now at place 1. If it is the last itself, it is written over itself and
        // dropped.
        members.back()->inWorld.place = component.inWorld.place;
        members[component.inWorld.place] = members.back();
        members.pop_back();
    }
    /// Needs a member. A class without any is introduced together with its next one.
    static void Introduce(ClassFacts& facts, Sought& sought) {
        // Counted even when the search doesn't want this class, so that it is asked once only.
        facts.soughtBy++;
        if (sought.includes(*facts.members.front())) sought.classes.push_back(&facts);
    }

    // Only marks the lists it is in; the pointer stays in them until the next TidyUp, so this may
    // be called in the middle of a Run.
    void Leave(const Component& component) {
        for (FrameList* list : {&frame, &late, &physics})
            list->stale |= (component.inWorld.inLists & list->bit) != 0;
    }
    void TidyUp() {
        for (FrameList* list : {&frame, &late, &physics}) list->TidyUp();
    }
    void Lacks(Component& component, FrameList& list) {
        // The bit belongs to the class, so one call to the empty callback frees all its components
        // from this list.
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

Scene& World::AddScene(std::string name, int index) { return Get().AddScene(std::move(name), index); }

void World::RemoveScene(Scene& scene) {
    // While quitting the flag says nothing, since scenes are then born with it, so a repeated call
    // goes through.
    if (std::exchange(scene.ending, true) && !Get().quitting) return;
    // The last first. Who has begun to end by itself, and does this on its way, goes on with that.
    const auto isLeft = [](const SceneObject* root) { return !root->ending; };
    for (;;) {
        // Searched afresh each time, because the callbacks in DestroyNow may add or remove roots.
        // Roots already ending are skipped, or the loop would find the same one forever.
        const auto last = std::find_if(scene.roots.rbegin(), scene.roots.rend(), isLeft);
        if (last == scene.roots.rend()) break;
        DestroyNow(*last);
    }
    State& state = Get();
    // The first scene is only emptied. It can be used again, unless the program is quitting.
    if (&scene == state.scenes.front()) {
        scene.ending = state.quitting;
        return;
    }
    // A callback above may have removed this scene in a nested call; going on would list it among
    // the dead twice.
    if (!scene.Life().Alive()) return;
    std::erase(state.scenes, &scene);
    // The first scene always remains, so there is one to fall back on.
    if (state.activeScene == &scene) state.activeScene = state.scenes.back();
    scene.loaded = false;
    scene.EndLife();
    state.deadScenes.push_back(&scene);
}

const std::vector<Scene*>& World::Scenes() { return Get().scenes; }
Scene& World::ActiveScene() { return *Get().activeScene; }
void World::SetActiveScene(Scene& scene) {
    if (!scene.loaded) throw std::runtime_error("The scene " + scene.name + " is no longer loaded");
    Get().activeScene = &scene;
}

void World::KeepForever(SceneObject& root) { root.MoveTo(*Get().scenes.front()); }

World::Only World::FindOnly(const Sought& sought, bool includeInactive) {
    Only found;
    for (const ClassFacts* facts : sought.classes) {
        for (Component* component : facts->members) {
            const SceneObject& object = component->Object();
            // A closed object has begun its last callbacks and is no longer found, though its
            // components are still in the index.
            if (!object.scene->loaded || object.closed || (!object.active && !includeInactive)) continue;
            // At the second match `component` is already set, so this turns true and the search
            // ends, with the first match kept.
            found.hasMore = found.component;
            if (found.hasMore) return found;
            found.component = component;
        }
    }
    return found;
}

const Sought& World::Seek(bool (*includes)(const Component& component)) {
    State& state = Get();
    // Callers keep the reference, and a deque leaves its elements in place when more are added at
    // the end.
    Sought& sought = state.searches.emplace_back(Sought{includes});
    for (auto& [type, facts] : state.classes) {
        // Only classes that have met all earlier searches meet this one now: as the third search,
        // it needs `soughtBy` to be 2. Others, and those without members, catch up in Enlist, so
        // the count never skips a search.
        if (facts.soughtBy + 1 == state.searches.size() && !facts.members.empty())
            State::Introduce(facts, sought);
    }
    return sought;
}

SceneObject* World::FindObject(std::string_view path) {
    const size_t slash = path.find('/');
    for (const Scene* scene : Scenes()) {
        for (SceneObject* root : scene->roots) {
            if (!root->active || root->name != path.substr(0, slash)) continue;
            SceneObject* found = slash == path.npos ? root : root->Find(path.substr(slash + 1));
            // If this root has no active match, the next root of the same name is tried.
            if (found && found->active) return found;
        }
    }
    return nullptr;
}

// Waking and sleeping.

SceneObject& World::NewAsleep(std::string name, Scene& scene, SceneObject* parent) {
    // Throws before anything is allocated or linked.
    if (parent) parent->RequireOpen();
    auto* object = new SceneObject(std::move(name));
    // With a parent, its scene counts and the given one is ignored.
    object->scene = parent ? parent->scene : &scene;
    object->parent = parent;
    object->Siblings().push_back(object);
    return *object;
}

void World::Wake(const std::vector<SceneObject*>& roots) {
    std::vector<Component*>& walk = Get().walk;
    // Walks can nest, as callbacks wake other trees. Each uses the list from its own start and
    // cuts it back to there.
    const size_t begin = walk.size();
    const auto rouse = [&walk](const auto& self, SceneObject& object) -> void {
        object.asleep = false;
        walk.insert(walk.end(), object.components.begin(), object.components.end());
        for (SceneObject* child : object.children) self(self, *child);
    };
    // All the trees are roused before anything is injected, and all is injected before the first
    // OnCreated. Activate would skip objects that are still asleep.
    for (SceneObject* root : roots) rouse(rouse, *root);
    for (size_t i = begin, end = walk.size(); i < end; i++)
        Inject(*walk[i]);  // makes services, which may act
    walk.resize(begin);
    Activate(roots.data(), roots.size());
}

void World::Attach(SceneObject& object, Component& component) {
    // The component is owned from here on, so on a closed object it is deleted before RequireOpen
    // throws.
    if (object.closed) {
        delete &component;
        object.RequireOpen();
    }
    State& state = Get();
    component.inWorld.object = &object;
    // The typeid of a reference gives the concrete class, so the component must be fully
    // constructed by now.
    component.inWorld.facts = &state.classes[typeid(component)];
    component.inWorld.order = state.componentsMade++;
    object.components.push_back(&component);
    state.Enlist(component);
}

void World::Inject(Component& component) {
    // One that could not be filled is never created, and therefore never enabled, started or told
    // of its destruction.
    component.inWorld.lacksContract = !Container::Root().Fill(component);
}

void World::WakeNew(Component& component) {
    Inject(component);
    // On an inactive object this and Enable do nothing; Activate calls both once the object wakes.
    Created(component);
    Enable(component);
}

void World::Activate(SceneObject* const* roots, size_t count) {
    std::vector<Component*>& walk = Get().walk;
    const size_t begin = walk.size();
    const auto mark = [&walk](const auto& self, SceneObject& object) -> void {
        // An active object ends the descent too, so a tree that a callback has already woken is
        // not collected twice.
        if (!object.activeSelf || object.active || object.asleep || object.ending || object.scene->ending)
            return;
        // The whole tree is marked before the first callback, so each callback sees its neighbours
        // as active already.
        object.active = true;
        walk.insert(walk.end(), object.components.begin(), object.components.end());
        for (SceneObject* child : object.children) self(self, *child);
    };
    for (size_t i = 0; i < count; i++) {
        // Under an inactive parent nothing wakes; it gets its turn when the parent is activated.
        if (!roots[i]->parent || roots[i]->parent->active) mark(mark, *roots[i]);
    }
    const size_t end = walk.size();
    // By index: callbacks may wake other trees, which grows the list.
    for (size_t i = begin; i < end; i++) Created(*walk[i]);
    // A loop of its own, so that every component collected here has had its turn at OnCreated
    // before the first OnEnabled.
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
        // OnDisabled may have woken the object again, and then its routines go on.
        if (!walk[i]->Object().active) walk[i]->EndRoutines();
    }
    walk.resize(begin);
}

void World::Created(Component& component) {
    if (component.inWorld.created || component.inWorld.lacksContract) return;
    // An earlier callback of the same walk may have put the object to sleep or destroyed the
    // component.
    if (!component.Object().active || !component.Life().Alive()) return;
    // Set before the callback, so that a nested wake doesn't run OnCreated a second time.
    component.inWorld.created = true;
    // True during OnCreated and OnStarted. The old value is put back, since such callbacks can be
    // nested within others.
    const bool inOther = std::exchange(component.inWorld.inOnceOnly, true);
    Guard(component, "OnCreated", [&] { component.OnCreated(); });
    component.inWorld.inOnceOnly = inOther;
}

void World::Enable(Component& component) {
    auto& inWorld = component.inWorld;
    if (inWorld.running || !inWorld.enabled || !inWorld.created || inWorld.isEnding ||
        !inWorld.object->active)
        return;
    // Set first, so that OnEnabled can switch the component off again and Disable then takes
    // effect.
    inWorld.running = true;
    // The flag stays until StartNew gets to it, so off and on again within a frame lists it once.
    if (!std::exchange(inWorld.isStarting, true)) Get().starting.push_back(&component);
    // Subscriptions made before it was enabled have been asleep until now.
    for (Subscription& early : inWorld.untilDisabled) early.SetAsleep(false);
    const bool inOther = std::exchange(inWorld.inOnceOnly, false);
    Guard(component, "OnEnabled", [&] { component.OnEnabled(); });
    inWorld.inOnceOnly = inOther;
    // What it subscribed to after it had switched itself off comes with the next time.
    if (!inWorld.running) inWorld.untilDisabled.clear();
}

void World::Disable(Component& component) {
    if (!component.IsRunning()) return;
    // Cleared before OnDisabled, so a nested Disable returns at once and doesn't call it again.
    component.inWorld.running = false;
    Get().Leave(component);
    component.inWorld.untilDisabled.clear();
    Guard(component, "OnDisabled", [&] { component.OnDisabled(); });
}

// Ends.

void World::Destroy(SceneObject* object) {
    if (!object) return;
    // The object lives on until RemoveDestroyed; the mark lets IsDoomed tell already. If listed
    // twice it still ends once, as DestroyNow goes by `ending`.
    object->doomed = true;
    Get().doomedObjects.push_back(object);
}
void World::Destroy(Component* component) {
    if (component) Get().doomedComponents.push_back(component);
}

void World::DestroyNow(SceneObject* root) {
    if (!root || std::exchange(root->ending, true)) return;
    Deactivate(*root);  // in which objects may still leave the tree, or come
    // Gathered only after the disable callbacks, parents before children. Closing each object on
    // the way keeps the list complete, since nothing can come or go afterwards.
    std::vector<SceneObject*> objects{root};
    for (size_t i = 0; i < objects.size(); i++) {
        objects[i]->ending = objects[i]->closed = true;
        objects.insert(objects.end(), objects[i]->children.begin(), objects[i]->children.end());
    }
    // Only the root is unlinked. Links inside the tree stay, so OnDestroyed can still reach
    // parents and children.
    root->LeaveSiblings();
    for (SceneObject* object : objects) {
        const std::vector<Component*> components = object->components;
        for (Component* component : components) End(*component);
    }
    State& state = Get();
    // A second pass, so that references to objects of this tree still hold while its components
    // run OnDestroyed.
    for (SceneObject* object : objects) {
        if (!object->Life().Alive()) continue;  // its end was under way, and this one overtook it
        object->EndLife();
        state.deadObjects.push_back(object);
    }
}

void World::DestroyNow(Component* component) {
    if (component) End(*component);
}

void World::End(Component& component) {
    if (std::exchange(component.inWorld.isEnding, true)) return;  // and it can't be enabled again
    Disable(component);
    // One that never had OnCreated gets no OnDestroyed.
    if (component.inWorld.created) Guard(component, "OnDestroyed", [&] { component.OnDestroyed(); });
    // Disable does nothing for one that wasn't running, and OnDestroyed may have subscribed anew,
    // so this is cleared here too.
    component.inWorld.untilDisabled.clear();
    component.inWorld.untilDestroyed.clear();
    State::Strike(component);
    // A closed object goes as a whole and keeps its list; an open one must forget the component
    // now, before its memory is freed.
    if (!component.Object().closed) std::erase(component.Object().components, &component);
    component.EndLife();
    component.EndTasks();
    Get().deadComponents.push_back(&component);
}

void World::RemoveDestroyed() {
    State& state = Get();
    TaskPromise::EndStuck();
    // Nothing of the dead runs between frames, except tasks that still hold on.
    std::vector<Component*> held;
    for (;;) {
        // The list is taken out before it is walked, as callbacks may doom more. Those land in the
        // fresh list and are handled in the next round.
        for (Component* component : std::exchange(state.doomedComponents, {})) DestroyNow(component);
        for (SceneObject* object : std::exchange(state.doomedObjects, {})) DestroyNow(object);
        if (!state.doomedComponents.empty() || !state.doomedObjects.empty()) continue;
        if (state.deadComponents.empty()) break;
        // The frame lists and `starting` still point at the dead, so they are swept before
        // anything is deleted.
        state.TidyUp();
        std::erase_if(state.starting, [](const Component* component) { return !component->Life().Alive(); });
        for (Component* component : std::exchange(state.deadComponents, {})) {
            if (component->HasTasks()) {
                // Kept for a later call. Put back among the dead right away, it would keep this
                // loop from ending.
                held.push_back(component);
            } else {
                delete component;  // which may end others: those that its members hold, or wait for it
            }
        }
    }
    state.deadComponents = std::move(held);
    // Held components still point at their objects, and tasks may use them, so objects and scenes
    // wait until no component is held.
    if (!state.deadComponents.empty()) return;
    for (SceneObject* object : std::exchange(state.deadObjects, {})) delete object;
    for (Scene* scene : std::exchange(state.deadScenes, {})) delete scene;
}

// Frames.

void World::StartNew() {
    State& state = Get();
    // By index, because OnStarted may enable others; they are added at the end and start in this
    // same pass.
    for (size_t i = 0; i < state.starting.size(); i++) {
        Component& component = *state.starting[i];
        // Cleared before OnStarted, so a component that switches itself off and on in there is
        // listed again.
        component.inWorld.isStarting = false;
        if (!component.IsRunning()) continue;
        // OnStarted comes once in a life, while joining the lists is tried each time it is
        // enabled.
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
        // Asked right before each call, since the callback of an earlier one may have switched it
        // off.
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
    Scene& forever = *state.scenes.front();
    // Last callbacks can still make scenes and roots, so this repeats until only the first scene
    // is left, and empty.
    do {
        while (state.scenes.size() > 1) RemoveScene(*state.scenes.back());
        state.quitting = true;  // what comes now never wakes
        RemoveScene(forever);
        // Before RemoveDestroyed, which holds back components that have tasks, and with them the
        // objects and scenes.
        Tasks::CancelAll();
        RemoveDestroyed();
    } while (state.scenes.size() > 1 || !forever.roots.empty());
    // Lets the emptied world be filled and woken again.
    state.quitting = forever.ending = false;
}

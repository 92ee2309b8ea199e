/*
 * Keeps the tree of scene objects in order when one of them is made, moved, reordered or switched
 * on and off. The sibling list is chosen by the current parent, or by the scene for a root, so an
 * object has to leave its old list before its parent changes. After a change of parent the
 * components are told first, and activity is settled last through World, which runs the callbacks.
 */
#include "platform/objects/SceneObject.h"

#include <algorithm>
#include <stdexcept>

#include "platform/objects/World.h"

SceneObject& SceneObject::New(std::string name, SceneObject* parent) {
    SceneObject& object = World::NewAsleep(std::move(name), World::ActiveScene(), parent);
    // It has no components yet, so setting the flags is enough and no callback has to run. A root
    // in a scene that is ending stays inactive.
    object.asleep = false;
    object.active = parent ? parent->active : !object.scene->ending;
    return object;
}

std::vector<SceneObject*>& SceneObject::Siblings() const { return parent ? parent->children : scene->roots; }

void SceneObject::LeaveSiblings() {
    std::vector<SceneObject*>& siblings = Siblings();
    // From both ends: mostly the first or the last goes.
    for (size_t first = 0, last = siblings.size(); first < last; first++) {
        // One step looks at the front and, failing that, at the back: among five siblings, index 3
        // is found after trying 0, 4 and 1.
        const size_t place = siblings[first] == this ? first : --last;
        if (siblings[place] != this) continue;
        siblings.erase(siblings.begin() + static_cast<std::ptrdiff_t>(place));
        return;
    }
}

void SceneObject::RequireMovable() const {
    // `ending` is set before the disable callbacks run and `closed` after them, so in between the
    // root of a destroyed tree can't move, while its children still can.
    if (ending) throw std::runtime_error(name + " is being destroyed and can't be moved");
}
void SceneObject::RequireOpen() const {
    if (closed) throw std::runtime_error(name + " is being destroyed: nothing in it can come or go");
}

bool SceneObject::IsDoomed() const {
    // Only the object given to Destroy carries the flag, so those above have to be asked as well.
    for (const SceneObject* above = this; above; above = above->parent) {
        if (above->doomed) return true;
    }
    return scene->doomed;
}

void SceneObject::MoveTo(Scene& newScene) {
    RequireMovable();
    // From SetParent this comes with the new parent already set, so the lists are left alone and
    // only the scene pointers below are renewed.
    if (!parent && scene != &newScene) {
        LeaveSiblings();
        newScene.roots.push_back(this);
    }
    const auto move = [&newScene](const auto& self, SceneObject& object) -> void {
        object.scene = &newScene;
        for (SceneObject* child : object.children) self(self, *child);
    };
    move(move, *this);
}

void SceneObject::SetParent(SceneObject* newParent, bool keepPlace) {
    if (newParent == parent) return;
    // This and the two checks after it come before the first change, so a refused move leaves the
    // tree as it was.
    for (const SceneObject* above = newParent; above; above = above->parent) {
        if (above == this) throw std::runtime_error(name + " can't stand below itself");
    }
    RequireMovable();
    if (newParent) newParent->RequireOpen();
    // World values are worked out through the parent, so they must be read while the old one is
    // still set.
    const glm::vec3 position = transform.Position();
    const glm::quat rotation = transform.Rotation();
    const glm::vec3 scale = transform.Scale();

    LeaveSiblings();
    parent = newParent;
    if (newParent && newParent->scene != scene) MoveTo(*newParent->scene);
    Siblings().push_back(this);
    transform.Change();
    if (keepPlace) {
        transform.SetScale(scale);
        transform.SetRotation(rotation);
        transform.SetPosition(position);
    } else {
        transform.NoteJump();
    }
    TellMoved(keepPlace);
    SettleActivity();
}

int SceneObject::SiblingIndex() const {
    const std::vector<SceneObject*>& siblings = Siblings();
    return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    RequireOpen();
    std::vector<SceneObject*>& siblings = Siblings();
    LeaveSiblings();
    // Counted without the object itself: in A B C, moving A to 1 gives B A C. A negative index, or
    // one past the end, puts it last.
    const int last = static_cast<int>(siblings.size());
    siblings.insert(siblings.begin() + (index < 0 ? last : std::min(index, last)), this);
    TellMoved(false);
}

void SceneObject::TellMoved(bool keptPlace) {
    // By index: callbacks may add and destroy components.
    for (size_t i = 0; i < components.size(); i++) components[i]->OnMoved(keptPlace);
}

SceneObject* SceneObject::Find(std::string_view path) const {
    const size_t slash = path.find('/');
    for (SceneObject* child : children) {
        if (child->name != path.substr(0, slash)) continue;
        // The first child with the name decides; later ones of the same name are not tried.
        return slash == path.npos ? child : child->Find(path.substr(slash + 1));
    }
    return nullptr;
}

void SceneObject::SetActive(bool value) {
    if (activeSelf == value) return;
    activeSelf = value;
    SettleActivity();
}

void SceneObject::SettleActivity() {
    // A sleeping object keeps just its `activeSelf`, which World::Wake goes by later.
    if (asleep || ending) return;
    const bool shouldBeActive = activeSelf && (!parent || parent->active);
    if (shouldBeActive == active) return;
    SceneObject* self = this;
    if (shouldBeActive) {
        World::Activate(&self, 1);
    } else {
        World::Deactivate(*this);
    }
}

void SceneObject::Attach(Component& component) { World::Attach(*this, component); }

void SceneObject::WakeNew(Component& component) { World::WakeNew(component); }

#include "platform/objects/SceneObject.h"

#include <algorithm>

#include "platform/objects/World.h"

SceneObject& SceneObject::New(std::string name, SceneObject* parent) {
    SceneObject& object = World::NewAsleep(std::move(name), World::ActiveScene(), parent);
    object.asleep = false;
    object.active = !parent || parent->active;
    return object;
}

std::vector<SceneObject*>& SceneObject::Siblings() const { return parent ? parent->children : scene->roots; }

void SceneObject::MoveTo(Scene& newScene) {
    if (!parent && scene != &newScene) {
        std::erase(scene->roots, this);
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
    for (const SceneObject* above = newParent; above; above = above->parent) {
        if (above == this) throw std::runtime_error(name + " can't stand below itself");
    }
    const glm::vec3 position = transform.Position();
    const glm::quat rotation = transform.Rotation();
    const glm::vec3 scale = transform.Scale();

    std::erase(Siblings(), this);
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
    std::vector<SceneObject*>& siblings = Siblings();
    std::erase(siblings, this);
    const int last = static_cast<int>(siblings.size());
    siblings.insert(siblings.begin() + (index < 0 ? last : std::min(index, last)), this);
    TellMoved(false);
}

void SceneObject::TellMoved(bool keptPlace) {
    for (Component* component : components) component->OnMoved(keptPlace);
}

SceneObject* SceneObject::Find(std::string_view path) const {
    const size_t slash = path.find('/');
    for (SceneObject* child : children) {
        if (child->name != path.substr(0, slash)) continue;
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
    if (asleep) return;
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

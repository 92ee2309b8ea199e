/*
 * Copies a tree of objects in two passes. Build first makes the objects and components, asleep,
 * and notes which copy stands for which original; only then CopyTree copies the components'
 * fields, with Counterpart turning references into the copy. Copy also places, names and wakes the
 * result, while CopyAsleep stops before that.
 */
#include "platform/objects/Copy.h"

#include <unordered_map>

#include "platform/data/Copier.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"

namespace {

/// Copies a tree of objects. What refers to a part of the original refers to the same part of the copy.
class TreeCopier : public Copier {
public:
    SceneObject& CopyTree(const SceneObject& original, Scene& scene, SceneObject* parent) {
        SceneObject& copy = Build(original, scene, parent);
        // Not within Build: a field may refer to an object further down the tree, which has no
        // counterpart until the whole tree is built.
        for (const auto& [from, to] : components) CopyObject(*from, *to);
        return copy;
    }

private:
    SceneObject& Build(const SceneObject& original, Scene& scene, SceneObject* parent) {
        SceneObject& copy = World::NewAsleep(original.name, scene, parent);
        if (!whole) whole = &copy;
        copy.tag = original.tag;
        copy.layer = original.layer;
        copy.SetActive(original.IsActiveSelf());
        copy.transform.SetLocalPosition(original.transform.LocalPosition());
        copy.transform.SetLocalRotation(original.transform.LocalRotation());
        copy.transform.SetLocalScale(original.transform.LocalScale());
        counterparts.emplace(&original, &copy);
        for (const Component* component : original.Components()) {
            auto* twin = dynamic_cast<Component*>(Registry::ClassOf(*component).make());
            copy.Attach(*twin);
            twin->SetEnabled(component->IsEnabled());
            components.emplace_back(component, twin);
            counterparts.emplace(component, twin);
        }
        // By index: the copy may stand in the original.
        for (size_t i = 0; i < original.Children().size(); i++) {
            // With a parent inside the original, the root of the copy is among the children
            // visited here; copying it too would never end.
            if (original.Children()[i] != whole) Build(*original.Children()[i], scene, &copy);
        }
        return copy;
    }
    Described* Counterpart(Described* target) const override {
        const auto found = counterparts.find(target);
        // What lies outside the original has no entry, so the copy refers to the same target.
        return found == counterparts.end() ? target : found->second;
    }

    const SceneObject* whole = nullptr;
    std::vector<std::pair<const Component*, Component*>> components;
    std::unordered_map<const Described*, Described*> counterparts;
};

}  // namespace

SceneObject& CopyAsleep(const SceneObject& original, Scene& scene, SceneObject* parent) {
    return TreeCopier().CopyTree(original, scene, parent);
}

SceneObject& Copy(const SceneObject& original, const Placement& where) {
    Scene& scene = where.parent ? where.parent->GetScene() : World::ActiveScene();
    SceneObject& copy = CopyAsleep(original, scene, where.parent);
    if (where.keepsPlace) {
        // Build took over local values, which mean another place under another parent; the world
        // values restore it.
        copy.transform.SetScale(original.transform.Scale());
        copy.transform.SetRotation(original.transform.Rotation());
        copy.transform.SetPosition(original.transform.Position());
        copy.TellMoved();
    }
    where.Apply(copy);
    // Named and placed before it wakes, so that its first callbacks find both.
    copy.name += "(Clone)";
    World::Wake({&copy});
    return copy;
}

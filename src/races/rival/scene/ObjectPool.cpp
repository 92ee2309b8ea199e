/*
 * Keeps inactive copies of templates ready and lends them out by type. OnCreated fills the lists,
 * GetObjectFromPool activates a free copy, and ReturnObjectToPool resets it and puts it to sleep.
 * Being active is the one sign that a copy is in use, so whoever deactivates a borrowed one makes
 * it free for the next caller.
 */
#include "races/rival/scene/ObjectPool.h"

#include <algorithm>
#include <ranges>

#include "platform/data/Registry.h"
#include "platform/drawing/TrailView.h"
#include "platform/physics/Rigidbody.h"

namespace RaceMechanics::Scripts::Managers {

REGISTER(ObjectPool)

void ObjectPool::OnCreated() {
    for (PoolObject& kind : poolObjects) {
        for (int i = 0; i < kind.Size; i++) {
            SceneObject& copy = Copy(kind.original->Root(), &Object());
            copy.SetActive(false);
            kind.ObjectList.push_back(&copy);
        }
    }
}

SceneObject* ObjectPool::GetObjectFromPool(ObjectType type) {
    // Searched from the back, so of two entries with the same type the later one counts.
    const auto fromLast = std::views::reverse(poolObjects);
    const auto kind = std::ranges::find(fromLast, type, &PoolObject::Type);
    if (kind == fromLast.end()) return nullptr;
    // Entries that have become null must go, since the loop below uses each of them.
    std::erase(kind->ObjectList, nullptr);
    for (const Ref<SceneObject>& object : kind->ObjectList) {
        if (object->IsActive()) continue;
        object->SetActive(true);
        return object;
    }
    // With all copies in use the list grows for good: a Size of 3 becomes 4 at the fourth request.
    SceneObject& copy = Copy(kind->original->Root());
    kind->ObjectList.push_back(&copy);
    return &copy;
}

void ObjectPool::ReturnObjectToPool(SceneObject& object) {
    object.SetParent(&Object());
    object.transform.SetLocalPosition({0, 0, 0});
    object.transform.SetLocalRotation({1, 0, 0, 0});
    if (auto* body = object.GetComponent<Rigidbody>()) body->velocity = {0, 0, 0};
    if (auto* trail = object.GetComponent<TrailView>()) trail->Clear();
    object.SetActive(false);
}

}  // namespace RaceMechanics::Scripts::Managers

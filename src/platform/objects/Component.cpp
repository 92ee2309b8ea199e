/*
 * Keeps a component's enabled flag and its subscriptions. Subscribe sorts these into two lists by
 * the callback that is running, and both ways of ending them search both lists. A change of the
 * flag goes on to World, which shares the inWorld state as a friend.
 */
#include "platform/objects/Component.h"

#include "platform/data/TypeName.h"
#include "platform/objects/World.h"

// Here, not in the header, lest a thousand source files build them again.
Component::Component() = default;
Component::~Component() = default;

std::string Component::Describe() const {
    std::string path;
    for (const SceneObject* above = inWorld.object; above; above = above->Parent()) {
        // On the way up to the root each name goes in front: Wheel, then Car/Wheel, then
        // Garage/Car/Wheel.
        path.insert(0, path.empty() ? above->name : above->name + '/');
    }
    return TypeName(typeid(*this)) + " on " + path;
}

void Component::SetEnabled(bool value) {
    // Setting the same value again must not tell World a second time.
    if (inWorld.enabled == value) return;
    inWorld.enabled = value;
    if (value) {
        World::Enable(*this);
    } else {
        World::Disable(*this);
    }
}

bool Component::AllowsRoutines() const { return Object().IsActive(); }

void Component::Subscribe(ListenerList& event, const Listener& listener) {
    if (inWorld.inOnceOnly) {
        inWorld.untilDestroyed.emplace_back(event, listener);
    } else {
        Subscription& subscription = inWorld.untilDisabled.emplace_back(event, listener);
        if (!inWorld.running) subscription.SetAsleep(true);
    }
}

void Component::Unlisten(ListenerList& event) {
    for (std::vector<Subscription>* list : {&inWorld.untilDisabled, &inWorld.untilDestroyed})
        std::erase_if(*list, [&event](const Subscription& one) { return one.IsTo(event); });
}

void Component::Unsubscribe(ListenerList& event, const Listener& listener) {
    for (std::vector<Subscription>* list : {&inWorld.untilDisabled, &inWorld.untilDestroyed}) {
        // From the back, so that of several equal subscriptions the latest goes, and just that
        // one.
        for (size_t i = list->size(); i-- > 0;) {
            if (!(*list)[i].IsTo(event) || !(*list)[i].Is(listener)) continue;
            list->erase(list->begin() + static_cast<std::ptrdiff_t>(i));
            return;
        }
    }
}

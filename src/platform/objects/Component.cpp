#include "platform/objects/Component.h"

#include "platform/data/TypeName.h"
#include "platform/objects/World.h"

// Here, not in the header, lest a thousand source files build them again.
Component::Component() = default;
Component::~Component() = default;

std::string Component::Describe() const {
    std::string path;
    for (const SceneObject* above = object; above; above = above->Parent()) {
        path.insert(0, path.empty() ? above->name : above->name + '/');
    }
    return TypeName(typeid(*this)) + " on " + path;
}

void Component::SetEnabled(bool value) {
    if (enabled == value) return;
    enabled = value;
    if (value) {
        World::Enable(*this);
    } else {
        World::Disable(*this);
    }
}

bool Component::AllowsRoutines() const { return object->IsActive(); }

void Component::Subscribe(ListenerList& event, const Listener& listener) {
    (inOnceOnly ? untilDestroyed : untilDisabled).emplace_back(event, listener);
}

void Component::Unsubscribe(ListenerList& event, const Listener& listener) {
    for (std::vector<Subscription>* list : {&untilDisabled, &untilDestroyed}) {
        for (size_t i = list->size(); i-- > 0;) {
            if (!(*list)[i].Is(event, listener)) continue;
            list->erase(list->begin() + static_cast<std::ptrdiff_t>(i));
            return;
        }
    }
}

/*
 * Gives out life marks, each a slot and its generation, and raises the generation when a life
 * ends, so that marks of an earlier life no longer fit a slot that is used again.
 */
#include "platform/objects/Ref.h"

#include <stdexcept>
#include <string>
#include <vector>

#include "platform/objects/SceneObject.h"

namespace {
constinit uint32_t firstGenerations[] = {1, 1};
std::vector<uint32_t>& Table() {
    static auto* table = new std::vector<uint32_t>{1, 1};  // outlives every static object
    return *table;
}
std::vector<uint32_t>& FreeSlots() {
    static auto* slots = new std::vector<uint32_t>;
    return *slots;
}
}  // namespace

constinit uint32_t* LifeMark::generations = firstGenerations;

LifeMark LifeMark::New() {
    std::vector<uint32_t>& table = Table();
    std::vector<uint32_t>& freeSlots = FreeSlots();
    if (freeSlots.empty()) {
        table.push_back(1);
        // The push may have moved the entries, so the pointer is taken anew.
        generations = table.data();
        return {static_cast<uint32_t>(table.size() - 1), 1};
    }
    const uint32_t slot = freeSlots.back();
    freeSlots.pop_back();
    // End has raised the generation: after {5, 1} the slot comes back as {5, 2}.
    return {slot, table[slot]};
}

void LifeMark::End() {
    // Ending a life twice would free its slot twice, and two later lives would share it.
    if (!Alive()) return;
    generations[slot]++;
    FreeSlots().push_back(slot);
}

void ThrowMissing(const char* what) {
    // "T *Ref<Label>::operator->() const [T = Label]" -> "Label"
    std::string_view text = what;
    const size_t begin = text.rfind("= ");
    // The 3 is made up of the two characters of "= " and the closing bracket.
    if (begin != text.npos) text = text.substr(begin + 2, text.size() - begin - 3);
    throw std::runtime_error("A missing or destroyed " + std::string(text) + " was used");
}

bool PointAt(const PointerAccess& access, void* reference, SceneObject& object) {
    // The object itself is tried first, then its components in order, and the first that fits is
    // taken.
    if (access.set(reference, &object)) return true;
    for (Component* component : object.Components()) {
        if (access.set(reference, component)) return true;
    }
    return false;
}

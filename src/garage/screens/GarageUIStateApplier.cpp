/*
 * Switches the scene objects of the garage from state to state, laying the patch of the new state
 * over a common base view.
 */
#include "garage/screens/GarageUIStateApplier.h"

#include "platform/data/Registry.h"
#include "platform/objects/SceneObject.h"

namespace UI::Garage {

REGISTER(GarageUIStateApplier)

void GarageUIStateApplier::SetState(const std::string& key) {
    CurrentState = key.empty() ? none : key;
    Apply(noneView);
    // A key without a patch leaves the base view, yet CurrentState keeps that key.
    if (const StatePatch* patch = patches.Find(CurrentState)) Apply(*patch);
}

void GarageUIStateApplier::Apply(const StatePatch& patch) {
    // Showing comes before hiding, so an object in both lists ends up hidden.
    for (SceneObject* object : patch.show)
        if (object) object->SetActive(true);
    for (SceneObject* object : patch.hide)
        if (object) object->SetActive(false);
}

}  // namespace UI::Garage

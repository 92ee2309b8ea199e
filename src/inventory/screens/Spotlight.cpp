/*
 * Lifts a widget above the dark by giving it a Canvas of its own, which is destroyed again before
 * the next one is lifted or when the light goes out.
 */
#include "inventory/screens/Spotlight.h"

#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/RectTransform.h"

namespace InventorySystem {

REGISTER(Spotlight)

void Spotlight::Show(SceneObject& target) {
    Hide();
    _lift = &target.AddComponent<Canvas>();
    _lift->overrideSorting = true;
    _lift->sortingOrder = 7;  // its own object has 6
    Object().SetActive(true);
    // Corners 0 and 2 lie opposite each other, so their mean is the middle.
    const auto corners = RectTransform::On(target).WorldCorners();
    pointer->transform.SetPosition((corners[0] + corners[2]) / 2.0f);
}

void Spotlight::Hide() {
    if (_lift) World::DestroyNow(_lift);
    Object().SetActive(false);
}

}  // namespace InventorySystem

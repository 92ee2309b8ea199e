/*
 * Casts into the user interface at the first press and answers the foremost hit, or null.
 */
#include "core/screens/PointerUtility.h"

#include "platform/input/Input.h"
#include "platform/ui/Ui.h"

SceneObject* PointerUtility::GetUIObjectUnderPointer() {
    if (Input::Presses().empty()) return nullptr;
    const std::vector<SceneObject*> hits = Ui::Raycast(Input::Presses().front().position);
    return hits.empty() ? nullptr : hits.front();
}

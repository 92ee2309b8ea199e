/*
 * Applies the parts that are set, the parent first, so that world position and rotation hold under
 * the new parent.
 */
#include "platform/objects/Placement.h"

#include "platform/objects/SceneObject.h"

void Placement::Apply(SceneObject& object) const {
    if (parent) object.SetParent(parent, keepsPlace);
    if (rotation) object.transform.SetRotation(*rotation);
    if (position) object.transform.JumpTo(*position);
    if (scale) object.transform.SetLocalScale(*scale);
    if (position || rotation) object.TellMoved();
}

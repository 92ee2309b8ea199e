/*
 * Notes the mask in its object's rectangle, adding one if absent, until it is destroyed.
 */
#include "platform/ui/Mask.h"

#include "platform/data/Registry.h"
#include "platform/ui/RectTransform.h"

REGISTER(Mask)

void Mask::OnCreated() { RectTransform::On(Object()).parts.mask = this; }

void Mask::OnDestroyed() {
    if (RectTransform* rect = RectTransform::Of(Object())) rect->parts.mask = nullptr;
}

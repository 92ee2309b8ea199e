#pragma once
#include "platform/objects/Component.h"

class Canvas;

namespace InventorySystem {

/// Darkens the driver's screen but for one widget, at which it points. Nothing else can be tapped. Its object
/// sleeps while there is nothing to show.
class Spotlight final : public Component {
public:
    Ref<SceneObject> pointer;
    FIELDS(pointer)

    void Show(SceneObject& target);
    void Hide();
    bool IsOn() const { return _lift; }

private:
    Ref<Canvas> _lift;
};

}  // namespace InventorySystem

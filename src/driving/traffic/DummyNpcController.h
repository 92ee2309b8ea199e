#pragma once
#include "platform/objects/Component.h"

namespace Mechanic::Traffic {

/// Keeps more cars on the road than there are slots ahead: they drive between the slots.
class DummyNpcController : public Component {
public:
    /// One frame's step of its cars.
    void PathUpdate() {}
};

}  // namespace Mechanic::Traffic

#pragma once
#include "driving/path/CarPathFollower.h"

namespace Mechanic::Path {

/// Carries the rival's car through a race.
class RivalPathFollower : public CarPathFollower {
public:
    RivalPathFollower() : CarPathFollower(false) {}

private:
    void OnFrame() override;
    void OnLateFrame() override;
};

}  // namespace Mechanic::Path

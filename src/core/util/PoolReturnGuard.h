#pragma once
#include "platform/objects/Component.h"

/// Notes whether its object lies in a pool, for those who may be asked twice to return it.
class PoolReturnGuard : public Component {  // spare
public:
    bool InPool = false;
};

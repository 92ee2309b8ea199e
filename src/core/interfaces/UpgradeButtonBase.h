#pragma once
#include <string>

#include "core/parameters/GenericParameter.h"
#include "platform/objects/Component.h"

namespace Interfaces {

/// One of the three upgrades of the car on the idle screen.
class UpgradeButtonBase : public Component {
public:
    /// On every show of its screen.
    virtual void Initialize() = 0;
    /// One level, paid or as a gift. `firstTap`: not one of those that come while the button is held.
    virtual void Upgrade(bool firstTap, bool free) = 0;
    virtual bool IsAffordable() = 0;
    virtual bool IsClaimableWithRewardedAllTime() = 0;
    virtual bool IsClaimableWithRewardedEvery5Level() = 0;  // spare
    virtual std::string GetAdName() const = 0;

protected:
    // For analytics.
    Inject<GenericParameter<std::string>> threeButtonUpgradeName{this, "threeButtonUpgradeName"};
    Inject<GenericParameter<int>> threeButtonUpgradeNewLevel{this, "threeButtonUpgradeNewLevel"};
};

}  // namespace Interfaces

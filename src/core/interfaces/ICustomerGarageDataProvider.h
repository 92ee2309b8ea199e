#pragma once
#include <vector>

struct LevelData;

namespace Interfaces {

/// Which car each level of the endless customer garage uses.
class ICustomerGarageDataProvider {
public:
    virtual ~ICustomerGarageDataProvider() = default;

    /// It goes by its own copy of the main list, whatever it is given.
    virtual const LevelData* GetCurrentLevelData(const std::vector<LevelData>& levels) const = 0;
    virtual int GetCurrentBaseCarRating() const = 0;
    virtual bool CustomerGarageIsUnlocked() const = 0;
    virtual void UnlockCustomerGarage() = 0;
    virtual void LockCustomerGarage() = 0;
};

}  // namespace Interfaces

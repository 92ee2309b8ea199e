#pragma once
struct LevelData;

namespace Interfaces {

/// Which car each level of the endless customer garage uses.
class ICustomerGarageDataProvider {
public:
    virtual ~ICustomerGarageDataProvider() = default;

    /// A row of the main list, or none.
    virtual const LevelData* GetCurrentLevelData() const = 0;
    virtual int GetCurrentBaseCarRating() const = 0;
    virtual bool CustomerGarageIsUnlocked() const = 0;
    virtual void UnlockCustomerGarage() = 0;
    virtual void LockCustomerGarage() = 0;
};

}  // namespace Interfaces

#pragma once
struct LevelData;

namespace Interfaces {

/// The customers' garage: it goes on without end, with the cars of the main list.
class ICustomerGarageDataProvider {
public:
    virtual ~ICustomerGarageDataProvider() = default;

    /// A row of the main list, or none.
    virtual const LevelData* GetCurrentLevelData() const = 0;
    virtual int GetCurrentBaseCarRating() const = 0;
    virtual int GetCustomerGarageLevelID() const = 0;
    virtual void ChangeToNextCustomerGarageLevel() = 0;

    virtual bool CustomerGarageIsUnlocked() const = 0;
    virtual bool CanUnlockCustomerGarage() const = 0;
    virtual void UnlockCustomerGarage() = 0;
    virtual void LockCustomerGarage() = 0;

    /// Whether the player works there.
    virtual bool IsCustomerGarageActive() const = 0;
    virtual bool CanJoinCustomerGarage() const = 0;
    virtual void JoinCustomerGarage() = 0;
    virtual void LeaveCustomerGarage() = 0;
};

}  // namespace Interfaces

/*
 * Declares the customer garage as one object that is both a table asset and the provider which the
 * rest of the game asks. The lists of cars and ratings are rebuilt from tables; the level number
 * and the mode live in injected parameters that other code can share.
 */
#pragma once
#include <vector>

#include "core/data/tables/TableAsset.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Cars.h"

inline namespace Enums {
// An enum class has int beneath it unless it says otherwise, so it can be declared ahead like
// this. A definition with another underlying type wouldn't match.
enum class LevelMode;
}
namespace Interfaces {
class ICarModificationProvider;
class ICarUpgradeQuestHolderProvider;
class ICurrentLevelProvider;
class ILevelDatabaseProvider;
}  // namespace Interfaces

namespace Scriptables {

class LevelSettingsSO;

/// Makes the levels of the customer garage, which never end: each has the next car model of a cycle, as the
/// main list knows it, and the next rating of another.
class CustomerGarageDataSO : public TableAsset, public Interfaces::ICustomerGarageDataProvider {
public:
    void LoadExcel() override;

    const LevelData* GetCurrentLevelData() const override;
    int GetCurrentBaseCarRating() const override;
    bool CustomerGarageIsUnlocked() const override;
    void UnlockCustomerGarage() override;
    void LockCustomerGarage() override;
    int GetCustomerGarageLevelID() const override { return customerGarageLevelID->Value(); }
    void ChangeToNextCustomerGarageLevel() override;
    bool CanUnlockCustomerGarage() const override;
    bool IsCustomerGarageActive() const override;
    bool CanJoinCustomerGarage() const override;
    void JoinCustomerGarage() override;
    void LeaveCustomerGarage() override;

private:
    void Check(const TableCheck& check) const override;

    void ChangeMode(LevelMode mode);
    void ForgetFormerCars() const;

    // Goes up by one with each new customer's car, and nothing in this class lowers it.
    Inject<GenericParameter<int>> customerGarageLevelID{this, "CustomerGarageLevelID"};
    Inject<GenericParameter<LevelMode>> levelMode{this, "LevelMode"};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ICarUpgradeQuestHolderProvider> carUpgradeQuestHolder{this};
    Inject<LevelSettingsSO> levelSettingsSo{this};
    // In step with carRatings: the same index is the same row of the table. After LoadExcel
    // neither is empty.
    std::vector<CarType> orderedCarTypes;
    std::vector<int> carRatings;
    // The level logged last, so that GetCurrentLevelData logs a change and not every call. Mutable
    // because that method is const; it is compared by address and never read through.
    mutable const LevelData* loggedLevel = nullptr;
};

}  // namespace Scriptables

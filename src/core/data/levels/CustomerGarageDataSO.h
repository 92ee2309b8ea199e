#pragma once
#include <vector>

#include "core/data/tables/TableAsset.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/vocabulary/Cars.h"

namespace Scriptables {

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

private:
    void Check(const TableCheck& check) const override;

    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    std::vector<CarType> orderedCarTypes;
    std::vector<int> carRatings;
    mutable const LevelData* loggedLevel = nullptr;
};

}  // namespace Scriptables

#pragma once
#include <vector>

#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/vocabulary/Cars.h"
#include "platform/assets/Asset.h"

class GameData;

namespace Scriptables {

/// Makes the levels of the customer garage, which never end: each has the next car model of a cycle, as the
/// main list knows it, and the next rating of another.
class CustomerGarageDataSO : public Asset, public Interfaces::ICustomerGarageDataProvider {
public:
    AssetRef<GameData> excelData;
    FIELDS(excelData)

    const LevelData* GetCurrentLevelData() const override;
    int GetCurrentBaseCarRating() const override;
    bool CustomerGarageIsUnlocked() const override;
    void UnlockCustomerGarage() override;
    void LockCustomerGarage() override;

private:
    void Read(const Json& content, DataReader& reader) override;
    void LoadExcel();

    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    std::vector<CarType> orderedCarTypes;
    std::vector<int> carRatings;
    mutable const LevelData* loggedLevel = nullptr;
};

}  // namespace Scriptables

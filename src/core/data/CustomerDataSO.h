/*
 * Serves the customer of the current garage, combining table data with portraits held in the
 * asset.
 */
#pragma once
#include "core/data/CustomerInfo.h"
#include "core/interfaces/ICustomerDataProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"

class GameData;

namespace Scriptables {

/// The customers, one for each garage. Texts come from the tables, portraits stand here.
class CustomerDataSO : public Asset, public Interfaces::ICustomerDataProvider {
public:
    AssetRef<GameData> excelData;
    OrderedMap<int, Sprite> CustomerSprites;
    FIELDS(excelData, CustomerSprites)

    const CustomerInfo* GetCustomerData() const override {
        // The garage is asked for on each call, so the answer follows a change of garage without a
        // reload.
        return CustomerData.Find(levelDatabase->GetCurrentGarageID());
    }

private:
    void Read(const Json& content, DataReader& reader) override;
    void LoadExcel();

    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    // Keyed by garage id, and kept out of FIELDS, unlike the portraits.
    OrderedMap<int, CustomerInfo> CustomerData;
};

}  // namespace Scriptables

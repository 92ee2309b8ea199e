/*
 * Keeps the customers by garage number and hands out the one of the current garage or of a given
 * one.
 */
#pragma once
#include "core/data/levels/CustomerInfo.h"
#include "core/data/tables/TableAsset.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerDataProvider.h"
#include "platform/data/OrderedMap.h"

namespace Scriptables {

/// The customers, one for each garage. Texts come from the tables, portraits stand here.
class CustomerDataSO : public TableAsset, public Interfaces::ICustomerDataProvider {
public:
    // By garage, as DivisionID counts them. They must be read before LoadExcel, which puts them
    // into the customers.
    OrderedMap<int, Sprite> CustomerSprites;
    FIELDS_AFTER(TableAsset, CustomerSprites)

    void LoadExcel() override;

    // The pointer leads into CustomerData, which LoadExcel clears, so don't hold it across a
    // reload.
    const CustomerInfo* GetCustomerData() const override {
        return GetCustomerOf(currentLevel->GetCurrentGarageID());
    }
    const CustomerInfo* GetCustomerOf(int garage) const override { return CustomerData.Find(garage); }

private:
    void Check(const TableCheck& check) const override;

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    // Not among the fields: LoadExcel makes it anew from the tables.
    OrderedMap<int, CustomerInfo> CustomerData;
};

}  // namespace Scriptables

#pragma once
#include <string>

#include "core/data/tables/Table.h"
#include "core/vocabulary/Cars.h"
#include "platform/data/Fields.h"

/// What completing a level gives: names of driver chests, or NONE.
struct LevelRewardsData {
    int LevelID = 0;
    std::string DriverChestReward1, DriverChestReward2, DriverChestReward3;
    FIELDS(LevelID, DriverChestReward1, DriverChestReward2, DriverChestReward3)
};
TABLE(LevelRewardsData, LevelRewardsData)
TABLE(LevelRewardsData, CustomerGarageLevelRewardsData)

/// Who orders the cars of a garage, and what is said then.
struct CustomerData {
    int DivisionID = 0;
    std::string CustomerName, CustomerTitle, StartOrderMessage1, StartOrderMessage2, DeliverOrderMessage1,
        DeliverOrderMessage2, CarStartScreenMessage;
    FIELDS(DivisionID, CustomerName, CustomerTitle, StartOrderMessage1, StartOrderMessage2,
           DeliverOrderMessage1, DeliverOrderMessage2, CarStartScreenMessage)
};
TABLE(CustomerData, CustomerData)

/// A level of the customer garage, in the order in which they come and come again.
struct CustomerGarageData {
    ::CarType CarType{};
    int BaseCarRating = 0;
    FIELDS(CarType, BaseCarRating)
};
TABLE(CustomerGarageData, CustomerGarageData)

#pragma once
#include "core/parameters/GenericParameter.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "platform/time/TimeSpan.h"

/// Gives keys and free tickets for the dungeon, once each day of the server's clock. What is left of the day
/// before is gone; bought keys stay.
class DailyAwardDeliverer final : public Component {
public:
    int keysPerReset = 2;
    FIELDS(keysPerReset)

    static TimeSpan GetRemainingTimeUntilReset();

private:
    void OnCreated() override;
    Task<> DeliverAtStart();
    void Deliver();

    Inject<GenericParameter<int>> dailyDungeonRWCount{this, "DailyDungeonRWCount"};
};

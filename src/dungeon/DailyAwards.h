#pragma once
#include <functional>
#include <utility>

#include "core/parameters/GenericParameter.h"
#include "core/time/Orrick.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

enum class DailyAwardResult { Granted, AlreadyClaimed, Error };

/// Decides whether the keys of the day are still due, and remembers the last day that had them.
class DailyAwardSystem {
public:
    explicit DailyAwardSystem(std::function<DateTime()> nowProvider = &OrrickSDK::Orrick::GetTime)
        : _nowProvider(std::move(nowProvider)) {}

    /// The day counts as soon as it is asked for: what fails then is not tried again.
    DailyAwardResult RequestAward(int keysPerReset, const std::function<void(int)>& grantKeys) const;
    bool ShouldAwardToday() const { return GetLastAwardedDay() < Today(); }  // spare
    TimeSpan GetTimeUntilReset() const { return TimeSpan::FromDays(1) - _nowProvider().TimeOfDay(); }
    static TimeSpan GetRemainingTimeUntilReset() { return DailyAwardSystem().GetTimeUntilReset(); }

    static DateTime GetLastAwardedDay();
    static void SetLastAwardedDay(DateTime day);

private:
    DateTime Today() const { return _nowProvider().StartOfDay(); }
    std::function<DateTime()> _nowProvider;
};

/// Gives keys and free tickets for the dungeon, once each day of the server's clock. What is left of the day
/// before is gone; bought keys stay.
class DailyAwardDeliverer final : public Component {
public:
    int keysPerReset = 2;
    FIELDS(keysPerReset)

private:
    void OnCreated() override;
    Task<> DeliverAtStart();
    void Deliver();

    Inject<GenericParameter<int>> dailyDungeonRWCount{this, "DailyDungeonRWCount"};
};

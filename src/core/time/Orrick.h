#pragma once
#include "platform/time/DateTime.h"

namespace OrrickSDK {

/// The game's date and time, UTC: that of the time service at the start, and real time since then, in whole
/// seconds. Events, daily rewards, energy and offline earnings go by it. Testers can shift it, and it stays
/// shifted.
class Orrick {
public:
    /// Before that, `GetTime` knows no date.
    static bool IsInitialized();
    /// Whether the service answered; otherwise it is the device's time.
    static bool TimeFetchedFromServer();
    /// Whether something may be over for good by it: the device's time is only believed where no service is.
    static bool IsReliable();
    static DateTime GetTime();

    // Forward, or back with a negative amount.

    static void AddWeek(int amount) { Shift(TimeSpan::FromDays(7.0 * amount)); }
    static void AddDay(int amount) { Shift(TimeSpan::FromDays(amount)); }
    static void AddHour(int hours) { Shift(TimeSpan::FromHours(hours)); }
    static void AddMinutes(int minutes) { Shift(TimeSpan::FromMinutes(minutes)); }
    static void AddSeconds(int seconds) { Shift(TimeSpan::FromSeconds(seconds)); }

private:
    static void Shift(TimeSpan span);
};

}  // namespace OrrickSDK

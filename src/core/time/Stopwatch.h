#pragma once
#include <memory>

#include "core/time/IStopwatch.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

namespace StopwatchLib {

/// Named countdowns, which go on while the game is closed: boosts, offers, cooldowns. An expired one stays
/// until its owner deletes or replaces it. The component stands in the first scene; it gets the time and the
/// saved countdowns.
class Stopwatch : public Component {
public:
    /// Before that, there are no countdowns, and none can be created or deleted.
    static bool IsInitialized();
    static bool TimeFetchedFromServer();  // spare
    /// Unix milliseconds, by the time service at the start and by real time since.
    static int64_t Now();

    /// Replaces the one of the same name.
    static std::shared_ptr<IStopwatch> Create(std::string_view key, TimeSpan span);
    /// The same at any time: before the start it is noted, and begins with the clock, at the next start if
    /// this one never gets so far.
    static void CreateSoon(std::string_view key, TimeSpan span);
    static bool Has(std::string_view key) { return TryGet(key) != nullptr; }
    /// None when there is none of this name; `Get` and `Delete` throw then.
    static std::shared_ptr<IStopwatch> TryGet(std::string_view key);
    static std::shared_ptr<IStopwatch> Get(std::string_view key);  // spare
    /// Answers whether there was one.
    static bool TryDelete(std::string_view key);
    static void Delete(std::string_view key);  // spare
    static void DeleteAll();                   // spare

private:
    void OnStarted() override;
    void OnApplicationQuit() override;
    void OnDestroyed() override;
    Task<> Start();

    bool hasStarted = false;
};

}  // namespace StopwatchLib

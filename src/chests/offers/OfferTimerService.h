#pragma once
#include <any>
#include <map>
#include <set>
#include <string>
#include <typeindex>

#include "platform/events/Event.h"
#include "platform/injection/Container.h"

namespace Chest::CustomizationChestStack {

/// Named countdowns of offers. They go on while the screen that shows them is away, and end with the game. An
/// offer can leave a record with its countdown, which ends with it.
class OfferTimerService : public ITickable {
public:
    /// Which, its progress, and the seconds that are left.
    Event<const std::string&, float, float> OnTick;
    Event<const std::string&> OnExpired;

    /// One that runs goes on, and only tells where it is.
    void StartIfMissing(const std::string& key, float duration, bool fillCountsDown);
    void Restart(const std::string& key, float duration, bool fillCountsDown);
    void Pause(const std::string& key) { SetPaused(key, true); }
    void Resume(const std::string& key) { SetPaused(key, false); }
    void Cancel(const std::string& key);

    /// Paused or not.
    bool IsRunning(const std::string& key) const { return _timers.contains(key); }
    // Seconds; 0 when there is none.
    float GetRemaining(const std::string& key) const { return Get(key).Remaining; }
    float GetDuration(const std::string& key) const { return Get(key).Duration; }
    /// From 0 to 1, or from 1 to 0 when it fills so.
    float GetProgress(const std::string& key) const { return Get(key).Progress(); }
    /// Answers once for each that has run out.
    bool ConsumeExpired(const std::string& key) { return _expired.erase(key) > 0; }  // spare

    template <class T>
    void SetMetadata(const std::string& key, const T& data) {
        _metadata[key][typeid(T)] = data;
    }
    /// Answers whether there is one.
    template <class T>
    bool TryGetMetadata(const std::string& key, T& data) const {
        const auto records = _metadata.find(key);
        if (records == _metadata.end()) return false;
        const auto record = records->second.find(typeid(T));
        if (record == records->second.end()) return false;
        data = std::any_cast<const T&>(record->second);
        return true;
    }

    void Tick() override;

private:
    struct OfferTimer {
        float Duration = 0, Remaining = 0;
        bool FillCountsDown = false;
        bool Paused = false;
        float Progress() const;
    };
    OfferTimer Get(const std::string& key) const;
    bool IsOver(const std::string& key) const { return IsRunning(key) && GetRemaining(key) <= 0; }
    void SetPaused(const std::string& key, bool paused);
    void Tell(const std::string& key) const { OnTick(key, GetProgress(key), GetRemaining(key)); }

    std::map<std::string, OfferTimer> _timers;
    std::set<std::string> _expired;
    std::map<std::string, std::map<std::type_index, std::any>> _metadata;
};

}  // namespace Chest::CustomizationChestStack

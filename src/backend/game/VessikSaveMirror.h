#pragma once
#include <exception>
#include <optional>
#include <string>
#include <vector>

#include "backend/game/VessikSaveMirrorStats.h"
#include "platform/data/OrderedMap.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

class VessikAuth;
namespace VessikFramework {
class VessikClient;
}

/// Copies what the game saves and deletes to the backend, a batch every few minutes. It keeps the latest
/// change of each key until the backend has taken it, or the game ends.
class VessikSaveMirror : public Component {
public:
    /// Objects in a batch, and seconds between batches. What is below 1, or not above 0, becomes the usual.
    void Configure(int batchSize, float flushInterval);
    void Bind(VessikFramework::VessikClient& client, VessikAuth& auth);
    /// From now on it collects. It sends only after `AllowFlush`.
    void StartMirroring();
    void StopMirroring();
    void AllowFlush();
    /// Sends what is pending now, or once more when it is at it already.
    void RequestFlush();
    /// Goes through all that the backend has, only to measure it.
    Task<> HydrateCollectionAsync();

    // What it is at.

    int PendingCount() const { return static_cast<int>(pending.Count()); }
    int PendingWriteCount() const;                                                   // spare
    int PendingDeleteCount() const { return PendingCount() - PendingWriteCount(); }  // spare
    size_t PendingWriteBytes() const;                                                // spare
    struct PendingEntry {
        std::string Key;
        size_t Bytes;
        bool IsDelete;
    };
    /// The largest first.
    std::vector<PendingEntry> GetPendingSnapshot() const;  // spare
    /// 0 when it is due.
    double SecondsUntilNextFlush() const;
    bool IsBound() const { return client && auth; }
    bool IsMirroring() const { return isMirroring; }  // spare
    bool IsAuthReady() const;
    bool IsFlushReady() const { return isFlushReady; }              // spare
    bool IsFlushInFlight() const { return flushTask.IsRunning(); }  // spare
    double WriteInterval() const { return writeInterval; }          // spare; seconds
    size_t MaxWriteBatchSize() const { return maxWriteBatchSize; }  // spare

    VessikSaveMirrorStats Stats;
    void ResetSessionStats() { Stats = {}; }  // spare

private:
    struct Change {
        std::optional<std::string> value;  // none: the key is deleted
        bool hasFailed = false;            // the backend answered its last batch with an error
        bool isRefused = false;            // the backend did not take it, even alone
        bool waitsForNextFlush = false;    // this one has sent the key already
    };
    using Batch = std::vector<std::pair<std::string, std::optional<std::string>>>;
    enum class Kind { Delete, Write };
    enum class Outcome { Done, Refused, Failed };
    static constexpr int DefaultBatchSize = 60;
    static constexpr float DefaultFlushInterval = 120;  // seconds

    void OnDisabled() override { StopMirroring(); }
    void OnApplicationPause(bool paused) override;
    void OnApplicationFocus(bool focused) override;
    void HandleMirroredSave(const std::string& key, const std::string& value);
    void HandleMirroredDelete(const std::string& key);
    void PressureFlushIfNeeded(const std::string& key);

    Routine FlushLoop();
    Task<> FlushAsync();
    Task<> FlushPendingAsync();
    Task<bool> EnsureReadyForFlushAsync();
    Task<Outcome> FlushChangesAsync(Kind kind);
    Batch TakeBatch(Kind kind, size_t maxCount) const;
    Task<> DeleteAsync(Batch batch);
    Task<> WriteAsync(Batch batch);
    void Settle(const Batch& batch);
    /// Whether smaller batches can find out which object the backend doesn't take.
    bool IsRefused(const Batch& batch, int status) const;
    void MoveBehindOthers(const Batch& batch, bool isRefused);
    Task<> HydrateCollectionCoreAsync();
    Task<> TryRecoverAuthAsync(std::exception_ptr error);

    VessikFramework::VessikClient* client = nullptr;
    VessikAuth* auth = nullptr;
    OrderedMap<std::string, Change> pending;
    size_t maxWriteBatchSize = DefaultBatchSize;
    double writeInterval = DefaultFlushInterval;
    double lastFlushAttempt = -DefaultFlushInterval;
    bool isMirroring = false;
    bool isFlushReady = false;
    bool isFlushRequested = false;
    Task<> flushTask;
    Routine flushLoop;
};

#pragma once
#include <cstdint>
#include <string>

/// What the cloud save has moved since the start of the game.
struct VessikSaveMirrorStats {
    int64_t WriteBytes = 0, ReadBytes = 0;  // of values, in UTF-8
    int WriteRpcCount = 0, DeleteRpcCount = 0, ListRpcCount = 0;
    int ObjectsWritten = 0, ObjectsDeleted = 0, ObjectsListed = 0;
    int FlushCount = 0, HydrateCount = 0;  // those that went well

    double LastFlushAtRealtime = -1;  // its end
    int64_t LastFlushWriteBytes = 0;
    int LastFlushWriteCount = 0, LastFlushDeleteCount = 0;
    double LastFlushDurationMs = 0;
    /// "ok", "auth_not_ready", "delete_failed", "write_failed", "skipped" after an unexpected error, "none"
    /// before the first.
    std::string LastFlushResult = "none";
    bool LastFlushOk() const { return LastFlushResult == "ok"; }
};

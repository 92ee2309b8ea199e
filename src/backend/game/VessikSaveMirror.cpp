/*
 * Collects saves and deletes by key and sends them to the backend in batches. The event handlers
 * fill pending; a loop that looks every second, a pause, a lost focus or too many keys ask for a
 * flush through RequestFlush, which keeps a single flush task running. A flush signs in if needed,
 * sends deletes and then writes, and removes what the backend took; the rest stays pending.
 * Configure and Bind belong before StartMirroring, and a flush can't start before AllowFlush.
 * Hydration only lists the collection for the statistics.
 */
#include "backend/game/VessikSaveMirror.h"

#include <algorithm>
#include <tuple>

#include "backend/client/ApiException.h"
#include "backend/client/VessikClient.h"
#include "backend/game/VessikAuth.h"
#include "backend/game/VessikLogger.h"
#include "core/save/SaveSystem.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"

using namespace VessikFramework;
using Managers::SaveSystem;

REGISTER(VessikSaveMirror)

namespace {

constexpr auto Collection = "save";
constexpr int MaxPendingKeys = 200;  // with more, it doesn't wait for the interval
constexpr int OwnerPermission = 1;   // only the player reads and writes them
constexpr int PageSize = 100;
constexpr int MostPages = 200;  // of a listing, which only measures, and may have no end

/// Whether an error may be due to the objects that were sent, and not to the network, our token or a backend
/// that says it is busy.
bool MayConcernObjects(int status) { return status > 0 && status != 401 && status != 429 && status != 503; }

double MillisecondsSince(double start) { return (Clock::RealTime() - start) * 1000; }

// Stops a failure here, so that the caller still does what follows. FlushAsync relies on it to
// note the time of an attempt that threw.
Task<> RunObservedAsync(Task<> work, std::string_view failure) {
    try {
        co_await work;
    } catch (const std::exception&) {
        VessikLogger::Warn(failure, std::current_exception());
    }
}

}  // namespace

void VessikSaveMirror::Configure(int batchSize, float flushInterval) {
    maxWriteBatchSize = batchSize >= 1 ? batchSize : DefaultBatchSize;
    writeInterval = flushInterval > 0 ? flushInterval : DefaultFlushInterval;
    // Makes a flush due at once: with an interval of 120 and the clock at 30, 120 - (30 + 120) is
    // below 0.
    lastFlushAttempt = -writeInterval;
}

void VessikSaveMirror::Bind(VessikClient& newClient, VessikAuth& newAuth) {
    client = &newClient;
    auth = &newAuth;
}

void VessikSaveMirror::StartMirroring() {
    // A second start would otherwise listen twice.
    if (std::exchange(isMirroring, true)) return;
    Listen(SaveSystem::OnMirroredSave, &VessikSaveMirror::HandleMirroredSave);
    Listen(SaveSystem::OnMirroredDelete, &VessikSaveMirror::HandleMirroredDelete);
    flushLoop = FlushLoop();
}

void VessikSaveMirror::StopMirroring() {
    if (!std::exchange(isMirroring, false)) return;
    // After a new start, AllowFlush is needed again. Pending changes are kept, and a flush that is
    // under way isn't stopped here.
    isFlushReady = false;
    Unlisten(SaveSystem::OnMirroredSave, &VessikSaveMirror::HandleMirroredSave);
    Unlisten(SaveSystem::OnMirroredDelete, &VessikSaveMirror::HandleMirroredDelete);
    flushLoop.Stop();
}

void VessikSaveMirror::AllowFlush() {
    isFlushReady = true;
    // Due again, so the loop sends what is pending at its next look, even if nobody calls
    // RequestFlush.
    lastFlushAttempt = -writeInterval;
}

void VessikSaveMirror::OnApplicationPause(bool paused) {
    // A paused game may be ended without another call, so this doesn't wait for the interval.
    if (paused) RequestFlush();
}
void VessikSaveMirror::OnApplicationFocus(bool focused) {
    if (!focused) RequestFlush();
}

void VessikSaveMirror::HandleMirroredSave(const std::string& key, const std::string& value) {
    PressureFlushIfNeeded(key);
    // Only the value is replaced. The flags stay, so a key that this flush has already sent still
    // waits for the next one, and a refused key is still tried last.
    pending[key].value = value;
}

void VessikSaveMirror::HandleMirroredDelete(const std::string& key) {
    PressureFlushIfNeeded(key);
    // The entry stays, without a value, so that the backend hears of the delete. A save of the
    // same key that wasn't sent yet is replaced by it.
    pending[key].value.reset();
}

void VessikSaveMirror::PressureFlushIfNeeded(const std::string& key) {
    // With 200 keys pending, a new one asks for a flush, while a further change to one of the 200
    // doesn't. Nothing is dropped, so the number can go higher.
    if (PendingCount() >= MaxPendingKeys && !pending.Contains(key)) RequestFlush();
}

int VessikSaveMirror::PendingWriteCount() const {
    int count = 0;
    for (const auto& [key, change] : pending) count += change.value.has_value();
    return count;
}

size_t VessikSaveMirror::PendingWriteBytes() const {
    size_t bytes = 0;
    for (const auto& [key, change] : pending) bytes += change.value ? change.value->size() : 0;
    return bytes;
}

bool VessikSaveMirror::IsAuthReady() const { return auth && auth->IsReady(); }

std::vector<VessikSaveMirror::PendingEntry> VessikSaveMirror::GetPendingSnapshot() const {
    std::vector<PendingEntry> entries;
    for (const auto& [key, change] : pending)
        entries.push_back({key, change.value.value_or("").size(), !change.value});
    std::sort(entries.begin(), entries.end(), [](const PendingEntry& a, const PendingEntry& b) {
        // Bytes are swapped between the sides to sort them downwards, while keys sort upwards: b
        // with 10, a with 10 and c with 50 become c, a, b.
        return std::tie(b.Bytes, a.Key) < std::tie(a.Bytes, b.Key);
    });
    return entries;
}

Routine VessikSaveMirror::FlushLoop() {
    for (;;) {
        co_await RealSeconds(1);
        // With nothing pending the time of the last attempt stands still, so the first change
        // after a long quiet is sent at the next look.
        if (SecondsUntilNextFlush() <= 0 && !pending.IsEmpty()) RequestFlush();
    }
}

double VessikSaveMirror::SecondsUntilNextFlush() const {
    return std::max(0.0, writeInterval - (Clock::RealTime() - lastFlushAttempt));
}

void VessikSaveMirror::RequestFlush() {
    if (!isFlushReady) return;
    // Set before the task starts, because FlushAsync ends at once without it. When a flush is
    // running, the flag makes it go round once more, however many requests came.
    isFlushRequested = true;
    if (!flushTask.IsRunning()) flushTask = FlushAsync();
}

Task<> VessikSaveMirror::FlushAsync() {
    while (std::exchange(isFlushRequested, false) && !pending.IsEmpty()) {
        const double start = Clock::RealTime();
        Stats.LastFlushWriteBytes = Stats.LastFlushWriteCount = Stats.LastFlushDeleteCount = 0;
        Stats.LastFlushResult = "skipped";
        co_await RunObservedAsync(FlushPendingAsync(), "Flush failed");
        // Failed attempts count too; otherwise the loop would try again every second.
        lastFlushAttempt = Stats.LastFlushAtRealtime = Clock::RealTime();
        Stats.LastFlushDurationMs = MillisecondsSince(start);
        if (!Stats.LastFlushOk()) continue;
        Stats.FlushCount++;
        VessikLogger::Log(
            Text::Format("Flush ok: writes={0} deletes={1} writeBytes={2} (~{3:F1} KB) elapsedMs={4:F0}",
                         Stats.LastFlushWriteCount, Stats.LastFlushDeleteCount, Stats.LastFlushWriteBytes,
                         Stats.LastFlushWriteBytes / 1024.0, Stats.LastFlushDurationMs));
    }
}

Task<> VessikSaveMirror::FlushPendingAsync() {
    std::string& result = Stats.LastFlushResult;
    if (!co_await EnsureReadyForFlushAsync()) {
        result = "auth_not_ready";
        co_return;
    }
    // Lets keys go out again that changed while an earlier flush was sending them.
    for (auto&& [key, change] : pending) change.waitsForNextFlush = false;
    const Outcome deletes = co_await FlushChangesAsync(Kind::Delete);
    if (deletes != Outcome::Done) result = "delete_failed";
    // A failure that isn't about single objects ends the flush. Refused deletes don't hold up the
    // writes, but they keep the result from being "ok".
    if (deletes == Outcome::Failed) co_return;
    const Outcome writes = co_await FlushChangesAsync(Kind::Write);
    if (writes != Outcome::Done) {
        result = "write_failed";
    } else if (deletes == Outcome::Done) {
        result = "ok";
    }
}

Task<bool> VessikSaveMirror::EnsureReadyForFlushAsync() {
    // IsBound comes first, as auth may be null. BootAsync runs only when the sign-in isn't ready.
    if (IsBound() && (auth->IsReady() || co_await auth->BootAsync())) co_return true;
    VessikLogger::Warn(Text::Format("Flush skipped (auth not ready); pending={0}", PendingCount()));
    co_return false;
}

/// A single object that the backend refuses must not keep the others from being saved. So a refused batch is
/// halved until that one is found; from then on it comes last, and alone.
Task<VessikSaveMirror::Outcome> VessikSaveMirror::FlushChangesAsync(Kind kind) {
    size_t size = maxWriteBatchSize;
    bool foundRefused = false;
    for (;;) {
        // Taken anew each time, since pending may have changed during the request. If a batch of
        // 60 is refused over its first key, the next have 30, 15, 7, 3 and 1. A smaller batch that
        // goes through keeps its size for the following one.
        const Batch batch = TakeBatch(kind, size);
        if (batch.empty()) co_return Outcome::Done;
        std::exception_ptr error;
        try {
            co_await (kind == Kind::Delete ? DeleteAsync(batch) : WriteAsync(batch));
            Settle(batch);
            continue;
        } catch (const std::exception&) {
            // Kept for later, because co_await isn't allowed inside a catch block.
            error = std::current_exception();
            VessikLogger::Warn(kind == Kind::Delete ? "Delete flush failed" : "Write flush failed", error);
        }
        const int status = StatusOf(error);
        if (!IsRefused(batch, status)) {
            // Marks the objects as failed once and lets others go first in the next flush. If a
            // batch then fails whose objects all have the mark, it is halved.
            if (MayConcernObjects(status)) MoveBehindOthers(batch, false);
            co_await TryRecoverAuthAsync(error);
            co_return Outcome::Failed;
        }
        if (batch.size() > 1) {
            size = batch.size() / 2;
            continue;
        }
        const std::string& key = batch.front().first;
        VessikLogger::Warn(Text::Format("The backend refuses the key {0}; it stays pending.", key));
        // After the first newly refused key the others get full batches again. A second one, or
        // one known from before, ends this kind for now, which limits the requests that a flush
        // spends on refusals.
        const bool isFirst = !std::exchange(foundRefused, true) && !pending[key].isRefused;
        MoveBehindOthers(batch, true);
        if (!isFirst) co_return Outcome::Refused;
        size = maxWriteBatchSize;
    }
}

VessikSaveMirror::Batch VessikSaveMirror::TakeBatch(Kind kind, size_t maxCount) const {
    Batch batch, refused;
    for (const auto& [key, change] : pending) {
        if (change.value.has_value() != (kind == Kind::Write) || change.waitsForNextFlush) continue;
        if (batch.size() == maxCount) break;
        if (!change.isRefused) {
            batch.emplace_back(key, change.value);
        } else if (refused.empty()) {
            refused.emplace_back(key, change.value);
        }
    }
    // A refused key is handed out only when no other is left, and then alone, so it can't spoil a
    // batch.
    return batch.empty() ? refused : batch;
}

Task<> VessikSaveMirror::DeleteAsync(Batch batch) {
    std::vector<DeleteStorageObject> objects;
    for (const auto& [key, value] : batch) objects.push_back({.Collection = Collection, .Key = key});
    co_await client->DeleteStorageObjectsAsync({.Objects = objects});
    // Counted after the answer, so a request that throws adds nothing.
    const int count = static_cast<int>(batch.size());
    Stats.DeleteRpcCount++;
    Stats.ObjectsDeleted += count;
    Stats.LastFlushDeleteCount += count;
}

Task<> VessikSaveMirror::WriteAsync(Batch batch) {
    std::vector<WriteStorageObject> objects;
    int64_t bytes = 0;
    for (const auto& [key, value] : batch) {
        objects.push_back({.Collection = Collection,
                           .Key = key,
                           .Value = value,
                           .Permission_read = OwnerPermission,
                           .Permission_write = OwnerPermission});
        // A value is there, because TakeBatch puts only saves into a batch of writes.
        bytes += value->size();
    }
    co_await client->WriteStorageObjectsAsync({.Objects = objects});
    const int count = static_cast<int>(batch.size());
    Stats.WriteRpcCount++;
    Stats.ObjectsWritten += count;
    Stats.WriteBytes += bytes;
    Stats.LastFlushWriteCount += count;
    Stats.LastFlushWriteBytes += bytes;
}

/// What has changed while it was on its way goes out again with the next flush. In this one, something that
/// changes faster than the backend answers would go out without end.
void VessikSaveMirror::Settle(const Batch& batch) {
    for (const auto& [key, value] : batch) {
        Change& change = pending[key];
        change.waitsForNextFlush = true;
        change.hasFailed = false;
        // If "a" was sent and "b" was saved meanwhile, the key stays with "b". Two deletes compare
        // as equal, having no value.
        if (change.value == value) pending.Erase(key);
    }
}

bool VessikSaveMirror::IsRefused(const Batch& batch, int status) const {
    // These tell that the content is bad, too large or can't be processed, so a single answer is
    // enough.
    if (status == 400 || status == 413 || status == 422) return true;
    // Any other may still be a passing one. If all of them had one before, it is theirs.
    return MayConcernObjects(status) &&
           std::ranges::all_of(batch, [&](const auto& each) { return pending.Get(each.first).hasFailed; });
}

void VessikSaveMirror::MoveBehindOthers(const Batch& batch, bool isRefused) {
    for (const auto& [key, value] : batch) {
        // The value comes from pending, not from the batch, as it may be newer. It is moved out
        // before the erase, and adding the key again puts it at the end.
        const Change change{
            .value = std::move(pending[key].value), .hasFailed = true, .isRefused = isRefused};
        pending.Erase(key);
        pending[key] = change;
    }
}

Task<> VessikSaveMirror::TryRecoverAuthAsync(std::exception_ptr error) {
    const int status = StatusOf(error);
    if (status != 401 && status != 403) co_return;
    VessikLogger::Warn("Auth rejected (401/403); invalidating access and BootAsync.");
    auth->InvalidateAccess();
    // The answer isn't needed: the changes are still pending, and the next flush checks the
    // sign-in itself.
    co_await auth->BootAsync();
}

Task<> VessikSaveMirror::HydrateCollectionAsync() {
    return RunObservedAsync(HydrateCollectionCoreAsync(), "Hydrate failed");
}

Task<> VessikSaveMirror::HydrateCollectionCoreAsync() {
    if (!IsAuthReady()) co_return;
    const double start = Clock::RealTime();
    int pages = 0, objects = 0;
    int64_t bytes = 0;
    std::exception_ptr error;
    try {
        String cursor;
        do {
            const ListStorageObjectsResponse page = co_await client->ListStorageObjectsAsync(
                {.Collection = Collection, .Limit = PageSize, .Next_cursor = cursor});
            pages++;
            Stats.ListRpcCount++;
            for (const StorageObject& object : page.Objects.value_or(std::vector<StorageObject>())) {
                if (object.Key.value_or("").empty()) continue;
                objects++;
                bytes += object.Value.value_or("").size();
            }
            // An empty cursor marks the last page. With 200 pages of 100, the listing stops at
            // 20000 objects at the latest.
            cursor = page.Next_cursor;
        } while (!cursor.value_or("").empty() && pages < MostPages);
    } catch (const std::exception&) {
        error = std::current_exception();
        VessikLogger::Warn("Hydrate failed", error);
    }
    // Pages were counted as they came, but the totals below grow only when the listing got through
    // without an error.
    if (error) co_return co_await TryRecoverAuthAsync(error);
    Stats.HydrateCount++;
    Stats.ObjectsListed += objects;
    Stats.ReadBytes += bytes;
    VessikLogger::Log(Text::Format(
        "Hydrate ok: collection={0} pages={1} objects={2} valueBytes={3} (~{4:F1} KB) elapsedMs={5:F0}",
        Collection, pages, objects, bytes, bytes / 1024.0, MillisecondsSince(start)));
}

/*
 * Keeps named countdowns as pairs of Unix times, so they need no ticking and go on while the game
 * is closed. `Start` fetches the time, loads the saved countdowns and then creates those that
 * `CreateSoon` noted earlier. From then on, each creation or deletion saves the whole map at once.
 * The clock, the map and the flag are shared by all the static methods, and the component only
 * fills and clears them.
 */
#include "core/time/Stopwatch.h"

#include <stdexcept>

#include "core/time/ServerTime.h"
#include "platform/data/DataReader.h"
#include "platform/data/JsonWriter.h"
#include "platform/data/OrderedMap.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/math/Rounding.h"
#include "platform/memory/PerGame.h"
#include "platform/objects/World.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"

using namespace StopwatchLib;

REGISTER(Stopwatch)

namespace {
constexpr std::string_view saveKey = "Quillmere-Stopwatch";
constexpr std::string_view waitingKey = "Quillmere-Stopwatch.waiting";
constexpr int64_t ticksPerMillisecond = TimeSpan::second / 1000;

// The fields are saved under their names here, so renaming one loses touch with countdowns already
// stored.
struct Watch : IStopwatch {
    std::string Identifier;
    int64_t CreationDate = 0;  // Unix milliseconds
    int64_t EndDate = 0;
    FIELDS(Identifier, CreationDate, EndDate)

    void BeginAnew() {
        // Keeps the length and moves both ends: 5000 to 65000, begun anew at 2000, becomes 2000 to
        // 62000. Left alone, it would have 63 seconds to go instead of 60.
        const int64_t length = EndDate - CreationDate;
        CreationDate = Stopwatch::Now();
        EndDate = CreationDate + length;
    }
    const std::string& GetId() const override { return Identifier; }
    TimeSpan RemainingTime() const override {
        return DateTime::FromUnixMilliseconds(EndDate) - DateTime::FromUnixMilliseconds(Stopwatch::Now());
    }
    // At exactly zero it isn't expired yet; one millisecond later it is.
    bool IsExpired() const override { return RemainingTime() < TimeSpan(); }
};

PER_GAME bool isInitialized = false;
PER_GAME ServerTime start;
PER_GAME double startedAt = 0;  // in real seconds of the program
PER_GAME OrderedMap<std::string, std::shared_ptr<Watch>> watches;

void RequireInitialized() {
    // Creating or clearing before the load would save a map without the stored countdowns and so
    // wipe them out.
    if (!isInitialized) throw std::logic_error("[Stopwatch] Not initialized yet.");
}

void Save() {
    JsonWriter json;
    json.BeginObject();
    for (const auto& [key, watch] : watches) json.Member(key, *watch);
    json.EndObject();
    Preferences::Set(saveKey, json.text);
    Preferences::Flush();  // somebody has paid for it, or watched an ad
}

/// A wrong value leaves the others as they are.
template <class T>
OrderedMap<std::string, T> Read(std::string_view key) {
    OrderedMap<std::string, T> saved;
    const std::string_view text = Preferences::GetText(key);
    if (text.empty()) return saved;
    DataReader reader{std::string(key)};
    try {
        reader.Read(Json::Parse(text, key), saved);
    } catch (const JsonError& error) {
        reader.errors.push_back(error.what());
    }
    for (const std::string& error : reader.errors) Log::Error("[Stopwatch] {}", error);
    // The next save overwrites the original text, so a copy is set aside under a key of its own.
    if (!reader.errors.empty()) Preferences::Set(std::string(key) + ".unreadable", text);
    return saved;
}
}  // namespace

void Stopwatch::OnStarted() {
    World::KeepForever(Object());
    // Initialization belongs to one component; a later one stays idle, and its `hasStarted` stays
    // false.
    if (isInitialized) return Log::Error("[Stopwatch] Already initialized.");
    Start().Forget();
}

Task<> Stopwatch::Start() {
    start = co_await FetchServerTime();
    // Must follow the wait and come before the first `Now()`, which measures from it.
    startedAt = Clock::RealTime();
    if (start.isFromServer) Log::Info("[Stopwatch] Synced server time: {}", Now());
    if (!start.problem.empty()) Log::Error("[Stopwatch] {}", start.problem);
    for (const auto& [key, saved] : Read<Watch>(saveKey)) {
        const auto watch = watches[key] = std::make_shared<Watch>(saved);
        // The clock was ahead when it was made, and has been set back.
        if (watch->CreationDate > Now()) watch->BeginAnew();
    }
    // Set after the load, so that nothing can be created over a half-filled map, but before the
    // next loop, because `Create` throws without it.
    hasStarted = isInitialized = true;
    for (const auto& [key, seconds] : Read<double>(waitingKey)) Create(key, TimeSpan::FromSeconds(seconds));
    // Removed only after each countdown was created and saved. If the program ends in between,
    // they are created again at the next start, not lost.
    Preferences::Delete(waitingKey);
}

void Stopwatch::OnApplicationQuit() {
    // Quitting during the fetch must not save, since the map is still empty and would replace the
    // stored one.
    if (isInitialized) Save();
}

void Stopwatch::OnDestroyed() {
    // Only the component that loaded the countdowns may clear them, so destroying an idle one
    // leaves them running.
    if (!hasStarted) return;
    isInitialized = false;
    watches.Clear();
}

bool Stopwatch::IsInitialized() { return isInitialized; }
bool Stopwatch::TimeFetchedFromServer() { return start.isFromServer; }
int64_t Stopwatch::Now() {
    // Counts real time from the fetched start, so setting the device's clock during play changes
    // nothing. `Orrick::Shift` has no effect here either, as this start is a separate one.
    return start.now.ToUnixMilliseconds() + ToLong((Clock::RealTime() - startedAt) * 1000);
}

std::shared_ptr<IStopwatch> Stopwatch::Create(std::string_view key, TimeSpan span) {
    RequireInitialized();
    auto watch = std::make_shared<Watch>();
    watch->Identifier = key;
    watch->CreationDate = Now();
    // Ticks are cut to whole milliseconds. A span of 30 seconds made at 1000000 ends at 1030000; a
    // negative one has expired from the beginning.
    watch->EndDate = watch->CreationDate + span.ticks / ticksPerMillisecond;
    // Somebody who still holds the replaced countdown keeps a working object, but it is no longer
    // found by name or saved.
    watches[key] = watch;
    Save();
    return watch;
}

void Stopwatch::CreateSoon(std::string_view key, TimeSpan span) {
    if (isInitialized) {
        Create(key, span);
        return;
    }
    // Reads the noted ones first, so that they are kept; the same name takes the new length. The
    // length is stored and not an end, since there is no clock yet to reckon one from.
    auto waiting = Read<double>(waitingKey);
    waiting[key] = span.TotalSeconds();
    Preferences::Set(waitingKey, JsonWriter().Value(waiting).text);
    Preferences::Flush();
}

std::shared_ptr<IStopwatch> Stopwatch::TryGet(std::string_view key) {
    const auto* watch = watches.Find(key);
    return watch ? *watch : nullptr;
}

std::shared_ptr<IStopwatch> Stopwatch::Get(std::string_view key) {
    if (auto watch = TryGet(key)) return watch;
    throw std::out_of_range(Text::Format("Watch {0} not found.", key));
}

bool Stopwatch::TryDelete(std::string_view key) {
    const bool found = watches.Erase(key);
    // Before the load the map is empty, so nothing is found and the stored countdowns aren't
    // overwritten.
    if (found) Save();
    return found;
}

void Stopwatch::Delete(std::string_view key) {
    if (!TryDelete(key)) throw std::out_of_range(Text::Format("Watch {0} not found.", key));
}

void Stopwatch::DeleteAll() {
    RequireInitialized();
    watches.Clear();
    Save();
}

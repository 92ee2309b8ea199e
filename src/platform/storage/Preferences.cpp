/*
 * Keeps rows of text in one global map and brings them to a file in batches. Writing and deleting
 * only mark a row and list it as changed; a flush hands that list to the file, and the marks are
 * cleared and deleted rows dropped once the write has succeeded. An empty path stands for no file,
 * and a flush then merely tidies the memory. The store has no lock, so all calls belong on one
 * thread.
 */
#include "platform/storage/Preferences.h"

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "platform/log/Log.h"
#include "platform/storage/Files.h"
#include "platform/storage/PreferencesFile.h"
#include "platform/storage/StorageEvents.h"
#include "platform/text/Parse.h"

namespace {
constexpr double secondsBetweenFlushes = 3;

struct Entry {
    std::string text;
    bool exists = true;  // a deleted key stays until the file knows
    bool changed = false;
};
// Together with `equal_to<>` this lets `find` take a `string_view` without making a string of it
// first.
struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
};
using Entries = std::unordered_map<std::string, Entry, Hash, std::equal_to<>>;

struct Store {
    Entries entries;
    // Points into `entries`. An unordered_map keeps its elements in place when it grows, but a row
    // that is erased while it is listed here would leave a dangling pointer.
    std::vector<Entries::value_type*> changed;
    std::string path;  // none: in memory
    PreferencesFile file;
    bool refused = false;  // the last flush failed, and the log says so
    bool forgets = false;  // the file can't be read, and so nothing is written to it
    bool flushAsked = false;
    // One interval back, so that a change can be written in a first frame at time 0: 0 < -3 + 3 is
    // false.
    double lastFlush = -secondsBetweenFlushes;
} store;

const Entry* Find(std::string_view key) {
    const auto found = store.entries.find(key);
    return found != store.entries.end() && found->second.exists ? &found->second : nullptr;
}

void Change(Entries::value_type& row, std::string_view text, bool exists) {
    Entry& entry = row.second;
    // Writing the same text again, or deleting twice, costs no write.
    if (entry.exists == exists && entry.text == text) return;
    entry.text = text;
    entry.exists = exists;
    if (!entry.changed) store.changed.push_back(&row);
    entry.changed = true;
}

/// Takes a row of the file, but for keys that were written before the file could be opened.
void Load(std::string_view key, const std::string* value) {
    const auto row = store.entries.find(key);
    const bool isKnown = row != store.entries.end();
    if (isKnown && row->second.changed) return;
    // The file is replayed in the order of its writing: of 250 and then 300 under one key, 300
    // stays. A row without a value takes away what an earlier one brought.
    if (value) {
        store.entries[std::string(key)].text = *value;
    } else if (isKnown) {
        store.entries.erase(row);
    }
}

bool OpenFile();

/// Writes what has changed, or all where the file wants that.
bool Write() {
    PreferencesFile& file = store.file;
    // When the folder could not be opened, the path stays set and each flush tries again here.
    // Opening may also clear the path, so that is tested only afterwards.
    if (!file.IsOpen()) OpenFile();
    if (store.path.empty()) return true;
    // These rows refer to the texts in the map, so no entry may change until `file.Write` has
    // returned.
    std::vector<PreferencesFile::Row> rows;
    const auto add = [&](const Entries::value_type& row) {
        rows.push_back({row.first, row.second.exists ? &row.second.text : nullptr});
    };
    if (file.WantsAll()) {
        for (const auto& row : store.entries) add(row);
    } else {
        for (const auto* row : store.changed) add(*row);
    }
    const bool written = file.IsOpen() && file.Write(rows);
    // A series of failures is logged once, until a write succeeds; `OnRefused` is raised for each
    // of them.
    if (!written && !store.refused) {
        Log::Error("Progress cannot be written to {}: {}. The game goes on and tries again", store.path,
                   file.problem);
    }
    store.refused = !written;
    if (!written) Preferences::OnRefused();
    return written;
}

/// Keeps the damaged file aside, so that somebody can still look at it, and begins a new one with what was
/// read.
void Repair() {
    std::string aside;
    int number = 0;
    // Passes over copies that have content: where damaged-1 is taken, this one becomes damaged-2.
    do {
        aside = fmt::format("{}.damaged-{}", store.path, ++number);
    } while (Files::Size(aside) > 0);
    Files::Write(aside, Files::Read(store.path).value_or(""));
    Log::Error("Some progress may be lost: {}: {}. The rest is there; the damaged file is now {}", store.path,
               store.file.problem, aside);
    // Replaces the whole file, since its size counts as 0 after opening. The copy must therefore
    // be made before.
    Write();
}

/// Answers false when another running game has the file.
bool OpenFile() {
    using Result = PreferencesFile::Result;
    const Result result = store.file.Open(store.path, Load);
    if (result == Result::Damaged) Repair();
    if (result == Result::Unreadable)
        Log::Error("Cannot read {}: {}. Nothing will be kept of this game", store.path, store.file.problem);
    if (result == Result::InUse) Log::Error("Another running game uses {}", store.path);
    // What has not been read must not be overwritten.
    store.forgets = result == Result::Unreadable || result == Result::InUse;
    // Without a path the game runs in memory. `forgets` remains, so that `IsDurable` answers false
    // and flushes still raise `OnRefused`.
    if (store.forgets) store.path.clear();
    return result != Result::InUse;
}
}  // namespace

bool Preferences::Open(const std::string& folder) {
    // Changes still waiting go to the previous path, if there was one. Nothing that was set before
    // passes into the new store.
    Close();
    store.path = folder + "/preferences";
    return OpenFile();
}

void Preferences::Close() {
    // Needs the path, the file and the rows, so it comes before they are cleared. Changes that it
    // can't write are lost.
    FlushNow();
    store.file.Close();
    store.entries.clear();
    store.changed.clear();
    store.path.clear();
    store.refused = store.forgets = false;
}

bool Preferences::Has(std::string_view key) { return Find(key); }

bool Preferences::IsKey(std::string_view text) {
    return Has(text) || std::ranges::count(store.file.damagedKeys, text) > 0;
}

// The fallback is handed back as the same view, so its characters must live as long as the result
// is used.
std::string_view Preferences::GetText(std::string_view key, std::string_view otherwise) {
    const Entry* entry = Find(key);
    return entry ? entry->text : otherwise;
}

std::vector<std::string> Preferences::KeysWith(std::string_view part) {
    std::vector<std::string> keys;
    for (const auto& [key, entry] : store.entries)
        if (entry.exists && key.find(part) != key.npos) keys.push_back(key);
    return keys;
}

int Preferences::GetInt(std::string_view key, int otherwise) {
    return Parse<int>(GetText(key)).value_or(otherwise);
}

float Preferences::GetFloat(std::string_view key, float otherwise) {
    return Parse<float>(GetText(key)).value_or(otherwise);
}

void Preferences::Set(std::string_view key, std::string_view text) {
    auto row = store.entries.find(key);
    // A new row begins as one that doesn't exist, so that `Change` sees a difference even when the
    // text is empty.
    if (row == store.entries.end()) row = store.entries.emplace(key, Entry{.exists = false}).first;
    Change(*row, text, true);
}

void Preferences::Set(std::string_view key, AnyNumber number) { Set(key, std::string_view(ToText(number))); }

void Preferences::Delete(std::string_view key) {
    const auto row = store.entries.find(key);
    // Erasing the row here would leave the file without word of it, and the key would be back at
    // the next start.
    if (row != store.entries.end()) Change(*row, {}, false);
}

void Preferences::DeleteAll() {
    for (auto& row : store.entries) Change(row, {}, false);
}

void Preferences::Wipe() {
    DeleteAll();
    Close();
}

void Preferences::Flush() { store.flushAsked = true; }

bool Preferences::IsDurable(std::string_view key) {
    const auto row = store.entries.find(key);
    // A key without a row counts as written, since a deleted one leaves the map only after its
    // flush.
    const bool isWritten = !store.forgets && (row == store.entries.end() || !row->second.changed);
    return isWritten && (store.path.empty() || store.file.Sync());
}

void Preferences::EndFrame(double now) {
    // After a flush at 10, a change waits until 13 unless `Flush` was called. A request made while
    // nothing has changed stays set for the next change.
    if (store.changed.empty() || (!store.flushAsked && now < store.lastFlush + secondsBetweenFlushes)) return;
    // Set whether or not the write succeeds, so that a refusing disk is not tried again in every
    // frame.
    store.lastFlush = now;
    FlushNow();
}

void Preferences::FlushNow() {
    store.flushAsked = false;
    // After a failure the list and its marks stay as they are, and the next flush takes them
    // again.
    if (store.changed.empty() || (!store.path.empty() && !Write())) return;
    if (store.forgets) OnRefused();
    for (auto* row : store.changed) {
        row->second.changed = false;
        if (!row->second.exists) store.entries.erase(store.entries.find(row->first));
    }
    store.changed.clear();
}

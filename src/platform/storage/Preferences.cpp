#include "platform/storage/Preferences.h"

#include <cstdio>
#include <unordered_map>
#include <vector>

#include "platform/log/Log.h"
#include "platform/storage/Files.h"
#include "platform/storage/PreferencesFile.h"
#include "platform/text/Parse.h"

namespace {
constexpr double secondsBetweenFlushes = 3;

struct Entry {
    std::string text;
    bool exists = true;  // a deleted key stays until the file knows
    bool changed = false;
};
struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
};
using Entries = std::unordered_map<std::string, Entry, Hash, std::equal_to<>>;

struct Store {
    Entries entries;
    std::vector<Entries::value_type*> changed;
    std::string path;  // none: in memory
    PreferencesFile file;
    bool refused = false;  // the last flush failed, and the log says so
    bool flushAsked = false;
    double lastFlush = -secondsBetweenFlushes;
} store;

const Entry* Find(std::string_view key) {
    const auto found = store.entries.find(key);
    return found != store.entries.end() && found->second.exists ? &found->second : nullptr;
}

void Change(Entries::value_type& row, std::string_view text, bool exists) {
    Entry& entry = row.second;
    if (entry.exists == exists && entry.text == text) return;
    entry.text = text;
    entry.exists = exists;
    if (!entry.changed) store.changed.push_back(&row);
    entry.changed = true;
}

/// Takes a row of the file, but for keys that were written before the file could be opened.
void Load(std::string_view key, std::string_view value) {
    store.entries.try_emplace(std::string(key), Entry{.text = std::string(value)});
}

PreferencesFile::Result OpenFile() { return store.file.Open(store.path, Load); }

/// Renames an unreadable file, with the log that belongs to it, so that somebody can still look at it.
std::string PutAside(const std::string& path) {
    std::string aside;
    int number = 0;
    do {
        aside = fmt::format("{}.unreadable-{}", path, ++number);
    } while (Files::Size(aside) > 0);
    std::rename(path.c_str(), aside.c_str());
    std::rename((path + "-wal").c_str(), (aside + "-wal").c_str());
    return aside;
}

bool WriteChanges() {
    std::vector<PreferencesFile::Change> changes;
    changes.reserve(store.changed.size());
    for (const auto* row : store.changed) {
        changes.push_back({row->first, row->second.exists ? &row->second.text : nullptr});
    }
    const bool open = store.file.IsOpen() || OpenFile() == PreferencesFile::Result::Fine;
    const bool written = open && store.file.Write(changes);
    if (!written && !store.refused) {
        Log::Error("Progress cannot be written to {}: {}. The game goes on and tries again", store.path,
                   store.file.problem);
    }
    store.refused = !written;
    return written;
}
}  // namespace

bool Preferences::Open(const std::string& folder) {
    using Result = PreferencesFile::Result;
    Close();
    store.path = folder + "/preferences.db";
    bool isNew = Files::Size(store.path) == 0;
    Result result = OpenFile();
    if (result == Result::Unreadable) {
        store.entries.clear();
        const std::string problem = store.file.problem;
        Log::Error("The preferences cannot be read: {}. The game starts afresh; the old file is now {}",
                   problem, PutAside(store.path));
        isNew = true;
        result = OpenFile();
    }
    if (result == Result::InUse) {
        Log::Error("Another running game uses {}", store.path);
        store.path.clear();
    } else if (result == Result::Refused && !isNew) {
        // What has not been read must not be overwritten.
        Log::Error("Cannot open {}: {}. Nothing will be kept of this game", store.path, store.file.problem);
        store.entries.clear();
        store.path.clear();
    }
    return result != Result::InUse;
}

void Preferences::Close() {
    FlushNow();
    store.file.Close();
    store.entries.clear();
    store.changed.clear();
    store.path.clear();
    store.refused = false;
}

bool Preferences::Has(std::string_view key) { return Find(key); }

std::string_view Preferences::GetText(std::string_view key, std::string_view otherwise) {
    const Entry* entry = Find(key);
    return entry ? entry->text : otherwise;
}

int Preferences::GetInt(std::string_view key, int otherwise) {
    return Parse<int>(GetText(key)).value_or(otherwise);
}

float Preferences::GetFloat(std::string_view key, float otherwise) {
    return Parse<float>(GetText(key)).value_or(otherwise);
}

void Preferences::Set(std::string_view key, std::string_view text) {
    auto row = store.entries.find(key);
    if (row == store.entries.end()) row = store.entries.emplace(key, Entry{.exists = false}).first;
    Change(*row, text, true);
}

void Preferences::Set(std::string_view key, AnyNumber number) { Set(key, std::string_view(ToText(number))); }

void Preferences::Delete(std::string_view key) {
    const auto row = store.entries.find(key);
    if (row != store.entries.end()) Change(*row, {}, false);
}

void Preferences::DeleteAll() {
    for (auto& row : store.entries) Change(row, {}, false);
}

void Preferences::Flush() { store.flushAsked = true; }

void Preferences::EndFrame(double now) {
    if (store.changed.empty() || (!store.flushAsked && now < store.lastFlush + secondsBetweenFlushes)) return;
    store.lastFlush = now;
    FlushNow();
}

void Preferences::FlushNow() {
    store.flushAsked = false;
    if (store.changed.empty() || (!store.path.empty() && !WriteChanges())) return;
    for (auto* row : store.changed) {
        row->second.changed = false;
        if (!row->second.exists) store.entries.erase(store.entries.find(row->first));
    }
    store.changed.clear();
}

#include "platform/events/Event.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "platform/data/TypeName.h"
#include "platform/log/ErrorOnce.h"
#include "platform/tasks/Cancel.h"

struct ListenerList::Entries {
    struct Entry {
        Listener listener;
        uint64_t added;        // the change that brought it; they ascend
        uint64_t removed = 0;  // the change that took it out; 0 while it is in
        bool asleep = false;

        /// Whether a raise that began with this change reaches it. Who has been taken out since then is still
        /// told, but a plain object may have gone with that.
        bool Hears(uint64_t began) const {
            if (asleep || !listener.life.Alive()) return false;
            const bool isPlain = listener.life == LifeMark::Always() && listener.target;
            return !removed || (removed > began && !isPlain);
        }
    };
    std::vector<Entry> items;
    size_t count = 0;  // those still in
    int holders = 1;   // the list itself, subscriptions, walks
    int walks = 0;
    uint64_t changes = 0;
    bool keepsCaptures = false;  // of lambdas that were taken out during a walk
    void Release() {
        if (--holders == 0) delete this;
    }
    uint64_t Add(const Listener& listener) {
        items.push_back({listener, ++changes});
        count++;
        return changes;
    }
    void Remove(Entry& entry) {
        if (entry.removed) return;
        entry.removed = ++changes;
        count--;
        keepsCaptures |= walks && entry.listener.free;
        const auto free = walks ? nullptr : std::exchange(entry.listener.free, nullptr);
        void* const target = entry.listener.target;
        Tidy();
        if (free) free(target);  // last: it may change the list again
    }
    void Remove(const Listener& listener) {
        for (size_t i = items.size(); i-- > 0;) {
            if (!items[i].removed && items[i].listener.SameAs(listener)) return Remove(items[i]);
        }
    }
    Entry* Find(uint64_t added) {
        const auto entry = std::lower_bound(items.begin(), items.end(), added,
                                            [](const Entry& one, uint64_t time) { return one.added < time; });
        return entry != items.end() && entry->added == added ? &*entry : nullptr;
    }
    void RemoveAll() {
        changes++;
        for (Entry& entry : items) {
            if (!entry.removed) entry.removed = changes;
        }
        count = 0;
        keepsCaptures = true;
        Tidy();
    }
    /// Drops what was taken out, once that is the greater part: so thousands can go one by one.
    void Tidy() {
        if (walks) return;
        if (std::exchange(keepsCaptures, false)) FreeCaptures();
        if (items.size() > 2 * count)
            std::erase_if(items, [](const Entry& entry) { return entry.removed != 0; });
    }
    void FreeCaptures() {
        std::vector<Listener> gone;  // their ends may change the list again
        for (Entry& entry : items) {
            if (!entry.removed || !entry.listener.free) continue;
            gone.push_back(entry.listener);
            entry.listener.free = nullptr;
        }
        for (const Listener& listener : gone) listener.free(listener.target);
    }
};

ListenerList::~ListenerList() {
    if (!entries) return;
    entries->RemoveAll();
    entries->Release();
}

bool ListenerList::IsEmpty() const { return !entries || entries->count == 0; }

void ListenerList::RemoveAll() {
    if (entries) entries->RemoveAll();
}

void ListenerList::Add(const Listener& listener) {
    if (!entries) entries = new Entries;
    entries->Add(listener);
}

void ListenerList::Remove(const Listener& listener) {
    if (entries) entries->Remove(listener);
}

ListenerList::Walk::Walk(Entries* entries) : entries(entries), began(entries->changes) {
    entries->holders++;
    entries->walks++;
}

ListenerList::Walk::~Walk() {
    entries->walks--;
    entries->Tidy();
    entries->Release();
}

const Listener* ListenerList::Walk::Next() {
    while (next < entries->items.size()) {
        const Entries::Entry& entry = entries->items[next++];
        if (entry.added > began) break;
        if (!entry.Hears(began)) continue;
        current = entry.listener;  // the list may grow and move while the listener runs
        return &current;
    }
    return nullptr;
}

Subscription::Subscription(ListenerList& list, const Listener& listener) : listener(listener) {
    if (!list.entries) list.entries = new ListenerList::Entries;
    entries = list.entries;
    entries->holders++;
    added = entries->Add(listener);
}

void Subscription::SetAsleep(bool value) {
    if (auto* entry = entries ? entries->Find(added) : nullptr) entry->asleep = value;
}

Subscription::Subscription(Subscription&& other) noexcept
    : entries(std::exchange(other.entries, nullptr)), added(other.added), listener(other.listener) {}

Subscription& Subscription::operator=(Subscription&& other) noexcept {
    std::swap(entries, other.entries);
    std::swap(added, other.added);
    std::swap(listener, other.listener);
    return *this;
}

Subscription::~Subscription() { End(); }

bool Subscription::IsTo(const ListenerList& list) const { return entries == list.entries; }

void Subscription::End() {
    ListenerList::Entries* const list = std::exchange(entries, nullptr);
    if (!list) return;
    if (auto* entry = list->Find(added)) list->Remove(*entry);
    list->Release();
}

void ReportListenerError(const std::type_info* type) {
    if (const auto reason = CaughtFailure())
        Log::ErrorOnce("{} failed to handle an event: {}", type ? TypeName(*type) : "A function", *reason);
}

#include "platform/events/Event.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "platform/data/TypeName.h"
#include "platform/log/Log.h"
#include "platform/tasks/Cancel.h"

struct ListenerList::Entries {
    struct Entry {
        Listener listener;
        uint64_t added;        // the change that brought it; they ascend
        uint64_t removed = 0;  // the change that took it out; 0 while it is in

        void Free() const {
            if (listener.free) listener.free(listener.target);
        }
    };
    std::vector<Entry> items;
    size_t count = 0;  // those still in
    int holders = 1;   // the list itself, subscriptions, walks
    int walks = 0;
    uint64_t changes = 0;
    bool holdsCaptures = false;  // of lambdas that were taken out

    ~Entries() {
        for (Entry& entry : items) entry.Free();
    }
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
        holdsCaptures |= entry.listener.free != nullptr;
        Tidy();
    }
    void Remove(const Listener& listener) {
        for (size_t i = items.size(); i-- > 0;) {
            if (!items[i].removed && items[i].listener.SameAs(listener)) return Remove(items[i]);
        }
    }
    void Remove(uint64_t added) {
        const auto entry = std::lower_bound(items.begin(), items.end(), added,
                                            [](const Entry& one, uint64_t time) { return one.added < time; });
        if (entry != items.end() && entry->added == added) Remove(*entry);
    }
    void RemoveAll() {
        changes++;
        for (Entry& entry : items) {
            if (!entry.removed) entry.removed = changes;
        }
        count = 0;
        holdsCaptures = true;
        Tidy();
    }
    /// Drops what was taken out, once that is the greater part: so thousands can go one by one. Captures may
    /// be dear to others and go at once.
    void Tidy() {
        if (walks || (items.size() <= 2 * count && !holdsCaptures)) return;
        holdsCaptures = false;
        std::vector<Entry> gone;
        std::erase_if(items, [&gone](const Entry& entry) {
            if (entry.removed && entry.listener.free) gone.push_back(entry);
            return entry.removed != 0;
        });
        for (const Entry& entry : gone) entry.Free();  // which may change the list again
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
        if ((entry.removed && entry.removed <= began) || !entry.listener.life.Alive()) continue;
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
    if (!entries) return;
    entries->Remove(added);
    entries->Release();
    entries = nullptr;
}

void ReportListenerError(const std::type_info* type) {
    if (const auto reason = CaughtFailure())
        Log::Error("{} failed to handle an event: {}", type ? TypeName(*type) : "A function", *reason);
}

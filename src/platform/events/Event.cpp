#include "platform/events/Event.h"

#include <exception>
#include <vector>

#include "platform/data/TypeName.h"
#include "platform/log/Log.h"
#include "platform/tasks/Cancel.h"

struct ListenerList::Entries {
    struct Entry {
        Listener listener;
        uint32_t removed = 0;  // the change that took it out; 0 while it is in
    };
    std::vector<Entry> items;
    size_t count = 0;  // those still in
    int holders = 1;   // the list itself, subscriptions, walks
    int walks = 0;
    uint32_t changes = 0;

    void Release() {
        if (--holders == 0) delete this;
    }
    void Remove(const Listener& listener) {
        for (size_t i = items.size(); i-- > 0;) {
            if (items[i].removed || !items[i].listener.SameAs(listener)) continue;
            count--;
            if (walks) {
                items[i].removed = ++changes;
            } else {
                items.erase(items.begin() + static_cast<std::ptrdiff_t>(i));
            }
            return;
        }
    }
    void RemoveAll() {
        count = 0;
        if (!walks) return items.clear();
        changes++;
        for (Entry& entry : items) {
            if (!entry.removed) entry.removed = changes;
        }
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
    entries->items.push_back({listener});
    entries->count++;
}

void ListenerList::Remove(const Listener& listener) {
    if (entries) entries->Remove(listener);
}

ListenerList::Walk::Walk(Entries* entries)
    : entries(entries), end(entries->items.size()), began(entries->changes) {
    entries->holders++;
    entries->walks++;
}

ListenerList::Walk::~Walk() {
    if (--entries->walks == 0 && entries->count != entries->items.size()) {
        std::erase_if(entries->items, [](const Entries::Entry& entry) { return entry.removed != 0; });
    }
    entries->Release();
}

const Listener* ListenerList::Walk::Next() {
    while (next < end) {
        const Entries::Entry& entry = entries->items[next++];
        if ((entry.removed && entry.removed <= began) || !entry.listener.life.Alive()) continue;
        current = entry.listener;  // the list may grow and move while the listener runs
        return &current;
    }
    return nullptr;
}

Subscription::Subscription(ListenerList& list, const Listener& listener) : listener(listener) {
    list.Add(listener);
    entries = list.entries;
    entries->holders++;
}

Subscription::Subscription(Subscription&& other) noexcept : entries(other.entries), listener(other.listener) {
    other.entries = nullptr;
}

Subscription& Subscription::operator=(Subscription&& other) noexcept {
    std::swap(entries, other.entries);
    std::swap(listener, other.listener);
    return *this;
}

Subscription::~Subscription() { End(); }

bool Subscription::Is(const ListenerList& list, const Listener& other) const {
    return entries == list.entries && listener.SameAs(other);
}

void Subscription::End() {
    if (!entries) return;
    entries->Remove(listener);
    entries->Release();
    entries = nullptr;
}

void ReportListenerError(const Listener& listener) {
    const std::string who = listener.type ? TypeName(*listener.type) : "A function";
    try {
        throw;
    } catch (const Cancelled&) {
    } catch (const std::exception& error) {
        Log::Error("{} failed to handle an event: {}", who, error.what());
    } catch (...) {
        Log::Error("{} failed to handle an event", who);
    }
}

#pragma once
#include <vector>

#include "assets/ProjectBuilder.h"

/// What a list on the screen shows now. Its items come out of a pool and go back there.
template <class Item>
class PooledItems {
public:
    explicit PooledItems(const char* pool) : pool(pool) {}

    /// Another one at the list's end.
    Item& Add(SceneObject& content) {
        SceneObject& object = ProjectBuilder::GetObjectFromPool(pool, {.parent = &content});
        object.SetAsLastSibling();
        return *items.emplace_back(object.GetComponent<Item>());
    }
    void Release() {
        for (Item* item : items) {
            if (item) ProjectBuilder::ReleaseObjectToPool(pool, item->Object());
        }
        items.clear();
    }
    auto begin() { return items.begin(); }
    auto end() { return items.end(); }

private:
    const char* pool;
    std::vector<Ref<Item>> items;
};

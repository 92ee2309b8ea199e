#pragma once
#include <glm/vec2.hpp>

#include "platform/objects/Component.h"

namespace InventorySystem {

/// What a cell of a long list shows; the owner of the list derives his own.
struct ScrollItemData {
    explicit ScrollItemData(int index) : Index(index) {}
    virtual ~ScrollItemData() = default;
    int Index;
};

/// A cell of a long list. It shows one entry after another.
class ScrollItem : public Component {
public:
    int Index = -1;
    glm::ivec2 GridIndex{0};  // column and row

    virtual void InitItem(int index, glm::ivec2 gridPos, ScrollItemData& data) = 0;
    virtual void ActivatedCustomActions() {}
    virtual void DeactivatedCustomActions() {}
};

/// The same for one kind of data.
template <class T>
class ScrollItemOf : public ScrollItem {
public:
    void InitItem(int index, glm::ivec2 gridPos, ScrollItemData& data) override {
        GridIndex = gridPos;
        Index = index;
        if (auto* own = dynamic_cast<T*>(&data)) InitItemData(*own);
    }
    virtual void InitItemData(T& /*data*/) {}
};

}  // namespace InventorySystem

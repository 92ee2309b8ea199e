/*
 * Keeps rows only for the part of a list that can be seen, and pads the layout group by the height
 * of the missing ones, so that the scroll range stays that of the whole list. `Show` starts
 * afresh, and `Update` then compares the window with the rows at hand in each late frame.
 */
#include "platform/ui/VisibleRows.h"

#include <algorithm>

#include "platform/ui/RectTransform.h"
#include "platform/ui/ScrollView.h"

void VisibleRows::Show(size_t newCount, Make newMake, Release newRelease) {
    Layout::Run();  // or the window doesn't know its size yet
    ReleaseAll();
    if (!group) {
        group = GetComponent<VerticalLayoutGroup>();
        view = Object().GetComponentInParent<ScrollView>(true);
        // Taken only once, since `Update` overwrites the group's own padding afterwards.
        padding = group->padding;
    }
    make = std::move(newMake);
    release = std::move(newRelease);
    count = newCount;
    group->padding = padding;
    group->Changed();
    Update();
}

void VisibleRows::ReleaseAll() {
    for (const Ref<SceneObject>& row : rows)
        if (row) release(*row);
    rows.clear();
    first = 0;
}

void VisibleRows::Update() {
    if (count == 0 || !view) return;
    if (rows.empty()) {
        rows.emplace_back(&make(first));
        // The first row is measured for all. The least of 1 keeps the division by `pitch` sound.
        pitch = Layout::Measure(*RectTransform::Of(*rows[0]), 1).preferred + group->spacing;
        pitch = std::max(pitch, 1.0f);
    }
    const Area window = view->View().LocalArea();
    const glm::vec3 top = group->Rect().WorldCorners()[1];
    // How far the list's first row lies above the window's upper edge, in the view's units.
    const float above = view->View().Place().ToLocal(top).y - window.max.y - padding.top;
    const auto rowAt = [this](float way) {
        return static_cast<size_t>(std::clamp(way / pitch, 0.0f, static_cast<float>(count)));
    };
    const size_t from = std::min(rowAt(above - pitch), count - 1);
    const size_t to = std::max(from + 1, std::min(rowAt(above + window.Size().y + 2 * pitch), count));
    if (from == first && to == first + rows.size()) return;

    const auto leave = [this](size_t place) {
        if (rows[place]) release(*rows[place]);
        rows.erase(rows.begin() + static_cast<ptrdiff_t>(place));
    };
    while (!rows.empty() && first + rows.size() > to) leave(rows.size() - 1);
    for (; !rows.empty() && first < from; first++) leave(0);
    // After a jump past all the old rows, building starts at the new place.
    if (rows.empty()) first = from;
    while (first + rows.size() < to) rows.emplace_back(&make(first + rows.size()));
    while (first > from) {
        SceneObject& row = make(--first);
        // `make` appends the row as the last child, so it has to move before the one that was
        // first.
        row.SetSiblingIndex(rows.front()->SiblingIndex());
        rows.emplace(rows.begin(), &row);
    }
    group->padding.top = padding.top + static_cast<float>(first) * pitch;
    group->padding.bottom = padding.bottom + static_cast<float>(count - to) * pitch;
    group->Changed();
}

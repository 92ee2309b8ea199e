#pragma once
#include "assets/ProjectBuilder.h"
#include "platform/ui/VisibleRows.h"

/// Fills a long list, of which only the rows in the window exist. They come out of a pool; `show` says what
/// one shows, each time that it comes into the window:
///
///     ShowRows<Rank>(*list, "Rank", ranks.size(), [ranks](Rank& row, size_t i) { row.Initialize(ranks[i]);
///     });
template <class Item, class Fill>
void ShowRows(SceneObject& list, const char* pool, size_t count, Fill show) {
    const auto make = [&list, pool, show](size_t index) -> SceneObject& {
        SceneObject& row = ProjectBuilder::GetObjectFromPool(pool, {.parent = &list});
        row.SetAsLastSibling();
        show(row.Need<Item>(), index);
        return row;
    };
    const auto release = [pool](SceneObject& row) { ProjectBuilder::ReleaseObjectToPool(pool, row); };
    list.GetOrAddComponent<VisibleRows>().Show(count, make, release);
}

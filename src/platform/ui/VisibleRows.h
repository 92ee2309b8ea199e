#pragma once
#include <functional>
#include <vector>

#include "platform/ui/LayoutGroups.h"

class ScrollView;

/// Makes only those rows of a long list that its window shows, and one more at each end. It stands on the
/// content of a `ScrollView`, beside its `VerticalLayoutGroup`. All rows are equally high.
class VisibleRows final : public Component {
public:
    using Make = std::function<SceneObject&(size_t index)>;  // a new last child of the content
    using Release = std::function<void(SceneObject& row)>;

    /// From now on it shows so many.
    void Show(size_t count, Make make, Release release);

private:
    void OnLateFrame() override { Update(); }
    void Update();
    void ReleaseAll();

    Ref<VerticalLayoutGroup> group;
    Ref<ScrollView> view;
    Make make;
    Release release;
    Padding padding;  // of the whole list; the group's own stands for the rows that are missing, too
    float pitch = 0;  // from one row to the next
    size_t count = 0;
    size_t first = 0;  // of the rows
    std::vector<Ref<SceneObject>> rows;
};

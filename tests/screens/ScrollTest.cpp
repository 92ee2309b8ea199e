/*
 * Drives a scrolling list that shows long data through a small set of reused cells. The fixture
 * builds window, content and reference cell by hand, and the tests fill the list, drag it like a
 * finger and compare cells with the scroll position. A row takes 120, a cell of 100 and a gap of
 * 20, and all expected positions follow from that.
 */
#include <algorithm>
#include <set>

#include "GameTest.h"
#include "core/screens/DynamicScrollRect.h"
#include "core/screens/ScrollSample.h"
#include "platform/ui/RectTransform.h"

using namespace InventorySystem;

namespace {

/// A window of 400 by 500 with cells of 100 by 100, three side by side.
struct ScrollTest : GameTest {
    ScrollTest() {
        PlayToTheRoad();
        SceneObject& window = SceneObject::New("Window", &Find("Idle/Panel"));
        // The window stays inactive while its parts are put together, and is switched on at the
        // end, when the content has its spacing and its reference cell.
        window.SetActive(false);
        RectTransform::On(window).SetSizeDelta({400, 500});
        view = &window.AddComponent<DynamicScrollRect>();
        SceneObject& content = SceneObject::New("Content", &window);
        RectTransform& place = RectTransform::On(content);
        place.SetAnchors({0, 1}, {1, 1});
        place.SetPivot({0, 1});
        place.SetOffsets({0, 0}, {0, 0});
        list = &content.AddComponent<ScrollContent>();
        list->_fillContent = true;
        // With gaps of 20, three cells need 340 of the 400, and a fourth would need 460.
        list->_spacing = {20, 20};
        SceneObject& cell = SceneObject::New("Cell", &content);
        RectTransform::On(cell);
        cell.AddComponent<Label>();
        list->ReferenceItem = &cell.AddComponent<ScrollItemDefault>();
        content.AddComponent<DemoUI>();
        window.SetActive(true);
        Play(0.1);
    }
    void Fill(int count) {
        ScrollContent::Datum data;
        for (int i = 0; i < count; i++) data.push_back(std::make_shared<ScrollItemData>(i));
        list->RefreshContent(data);
    }
    std::vector<ScrollItemDefault*> Cells() const {
        return list->Object().GetComponentsInChildren<ScrollItemDefault>();
    }
    /// Whether every entry of which a part is in the window has its cell there.
    void ExpectNoGap(int count) const {
        std::set<int> shown;
        for (const ScrollItemDefault* cell : Cells()) {
            EXPECT_EQ(cell->Need<Label>().Text(), std::to_string(cell->Index));
            shown.insert(cell->Index);
        }
        // The window touches five rows at most, which is 15 cells. The limit of 33 leaves some
        // spare rows but fails if cells grow with the data.
        EXPECT_LE(shown.size(), (6 + 4 + 1) * 3);
        for (int i = 0; i < count; i++) {
            // Entry 7 is in row 2, so its top is at 240. At position 300 that gives -60, and the
            // lower 40 of the cell must still be seen.
            const float top = static_cast<float>(i / 3) * 120 - view->Position();
            if (top > -100 && top < 500) EXPECT_TRUE(shown.contains(i)) << i << " at " << view->Position();
        }
    }
    void Drag(float up, int frames) {
        const glm::vec2 from = *Taps::MiddleOf(view->Object());
        Taps::Drag(from, from + glm::vec2(0, up), frames);
    }
    DynamicScrollRect* view;
    ScrollContent* list;
};

TEST_F(ScrollTest, AThousandEntriesShareAFewCells) {
    ExpectNoGap(50);
    Fill(1000);
    ExpectNoGap(1000);
    for (int i = 0; i < 3; i++) Drag(200, 3);  // a fling
    Play(0.2);
    // Counted after the flings, when the list has made the cells it needs for fast scrolling. The
    // long drag below may add six more, two rows, and must otherwise reuse these.
    const size_t made = list->Object().Children().size();
    float last = 0;
    for (int i = 0; i < 40; i++) {
        // Each fourth drag goes back, so that cells are reused in both directions. The fingers
        // alone still move the list by 30 * 200 - 10 * 200 = 4000.
        Drag(i % 4 == 3 ? -200 : 200, 2);
        ExpectNoGap(1000);
        Play(0.1);
        ExpectNoGap(1000);
        last = std::max(last, view->Position());
    }
    EXPECT_GT(last, 3000);
    EXPECT_LE(list->Object().Children().size(), made + 6);
    // Five entries fill two rows, 220 high, which fit into the window. The old position must
    // therefore be dropped at once, before another frame.
    Fill(5);
    EXPECT_EQ(view->Position(), 0);
    EXPECT_EQ(Cells().size(), 5);
}

TEST_F(ScrollTest, PastItsEndsItComesBack) {
    for (const int count : {0, 2, 60}) {
        Fill(count);
        // Sixty entries make 20 rows. Without the gap after the last row and the window's own 500
        // that leaves 1880 to scroll, which twelve drags of 220 overshoot.
        const float end = count == 60 ? 20 * 120 - 20 - 500 : 0;
        for (int i = 0; i < 12; i++) Drag(220, 3);
        Play(3);
        EXPECT_NEAR(view->Position(), end, 0.1) << count;
        EXPECT_EQ(list->CanAddNewItemIntoHead(), count == 60);
        EXPECT_FALSE(list->CanAddNewItemIntoTail());
        for (int i = 0; i < 12; i++) Drag(-220, 3);
        Play(3);
        EXPECT_NEAR(view->Position(), 0, 0.1) << count;
        ExpectNoGap(count);
    }
}

TEST_F(ScrollTest, ACellIsBroughtIntoTheWindow) {
    Fill(60);
    ScrollItemDefault* below = std::ranges::max(Cells(), {}, &ScrollItem::Index);
    const float top = static_cast<float>(below->Index / 3) * 120;
    below->FocusOnItem();
    Play(0.3);
    // The cell's lower edge is brought to the window's lower edge. For index 17, in row 5, the top
    // is 600 and the position becomes 200.
    EXPECT_NEAR(view->Position(), top + 100 - 500, 0.1);
    ExpectNoGap(60);
}

TEST_F(ScrollTest, ACellWithoutASizeShowsNothing) {
    // Without size and gap a row has no height, so no number of rows would ever fill the window.
    RectTransform::On(list->ReferenceItem->Object()).SetSizeDelta({0, 0});
    list->_spacing = {0, 0};
    Fill(10);
    EXPECT_TRUE(Cells().empty());
}

}  // namespace

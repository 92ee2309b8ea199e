/*
 * Turns the canvases into ImGui draw lists and repaints only what has changed. `DrawSheets` walks
 * the canvases from back to front. A `Painting` cuts the widgets of each into pieces of up to
 * twelve, and a piece is painted again only if the signature of its widgets differs from the one
 * it was painted with. `Version` and `SceneCover` tell of the last `Draw`, so that one has to come
 * first in a frame.
 */
#include "platform/ui/UiDrawing.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <span>

#include "platform/drawing/Fonts.h"
#include "platform/drawing/Portraits.h"
#include "platform/input/Input.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Graphic.h"
#include "platform/ui/GuiPanel.h"
#include "platform/ui/RectTransform.h"

namespace {
UiDrawing& Drawing() {
    // Made at first use and never destroyed, so the lists stay valid while other statics are torn
    // down at exit.
    static UiDrawing& drawing = *new UiDrawing;
    return drawing;
}

/// Whether what shows of a rectangle is the whole screen.
bool FillsScreen(const std::array<glm::vec2, 4>& corners, const Area& clip) {
    constexpr float hair = 0.5f;  // pixels
    const Area seen = Area::Around(corners).Within(clip);
    // The wider of the two gaps along each axis. On a screen of 1000 by 500, an area from (0, 0)
    // to (1000, 499.8) misses 0.2 pixels and still fills it. `lean` rules out turned rectangles,
    // whose bounds could fill the screen while their corners leave gaps.
    const glm::vec2 missing = glm::max(seen.min, Input::ScreenSize() - seen.max);
    const float lean = std::abs(corners[1].x - corners[0].x) + std::abs(corners[3].y - corners[0].y);
    return std::max({missing.x, missing.y, lean}) < hair;
}

/// Sums up values in one number.
struct Signature {
    uint64_t sum;

    template <class T>
    void Add(const T& value) {
        // Values go in by their bits, four bytes at a time, so a type needs a size that is a
        // multiple of four. Padding would count as well.
        static_assert(sizeof value % sizeof(uint32_t) == 0);
        uint32_t words[sizeof value / sizeof(uint32_t)];
        std::memcpy(words, &value, sizeof value);
        // The old sum takes part twice, which makes the order of the values matter too.
        for (const uint32_t word : words) sum = (sum ^ word) * 0x9E3779B97F4A7C15u + (sum >> 29);
    }
};
}  // namespace

const Ui::DrawLists& Ui::Draw() { return Drawing().Draw(); }
uint64_t Ui::Version() { return Drawing().Version(); }
float Ui::SceneCover() { return Drawing().SceneCover(); }

/// Gathers what a canvas shows, and draws what has changed.
struct UiDrawing::Painting final : Sheets::Visitor {
    // Starts again at the sheet's first piece. Pieces are matched by their place in the walk, so
    // their lists can be reused.
    Painting(Painter& painter, Sheet& sheet) : painter(painter), sheet(sheet) { sheet.used = 0; }

    void Visit(RectTransform& rect, const Sheets::Shown& shown) override {
        if (shown.alpha <= 0) return;
        signature.Add(rect.Life());
        signature.Add(rect.Version());
        signature.Add(shown.alpha);
        signature.Add(shown.clip);
        signature.Add(shown.drawnSize);
        // A flat rectangle changes its place with its transform only; how a panel looks is up to the camera,
        // too.
        if (shown.inWorld) {
            signature.Add(shown.ToScreen(rect));
        } else {
            signature.Add(rect.Place().Version());
        }
        for (const Graphic* graphic : rect.parts.graphics) signature.Add(graphic->changes);
        widgets[count++] = {&rect, shown};
        // Thirty widgets make pieces of 12, 12 and 6. A new widget near the front shifts those
        // behind it, so the later pieces are painted anew as well.
        if (count == most) FinishPiece();
    }

    void FinishPiece() {
        // Happens at the end of a canvas that shows nothing or a multiple of twelve widgets.
        if (count == 0) return;
        // Pieces beyond `used` stay for later frames. The lists live on the heap, so pointers to
        // them survive when the vector grows.
        if (sheet.used == sheet.pieces.size())
            sheet.pieces.push_back({std::make_unique<ImDrawList>(&Painter::Shared())});
        Piece& piece = sheet.pieces[sheet.used++];
        if (piece.signature != signature.sum) {
            // New portraits may take the others' places; then the next frame draws once more.
            piece.signature = signature.sum;
            piece.cover = 0;
            painter.StartList(*piece.list);
            for (size_t i = 0; i < count; i++) Paint(piece, *widgets[i].rect, widgets[i].shown);
        }
        count = 0;
        signature = First();
    }

private:
    static constexpr size_t most = 12;
    struct Widget {
        RectTransform* rect;
        Sheets::Shown shown;
    };

    // Seeds a signature with the font version in the lower 32 bits and that of the portraits in
    // the upper ones. A change of either atlas thus repaints the pieces, whose texture coordinates
    // may be out of date.
    static Signature First() { return {Fonts::Version() | uint64_t{Portraits::Version()} << 32}; }

    void Paint(Piece& piece, const RectTransform& rect, const Sheets::Shown& shown) const {
        const glm::mat3 toScreen = shown.DrawnToScreen(rect);
        const auto corners = rect.ScreenCorners(toScreen);
        if (!corners) return;
        if (!shown.inWorld && FillsScreen(*corners, shown.clip)) {
            // The strongest single graphic counts, not their sum: one that covers 0.6 at an alpha
            // of 0.5 gives 0.3.
            for (const Graphic* graphic : rect.parts.graphics)
                piece.cover = std::max(piece.cover, shown.alpha * graphic->Cover());
        }
        // A text may reach out of its rectangle, but not far.
        Area reach = Area::Around(*corners);
        const glm::vec2 size = reach.Size();
        // Grows the bounds by their own size on each side: 100 by 40 at the origin reaches from
        // (-100, -40) to (200, 80). What lies outside the clip even then is not painted. Clip and
        // place are in the signature, so the piece is painted again once it scrolls into sight.
        reach = {reach.min - size, reach.max + size};
        if (reach.Within(shown.clip).IsEmpty()) return;
        for (const Graphic* graphic : rect.parts.graphics) {
            painter.Start(toScreen, rect.LocalArea(), shown.clip, shown.alpha);
            graphic->Paint(painter);
            painter.Finish();
        }
    }

    Painter& painter;
    Sheet& sheet;
    Signature signature = First();
    std::array<Widget, most> widgets;
    size_t count = 0;
};

// The reference holds only until the next call, which may add a sheet and move the others.
UiDrawing::Sheet& UiDrawing::Find(const Canvas& canvas) {
    for (Sheet& sheet : sheets) {
        if (sheet.canvas == &canvas) return sheet;
    }
    return sheets.emplace_back(Sheet{&canvas, {}});
}

const Ui::DrawLists& UiDrawing::Draw() {
    const unsigned letters = Fonts::Version();
    DrawSheets();
    // Pieces seeded with the older font version no longer match in the second pass and are painted
    // again, while the others are kept.
    if (Fonts::Version() != letters) DrawSheets();  // new ones took the places of others
    return lists;
}

void UiDrawing::DrawSheets() {
    for (Sheet& sheet : sheets) sheet.isShown = false;
    lists.clear();
    sceneCover = 0;
    Signature drawn{0};
    for (const Canvas* canvas : Sheets::InOrder()) {
        Sheet& sheet = Find(*canvas);
        sheet.isShown = true;
        Painting painting(painter, sheet);
        Sheets::Walk(*canvas, painting);
        painting.FinishPiece();
        const std::span pieces(sheet.pieces.data(), sheet.used);
        float cover = 0;
        for (const Piece& piece : pieces) cover = std::max(cover, piece.cover);
        // A canvas that hides the whole screen drops the lists below it and their signatures, so
        // movement down there leaves the version as it is.
        if (cover >= 1) {  // nobody sees what moves below
            lists.clear();
            drawn = {0};
        }
        sceneCover = std::max(sceneCover, cover);
        for (const Piece& piece : pieces) {
            lists.push_back(piece.list.get());
            drawn.Add(piece.signature);
        }
    }
    // `lists` points only into sheets shown in this pass, so the others can go. Moving a sheet
    // leaves its draw lists where they are.
    std::erase_if(sheets, [](const Sheet& sheet) { return !sheet.isShown; });
    if (const ImDrawData* panels = GuiPanel::Drawn()) {
        for (int i = 0; i < panels->CmdListsCount; i++) lists.push_back(panels->CmdLists[i]);
        // Adding the previous version to the sum gives a new one at each pass while panels show.
        drawn.Add(version);  // they are drawn anew each time
    }
    version = drawn.sum;
}

#include "platform/ui/UiDrawing.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "platform/drawing/Fonts.h"
#include "platform/drawing/Portraits.h"
#include "platform/input/Input.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Graphic.h"
#include "platform/ui/GuiPanel.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Ui.h"

namespace {
UiDrawing& Drawing() {
    static UiDrawing& drawing = *new UiDrawing;
    return drawing;
}

/// Whether what shows of a rectangle is the whole screen.
bool FillsScreen(const std::array<glm::vec2, 4>& corners, const Area& clip) {
    constexpr float hair = 0.5f;  // pixels
    const Area seen = Area::Around(corners).Within(clip);
    const glm::vec2 missing = glm::max(seen.min, Input::ScreenSize() - seen.max);
    const float lean = std::abs(corners[1].x - corners[0].x) + std::abs(corners[3].y - corners[0].y);
    return std::max({missing.x, missing.y, lean}) < hair;
}
}  // namespace

ImDrawData& Ui::Draw() { return Drawing().Draw(); }
bool Ui::HidesScene() { return Drawing().HidesScene(); }

/// Sums up what a canvas shows, without drawing it.
struct UiDrawing::Signing final : Sheets::Visitor {
    uint64_t signature = Fonts::Version() | uint64_t{Portraits::Version()} << 32;

    template <class T>
    void Add(const T& value) {
        static_assert(sizeof value % sizeof(uint32_t) == 0);
        uint32_t words[sizeof value / sizeof(uint32_t)];
        std::memcpy(words, &value, sizeof value);
        for (const uint32_t word : words)
            signature = (signature ^ word) * 0x9E3779B97F4A7C15u + (signature >> 29);
    }
    void Visit(RectTransform& rect, const Sheets::Shown& shown) override {
        Add(rect.Life());
        Add(rect.Version());
        Add(shown.alpha);
        Add(shown.clip);
        Add(shown.drawnSize);
        // A flat rectangle changes its place with its transform only; how a panel looks is up to the camera,
        // too.
        if (shown.inWorld) {
            Add(shown.ToScreen(rect));
        } else {
            Add(rect.Place().Version());
        }
        for (const Graphic* graphic : rect.parts.graphics) Add(graphic->changes);
    }
};

struct UiDrawing::Painting final : Sheets::Visitor {
    explicit Painting(Painter& painter) : painter(painter) {}
    Painter& painter;
    bool hidesAll = false;

    void Visit(RectTransform& rect, const Sheets::Shown& shown) override {
        const glm::mat3 toScreen = shown.DrawnToScreen(rect);
        const auto corners = rect.ScreenCorners(toScreen);
        if (!corners || shown.alpha <= 0) return;
        hidesAll |= !shown.inWorld && shown.alpha >= 1 && FillsScreen(*corners, shown.clip) &&
                    std::ranges::any_of(rect.parts.graphics, &Graphic::IsOpaque);
        // A text may reach out of its rectangle, but not far.
        Area reach = Area::Around(*corners);
        const glm::vec2 size = reach.Size();
        reach = {reach.min - size, reach.max + size};
        if (reach.Within(shown.clip).IsEmpty()) return;
        for (const Graphic* graphic : rect.parts.graphics) {
            painter.Start(toScreen, rect.LocalArea(), shown.clip, shown.alpha);
            graphic->Paint(painter);
            painter.Finish();
        }
    }
};

UiDrawing::Sheet& UiDrawing::Find(const Canvas& canvas) {
    for (Sheet& sheet : sheets) {
        if (sheet.canvas == &canvas) return sheet;
    }
    return sheets.emplace_back(
        Sheet{&canvas, std::make_unique<ImDrawList>(&Painter::Shared()), 0, false, false});
}

ImDrawData& UiDrawing::Draw() {
    for (Sheet& sheet : sheets) sheet.isShown = false;
    lists.clear();
    hidesScene = false;
    for (const Canvas* canvas : Sheets::InOrder()) {
        Sheet& sheet = Find(*canvas);
        sheet.isShown = true;
        Signing signing;
        Sheets::Walk(*canvas, signing);
        if (signing.signature != sheet.signature) {
            painter.StartList(*sheet.list);
            Painting painting(painter);
            Sheets::Walk(*canvas, painting);
            // New letters or portraits may have taken the others' places; then the next frame draws once
            // more.
            sheet.signature = signing.signature;
            sheet.hidesAll = painting.hidesAll;
        }
        if (sheet.hidesAll) lists.clear(), hidesScene = true;
        lists.push_back(sheet.list.get());
    }
    std::erase_if(sheets, [](const Sheet& sheet) { return !sheet.isShown; });
    if (const ImDrawData* panels = GuiPanel::Drawn())
        lists.insert(lists.end(), panels->CmdLists, panels->CmdLists + panels->CmdListsCount);

    data.Valid = true;
    data.CmdLists = lists.data();
    data.CmdListsCount = static_cast<int>(lists.size());
    data.TotalVtxCount = data.TotalIdxCount = 0;
    for (const ImDrawList* list : lists) {
        data.TotalVtxCount += list->VtxBuffer.Size;
        data.TotalIdxCount += list->IdxBuffer.Size;
    }
    data.DisplaySize = {Input::ScreenSize().x, Input::ScreenSize().y};
    data.FramebufferScale = {1, 1};
    return data;
}

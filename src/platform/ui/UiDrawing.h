#pragma once
#include <imgui.h>

#include <memory>
#include <vector>

#include "platform/ui/Painter.h"
#include "platform/ui/Sheets.h"
#include "platform/ui/Ui.h"

/// Keeps the drawing of each few widgets until something on one of them changes.
class UiDrawing {
public:
    const Ui::DrawLists& Draw();
    uint64_t Version() const { return version; }
    float SceneCover() const { return sceneCover; }

private:
    /// Some widgets that are drawn one after another.
    struct Piece {
        std::unique_ptr<ImDrawList> list;
        uint64_t signature = 0;  // of all that it shows
        float cover = 0;         // how much of the whole screen's width and height it hides
    };
    struct Sheet {
        const Canvas* canvas;
        std::vector<Piece> pieces;
        size_t used = 0;  // of the pieces
        bool isShown = false;
    };
    struct Painting;
    void DrawSheets();
    Sheet& Find(const Canvas& canvas);

    Painter painter;
    std::vector<Sheet> sheets;
    Ui::DrawLists lists;
    uint64_t version = 0;
    float sceneCover = 0;
};

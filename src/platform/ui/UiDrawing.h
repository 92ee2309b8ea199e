#pragma once
#include <imgui.h>

#include <memory>
#include <vector>

#include "platform/ui/Painter.h"
#include "platform/ui/Sheets.h"

/// Keeps each canvas's drawing until something on it changes.
class UiDrawing {
public:
    ImDrawData& Draw();
    /// Whether nothing can be seen behind what was drawn last.
    bool HidesScene() const { return hidesScene; }

private:
    struct Sheet {
        const Canvas* canvas;
        std::unique_ptr<ImDrawList> list;
        uint64_t signature;  // of all that it shows
        bool isShown;
        bool hidesAll;  // that is behind it
    };
    struct Signing;
    struct Painting;
    Sheet& Find(const Canvas& canvas);

    Painter painter;
    std::vector<Sheet> sheets;
    std::vector<ImDrawList*> lists;
    ImDrawData data;
    bool hidesScene = false;
};

/*
 * Runs one Dear ImGui frame for all enabled panels. Panels enter and leave `shown` as they are
 * enabled and disabled, and the first one creates the context. `DrawAll` sets the scale, feeds the
 * input, begins the frame, and then opens a window over each panel's rectangle for its `OnGui`.
 * `Drawn` hands out the result afterwards.
 */
#include "platform/ui/GuiPanel.h"

#include <imgui.h>
#include <imgui_internal.h>

#include <algorithm>
#include <cmath>

#include "platform/drawing/Fonts.h"
#include "platform/input/Input.h"
#include "platform/log/Log.h"
#include "platform/time/Clock.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/RectTransform.h"

namespace {
std::vector<GuiPanel*> shown;
bool isScrolling = false;  // by the finger

void BeginContext() {
    ImGui::CreateContext(&Fonts::Atlas());
    // Without a file name ImGui saves no window settings.
    ImGui::GetIO().IniFilename = nullptr;
#if IMGUI_VERSION_NUM >= 19200
    Fonts::Atlas().OwnerContext = ImGui::GetCurrentContext();
    ImGui::GetIO().ConfigErrorRecoveryEnableAssert = false;
#endif
}

/// As large as the game's own letters, on every screen.
void Scale(float pixels) {
    static float now = 0;
    if (std::exchange(now, pixels) == pixels) return;
    // `ScaleAllSizes` multiplies what is there, so the style starts from its defaults at each new
    // scale; otherwise the factors would pile up.
    ImGuiStyle& style = ImGui::GetStyle() = {};
    style.FramePadding = {12, 14};
    style.ItemSpacing = {12, 12};
    style.ScrollbarSize = 20;
    style.FrameRounding = style.GrabRounding = 12;
    style.WindowBorderSize = 0;
    style.ScaleAllSizes(pixels);
    ImGui::GetIO().FontGlobalScale = pixels;
}

void TellKey(ImGuiIO& io, ImGuiKey name, Key key) {
    const bool isHeld = Input::KeyHeld(key);
#if IMGUI_VERSION_NUM < 18700  // Debian 12
    io.KeyMap[name] = name;
    io.KeysDown[name] = isHeld;
#else
    io.AddKeyEvent(name, isHeld);
#endif
}

void ReadInput() {
    ImGuiIO& io = ImGui::GetIO();
    const glm::vec2 screen = Input::ScreenSize(), mouse = Input::MousePosition();
    io.DisplaySize = {screen.x, screen.y};
    // ImGui needs a time above zero, even in a frame in which none has passed.
    io.DeltaTime = std::max(static_cast<float>(Clock::UnscaledDelta()), 1e-4f);
    // ImGui counts y from the top, `Input` from the bottom: on a screen 1920 high, 1800 becomes
    // 120.
    io.MousePos = {mouse.x, screen.y - mouse.y};
    static bool wasHeld = false;  // a finger comes from nowhere: ImGui first sees where it is, then a press
    io.MouseDown[0] = std::exchange(wasHeld, Input::MouseHeld());
    io.MouseWheel = Input::Scroll().y;
    io.AddInputCharactersUTF8(Input::TypedText().c_str());
    TellKey(io, ImGuiKey_Backspace, Key::Backspace);
    TellKey(io, ImGuiKey_Delete, Key::Delete);
    TellKey(io, ImGuiKey_Enter, Key::Enter);
    TellKey(io, ImGuiKey_LeftArrow, Key::Left);
    TellKey(io, ImGuiKey_RightArrow, Key::Right);
}

/// ImGui scrolls with a wheel only. What moves up and down scrolls; to the side it moves a slider.
void ScrollWithFinger() {
    const ImVec2 way = ImGui::GetMouseDragDelta(0, 0);
    if (!ImGui::IsMouseDown(0)) isScrolling = false;
    // With letters 20 high and 5 to the side, the drag has to pass 20 up or down. It then stays a
    // scroll until release.
    if (std::abs(way.y) > 2 * std::abs(way.x) + ImGui::GetFontSize() / 2) isScrolling = true;
    // A window with nothing to scroll passes the drag on to the one around it.
    ImGuiWindow* window = GImGui->HoveredWindow;
    while (window && window->ScrollMax.y <= 0) window = window->ParentWindow;
    if (!isScrolling || !window) return;
    ImGui::ClearActiveID();  // nothing gets pressed on the way
    // Down is positive here, so the content follows the finger.
    ImGui::SetScrollY(window, window->Scroll.y - ImGui::GetIO().MouseDelta.y);
}
}  // namespace

void GuiPanel::OnEnabled() {
    if (!ImGui::GetCurrentContext()) BeginContext();
    shown.push_back(this);
}
void GuiPanel::OnDisabled() { std::erase(shown, this); }

void GuiPanel::DrawAll() {
    if (shown.empty()) return;
    const Canvas* canvas = RectTransform::On(shown.front()->Object()).GetCanvas();
    // The first panel's canvas sets the scale for all of them.
    Scale(canvas ? canvas->Scale() : 1);
    ReadInput();
    ImGui::NewFrame();
    // Comes after `NewFrame`, which finds the hovered window, and before the panels, whose `Begin`
    // applies the new scroll position.
    ScrollWithFinger();
    for (GuiPanel* panel : shown) {
        const auto corners = RectTransform::On(panel->Object()).ScreenCorners();
        if (!corners) continue;
        const Area area = Area::Around(*corners);
        ImGui::SetNextWindowPos({area.min.x, Input::ScreenSize().y - area.max.y});
        ImGui::SetNextWindowSize({area.Size().x, area.Size().y});
        ImGui::Begin(
            panel->Name().c_str(), nullptr,
            ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoSavedSettings);
        try {
            panel->OnGui();
            ImGui::End();
        } catch (const std::exception& error) {
            Log::Error("{}: {}", panel->Describe(), error.what());
            // All that it has begun ends, its window, too.
#if IMGUI_VERSION_NUM < 19200  // later `Render` does it
            ImGui::ErrorCheckEndFrameRecover(nullptr);
#endif
        }
    }
    ImGui::Render();
}

// With no panel left, ImGui would still hold its last picture, and before the first one there is
// no context to ask.
const ImDrawData* GuiPanel::Drawn() { return shown.empty() ? nullptr : ImGui::GetDrawData(); }

bool GuiPanel::WantsKeyboard() { return !shown.empty() && ImGui::GetIO().WantTextInput; }

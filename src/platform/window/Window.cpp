#include "platform/window/Window.h"

#include <SDL.h>

#include <algorithm>
#include <stdexcept>
#include <string>

#include "platform/input/ScreenInput.h"

void* X11Handle(SDL_Window* window);  // in X11Handle.cpp

namespace {
constexpr double frameLength = 1.0 / 60;

[[noreturn]] void Fail(const char* what) {
    const std::string reason = std::string(what) + ": " + SDL_GetError();
    SDL_Quit();
    throw std::runtime_error(reason);
}

double Now() {
    return static_cast<double>(SDL_GetPerformanceCounter()) /
           static_cast<double>(SDL_GetPerformanceFrequency());
}

/// 0 for keys that the game has no use for.
int KeyOf(SDL_Keycode code) {
    if (code > 0 && code <= 127) return code;
    switch (code) {
        case SDLK_AC_BACK:
            return static_cast<int>(Key::Back);
        case SDLK_KP_ENTER:
            return static_cast<int>(Key::Enter);
        case SDLK_LEFT:
            return static_cast<int>(Key::Left);
        case SDLK_RIGHT:
            return static_cast<int>(Key::Right);
        case SDLK_UP:
            return static_cast<int>(Key::Up);
        case SDLK_DOWN:
            return static_cast<int>(Key::Down);
        case SDLK_F1:
            return static_cast<int>(Key::F1);
        case SDLK_F2:
            return static_cast<int>(Key::F2);
        case SDLK_F3:
            return static_cast<int>(Key::F3);
        case SDLK_F4:
            return static_cast<int>(Key::F4);
        default:
            return 0;
    }
}
}  // namespace

Window::Window(const char* title, glm::ivec2 size) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    if (!SDL_getenv("SDL_VIDEODRIVER")) SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) Fail("No display to open a window on");

    // A laptop's screen may be lower than a phone's picture.
    SDL_Rect usable;
    if (SDL_GetDisplayUsableBounds(0, &usable) == 0 && usable.h > 0) {
        const float fit = std::min(1.0f, static_cast<float>(usable.h) / static_cast<float>(size.y));
        size = glm::ivec2(glm::vec2(size) * fit);
    }
    window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window) Fail("The window could not be opened");
    if (!NativeHandle()) Fail("The display has no X11");
    SetTextEntry(false);
}

Window::~Window() {
    SDL_DestroyWindow(window);
    SDL_Quit();
}

void* Window::NativeHandle() const { return X11Handle(window); }

glm::ivec2 Window::PixelSize() const {
    glm::ivec2 size;
    SDL_GetWindowSizeInPixels(window, &size.x, &size.y);
    return size;
}

void Window::Read(ScreenInput& input) {
    input.size = PixelSize();
    glm::ivec2 points;
    SDL_GetWindowSize(window, &points.x, &points.y);
    const glm::vec2 pixels(input.size), perPoint = pixels / glm::vec2(points);
    auto mouse = [&](TouchPhase phase, int x, int y) {
        input.touches.push_back({0, phase, glm::vec2(x, y) * perPoint});
    };
    auto finger = [&](TouchPhase phase, const SDL_TouchFingerEvent& touch) {
        input.touches.push_back(
            {static_cast<int>(touch.fingerId) + 1, phase, glm::vec2(touch.x, touch.y) * pixels});
    };

    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button != SDL_BUTTON_LEFT) break;
                SDL_CaptureMouse(SDL_TRUE);  // the end arrives even if it happens outside
                mouse(TouchPhase::Began, event.button.x, event.button.y);
                break;
            case SDL_MOUSEMOTION:
                if (event.motion.state & SDL_BUTTON_LMASK)
                    mouse(TouchPhase::Moved, event.motion.x, event.motion.y);
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button != SDL_BUTTON_LEFT) break;
                SDL_CaptureMouse(SDL_FALSE);
                mouse(TouchPhase::Ended, event.button.x, event.button.y);
                break;
            case SDL_FINGERDOWN:
                finger(TouchPhase::Began, event.tfinger);
                break;
            case SDL_FINGERMOTION:
                finger(TouchPhase::Moved, event.tfinger);
                break;
            case SDL_FINGERUP:
                finger(TouchPhase::Ended, event.tfinger);
                break;
            case SDL_KEYDOWN:
            case SDL_KEYUP:
                if (const int key = KeyOf(event.key.keysym.sym))
                    input.keys.push_back({static_cast<Key>(key), event.type == SDL_KEYDOWN});
                break;
            case SDL_TEXTINPUT:
                input.text += event.text.text;
                break;
            case SDL_WINDOWEVENT:
                switch (event.window.event) {
                    case SDL_WINDOWEVENT_FOCUS_GAINED:
                        input.focused = true;
                        break;
                    case SDL_WINDOWEVENT_FOCUS_LOST:
                        input.focused = false;
                        break;
                    case SDL_WINDOWEVENT_MINIMIZED:
                        input.paused = true;
                        break;
                    case SDL_WINDOWEVENT_RESTORED:
                        input.paused = false;
                        break;
                }
                break;
            case SDL_APP_WILLENTERBACKGROUND:
                input.paused = true;
                break;
            case SDL_APP_DIDENTERFOREGROUND:
                input.paused = false;
                break;
            case SDL_QUIT:
                input.quit = true;
                break;
        }
    }
}

void Window::WaitForNextFrame() {
    const double now = Now();
    if (nextFrame > now) SDL_Delay(static_cast<Uint32>((nextFrame - now) * 1000));
    // After a late frame the beat starts anew rather than hurrying to catch up.
    nextFrame = std::max(nextFrame, Now() - frameLength) + frameLength;
}

void Window::SetTextEntry(bool on) { on ? SDL_StartTextInput() : SDL_StopTextInput(); }

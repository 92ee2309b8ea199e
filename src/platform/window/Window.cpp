/*
 * Opens an SDL window on X11, turns SDL's events into calls on Input, and paces the frames. The
 * constructor sets SDL's hints, starts it, fits the size to the screen and ends by filling the
 * Host's hooks; the destructor empties these and shuts SDL down. Read reports the screen's size
 * first and then empties the event queue, turning places counted from the upper edge into pixels
 * counted from the lower one. It raises isStale and quit but never lowers them, which is left to
 * the caller.
 */
#include "platform/window/Window.h"

#include <SDL.h>

#include <algorithm>
#include <stdexcept>
#include <string>

#include "platform/device/Host.h"
#include "platform/input/Input.h"

void* X11Handle(SDL_Window* window);  // in X11Handle.cpp

namespace {
constexpr double frameLength = 1.0 / 60;

// The reason is read before SDL_Quit, which may clear it. A constructor that throws gets no call
// of its destructor, so SDL is shut down here.
[[noreturn]] void Fail(const char* what) {
    const std::string reason = std::string(what) + ": " + SDL_GetError();
    SDL_Quit();
    throw std::runtime_error(reason);
}

// Seconds from an arbitrary start, so only differences between two calls mean something.
double Now() {
    return static_cast<double>(SDL_GetPerformanceCounter()) /
           static_cast<double>(SDL_GetPerformanceFrequency());
}

/// 0 for keys that the game has no use for.
int KeyOf(SDL_Keycode code) {
    // SDL gives letters, digits, Enter and Escape their ASCII codes, and these pass unchanged: the
    // A key arrives as 97. Arrows and function keys have far higher codes and need the table.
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
        case SDLK_LALT:
        case SDLK_RALT:
            return static_cast<int>(Key::Alt);
        case SDLK_LSHIFT:
        case SDLK_RSHIFT:
            return static_cast<int>(Key::Shift);
        case SDLK_LCTRL:
        case SDLK_RCTRL:
            return static_cast<int>(Key::Ctrl);
        default:
            return 0;
    }
}

/// What the game asks of the system, SDL does.
void ServeHost() {
    Host::hooks.openLink = Host::OpenInBrowser;
    Host::hooks.keepAwake = [](bool awake) { awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); };
    Host::hooks.setClipboard = [](const std::string& text) { SDL_SetClipboardText(text.c_str()); };
    Host::hooks.clipboard = [] {
        // SDL's text has to go back through SDL_free, so the caller gets a copy.
        char* text = SDL_GetClipboardText();
        std::string copy = text;
        SDL_free(text);
        return copy;
    };
}
}  // namespace

Window::Window(const char* title, glm::ivec2 size) {
    // With these two on, SDL would make mouse events out of touches and touches out of mouse
    // events, and Input would hear of one deed twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // who comes back holds, and drives
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    // The 0 keeps a name that the environment already gives.
    SDL_setenv("SDL_VIDEO_X11_WMCLASS", title, 0);  // what the desktop calls the program
    // Filament draws on no other, whatever the environment asks for. Wayland desktops offer it, too.
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "x11", SDL_HINT_OVERRIDE);
    if (SDL_Init(SDL_INIT_VIDEO) != 0) Fail("No display to open a window on");

    SDL_Rect usable{};
    // If this fails, usable stays 0 high. A size that suits the screen is then 540x960, and
    // isCutTo changes nothing.
    SDL_GetDisplayUsableBounds(0, &usable);
    if (size.y == 0) {
        // Three quarters of the usable height, in the shape of 9 to 16: a height of 1400 gives
        // 590x1050, while 1080 would give 810 and is raised to 960.
        size.y = std::max(960, usable.h * 3 / 4);  // 960 are little on a dense screen
        size.x = size.y * 9 / 16;
    }
    // A laptop's screen may be lower than a phone's picture with the frame that the desktop puts around it.
    const auto isCutTo = [&size](int height) {
        // Tells whether the size has changed. Multiplying before dividing keeps the shape in whole
        // numbers: 540x960 cut to 700 becomes 393x700.
        if (height <= 0 || size.y <= height) return false;
        size = {size.x * height / size.y, height};
        return true;
    };
    isCutTo(usable.h);
    window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window) Fail("The window could not be opened");
    int top = 0, bottom = 0;
    // The frame's size comes from the window manager by way of events, so these are pumped before
    // it is asked for. While it is unknown, the borders count as 0 and the size stays as it is.
    SDL_PumpEvents();
    SDL_GetWindowBordersSize(window, &top, nullptr, &bottom, nullptr);
    if (isCutTo(usable.h - top - bottom)) {
        SDL_SetWindowSize(window, size.x, size.y);
        // SDL places the inside of the window, so the upper border is added to keep the title bar
        // on the screen.
        SDL_SetWindowPosition(window, SDL_WINDOWPOS_CENTERED, usable.y + top);
    }
    if (!NativeHandle()) Fail("The display has no X11");
    // SDL may start with text entry on, and typed text is wanted only on request.
    SetTextEntry(false);
    ServeHost();
}

Window::~Window() {
    // Hooks that call SDL have to be gone before it shuts down.
    Host::hooks = {};
    SDL_DestroyWindow(window);
    SDL_Quit();
}

void* Window::NativeHandle() const { return X11Handle(window); }

glm::ivec2 Window::PixelSize() const {
    glm::ivec2 size;
    SDL_GetWindowSizeInPixels(window, &size.x, &size.y);
    return size;
}

void Window::Read() {
    const glm::vec2 pixels(PixelSize());
    glm::ivec2 points;
    SDL_GetWindowSize(window, &points.x, &points.y);
    // On a dense screen a point is several pixels. With 480x800 points on 960x1600 pixels this is
    // 2, and a mouse at (100, 200) is placed at (200, 1200).
    const float perPoint = pixels.y / static_cast<float>(points.y);
    // The system counts from the upper left corner.
    const auto place = [&](int x, int y) { return glm::vec2(x, points.y - y) * perPoint; };
    // Fingers come as shares of the window, so they are scaled by its pixels and not by perPoint:
    // 0.25 from the top of 1600 pixels is 1200.
    const auto finger = [&](TouchPhase phase, const SDL_TouchFingerEvent& touch) {
        Input::TouchChanged(static_cast<int>(touch.fingerId), phase,
                            glm::vec2(touch.x, 1 - touch.y) * pixels);
    };
    const auto button = [&](const SDL_MouseButtonEvent& change, bool down) {
        // The pointer moves first, so that the press or release counts where it happened.
        Input::MouseMoved(place(change.x, change.y));
        Input::MouseButton(change.button == SDL_BUTTON_LEFT    ? 0
                           : change.button == SDL_BUTTON_RIGHT ? 1
                                                               : 2,
                           down);
        SDL_CaptureMouse(down ? SDL_TRUE : SDL_FALSE);  // the end arrives even if it happens outside
    };

    // A notch of 100 on a screen 960 high puts 50 and 860 into the area's heights. The screen is
    // set before the events are read, so that they meet its present size.
    const auto hidden = static_cast<float>(notch);
    Input::SetScreen(pixels, {{0, hidden / 2}, {pixels.x, pixels.y - hidden}});
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_MOUSEBUTTONDOWN:
                button(event.button, true);
                break;
            case SDL_MOUSEMOTION:
                Input::MouseMoved(place(event.motion.x, event.motion.y));
                break;
            case SDL_MOUSEBUTTONUP:
                button(event.button, false);
                break;
            case SDL_MOUSEWHEEL:
                Input::WheelTurned({event.wheel.preciseX, event.wheel.preciseY});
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
                // A key that has no counterpart gives 0 and is dropped. SDL repeats KEYDOWN while
                // a key is held, and the repeats are passed on as well.
                if (const int key = KeyOf(event.key.keysym.sym))
                    Input::KeyChanged(static_cast<Key>(key), event.type == SDL_KEYDOWN);
                break;
            case SDL_TEXTINPUT:
                Input::TextTyped(event.text.text);
                break;
            case SDL_WINDOWEVENT:
                switch (event.window.event) {
                    case SDL_WINDOWEVENT_EXPOSED:
                    case SDL_WINDOWEVENT_SIZE_CHANGED:
                        isStale = true;
                        break;
                    case SDL_WINDOWEVENT_FOCUS_GAINED:
                        focused = true;
                        break;
                    case SDL_WINDOWEVENT_FOCUS_LOST:
                        focused = false;
                        // What is let go while another program has the focus isn't reported here,
                        // and would seem held for good.
                        Input::ReleaseAll();
                        break;
                    case SDL_WINDOWEVENT_MINIMIZED:
                        paused = true;
                        break;
                    case SDL_WINDOWEVENT_RESTORED:
                        paused = false;
                        break;
                }
                break;
            case SDL_APP_WILLENTERBACKGROUND:
                paused = true;
                Input::ReleaseAll();
                break;
            case SDL_APP_DIDENTERFOREGROUND:
                paused = false;
                isStale = true;
                break;
            case SDL_QUIT:
                quit = true;
                break;
        }
    }
}

// Counting from when a frame was due, not from when the sleep ended, keeps small delays from
// adding up: due at 10.000 and awake at 10.001, the next is due at 10.0167. Awake only at 10.100,
// the next is due at once. The first call doesn't sleep, since nextFrame is still 0.
void Window::WaitForNextFrame() {
    const double now = Now();
    // The cast drops parts of a millisecond, so 12.3 of them become 12.
    if (nextFrame > now) SDL_Delay(static_cast<Uint32>((nextFrame - now) * 1000));
    // After a late frame the beat starts anew rather than hurrying to catch up.
    nextFrame = std::max(nextFrame, Now() - frameLength) + frameLength;
}

void Window::SetTextEntry(bool on) {
    // Comparing first lets this be called in each frame without starting or stopping the entry
    // anew.
    if (on != SDL_IsTextInputActive()) on ? SDL_StartTextInput() : SDL_StopTextInput();
}

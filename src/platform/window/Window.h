#pragma once
#include <glm/vec2.hpp>

struct SDL_Window;

/// The game's window on a computer, shaped like a phone; the whole screen on a phone.
class Window {
public:
    /// A size of 0 is what suits the screen. Throws a std::runtime_error of one line where there is no
    /// display.
    explicit Window(const char* title, glm::ivec2 size = {540, 960});
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    /// Tells `Input` what happened since the last call, and updates what follows.
    void Read();
    bool focused = true;
    bool paused = false;  // minimised, or the phone shows another program
    bool quit = false;
    /// Pixels that a phone's camera would hide above, to try it. Below half as many are the system's.
    int notch = 0;
    /// It doesn't show the last picture: something has covered it, or it has another size.
    bool isStale = true;

    /// Sleeps until the next frame is due, 60 times a second.
    void WaitForNextFrame();
    /// Shows the phone's keyboard; typed text arrives only while it is on.
    void SetTextEntry(bool on);

    glm::ivec2 PixelSize() const;
    void* NativeHandle() const;

private:
    SDL_Window* window = nullptr;
    double nextFrame = 0;  // seconds
};

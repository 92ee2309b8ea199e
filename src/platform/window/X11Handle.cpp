// On its own, because X11's headers take names such as Window and KeyPress for themselves.
#include <SDL.h>
#include <SDL_syswm.h>

void* X11Handle(SDL_Window* window);
void ForgiveX11Errors(bool on);

/// None if the window is not one of X11's.
void* X11Handle(SDL_Window* window) {
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return nullptr;
    return reinterpret_cast<void*>(info.info.x11.window);
}

/// Otherwise the first error ends the program, with a number for its reason.
void ForgiveX11Errors(bool on) {
    static XErrorHandler usual = nullptr;
    if (on) {
        usual = XSetErrorHandler([](Display*, XErrorEvent*) { return 0; });
    } else {
        XSetErrorHandler(usual);
    }
}

#pragma once
#include <string>
#include <string_view>
#include <vector>

enum class Haptic;

/// What the game asks of the system around it. Without a window nothing reaches the system, and a test reads
/// here what was asked.
namespace Host {
/// Shows a page in the player's browser. Refuses all but http and https addresses.
void OpenLink(std::string_view address);
const std::vector<std::string>& OpenedLinks();

void SetClipboard(std::string_view text);
std::string Clipboard();

/// Whether the display stays on while nobody touches it.
void KeepAwake(bool awake);

/// Whether the device has a network of any kind. Without a window `Device` says so.
bool HasNetwork();

/// Asks the program to end after this frame, in the orderly way.
void Quit();
bool IsQuitting();

/// How a window serves these; what it leaves empty is only noted.
struct Hooks {
    void (*openLink)(const std::string& address) = nullptr;
    void (*setClipboard)(const std::string& text) = nullptr;
    std::string (*clipboard)() = nullptr;
    void (*keepAwake)(bool awake) = nullptr;
    bool (*hasNetwork)() = nullptr;
    void (*vibrate)(Haptic haptic) = nullptr;
};
extern Hooks hooks;

// For the hooks of a desktop's window.

void OpenInBrowser(const std::string& address);
/// Whether one of the machine's networks leads elsewhere.
bool IsOnline();
}  // namespace Host

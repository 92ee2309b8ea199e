/*
 * Passes the game's requests on to hooks that a window fills in, and itself keeps the opened
 * links, the copied text and the wish to quit, so that they can be read without a window. What is
 * kept is stored first and then handed to the hook. The last two functions use no hooks: they
 * reach the desktop through a started process and the system's routing.
 */
#include "platform/device/Host.h"

#include <netdb.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include "platform/device/Device.h"
#include "platform/log/Log.h"

Host::Hooks Host::hooks;

namespace {
std::vector<std::string> links;
std::string copied;
bool quitting = false;

bool IsWebAddress(std::string_view address) {
    if (!address.starts_with("https://") && !address.starts_with("http://")) return false;
    for (const char letter : address) {
        // The cast lets the bytes of UTF-8 letters pass, which are negative where char is signed;
        // blanks, line breaks and other control characters are refused.
        if (static_cast<unsigned char>(letter) <= ' ') return false;
    }
    return true;
}
}  // namespace

void Host::OpenLink(std::string_view address) {
    if (!IsWebAddress(address)) {
        Log::Error("Only links to web pages can be opened, not \"{}\"", address);
        return;
    }
    links.emplace_back(address);
    if (hooks.openLink) hooks.openLink(links.back());
}
const std::vector<std::string>& Host::OpenedLinks() { return links; }

void Host::SetClipboard(std::string_view text) {
    copied = text;
    if (hooks.setClipboard) hooks.setClipboard(copied);
}
std::string Host::Clipboard() { return hooks.clipboard ? hooks.clipboard() : copied; }

void Host::KeepAwake(bool awake) {
    if (hooks.keepAwake) hooks.keepAwake(awake);
}

bool Host::HasNetwork() { return hooks.hasNetwork ? hooks.hasNetwork() : Device::This().hasNetwork; }

void Host::Quit() { quitting = true; }
bool Host::IsQuitting() { return quitting; }

void Host::OpenInBrowser(const std::string& address) {
    // `setsid --fork` ends at once, so that the browser is nobody's child and outlives the game.
    const char* const command[] = {"setsid", "--fork", "xdg-open", address.c_str(), nullptr};
    pid_t process;
    if (posix_spawnp(&process, command[0], nullptr, nullptr, const_cast<char* const*>(command), environ) ==
        0) {
        // Waits for the short-lived `setsid`, not for the browser, so that no finished child stays
        // behind as a zombie.
        waitpid(process, nullptr, 0);
    } else {
        Log::Error("The browser could not be started");
    }
}

bool Host::IsOnline() {
    // Addresses of nobody. Connecting a datagram socket looks for the way there, and sends nothing.
    for (const char* address : {"192.0.2.1", "2001:db8::1"}) {
        const addrinfo wanted{.ai_flags = AI_NUMERICHOST | AI_NUMERICSERV, .ai_socktype = SOCK_DGRAM};
        addrinfo* target = nullptr;
        // The flags allow nothing but numbers, so no name lookup can hold up the game. An address
        // that fails here leaves the other still to be tried.
        if (getaddrinfo(address, "9", &wanted, &target) != 0) continue;
        const int way = socket(target->ai_family, SOCK_DGRAM | SOCK_CLOEXEC, 0);
        const bool isThere = way >= 0 && connect(way, target->ai_addr, target->ai_addrlen) == 0;
        if (way >= 0) close(way);
        freeaddrinfo(target);
        if (isThere) return true;
    }
    return false;
}

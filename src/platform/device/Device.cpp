/*
 * Describes the Linux machine that the program runs on, from uname, system files, sysconf and the
 * locale variables. Read fills the one Device that This hands out, so it has to run before others
 * rely on the values. The id is kept as a file in the given folder.
 */
#include "platform/device/Device.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <cctype>
#include <cstdlib>

#include "platform/random/Random.h"
#include "platform/storage/Files.h"

namespace {
// Empty for a file that can't be read; a text without a line break is taken whole.
std::string FirstLine(const std::string& file) {
    const std::string text = Files::Read(file).value_or("");
    return text.substr(0, text.find('\n'));
}

/// The name that the distribution gives itself, PRETTY_NAME="..." among other lines.
std::string SystemName(const std::string& otherwise) {
    const std::string text = Files::Read("/etc/os-release").value_or("");
    const std::string_view key = "PRETTY_NAME=\"";
    const size_t begin = text.find(key);
    if (begin == text.npos) return otherwise;
    const size_t end = text.find('"', begin + key.size());
    return text.substr(begin + key.size(), end - begin - key.size());
}

/// From "de_AT.UTF-8" or "fil_PH". "C" and "POSIX" say nothing.
void ReadCulture(Device& device) {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        // An empty variable counts as unset. The first one that is set decides, so LC_ALL=C ends
        // the search even when LANG is de_AT.
        if (!value || !*value) continue;
        const std::string_view name = value;
        const size_t line = name.find('_');
        // Needs two characters after the underscore, the first a letter: es_419 is passed over,
        // and language and region keep what they had.
        if (line == name.npos || name.size() < line + 3 || !std::isalpha(name[line + 1])) return;
        device.language = name.substr(0, line);
        device.region = name.substr(line + 1, 2);
        return;
    }
}

std::string KeptId(const std::string& folder) {
    const std::string file = folder + "/device-id";
    std::string id = FirstLine(file);
    if (id.empty()) {
        id = Random(Random::NewSeed()).UniqueId();
        Files::Write(file, id);
    }
    return id;
}
}  // namespace

Device& Device::This() {
    static Device device;
    return device;
}

void Device::Read(const std::string& folder) {
    Device& device = This();
    utsname kernel;
    uname(&kernel);
    device.kind = DeviceKind::Desktop;
    device.name = kernel.nodename;
    device.model = FirstLine("/sys/class/dmi/id/product_name");
    if (device.model.empty()) device.model = kernel.machine;
    device.uniqueId = KeptId(folder);
    device.platform = kernel.sysname;
    device.system = SystemName(std::string(kernel.sysname) + " " + kernel.release);
    // In MiB, rounded down. Dividing early keeps the product small: 4194304 pages of 4096 bytes
    // give 4096, then 16777216, then 16384.
    device.memory = static_cast<int>(sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGE_SIZE) / 1024);
    device.cores = static_cast<int>(sysconf(_SC_NPROCESSORS_ONLN));
    ReadCulture(device);
}

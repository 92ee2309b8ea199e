/*
 * Turns each event into one line with a UTC time, written to a file while one is open and
 * otherwise kept in memory; kept lines never move to the file, and `Lines` and `Count` see only
 * them.
 */
#include "platform/partners/PartnerLog.h"

#include <sys/stat.h>

#include <cstdio>
#include <filesystem>

#include "platform/log/Log.h"
#include "platform/storage/Files.h"
#include "platform/time/Clock.h"

namespace {
constexpr size_t mostBytes = 4 << 20;  // of a file that is continued at the next start

constexpr size_t leastSpace = 32 << 20;  // on the phone; the last of it is for the player's progress

std::FILE* file = nullptr;
std::filesystem::path home;
std::vector<std::string> lines;

bool IsPhoneFull() {
    std::error_code error;
    const std::filesystem::space_info space = std::filesystem::space(home, error);
    // When the space can't be read, the phone counts as not full and writing goes on.
    return !error && space.available < leastSpace;
}
}  // namespace

void PartnerLog::Open(const std::string& folder) {
    const std::string path = folder + "/partners.log";
    if (file) std::fclose(file);
    home = folder;
    std::error_code error;
    if (std::filesystem::is_symlink(path, error)) Files::Delete(path);  // or it would write into another file
    // At 4 << 20 = 4194304 bytes or more the old file is emptied; only checked here, so one run
    // can outgrow it.
    file = std::fopen(path.c_str(), Files::Size(path) < mostBytes ? "ae" : "we");
    if (!file) return Log::Error("Cannot write {}", path);
    // Also narrows an existing file, whose mode `fopen` leaves alone.
    fchmod(fileno(file), 0600);  // it tells about the player
}

void PartnerLog::Write(std::string_view service, std::string_view event, const EventParameters& parameters) {
    std::string line = Clock::UtcNow().Format("yyyy-MM-ddTHH:mm:ssZ");
    line.append(" ").append(service).append(": ").append(event);
    for (const auto& [name, value] : parameters) line.append(" ").append(name).append("=").append(value);
    if (!file) {
        lines.push_back(std::move(line));
        return;
    }
    if (IsPhoneFull()) return;
    line += '\n';
    std::fwrite(line.data(), 1, line.size(), file);
    // Hands over each line at once, so that it outlives a crash.
    std::fflush(file);
}

const std::vector<std::string>& PartnerLog::Lines() { return lines; }

int PartnerLog::Count(std::string_view text) {
    int count = 0;
    // A line counts once, however often it holds the text.
    for (const std::string& line : lines) count += line.find(text) != line.npos;
    return count;
}

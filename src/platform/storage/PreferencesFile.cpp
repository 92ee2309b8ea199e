#include "platform/storage/PreferencesFile.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <sys/file.h>
#include <unistd.h>
#include <zlib.h>

#include <algorithm>
#include <cctype>
#include <cerrno>
#include <charconv>
#include <cstring>

#include "platform/storage/Files.h"

namespace {
constexpr std::string_view gone = "\\-";  // in place of a value
constexpr size_t checksumLength = 8;
constexpr size_t headLength = checksumLength + 18;  // of the first line
constexpr size_t spareBytes = 4 << 20;              // of changes, before the file is written anew
constexpr size_t mostNamed = 10;                    // keys of damaged lines

std::string Checksum(std::string_view text) {
    return fmt::format("{:08x}", crc32(0, reinterpret_cast<const Bytef*>(text.data()), text.size()));
}

/// The first line of a file that has this many bytes.
std::string Head(size_t size) {
    const std::string text = fmt::format("\t{:016}", size);
    return Checksum(text) + text + '\n';
}

/// What the first line says, unless it is damaged.
std::optional<size_t> LengthIn(std::string_view text) {
    if (text.size() < headLength) return {};
    const char* digits = text.data() + checksumLength + 1;
    size_t length = 0;
    std::from_chars(digits, text.data() + headLength, length);
    return text.starts_with(Head(length)) ? std::optional(length) : std::nullopt;
}

/// Nothing but the format's own tabs and line ends may look like them.
void Escape(std::string_view text, std::string& to) {
    for (const char letter : text) {
        switch (letter) {
            case '\\':
                to += "\\\\";
                break;
            case '\t':
                to += "\\t";
                break;
            case '\n':
                to += "\\n";
                break;
            default:
                to += letter;
        }
    }
}
std::string Unescape(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); i++) {
        const bool escaped = text[i] == '\\' && i + 1 < text.size();
        if (escaped) i++;
        plain += !escaped || text[i] == '\\' ? text[i] : text[i] == 't' ? '\t' : '\n';
    }
    return plain;
}

void AppendLine(const PreferencesFile::Row* rows, size_t count, std::string& to) {
    const size_t start = to.size();
    to.append(checksumLength, ' ');
    for (size_t i = 0; i < count; i++) {
        to += '\t';
        Escape(rows[i].key, to);
        to += '\t';
        rows[i].value ? Escape(*rows[i].value, to) : void(to += gone);
    }
    to.replace(start, checksumLength, Checksum(std::string_view(to).substr(start + checksumLength)));
    to += '\n';
}

/// What stands before the next separator, which goes, too.
std::string_view Take(std::string_view& text, char separator) {
    const std::string_view part = text.substr(0, text.find(separator));
    text.remove_prefix(std::min(part.size() + 1, text.size()));
    return part;
}

/// Answers false, and hands over nothing, when the line is damaged.
bool ReadLine(std::string_view line, PreferencesFile::OnRow onRow) {
    if (line.size() < checksumLength ||
        Checksum(line.substr(checksumLength)) != line.substr(0, checksumLength))
        return false;
    Take(line, '\t');
    while (!line.empty()) {
        const std::string key = Unescape(Take(line, '\t'));
        const std::string_view text = Take(line, '\t');
        const std::string value = Unescape(text);
        onRow(key, text == gone ? nullptr : &value);
    }
    return true;
}
/// Answers which of them are damaged.
std::vector<std::string_view> ReadLines(std::string_view lines, PreferencesFile::OnRow onRow) {
    std::vector<std::string_view> damaged;
    while (!lines.empty()) {
        const std::string_view line = Take(lines, '\n');
        if (!ReadLine(line, onRow)) damaged.push_back(line);
    }
    return damaged;
}

/// The first key of a damaged line; none when that is damaged, too, or has signs that only ids of payments
/// have.
std::string_view KeyIn(std::string_view line) {
    Take(line, '\t');
    const std::string_view key = Take(line, '\t');
    const auto isUsual = [](char letter) { return std::isalnum(uint8_t(letter)) || letter == '_'; };
    return !line.empty() && std::ranges::all_of(key, isUsual) ? key : std::string_view();
}
}  // namespace

PreferencesFile::Result PreferencesFile::Open(const std::string& newPath, OnRow onRow) {
    path = newPath;
    damagedKeys.clear();
    folder = open(path.substr(0, path.rfind('/') + 1).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0) return Fail(Result::NoFolder);
    if (flock(folder, LOCK_EX | LOCK_NB) != 0) return Fail(Result::InUse);
    const std::optional<std::string> text = Files::TryRead(path);
    if (!text) return errno == ENOENT ? Result::Fine : Fail(Result::Unreadable);

    const std::string_view all = *text;
    const std::optional<size_t> length = LengthIn(all);
    // What stands behind that length is of a flush that was interrupted.
    if (length && *length <= all.size() &&
        ReadLines(all.substr(headLength, *length - headLength), onRow).empty())
        return Result::Fine;
    problem = "lines of it are damaged or missing";
    for (const std::string_view line : ReadLines(all.substr(length ? headLength : 0), onRow)) {
        const std::string_view key = KeyIn(line);
        if (!key.empty() && damagedKeys.size() < mostNamed) damagedKeys.emplace_back(key);
    }
    if (!damagedKeys.empty())
        problem += fmt::format(", those of {} among them", fmt::join(damagedKeys, ", "));
    return Result::Damaged;
}

bool PreferencesFile::Write(const std::vector<Row>& rows) {
    if (WantsAll() ? Replace(rows) : Append(rows)) return true;
    problem = std::strerror(errno);
    return false;
}

bool PreferencesFile::Append(const std::vector<Row>& rows) {
    std::string line;
    AppendLine(rows.data(), rows.size(), line);
    if (file < 0) file = open(path.c_str(), O_WRONLY | O_CLOEXEC);
    if (file < 0 || !Files::WriteAt(file, size, line) || !Files::WriteAt(file, 0, Head(size + line.size())))
        return false;
    size += line.size();
    return true;
}

bool PreferencesFile::Replace(const std::vector<Row>& rows) {
    std::string text = Head(0);
    for (const Row& row : rows) AppendLine(&row, 1, text);
    text.replace(0, headLength, Head(text.size()));
    if (!Files::TryWrite(path, text)) return false;
    if (file >= 0) close(file);
    file = -1;
    size = text.size();
    mostBytes = 2 * size + spareBytes;
    return true;
}

bool PreferencesFile::Sync() {
    if (size == 0) return false;
    // The folder knows a new file's name. Some systems never write one separately, and say so.
    const bool isNamed = fsync(folder) == 0 || errno == EINVAL;
    if (!isNamed || (file >= 0 && fdatasync(file) != 0)) size = 0;  // they tell of a loss only once
    return size > 0;
}

void PreferencesFile::Close() {
    if (file >= 0) close(file);
    if (folder >= 0) close(folder);
    file = folder = -1;
    size = 0;
}

PreferencesFile::Result PreferencesFile::Fail(Result result) {
    problem = std::strerror(errno);
    Close();
    return result;
}

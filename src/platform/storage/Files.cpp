/*
 * Reads, writes and deletes whole files through POSIX calls. Read and Write wrap TryRead and
 * TryWrite and log what those leave in `errno`. A write goes to a new file beside the old one,
 * which is renamed over it when it is complete.
 */
#include "platform/storage/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "platform/log/Log.h"

namespace {
/// Closes a file at the end of its scope.
struct OpenFile {
    ~OpenFile() {
        if (id >= 0) close(id);
    }
    int id;
};

// `errno` must still be that of the failed call. The result is always false, so that a caller can
// return it as its own.
bool Report(const char* action, const std::string& path) {
    Log::Error("Cannot {} {}: {}", action, path, std::strerror(errno));
    return false;
}

/// What stands there may be a link, in a folder that came from somebody else: it goes, not what it leads to.
bool WriteNew(const std::string& path, std::string_view text) {
    // Should something appear there again after this, O_EXCL makes the open fail instead of
    // following it.
    unlink(path.c_str());
    const OpenFile file{open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600)};
    // The text has to be on the disk before TryWrite renames the file, or a crash could leave the
    // name with an incomplete text.
    return file.id >= 0 && Files::WriteAt(file.id, 0, text) && fsync(file.id) == 0;
}
}  // namespace

std::string Files::DataFolder(std::string_view name) {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    // The rules for this variable say that a relative path does not count.
    std::string folder = data && data[0] == '/' ? data : std::string(home ? home : ".") + "/.local/share";
    folder.append("/").append(name);
    MakeFolder(folder);
    return folder;
}

bool Files::MakeFolder(const std::string& folder) {
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (error) Log::Error("Cannot make the folder {}: {}", folder, error.message());
    return !error;
}

size_t Files::Size(const std::string& path) {
    std::error_code error;
    const std::uintmax_t size = std::filesystem::file_size(path, error);
    return error ? 0 : size;
}

std::optional<std::string> Files::Read(const std::string& path) {
    std::optional<std::string> text = TryRead(path);
    // An empty file gives an empty text, not none.
    if (!text && errno != ENOENT) Report("read", path);
    return text;
}

std::optional<std::string> Files::TryRead(const std::string& path) {
    const OpenFile file{open(path.c_str(), O_RDONLY | O_CLOEXEC)};
    if (file.id < 0) return std::nullopt;
    std::string text;
    char block[16384];
    for (;;) {
        const ssize_t count = read(file.id, block, sizeof block);
        if (count == 0) return text;
        if (count > 0) {
            text.append(block, count);
        } else if (errno != EINTR) {
            // A part that was already read is thrown away. After an interruption by a signal, the
            // loop reads on.
            return std::nullopt;
        }
    }
}

bool Files::Write(const std::string& path, std::string_view text) {
    return TryWrite(path, text) || Report("write", path);
}

bool Files::TryWrite(const std::string& path, std::string_view text) {
    // In the same folder, since a rename can't cross file systems.
    const std::string fresh = path + ".new";
    if (WriteNew(fresh, text) && std::rename(fresh.c_str(), path.c_str()) == 0) return true;
    // The unlink may change `errno`, which the caller is to read.
    const int problem = errno;
    unlink(fresh.c_str());
    errno = problem;
    return false;
}

bool Files::WriteAt(int file, size_t place, std::string_view text) {
    while (!text.empty()) {
        // It may write less than asked: if 4096 of 10000 bytes are written, the next round writes
        // the other 5904, 4096 further on.
        const ssize_t written = pwrite(file, text.data(), text.size(), place);
        if (written < 0 && errno != EINTR) return false;
        if (written <= 0) continue;
        text.remove_prefix(written);
        place += written;
    }
    return true;
}

void Files::Delete(const std::string& path) {
    if (unlink(path.c_str()) != 0 && errno != ENOENT) Report("delete", path);
}

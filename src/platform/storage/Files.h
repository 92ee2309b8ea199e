#pragma once
#include <optional>
#include <string>
#include <string_view>

/// Files outside the preferences store. What goes wrong is logged here, with the file's name and the reason.
namespace Files {
/// Where this program keeps what the player makes: `$XDG_DATA_HOME/name`, or `~/.local/share/name`. Makes it.
std::string DataFolder(std::string_view name);
/// Makes a folder and those above it.
bool MakeFolder(const std::string& folder);

/// In bytes; 0 when there is no such file.
size_t Size(const std::string& path);
/// The whole file; none when there is no such file, which is no error.
std::optional<std::string> Read(const std::string& path);
/// Replaces the file as a whole: whoever reads it, even after a crash, finds the old text or the new one.
/// Only this user can read it, since some of it is as good as his password.
bool Write(const std::string& path, std::string_view text);
void Delete(const std::string& path);

// For who tells by himself what went wrong: that stands in `errno`, not in the log.

std::optional<std::string> TryRead(const std::string& path);
bool TryWrite(const std::string& path, std::string_view text);
/// Into an open file.
bool WriteAt(int file, size_t place, std::string_view text);
}  // namespace Files

#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/text/NumberFormat.h"

/// The store for all that the player's device remembers, by key. Reading and writing touch memory only; at
/// the end of a frame, what has changed goes to the disk together. Each value is kept as text, so that a
/// number can be read as text and, where the text is a number, the other way round. Beside the progress it
/// holds what belongs to the device, and the id by which a guest has his account: who copies it all to
/// another one gives that away, too.
namespace Preferences {
/// Reads the store in this folder. Before that, and in tests, everything stays in memory. Answers false, and
/// opens nothing, when another running game has the store: two would overwrite each other's progress, so the
/// second should end.
bool Open(const std::string& folder);
/// Flushes, then forgets everything and is in memory again.
void Close();

bool Has(std::string_view key);
/// Whether it is the key of something that is there, or that was lost with a damaged file.
bool IsKey(std::string_view text);
/// The text lives until this key is written or deleted.
std::string_view GetText(std::string_view key, std::string_view otherwise = {});
/// All that have this in them.
std::vector<std::string> KeysWith(std::string_view part);
int GetInt(std::string_view key, int otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);

void Set(std::string_view key, std::string_view text);
void Set(std::string_view key, AnyNumber number);
/// Takes whole numbers before `string_view` does, which would read 0 as a text.
void Set(std::string_view key, std::same_as<int> auto number) { Set(key, AnyNumber(number)); }
void Delete(std::string_view key);
void DeleteAll();
/// The same for the whole rest of this run, which goes on in memory: what still runs would save its old state
/// again. The next start is that of a new player.
void Wipe();

/// What has been written is durable from the end of this frame on, however the program ends; and so, at once,
/// is all else that the frame writes. A reward and the mark that it was taken are never parted.
void Flush();
/// Whether the disk has what was written last under this key, and so all else of that frame. Ask before
/// anybody outside is told that something is done. Waits for the disk.
bool IsDurable(std::string_view key);
/// Called at the end of each frame: writes what `Flush` was asked for, and all else every few seconds.
void EndFrame(double now);
/// At once, for the main loop between two frames. While the disk refuses, the game goes on in memory, and the
/// next flush tries again.
void FlushNow();
}  // namespace Preferences

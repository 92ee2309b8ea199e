#pragma once
#include <string>
#include <string_view>

#include "platform/text/NumberFormat.h"

/// The store for all that the player's device remembers, by key. Reading and writing touch memory only; a
/// flush writes what has changed. Each value is kept as text, so that a number can be read as text and, where
/// the text is a number, the other way round.
namespace Preferences {
/// Reads the store in this folder. Before that, and in tests, everything stays in memory. Answers false, and
/// opens nothing, when another running game has the store: two would overwrite each other's progress, so the
/// second should end.
bool Open(const std::string& folder);
/// Flushes, then forgets everything and is in memory again.
void Close();

bool Has(std::string_view key);
/// The text lives until this key is written or deleted.
std::string_view GetText(std::string_view key, std::string_view otherwise = {});
int GetInt(std::string_view key, int otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);

void Set(std::string_view key, std::string_view text);
void Set(std::string_view key, AnyNumber number);
/// Takes whole numbers before `string_view` does, which would read 0 as a text.
void Set(std::string_view key, std::same_as<int> auto number) { Set(key, AnyNumber(number)); }
void Delete(std::string_view key);
void DeleteAll();

/// What was written before this survives the end of the program, however it comes. While the disk refuses,
/// the game goes on in memory, and the next flush tries again.
void Flush();
/// For the end of each frame: flushes at most every few seconds, and only when something has changed.
void FlushIfDue(double now);
}  // namespace Preferences

#pragma once
#include <string>
#include <string_view>
#include <vector>

/// The file behind the preferences, held by one program at a time. Its first line says how long it is; then
/// each flush adds a line with the keys and values that it changes, parted by tabs. All begin with their
/// checksum:
///
///     5a0c6f1d	0000000000000131
///     7d1ea2c0	SoftCurrency	250	Garage	{"name":"First"}
///     0b6f3e19	SoftCurrency	300	TutorialStep	\-
///
/// So a flush is there as a whole or not at all, and whatever happens to the file costs only the lines that
/// it hits.
class PreferencesFile {
public:
    enum class Result {
        Fine,        // also when there is none yet
        Damaged,     // what can be read was handed over
        Unreadable,  // it is there, but the system gives none of it
        InUse,       // by another program
        NoFolder,
    };
    struct Row {
        std::string_view key;
        const std::string* value;  // none: the key is gone
    };
    using OnRow = void (*)(std::string_view key, const std::string* value);

    PreferencesFile() = default;
    ~PreferencesFile() { Close(); }
    PreferencesFile(const PreferencesFile&) = delete;
    PreferencesFile& operator=(const PreferencesFile&) = delete;

    /// Hands over each row, in the order in which they were written.
    Result Open(const std::string& path, OnRow onRow);
    bool IsOpen() const { return folder >= 0; }
    /// Whether the next `Write` needs all rows and begins the file anew. The first one after `Open` does,
    /// while nobody drives yet who could see the picture wait for the disk; later ones when the file has
    /// grown much longer than what it holds, or the disk has lost some of it.
    bool WantsAll() const { return size == 0 || size > mostBytes; }
    /// Writes the rows that have changed, or else all. Answers false when the file stays as it was.
    bool Write(const std::vector<Row>& rows);
    void Close();
    /// Waits until the disk has all that was written. Without that, an empty battery takes the last seconds.
    /// Answers false when the disk has lost some of it, until the next `Write`.
    bool Sync();

    /// Why the last operation failed.
    std::string problem;
    /// The first keys of damaged lines, as far as these can be read: some of what may be lost.
    std::vector<std::string> damagedKeys;

private:
    bool Append(const std::vector<Row>& rows);
    bool Replace(const std::vector<Row>& rows);
    Result Fail(Result result);

    std::string path;
    int folder = -1;  // keeps other programs out
    int file = -1;    // once something was appended
    size_t size = 0;  // none: to be begun anew
    size_t mostBytes = 0;
};

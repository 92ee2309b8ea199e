#pragma once
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

/// The SQLite file behind the preferences, held by one program at a time.
class PreferencesFile {
public:
    enum class Result {
        Fine,
        InUse,       // by another program
        Unreadable,  // damaged, or something else
        Refused,     // by the system: no rights, no space, no folder
    };
    struct Change {
        std::string_view key;
        const std::string* value;  // none: the key goes
    };

    PreferencesFile() = default;
    ~PreferencesFile() { Close(); }
    PreferencesFile(const PreferencesFile&) = delete;
    PreferencesFile& operator=(const PreferencesFile&) = delete;

    /// Opens or makes the file and hands over each row. Whatever goes wrong, the file is closed again.
    Result Open(const std::string& path, void (*onRow)(std::string_view key, std::string_view value));
    bool IsOpen() const { return database != nullptr; }
    /// All of them or, when it answers false, none.
    bool Write(const std::vector<Change>& changes);
    void Close();

    /// Why the last operation failed.
    std::string problem;

private:
    bool Run(const char* command);
    bool ReadRows(void (*onRow)(std::string_view key, std::string_view value));
    bool Apply(const Change& change);
    Result Fail();

    sqlite3* database = nullptr;
    sqlite3_stmt* put = nullptr;
    sqlite3_stmt* remove = nullptr;
};

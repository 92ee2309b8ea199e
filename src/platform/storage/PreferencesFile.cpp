#include "platform/storage/PreferencesFile.h"

#include <sqlite3.h>

namespace {
sqlite3_stmt* Prepare(sqlite3* database, const char* command) {
    sqlite3_stmt* statement = nullptr;
    sqlite3_prepare_v3(database, command, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr);
    return statement;
}

void Bind(sqlite3_stmt* statement, int place, std::string_view text) {
    sqlite3_bind_text64(statement, place, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
}

std::string_view Column(sqlite3_stmt* statement, int column) {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    return {text ? text : "", static_cast<size_t>(sqlite3_column_bytes(statement, column))};
}
}  // namespace

PreferencesFile::Result PreferencesFile::Open(const std::string& path,
                                              void (*onRow)(std::string_view key, std::string_view value)) {
    const int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX;
    // The exclusive lock comes first: with it the log needs no shared memory, and a second program is turned
    // away. Without waiting for the disk at each commit a power cut may cost the last seconds, but never the
    // file.
    if (sqlite3_open_v2(path.c_str(), &database, flags, nullptr) != SQLITE_OK ||
        !Run("PRAGMA locking_mode=EXCLUSIVE") || !Run("PRAGMA journal_mode=WAL") ||
        !Run("PRAGMA synchronous=NORMAL") ||
        !Run("CREATE TABLE IF NOT EXISTS preferences(key TEXT PRIMARY KEY, value TEXT NOT NULL) WITHOUT "
             "ROWID") ||
        !ReadRows(onRow)) {
        return Fail();
    }
    put =
        Prepare(database, "INSERT INTO preferences VALUES(?1, ?2) ON CONFLICT(key) DO UPDATE SET value = ?2");
    remove = Prepare(database, "DELETE FROM preferences WHERE key = ?1");
    return Result::Fine;
}

bool PreferencesFile::Write(const std::vector<Change>& changes) {
    bool written = Run("BEGIN");
    for (const Change& change : changes) written = written && Apply(change);
    written = written && Run("COMMIT");
    if (!written) {
        problem = sqlite3_errmsg(database);
        sqlite3_exec(database, "ROLLBACK", nullptr, nullptr, nullptr);
    }
    return written;
}

void PreferencesFile::Close() {
    sqlite3_finalize(put);
    sqlite3_finalize(remove);
    sqlite3_close(database);
    put = remove = nullptr;
    database = nullptr;
}

bool PreferencesFile::Run(const char* command) {
    return sqlite3_exec(database, command, nullptr, nullptr, nullptr) == SQLITE_OK;
}

bool PreferencesFile::ReadRows(void (*onRow)(std::string_view key, std::string_view value)) {
    sqlite3_stmt* rows = Prepare(database, "SELECT key, value FROM preferences");
    if (!rows) return false;
    while (sqlite3_step(rows) == SQLITE_ROW) onRow(Column(rows, 0), Column(rows, 1));
    return sqlite3_finalize(rows) == SQLITE_OK;
}

bool PreferencesFile::Apply(const Change& change) {
    sqlite3_stmt* statement = change.value ? put : remove;
    Bind(statement, 1, change.key);
    if (change.value) Bind(statement, 2, *change.value);
    sqlite3_step(statement);
    return sqlite3_reset(statement) == SQLITE_OK;
}

PreferencesFile::Result PreferencesFile::Fail() {
    const int code = sqlite3_errcode(database) & 0xFF;
    problem = sqlite3_errmsg(database);
    Close();
    switch (code) {
        case SQLITE_BUSY:
            return Result::InUse;
        case SQLITE_NOTADB:
        case SQLITE_CORRUPT:
        case SQLITE_ERROR:  // a table of another shape
            return Result::Unreadable;
        default:
            return Result::Refused;
    }
}

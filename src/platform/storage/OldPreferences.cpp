/*
 * Hands each row of an SQLite table to a callback, in the order in which the database yields them.
 */
#include "platform/storage/OldPreferences.h"

#include <sqlite3.h>

#include "platform/log/Log.h"
#include "platform/storage/Files.h"

void ReadOldPreferences(const std::string& path,
                        void (*onRow)(std::string_view key, std::string_view value)) {
    // sqlite3_open would create a missing file.
    if (Files::Size(path) == 0) return;
    sqlite3* database = nullptr;
    sqlite3_stmt* rows = nullptr;
    sqlite3_open(path.c_str(), &database);
    sqlite3_prepare_v2(database, "SELECT key, value FROM preferences", -1, &rows, nullptr);
    const auto column = [&](int number) {
        const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(rows, number));
        // The view holds only until the next step, so onRow has to copy what it keeps.
        return std::string_view(text ? text : "", sqlite3_column_bytes(rows, number));
    };
    while (sqlite3_step(rows) == SQLITE_ROW) onRow(column(0), column(1));
    // This covers a failed open or prepare too: the loop then ends without a row, and the code
    // isn't SQLITE_DONE.
    if (sqlite3_errcode(database) != SQLITE_DONE)
        Log::Error("Some progress is lost: {} can't be read to its end: {}", path, sqlite3_errmsg(database));
    sqlite3_finalize(rows);
    sqlite3_close(database);
}

#include "Kavo/Core/Storage/Sqlite/SqliteConnection.h"

#include <sqlite3.h>

namespace Kavo::Core {

static void Check(int result, sqlite3* connection) {
    if (result != SQLITE_OK) {
        throw SqliteException(result, sqlite3_errmsg(connection));
    }
}

SqliteException::SqliteException(int resultCode, std::string_view detail)
    : StorageException(Text::Format("SQLite error {0}: {1}", resultCode, detail)), _resultCode(resultCode) {}

bool SqliteException::IsCorrupt() const noexcept {
    const int primary = _resultCode & 0xff;
    return primary == SQLITE_CORRUPT || primary == SQLITE_NOTADB || primary == SQLITE_ERROR;
}

bool SqliteException::IsOfDisk() const noexcept {
    const int primary = _resultCode & 0xff;
    return primary == SQLITE_IOERR || primary == SQLITE_FULL;
}

SqliteConnection::SqliteConnection(const std::filesystem::path& path) {
    // The owner of the connection locks it already, so SQLite needs no mutex of its own.
    constexpr int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX;
    const int result = sqlite3_open_v2(path.c_str(), &_handle, flags, nullptr);
    if (result != SQLITE_OK) {
        sqlite3_close_v2(_handle);
        throw SqliteException(result, "cannot open " + path.string());
    }
    // Another process may be writing, or still be closing the file after the player has left it.
    constexpr int longestWaitInMs = 1000;
    sqlite3_busy_timeout(_handle, longestWaitInMs);
}

SqliteConnection::~SqliteConnection() {
    sqlite3_close_v2(_handle);
}

void SqliteConnection::Execute(const char* sql) {
    Check(sqlite3_exec(_handle, sql, nullptr, nullptr, nullptr), _handle);
}

bool SqliteConnection::IsInTransaction() const {
    return sqlite3_get_autocommit(_handle) == 0;
}

SqliteStatement::SqliteStatement(const SqliteConnection& connection, const char* sql) {
    Check(sqlite3_prepare_v2(connection.Handle(), sql, -1, &_handle, nullptr), connection.Handle());
}

SqliteStatement::~SqliteStatement() {
    sqlite3_finalize(_handle);
}

// A null pointer would be bound as NULL, and an empty view may hold one.
static const char* DataOf(std::string_view text) {
    return text.empty() ? "" : text.data();
}

SqliteStatement& SqliteStatement::BindText(int parameter, std::string_view text) {
    Check(sqlite3_bind_text64(_handle, parameter, DataOf(text), text.size(), SQLITE_STATIC, SQLITE_UTF8),
          sqlite3_db_handle(_handle));
    return *this;
}

SqliteStatement& SqliteStatement::BindBlob(int parameter, std::string_view bytes) {
    Check(sqlite3_bind_blob64(_handle, parameter, DataOf(bytes), bytes.size(), SQLITE_STATIC),
          sqlite3_db_handle(_handle));
    return *this;
}

std::string_view SqliteStatement::Column(int column) const {
    // Reads texts as blobs, too: asked for as text, SQLite would copy each to end it with a zero.
    const void* data = sqlite3_column_blob(_handle, column);
    return {static_cast<const char*>(data), static_cast<std::size_t>(sqlite3_column_bytes(_handle, column))};
}

bool SqliteStatement::Step() {
    const int result = sqlite3_step(_handle);
    if (result != SQLITE_ROW && result != SQLITE_DONE) {
        Check(result, sqlite3_db_handle(_handle));
    }
    return result == SQLITE_ROW;
}

void SqliteStatement::End() {
    sqlite3_reset(_handle);
}

}  // namespace Kavo::Core

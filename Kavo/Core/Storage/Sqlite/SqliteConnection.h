#pragma once

#include "Kavo/Core/Storage/StorageException.h"

struct sqlite3;
struct sqlite3_stmt;

namespace Kavo::Core {

class SqliteException : public StorageException {
public:
    SqliteException(int resultCode, std::string_view detail);
    const char* TypeName() const noexcept override { return "SqliteException"; }
    // True also for an "SQL logic error": our own statements are sound, so the tables in the file are not ours any
    // more.
    bool IsCorrupt() const noexcept override;
    // Whether the disk failed, perhaps because it is full.
    bool IsOfDisk() const noexcept;

private:
    int _resultCode;
};

// A file opened with SQLite, made if it is missing. One thread at a time. Whatever fails throws a SqliteException.
class SqliteConnection {
public:
    explicit SqliteConnection(const std::filesystem::path& path);
    ~SqliteConnection();
    SqliteConnection(const SqliteConnection&) = delete;
    SqliteConnection& operator=(const SqliteConnection&) = delete;

    // Runs any number of statements. Never put values from outside into them: bind those with a SqliteStatement.
    void Execute(const char* sql);
    // False outside a transaction, and after an error that ended it.
    bool IsInTransaction() const;
    sqlite3* Handle() const { return _handle; }

private:
    sqlite3* _handle = nullptr;
};

// A prepared statement. Its parameters are numbered from 1 and its columns from 0. Ends before its connection.
class SqliteStatement {
public:
    SqliteStatement(const SqliteConnection& connection, const char* sql);
    ~SqliteStatement();
    SqliteStatement(const SqliteStatement&) = delete;
    SqliteStatement& operator=(const SqliteStatement&) = delete;

    // What is bound is not copied: it has to stay until the statement has run.
    SqliteStatement& BindText(int parameter, std::string_view text);
    SqliteStatement& BindBlob(int parameter, std::string_view bytes);

    void Run() {
        ForEachRow([] {});
    }
    template <class TFunction>
    void ForEachRow(TFunction row) {
        struct Reset {
            ~Reset() { Statement->End(); }
            SqliteStatement* Statement;
        } reset{this};
        while (Step()) {
            row();
        }
    }
    // Valid until the next row.
    std::string_view Column(int column) const;

private:
    bool Step();
    void End();

    sqlite3_stmt* _handle = nullptr;
};

}  // namespace Kavo::Core

/*
 * Wraps an SQLite connection: opens and configures it, brings its tables up to date, and runs
 * queries whose statements are kept by their SQL text. A query goes through Prepare and Bind,
 * Rows::Next steps through its results, and the end of Rows resets the statement for the next use.
 * Errors of SQLite become exceptions through Check and Fail.
 */
#include "server/Database.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sqlite3.h>
#include <unistd.h>

#include <filesystem>
#include <utility>

#include "engine/files/AtomicFile.h"

namespace Qarn {

[[noreturn]] static void Fail(int result, sqlite3* db) {
    const std::string message = fmt::format("Database: {}", sqlite3_errmsg(db));
    if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB) throw DamagedDatabase(message);
    throw std::runtime_error(message);
}
static void Check(int result, sqlite3* db) {
    if (result != SQLITE_OK) Fail(result, db);
}

Database::Rows::~Rows() {
    if (statement_) sqlite3_reset(statement_);
}

// The end of the rows only clears exists_, while any other result throws.
void Database::Rows::Next() {
    const int result = sqlite3_step(statement_);
    exists_ = result == SQLITE_ROW;
    if (!exists_ && result != SQLITE_DONE) {
        sqlite3* db = sqlite3_db_handle(statement_);
        sqlite3_reset(statement_);  // leaves the error as it is
        Fail(result, db);
    }
}

// Reads bytes rather than a C string, so zeros inside survive. NULL gives an empty string, as its
// length is 0.
std::string Database::Rows::Text(int column) const {
    const void* text = sqlite3_column_blob(statement_, column);
    return {static_cast<const char*>(text), static_cast<std::size_t>(sqlite3_column_bytes(statement_, column))};
}

std::int64_t Database::Rows::Int(int column) const { return sqlite3_column_int64(statement_, column); }

Database::Database(const std::string& path) : path_(path) {
    if (path != ":memory:") {
        // Creates the file before SQLite does, so that it starts out readable by its owner only.
        // SQLite takes an empty file for a new database.
        const int file = open(path.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
        if (file < 0) throw std::runtime_error(fmt::format("{} can't be written", path));
        close(file);
        // A copy that was put back may have other permissions. Files beside it get the same when SQLite creates them.
        const std::string target = std::filesystem::canonical(path);
        // The empty suffix stands for the database itself. SQLite puts the others beside the real
        // file, not beside a symbolic link to it.
        for (const char* part : {"", "-wal", "-shm"}) Engine::HideFromOthers(target + part);
    }
    Open();
}

void Database::Open() {
    const auto open = [this] {
        sqlite3* db = nullptr;
        const int result = sqlite3_open(path_.c_str(), &db);
        // Comes before the check because SQLite usually hands out a connection even on failure,
        // which has to be closed and holds the message.
        db_.reset(db);
        Check(result, db);
        sqlite3_busy_timeout(db, 5000);
    };
    open();
    // Programs that use the same database share memory through a file. On a full disk there is no room for it, but then
    // a single program can still read.
    const bool isShared =
        sqlite3_exec(db_.get(), "PRAGMA journal_mode = WAL", nullptr, nullptr, nullptr) != SQLITE_IOERR;
    if (!isShared) {
        // Exclusive locking avoids the shared file only if it is set before the first access in
        // WAL mode, hence the new connection.
        open();
        Run("PRAGMA locking_mode = EXCLUSIVE");
    }
    // Deleted data isn't overwritten, which would take as long as writing new data. Changes stay in memory until their
    // COMMIT, so on a full disk nothing fails before it.
    Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA foreign_keys = ON; PRAGMA secure_delete = FAST;"
        "PRAGMA cache_spill = OFF; PRAGMA temp_store = MEMORY;");
    isShared_ = isShared;
}

bool Database::ShareIfPossible() {
    if (isShared_) return true;
    // Statements go first, since SQLite refuses to close a connection that still has some. No Rows
    // may be alive here, as they point to these statements.
    statements_.clear();
    db_.reset();
    Open();
    return isShared_;
}

Database::~Database() = default;

void Database::Run(const char* sql) { Check(sqlite3_exec(db_.get(), sql, nullptr, nullptr, nullptr), db_.get()); }

// Builds the wanted tables in memory and compares. If t has only a, and `sql` declares b INTEGER
// DEFAULT 0, this runs ALTER TABLE t ADD COLUMN b INTEGER DEFAULT 0.
void Database::CreateTables(const char* sql) {
    Database wanted(":memory:");
    wanted.Run(sql);
    const auto lacks = [this](const std::string& table, const std::string& column) {
        auto columns = (*this)("SELECT count(*), sum(name = ?2) FROM pragma_table_info(?1)", table, column);
        // A table that doesn't exist counts 0 columns and isn't altered, as `sql` creates it
        // whole.
        return columns.Int(0) > 0 && columns.Int(1) == 0;
    };
    for (auto row = wanted("SELECT t.name, c.name, c.type, ifnull('DEFAULT ' || c.dflt_value, '') "
                           "FROM sqlite_schema AS t, pragma_table_info(t.name) AS c WHERE t.type = 'table'");
         row; row.Next()) {
        const std::string table = row.Text(0), column = row.Text(1);
        if (!lacks(table, column)) continue;
        Run(fmt::format("ALTER TABLE {} ADD COLUMN {} {} {}", table, column, row.Text(2), row.Text(3)).c_str());
    }
    // Runs after the columns were added, so an index in it can use them.
    Run(sql);
    tables_ += sql;
    tables_ += ';';
}

void Database::CreateTablesAgain() {
    // CreateTables appends to tables_, which would double the script each time without this copy.
    const std::string tables = tables_;
    CreateTables(tables.c_str());
    tables_ = tables;
}

bool Database::IsInTransaction() const { return !sqlite3_get_autocommit(db_.get()); }

sqlite3_stmt& Database::Prepare(std::string_view sql) {
    auto& statement = statements_[std::string(sql)];
    if (!statement) {
        sqlite3_stmt* prepared = nullptr;
        Check(sqlite3_prepare_v2(db_.get(), sql.data(), static_cast<int>(sql.size()), &prepared, nullptr), db_.get());
        statement.reset(prepared);
    }
    // Equal SQL shares one statement, so asking again would disturb the rows still being read.
    if (sqlite3_stmt_busy(statement.get())) throw std::logic_error("a query was asked again while its rows are read");
    return *statement;
}

void Database::Bind(sqlite3_stmt& statement, int index, std::string_view text) {
    // A null pointer would store NULL instead of an empty text. SQLite copies the text, so it
    // needn't outlive this call.
    Check(sqlite3_bind_text(&statement, index, text.data() ? text.data() : "", static_cast<int>(text.size()),
                            SQLITE_TRANSIENT),
          sqlite3_db_handle(&statement));
}

void Database::Bind(sqlite3_stmt& statement, int index, Blob blob) {
    Check(sqlite3_bind_blob64(&statement, index, blob.bytes.data(), blob.bytes.size(), SQLITE_TRANSIENT),
          sqlite3_db_handle(&statement));
}

void Database::Bind(sqlite3_stmt& statement, int index, std::int64_t number) {
    Check(sqlite3_bind_int64(&statement, index, number), sqlite3_db_handle(&statement));
}

void Database::Finalize::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
void Database::Close::operator()(sqlite3* db) const { sqlite3_close(db); }

}  // namespace Qarn

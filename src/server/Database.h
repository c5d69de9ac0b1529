#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

struct sqlite3;
struct sqlite3_stmt;

namespace Qarn {

// Thrown if a file isn't a database, or parts of it are damaged.
struct DamagedDatabase : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A SQLite database. What a transaction has written is on the disk after its COMMIT. For one thread at a time.
//
//   for (auto row = db("SELECT name, age FROM players WHERE age > ?", 20); row; row.Next()) Print(row.Text(0));
class Database {
public:
    // A value with any bytes. Texts are UTF-8 without zero bytes.
    struct Blob {
        std::string_view bytes;
    };

    // The rows of a query, from the first on. Values must be read before the same query is asked again.
    class Rows {
    public:
        explicit Rows(sqlite3_stmt& statement) : statement_(&statement) { Next(); }
        Rows(Rows&& other) noexcept : statement_(std::exchange(other.statement_, nullptr)), exists_(other.exists_) {}
        ~Rows();

        // Whether there is a row.
        explicit operator bool() const { return exists_; }
        void Next();

        std::string Text(int column) const;
        std::int64_t Int(int column) const;

    private:
        sqlite3_stmt* statement_;
        bool exists_ = false;
    };

    // Creates the file if there is none; only its owner can read it. ":memory:" is a database without a file.
    explicit Database(const std::string& path);
    Database(Database&&) = default;
    ~Database();

    // Runs a statement, which is compiled once. Each "?" stands for a value: a text or a whole number.
    template <class... Values>
    Rows operator()(std::string_view sql, const Values&... values) {
        sqlite3_stmt& statement = Prepare(sql);
        int index = 0;
        (Bind(statement, ++index, values), ...);
        return Rows(statement);
    }
    // Runs several statements without values.
    void Run(const char* sql);
    // Runs "CREATE TABLE IF NOT EXISTS" and such. Tables of an earlier version get the columns that they lack. New
    // columns have to be at the end, and can't be a part of a key.
    void CreateTables(const char* sql);
    // Does all of this again, in case it was rolled back.
    void CreateTablesAgain();
    // False after errors for which SQLite has rolled back by itself, such as a full disk.
    bool IsInTransaction() const;
    // If the database was opened on a full disk, other programs can't use it. This opens it again, and once there is
    // space, they can. Returns whether they can. Call it only between transactions, and while there are no Rows.
    bool ShareIfPossible();

private:
    void Open();
    sqlite3_stmt& Prepare(std::string_view sql);
    static void Bind(sqlite3_stmt& statement, int index, std::string_view text);
    static void Bind(sqlite3_stmt& statement, int index, const std::string& text) {
        Bind(statement, index, std::string_view(text));
    }
    static void Bind(sqlite3_stmt& statement, int index, const char* text) {
        Bind(statement, index, std::string_view(text));
    }
    static void Bind(sqlite3_stmt& statement, int index, Blob blob);
    static void Bind(sqlite3_stmt& statement, int index, std::int64_t number);

    struct Finalize {
        void operator()(sqlite3_stmt* statement) const;
    };
    struct Close {
        void operator()(sqlite3* db) const;
    };
    std::string path_;
    std::string tables_;  // what CreateTables has run
    bool isShared_ = false;
    std::unique_ptr<sqlite3, Close> db_;
    std::unordered_map<std::string, std::unique_ptr<sqlite3_stmt, Finalize>> statements_;
};

}  // namespace Qarn

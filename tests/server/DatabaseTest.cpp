/*
 * Runs the database wrapper against real SQLite databases, in memory or in a temporary folder. The
 * tests cover three moments at which an existing database meets a newer server: its tables lack
 * columns, its disk has no room left, or its files have come back with wider permissions.
 */
#include "server/Database.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "support/FullDisk.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

// Each player's device has a database, which outlives updates of the game.
TEST(Database, AddsColumnsThatTablesOfAnEarlierVersionLack) {
    Database db(":memory:");
    db.CreateTables("CREATE TABLE IF NOT EXISTS players (name TEXT PRIMARY KEY)");
    db("INSERT INTO players VALUES (?)", "Ann");
    // The first pass adds town and level to the old table, and the second finds them there and
    // must change nothing. The index needs the town column, so the columns have to be added before
    // it is created.
    for (int start = 0; start < 2; ++start) {
        db.CreateTables(R"(
            CREATE TABLE IF NOT EXISTS players (name TEXT PRIMARY KEY, town TEXT, level INTEGER DEFAULT 1);
            CREATE INDEX IF NOT EXISTS players_of_town ON players (town);)");
    }
    db("INSERT INTO players VALUES (?, ?, ?)", "Ben", "York", 5);
    auto player = db("SELECT name, town, level FROM players ORDER BY name");
    EXPECT_EQ(player.Text(0), "Ann");
    // Ann's row is older than the column, so her town is NULL, which Text gives as an empty
    // string.
    EXPECT_EQ(player.Text(1), "");
    EXPECT_EQ(player.Int(2), 1);
    player.Next();
    EXPECT_EQ(player.Text(1), "York");
    EXPECT_EQ(player.Int(2), 5);
}

// Otherwise a server with many gifts couldn't start after an update that brings an index.
TEST(Database, OnAFullDiskOnlyTheCommitFails) {
    const Engine::TemporaryFolder folder;
    const std::string path = folder.Path() + "/server.db";
    // Each name is 32 hex digits, so 100000 rows hold about 3.2 MB of text, and the index needs
    // about as much again.
    Database(path).Run(R"(
        CREATE TABLE gifts (player TEXT);
        WITH RECURSIVE numbers (i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM numbers WHERE i < 100000)
        INSERT INTO gifts SELECT hex(randomblob(16)) FROM numbers;)");
    const Engine::FullDisk fullDisk;
    Database db(path);
    db("BEGIN IMMEDIATE");
    db.Run("CREATE INDEX gifts_of_player ON gifts (player)");
    EXPECT_ANY_THROW(db("COMMIT"));
}

TEST(Database, HidesACopyThatWasPutBack) {
    const Engine::TemporaryFolder folder;
    const std::string path = folder.Path() + "/hosted.db", link = folder.Path() + "/link.db";
    std::filesystem::create_symlink("hosted.db", link);
    Database before(path);  // keeps the files beside it
    before.Run("CREATE TABLE players (password TEXT)");
    const std::string files[] = {path, path + "-wal", path + "-shm"};
    using std::filesystem::perms;
    for (const std::string& file : files) std::filesystem::permissions(file, perms(0644));
    // Opening through the link must restrict the files beside its target: SQLite names them after
    // hosted.db, and there is no link.db-wal.
    const Database db(link);
    for (const std::string& file : files) EXPECT_EQ(std::filesystem::status(file).permissions(), perms(0600)) << file;
}

}  // namespace
}  // namespace Qarn

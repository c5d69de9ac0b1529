#include "server/Database.h"

#include <gtest/gtest.h>

namespace Qarn {
namespace {

// Each player's device has a database, which outlives updates of the game.
TEST(Database, AddsColumnsThatTablesOfAnEarlierVersionLack) {
    Database db(":memory:");
    db.CreateTables("CREATE TABLE IF NOT EXISTS players (name TEXT PRIMARY KEY)");
    db("INSERT INTO players VALUES (?)", "Ann");
    for (int start = 0; start < 2; ++start) {
        db.CreateTables(R"(
            CREATE TABLE IF NOT EXISTS players (name TEXT PRIMARY KEY, town TEXT, level INTEGER DEFAULT 1);
            CREATE INDEX IF NOT EXISTS players_of_town ON players (town);)");
    }
    db("INSERT INTO players VALUES (?, ?, ?)", "Ben", "York", 5);
    auto player = db("SELECT name, town, level FROM players ORDER BY name");
    EXPECT_EQ(player.Text(0), "Ann");
    EXPECT_EQ(player.Text(1), "");
    EXPECT_EQ(player.Int(2), 1);
    player.Next();
    EXPECT_EQ(player.Text(1), "York");
    EXPECT_EQ(player.Int(2), 5);
}

}  // namespace
}  // namespace Qarn

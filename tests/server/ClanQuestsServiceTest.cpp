/*
 * Checks the quests of clans through the requests that a game sends. Battles are sent as
 * increments, which the server limits to what is still to do and adds to the board of a clan, a
 * season and a stage. The server runs inside the test and takes its time from deviceTime, so a
 * test moves the clock by changing that variable. Send and Board share season_, which a test has
 * to change itself when it wants to address another season.
 */
#include <gtest/gtest.h>

#include <limits>

#include "clans/ClanEnums.h"
#include "engine/App.h"
#include "support/TemporaryFolder.h"
#include "support/TestDevice.h"

namespace Qarn {
namespace {

using Engine::DateTime, Engine::TimeSpan;

// Lives outside the fixture because the server's clock is a lambda without captures. The
// constructor sets it back for each test.
DateTime deviceTime;

class ClanQuestsServiceTest : public testing::Test {
protected:
    ClanQuestsServiceTest() {
        deviceTime = DateTime(2026, 3, 3, 12, 0, 0, Engine::DateKind::Utc);
        Restart(":memory:");
    }

    // Replaces the server. With ":memory:" SQLite keeps the data in memory and it ends with the
    // server, while a path keeps it in a file that the test can open too.
    void Restart(std::string database) {
        ServerSetup setup = TestSetupWithQuests();
        setup.database = std::move(database);
        setup.deviceClock = [] { return deviceTime; };
        server_.emplace(std::move(setup));
    }

    TestDevice NewPlayer(const std::string& name) {
        TestDevice device(*server_);
        device.CreateUser();
        device.PostToClans("player", {{"name", name}, {"avatar_level", "10"}, {"avatar_equipment", ""}});
        return device;
    }
    // Returns the identifier under which the other requests address the clan. With this join
    // policy players become members at once, without an answer from the owner.
    static std::string Create(TestDevice& owner, const char* name) {
        return owner
            .PostToClans("create", {{"name", name},
                                    {"text", ""},
                                    {"required_avatar_level", "5"},
                                    {"join_policy", "1"},
                                    {"locale", "en"},
                                    {"emblem", "1"}})["Clan"]["Identifier"]
            .AsText();
    }
    static void Join(TestDevice& player, const std::string& clan) {
        player.PostToClans("join", {{"clan_identifier", clan}});
    }
    static Json Header(TestDevice& player) {
        return player.PostToClans("summary", {{"deck_score", "7"}})["ClanSummery"].Clone();
    }
    static std::int64_t Stage(TestDevice& player) { return Header(player)["ClanQuestsActiveStage"].AsInt64(); }

    // What the server says to a battle: "4,7" for what has counted, or the number of an error.
    std::string Send(TestDevice& player, const std::string& clan, const char* battle, const char* increment,
                     int stage = 1) {
        const Json answer = player.PostToClans("quests/send", {{"avatar", ""},
                                                               {"season", std::to_string(season_)},
                                                               {"stage", std::to_string(stage)},
                                                               {"increment", increment},
                                                               {"clan", clan},
                                                               {"battle", battle}});
        // An accepted battle is answered with the part that has counted, which can be less than
        // what was sent. A refusal is returned as the name of its ClanResult.
        return answer.Has("Increment")
                   ? answer["Increment"].AsText()
                   : std::string(Engine::Enum::Name(static_cast<ClanResult>(answer["Result"].AsInt())));
    }
    // Who has done what: "Ann 4,7; Bob 0,0; ".
    std::string Board(TestDevice& player, int stage = 1) {
        const Json answer =
            player.PostToClans("quests", {{"season", std::to_string(season_)}, {"stage", std::to_string(stage)}});
        EXPECT_EQ(answer["Result"].AsInt(), static_cast<int>(ClanResult::Success));
        // Kept for the test, which can look at it after the call; the next Board overwrites it.
        places_ = answer["MaxParticipants"].AsInt();
        // The set sorts the entries, so the text doesn't depend on the order in which the server
        // lists the players.
        std::set<std::string> players;
        for (const Json& one : answer["ClanQuestPlayers"].Values()) {
            players.insert(one["PlayerName"].AsText() + " " + one["Board"].AsText() + "; ");
        }
        std::string text;
        for (const std::string& one : players) text += one;
        return text;
    }

    Engine::App app_;
    std::optional<Server> server_;
    std::int32_t places_ = 0;  // on the board that was asked for last
    // Seasons are blocks of 28 days counted from 1970. This date is day 20515, and 20515 / 28
    // gives season 732, which has begun on day 20496, so more than a week is left before the next
    // one.
    std::int64_t season_ = DateTime(2026, 3, 3, 12, 0, 0, Engine::DateKind::Utc).UnixSeconds() / 86400 / 28;
};

TEST_F(ClanQuestsServiceTest, TheBoardIsTheSumOfTheBattles) {
    TestDevice ann = NewPlayer("Ann"), bob = NewPlayer("Bob");
    const std::string owls = Create(ann, "Owls");
    Join(bob, owls);
    EXPECT_EQ(Header(ann)["ClanQuestsActiveSeason"].AsInt64(), season_);
    EXPECT_EQ(Board(ann), "");
    EXPECT_EQ(Send(bob, owls, "", "0,0"), "0,0") << "who only takes part";
    EXPECT_EQ(Send(ann, owls, "a1", "4,7"), "4,7");
    EXPECT_EQ(Send(ann, owls, "a1", "4,7"), "4,7") << "the answer got lost, and the game asks again";
    EXPECT_EQ(Board(ann), "Ann 4,7; Bob 0,0; ");
    // The first quest needs 10, of which Ann has done 4, so 6 of Bob's 9 count. The negative
    // number counts as 0 and takes nothing away. The name "a1" is free for Bob although Ann has
    // used it.
    EXPECT_EQ(Send(bob, owls, "a1", "9,-5"), "6,0") << "only what was still to do; others have battles of their own";
    // The first quest is full with 4 + 6, so only the second number counts.
    EXPECT_EQ(Send(ann, owls, "a2", "1,1"), "0,1");
    EXPECT_EQ(Board(bob), "Ann 4,8; Bob 6,0; ");

    EXPECT_EQ(Send(ann, owls, "a3", "much"), "FailureUnknown");
    EXPECT_EQ(Send(ann, owls, "a3", "1,1", 2), "FailureQuestsInvalidAddress") << "it isn't time for the next board";
    EXPECT_EQ(Send(ann, "hawks", "a3", "1,1"), "InvalidPlayerState");
    // The largest number of 64 bits has to be refused like other wrong seasons, without an
    // overflow on the way.
    season_ = std::numeric_limits<std::int64_t>::max();
    EXPECT_EQ(Send(ann, owls, "a3", "1,1"), "FailureQuestsInvalidAddress");
}

// Anybody could invent thousands of others.
TEST_F(ClanQuestsServiceTest, RemembersOnlyBattlesThatHaveCounted) {
    const Engine::TemporaryFolder folder;
    const std::string path = folder.Path() + "/server.db";
    Restart(path);
    TestDevice ann = NewPlayer("Ann");
    const std::string owls = Create(ann, "Owls");
    // A battle that adds nothing is answered but leaves no row. The same goes for battle 3 below,
    // which comes when the first quest is already full, and for its repetition.
    EXPECT_EQ(Send(ann, owls, "1", "0,0"), "0,0");
    EXPECT_EQ(Send(ann, owls, "2", "10,0"), "10,0");
    for (const char* answer : {"first", "second"}) EXPECT_EQ(Send(ann, owls, "3", "5,0"), "0,0") << answer;
    // Opens the server's file a second time while the server still runs, and looks at the rows
    // themselves, since no answer shows which battles are remembered.
    EXPECT_EQ(Database{path}("SELECT group_concat(battle) FROM clan_quest_battles").Text(0), "2");
}

TEST_F(ClanQuestsServiceTest, ABoardEndsWhenItIsCompleteAndADayAndAHalfOld) {
    TestDevice ann = NewPlayer("Ann");
    const std::string owls = Create(ann, "Owls");
    EXPECT_EQ(Stage(ann), 1);
    const std::int64_t version = Header(ann)["ClanQuestsVersion"].AsInt64();
    // One point is missing in the second quest, so the age of three days doesn't end the board
    // yet.
    Send(ann, owls, "1", "10,19");
    EXPECT_GT(Header(ann)["ClanQuestsVersion"].AsInt64(), version) << "games see that there is something new";
    deviceTime = deviceTime + TimeSpan::FromDays(3);
    EXPECT_EQ(Stage(ann), 1) << "it isn't complete";
    // The last point completes a board that is already older than a day and a half, so the next
    // one begins at once.
    Send(ann, owls, "2", "0,1");
    EXPECT_EQ(Stage(ann), 2);
    Send(ann, owls, "3", "10,20", 2);
    EXPECT_TRUE(Header(ann)["ClanQuestsActiveStageCompleted"].AsBool());
    // The second board was completed right after it began, so its age decides: 35 hours are too
    // few, and 37 are more than the 36 needed.
    deviceTime = deviceTime + TimeSpan::FromHours(35);
    EXPECT_EQ(Stage(ann), 2);
    deviceTime = deviceTime + TimeSpan::FromHours(2);
    EXPECT_EQ(Stage(ann), 3);
    EXPECT_EQ(Board(ann), "Ann 10,20; ") << "players still claim the rewards of the old one";

    deviceTime = deviceTime + TimeSpan::FromDays(28);
    EXPECT_EQ(Stage(ann), 1) << "a new season";
    EXPECT_EQ(Header(ann)["ClanQuestsActiveSeason"].AsInt64(), season_ + 1);
}

TEST_F(ClanQuestsServiceTest, ABattleCountsAlthoughTheClockWasAhead) {
    TestDevice ann = NewPlayer("Ann");
    const std::string owls = Create(ann, "Owls");
    // The clock runs a whole season ahead while Ann plays, and then goes back. Both battles name
    // the later season, and both have to be on its board when it comes.
    deviceTime = deviceTime + TimeSpan::FromDays(28);
    ++season_;
    Send(ann, owls, "1", "1,0");
    deviceTime = deviceTime - TimeSpan::FromDays(28);
    EXPECT_EQ(Send(ann, owls, "2", "1,0"), "1,0") << "of the season that the server had announced";
    // The server announces the season of its clock again, although it still accepts battles for
    // the later one.
    EXPECT_EQ(Header(ann)["ClanQuestsActiveSeason"].AsInt64(), season_ - 1);
    deviceTime = deviceTime + TimeSpan::FromDays(28);
    Header(ann);
    EXPECT_EQ(Board(ann), "Ann 2,0; ") << "now it has really begun";
}

TEST_F(ClanQuestsServiceTest, WhoChangesClansWaitsADay) {
    TestDevice ann = NewPlayer("Ann"), bob = NewPlayer("Bob"), cem = NewPlayer("Cem");
    const std::string owls = Create(ann, "Owls"), hawks = Create(cem, "Hawks");
    Join(bob, owls);
    EXPECT_EQ(Send(bob, owls, "1", "1,0"), "1,0") << "in the first clan there is no need to wait";
    bob.PostToClans("leave");
    EXPECT_EQ(Board(bob), "Bob 1,0; ") << "its rewards may still wait";
    Join(bob, hawks);
    EXPECT_EQ(Send(bob, hawks, "2", "1,0"), "FailureQuestsWaitingPeriod");
    // During the waiting period battles for the old clan still count, so Bob's entry there grows
    // from 1 to 2 although he is a member of the other clan.
    EXPECT_EQ(Send(bob, owls, "3", "1,0"), "1,0") << "the last battle in the old clan";
    EXPECT_EQ(Board(ann), "Bob 2,0; ");
    // This is what the Board call just above has stored, so no other may come between.
    EXPECT_EQ(places_, 51) << "Bob doesn't take the place of a new member";
    EXPECT_EQ(Board(bob), "") << "the new clan hasn't played yet";
    // After a day the two clans change places: the old one refuses Bob's battles and the new one
    // accepts them.
    deviceTime = deviceTime + TimeSpan::FromHours(25);
    EXPECT_EQ(Send(bob, owls, "4", "1,0"), "InvalidPlayerState");
    EXPECT_EQ(Send(bob, hawks, "5", "1,0"), "1,0");
    bob.PostToClans("leave");
    EXPECT_EQ(Board(bob), "Bob 1,0; ") << "that of the last clan";
    // Coming back and leaving again makes the Owls the last clan, so Bob sees what he had done
    // there before.
    Join(bob, owls);
    bob.PostToClans("leave");
    EXPECT_EQ(Board(bob), "Bob 2,0; ");
}

TEST_F(ClanQuestsServiceTest, RewardsWaitForTheLastMemberOfAClan) {
    TestDevice ann = NewPlayer("Ann"), cem = NewPlayer("Cem");
    // Ann is the only member, so the clan ends when she leaves, but its board has to stay.
    EXPECT_EQ(Send(ann, Create(ann, "Owls"), "1", "1,0"), "1,0");
    ann.PostToClans("leave");
    EXPECT_EQ(Board(ann), "Ann 1,0; ");
    Create(cem, "Hawks");
    // After four seasons a player with a clan asks for the summary, and the board of the clan that
    // has ended is gone.
    deviceTime = deviceTime + TimeSpan::FromDays(4 * 28);
    Header(cem);
    EXPECT_EQ(Board(ann), "") << "they don't wait for ever";
}

}  // namespace
}  // namespace Qarn

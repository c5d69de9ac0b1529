/*
 * Checks the server of the clans through the requests of several games: joining, ranks, chat,
 * names, gifts of materials, and their limits. Each TestDevice is one player's game, and the
 * helpers send a request and reduce the answer to a result, a state or a rank. The server takes
 * its time from deviceTime, so limits that depend on time are tested by changing it. Some tests
 * keep the database in a file, stop the server, change the rows as an earlier server would have
 * left them, and start again on the same file.
 */
#include <gtest/gtest.h>

#include "clans/ClanEnums.h"
#include "engine/App.h"
#include "support/TemporaryFolder.h"
#include "support/TestDevice.h"

namespace Qarn {
namespace {

using Engine::DateTime, Engine::TimeSpan;

// Read by the server at each look at its clock, so a change holds at once for the running server.
DateTime deviceTime;

class ClanServiceTest : public testing::Test {
protected:
    ClanServiceTest() {
        deviceTime = DateTime(2026, 3, 3, 12, 0, 0, Engine::DateKind::Utc);
        Restart(":memory:");
    }

    // The new server takes the place of the old one inside the same optional, so devices made
    // before can go on sending to it. Their accounts remain if the database is a file.
    void Restart(const std::string& database) {
        ServerSetup setup = TestSetup(database);
        // Two materials are enough for the tests: wood can be asked for, while a request for even
        // one gold_leaf is refused.
        setup.clans.materialTiers = {{"wood", 1}, {"gold_leaf", 4}};
        setup.deviceClock = [] { return deviceTime; };
        server_.reset();
        server_.emplace(std::move(setup));
    }

    // The level of 10 is above the 5 that the clans of these tests require. If the name is already
    // taken, the player still exists but has an empty name.
    TestDevice NewPlayer(const std::string& name, int level = 10) {
        TestDevice device(*server_);
        device.CreateUser();
        device.PostToClans("player",
                           {{"name", name}, {"avatar_level", std::to_string(level)}, {"avatar_equipment", ""}});
        return device;
    }
    static ClanResult Result(const Json& answer) { return static_cast<ClanResult>(answer["Result"].AsInt()); }
    // Returns the result only. The clan's identifier is read from the owner's summary through
    // ClanOf.
    static ClanResult Create(TestDevice& owner, const char* name, ClanJoinPolicy policy) {
        return Result(owner.PostToClans("create", {{"name", name},
                                                   {"text", "Hello"},
                                                   {"required_avatar_level", "5"},
                                                   {"join_policy", std::to_string(static_cast<int>(policy))},
                                                   {"locale", "en"},
                                                   {"emblem", "1"}}));
    }
    static std::string ClanOf(TestDevice& player) { return Me(player)["ClanIdentifier"].AsText(); }
    static Json Summary(TestDevice& player) { return player.PostToClans("summary", {{"deck_score", "7"}}); }
    static Json Me(TestDevice& player) { return Summary(player)["ClanPlayer"].Clone(); }
    static ClanPlayerState State(TestDevice& player) {
        return static_cast<ClanPlayerState>(Me(player)["State"].AsInt());
    }
    static ClanPlayerRank Rank(TestDevice& player) { return static_cast<ClanPlayerRank>(Me(player)["Rank"].AsInt()); }
    static ClanResult Join(TestDevice& player, const std::string& clan) {
        return Result(player.PostToClans("join", {{"clan_identifier", clan}}));
    }
    // The answer is given twice, by the path and by the response, so the two have to agree.
    static ClanResult Answer(TestDevice& admin, const TestDevice& applicant, bool accept) {
        return Result(admin.PostToClans(accept ? "accept" : "reject", {{"target_user_id", applicant.user.username},
                                                                       {"response", accept ? "1" : "2"}}));
    }
    static ClanResult ChangeRank(TestDevice& admin, const TestDevice& member, const char* action, ClanPlayerRank rank) {
        return Result(admin.PostToClans("rank", {{"action", action},
                                                 {"target_user_id", member.user.username},
                                                 {"target_rank", std::to_string(static_cast<int>(rank))}}));
    }

    Engine::App app_;
    std::optional<Server> server_;
    // Numbers the players who are only there to receive something, so that each gets a name of its
    // own.
    int others_ = 0;
};

TEST_F(ClanServiceTest, PlayersJoinAndLeave) {
    TestDevice ann = NewPlayer("Ann"), bob = NewPlayer("Bob"), cem = NewPlayer("Cem"), kid = NewPlayer("Kid", 4);
    EXPECT_EQ(State(ann), ClanPlayerState::Dissociated);
    EXPECT_EQ(Summary(ann)["ClanSummery"].GetKind(), Json::Kind::Null);
    EXPECT_EQ(Create(ann, "Owls", ClanJoinPolicy::Closed), ClanResult::Success);
    // Clans whose names differ only in case count as the same.
    EXPECT_EQ(Create(bob, "owls", ClanJoinPolicy::Open), ClanResult::FailureInvalidName);
    EXPECT_EQ(ClanOf(bob), "") << "a clan that was refused doesn't exist";

    // An empty name lists the clans that exist, of which there is one.
    const Json found = bob.PostToClans("find", {{"clan_name", ""}, {"avatar_level", "10"}, {"locale", "en"}});
    const std::string owls = found["Clans"][0]["Identifier"].AsText();
    EXPECT_EQ(Join(kid, owls), ClanResult::FailureInvalidAvatarLevel);
    EXPECT_EQ(Join(kid, ""), ClanResult::FailureInvalidClan);
    // Success for a closed clan means that the application has arrived; the players are Pending
    // until an admin answers.
    EXPECT_EQ(Join(bob, owls), ClanResult::Success);
    EXPECT_EQ(Join(cem, owls), ClanResult::Success);
    EXPECT_EQ(State(bob), ClanPlayerState::Pending);
    EXPECT_EQ(Result(bob.PostToClans("messages", {{"last_nanostamp", "0"}})), ClanResult::InvalidPlayerState)
        << "applicants can't read what members write";
    EXPECT_EQ(Answer(cem, bob, true), ClanResult::FailureInvalidPermissions);
    EXPECT_EQ(Answer(ann, bob, true), ClanResult::Success);
    EXPECT_EQ(Answer(ann, bob, true), ClanResult::Success) << "another admin may have been faster";
    // Accepting twice does no harm, but a player who has already been accepted can't be rejected
    // any more.
    EXPECT_EQ(Answer(ann, bob, false), ClanResult::FailureInvalidTargetPlayer);
    EXPECT_EQ(Answer(ann, cem, false), ClanResult::Success);
    // The answer to an application takes effect in the player's state after the player's game has
    // acknowledged it. Bob becomes a member, and Cem is free to apply elsewhere.
    for (TestDevice* player : {&bob, &cem}) player->PostToClans("acknowledge");
    EXPECT_EQ(State(bob), ClanPlayerState::Member);
    EXPECT_EQ(State(cem), ClanPlayerState::Dissociated);

    // When the owner leaves, somebody else becomes the owner; when all have left, the clan ends.
    EXPECT_EQ(Result(ann.PostToClans("leave")), ClanResult::Success);
    EXPECT_EQ(Rank(bob), ClanPlayerRank::Owner);
    const Json messages = bob.PostToClans("messages", {{"last_nanostamp", "0"}})["ClanMessages"].Clone();
    // Messages are sorted from the oldest to the newest, so the last one is the news of the
    // promotion.
    const Json& news = messages.Values().back();
    EXPECT_EQ(static_cast<ClanMessageTypeText>(news["Type"].AsInt()), ClanMessageTypeText::MemberPromoted)
        << "the others learn who leads them now";
    // The server writes this message itself, so it has no sender, and the two texts together are
    // just the name.
    EXPECT_EQ(news["SenderUserId"].AsText() + news["PlayerName"].AsText(), "Bob");
    // Bob is the last member, so deleting his account has to end the clan as leaving would.
    EXPECT_EQ(bob.Post("/user/delete", "").status, 200);
    EXPECT_EQ(Join(cem, owls), ClanResult::FailureInvalidClan);
}

// Other players' games load what a player sends.
TEST_F(ClanServiceTest, RefusesWhatOthersCouldNotRead) {
    TestDevice ann = NewPlayer("Ann", 10);
    const auto update = [&](const char* level, std::string equipment) {
        return Result(ann.PostToClans(
            "player", {{"name", ""}, {"avatar_level", level}, {"avatar_equipment", std::move(equipment)}}));
    };
    // The number doesn't fit into 32 bits. It has to be refused rather than cut down to another
    // level.
    EXPECT_EQ(update("5000000000", ""), ClanResult::FailureInvalidAvatarLevel);
    EXPECT_EQ(update("11", std::string(9'000, 'x')), ClanResult::FailureInvalidPlayer);
    EXPECT_ANY_THROW(update("11", std::string(1'000'000, 'x'))) << "the answer isn't JSON";
    // The refused updates also carried level 11, which must not have been stored without the rest.
    EXPECT_EQ(Me(ann)["AvatarLevel"].AsInt(), 10);

    // The first text consists of wide spaces, the second of two emoji with a joiner between them.
    // Neither leaves anything visible for a name.
    constexpr const char *WideSpaces = "\u3000\u3000", *Emoji = "\U0001F469\u200D\U0001F467";
    EXPECT_EQ(Create(ann, WideSpaces, ClanJoinPolicy::Open), ClanResult::FailureInvalidClan);
    EXPECT_EQ(Create(ann, Emoji, ClanJoinPolicy::Open), ClanResult::FailureInvalidClan) << "games leave them out";
    // One visible character is enough for a name.
    EXPECT_EQ(Create(ann, "\u5C71", ClanJoinPolicy::Open), ClanResult::Success);
    const auto write = [&](const char* text) {
        return Result(ann.PostToClans("messages/send", {{"message_type", "1"}, {"text", text}}));
    };
    EXPECT_EQ(write(WideSpaces), ClanResult::FailureInvalidText);
    // Unlike a name, a message may consist of emoji alone.
    EXPECT_EQ(write(Emoji), ClanResult::Success);
}

// Covers who may change whom. An admin can only manage members below, and can't raise anybody to
// the admin's own rank: the officer may make the member an Elder, but not an Officer, and may do
// nothing to the owner.
TEST_F(ClanServiceTest, OnlyHigherRanksManageMembers) {
    TestDevice owner = NewPlayer("Owner"), officer = NewPlayer("Officer"), member = NewPlayer("Member");
    Create(owner, "Owls", ClanJoinPolicy::Open);
    for (TestDevice* player : {&officer, &member}) EXPECT_EQ(Join(*player, ClanOf(owner)), ClanResult::Success);

    using enum ClanPlayerRank;
    const auto kick = [](TestDevice& admin, const TestDevice& target) {
        return Result(admin.PostToClans("kick", {{"target_user_id", target.user.username}}));
    };
    EXPECT_EQ(ChangeRank(member, member, "promote", Officer), ClanResult::FailureInvalidPermissions);
    EXPECT_EQ(ChangeRank(owner, officer, "promote", Officer), ClanResult::Success);
    EXPECT_EQ(ChangeRank(officer, member, "promote", Officer), ClanResult::FailureInvalidPermissions);
    EXPECT_EQ(ChangeRank(officer, member, "promote", Elder), ClanResult::Success);
    EXPECT_EQ(ChangeRank(officer, owner, "demote", Initiate), ClanResult::FailureInvalidPermissions);
    EXPECT_EQ(kick(officer, owner), ClanResult::FailureInvalidPermissions);
    EXPECT_EQ(kick(officer, member), ClanResult::Success);
    EXPECT_EQ(State(member), ClanPlayerState::Kicked);
    // The first kick has ended the membership, so the target is no longer in the clan.
    EXPECT_EQ(kick(officer, member), ClanResult::FailureInvalidTargetPlayer);
}

TEST_F(ClanServiceTest, MembersSeeWhatIsNew) {
    TestDevice ann = NewPlayer("Ann"), bob = NewPlayer("Bob");
    Create(ann, "Owls", ClanJoinPolicy::Open);
    Join(bob, ClanOf(ann));
    // The summary carries counters that let a game see whether it has to load messages or players
    // anew. Two messages raise the first by two and leave the version of the list of players as it
    // was.
    const Json before = Summary(ann)["ClanSummery"].Clone();
    for (const char* text : {"Hello", "again"}) {
        bob.PostToClans("messages/send", {{"message_type", "1"}, {"text", text}, {"sender_seq_nr", "1"}});
    }
    const Json after = Summary(ann)["ClanSummery"].Clone();
    EXPECT_EQ(after["MessageCount"].AsInt(), before["MessageCount"].AsInt() + 2);
    EXPECT_EQ(after["PlayerListVersion"].AsInt(), before["PlayerListVersion"].AsInt());
    // The stamp of the earlier summary works as a bookmark: the answer holds what was written
    // after it, and neither the founding of the clan nor Bob's joining.
    const Json messages =
        ann.PostToClans("messages",
                        {{"last_nanostamp", std::to_string(before["MessagesNanostamp"].AsInt64())}})["ClanMessages"]
            .Clone();
    ASSERT_EQ(messages.Values().size(), 2u);
    EXPECT_EQ(messages[0]["Text"].AsText(), "Hello");
    // The test's clock stands still between the two messages, so the server has to make the stamps
    // differ by itself.
    EXPECT_LT(messages[0]["Nanostamp"].AsInt64(), messages[1]["Nanostamp"].AsInt64());
    // Nanoseconds since 1970 have 19 digits in 2026. Fewer would mean that the stamp is in another
    // unit.
    EXPECT_EQ(std::to_string(messages[0]["Nanostamp"].AsInt64()).size(), 19u);
}

// Games load the newest messages only.
TEST_F(ClanServiceTest, NobodyPushesOthersOutOfTheChat) {
    TestDevice ann = NewPlayer("Ann"), bob = NewPlayer("Bob");
    // Line breaks in the name become spaces.
    Create(ann, "Owls\nand\nmice", ClanJoinPolicy::Closed);
    EXPECT_EQ(ann.PostToClans("settings")["Clan"]["Name"].AsText(), "Owls and mice") << "one line in the list of clans";
    const auto write = [&] {
        return Result(ann.PostToClans("messages/send", {{"message_type", "1"}, {"text", "Hello"}}));
    };
    EXPECT_EQ(write(), ClanResult::Success);
    const std::string owls = ClanOf(ann);
    // Bob applies and withdraws 120 times. Each application has to be accepted, yet a single one
    // may remain in the chat.
    for (int i = 0; i < 120; ++i) {
        ASSERT_EQ(Join(bob, owls), ClanResult::Success);
        bob.PostToClans("leave");
    }
    const Json messages = ann.PostToClans("messages", {{"last_nanostamp", "0"}});
    EXPECT_EQ(messages["ClanMessages"].Values().size(), 3u) << "the clan, the greeting, and one application";
    // Now 120 different players apply once each. The greeting must survive this as the oldest
    // message that is still loaded.
    for (int i = 0; i < 120; ++i) {
        TestDevice applicant = NewPlayer(std::to_string(i));
        Join(applicant, owls);
    }
    const Json afterMany = ann.PostToClans("messages", {{"last_nanostamp", "0"}});
    EXPECT_EQ(afterMany["ClanMessages"][0]["Text"].AsText(), "Hello");

    // Thirty messages about cards don't use up what a member may write, as the text after them
    // shows.
    for (int i = 0; i < 30; ++i) {
        const auto type = std::to_string(static_cast<int>(ClanMessageTypeText::CardAdvertisement));
        ann.PostToClans("messages/send", {{"message_type", type},
                                          {"brag_base", "1"},
                                          {"brag_rarity", "3"},
                                          {"chest_type", "1"},
                                          {"chest_counter", "0"}});
    }
    EXPECT_EQ(write(), ClanResult::Success) << "after chests with many rare cards";
    int written = 0;
    while (written < 100 && write() == ClanResult::Success) ++written;
    EXPECT_LT(written, 20);
    // The limit is one for each minute, and a little more than that lets the same member write
    // again.
    deviceTime = deviceTime + TimeSpan::FromMinutes(1.1);
    EXPECT_EQ(write(), ClanResult::Success);
}

// The stranger tries 30 messages in each of two clans. Of these 60 only 20 get through, so the
// limit belongs to the player and isn't renewed by a change of clan.
TEST_F(ClanServiceTest, NobodyFillsTheChatsOfSeveralClans) {
    TestDevice ann = NewPlayer("Ann"), bob = NewPlayer("Bob"), stranger = NewPlayer("Stranger");
    int written = 0;
    for (TestDevice* owner : {&ann, &bob}) {
        Create(*owner, owner == &ann ? "Owls" : "Hawks", ClanJoinPolicy::Open);
        ASSERT_EQ(Join(stranger, ClanOf(*owner)), ClanResult::Success);
        for (int i = 0; i < 30; ++i) {
            written += Result(stranger.PostToClans("messages/send", {{"message_type", "1"}, {"text", "Buy!"}})) ==
                       ClanResult::Success;
        }
        // Nobody can be in two clans, so the stranger has to leave before joining the next one.
        stranger.PostToClans("leave");
    }
    EXPECT_EQ(written, 20);
}

TEST_F(ClanServiceTest, NamesThatLookTheSameAreTheSame) {
    // The pairs differ in case, by an invisible space, by a letter of full width, in the case of
    // Cyrillic letters, and in whether the dots of the last letter are a character of their own.
    constexpr const char* Same[][2] = {
        {"Anna", "ANNA"}, {"Anna", "An\u200Bna"}, {"Anna", "\uFF21nna"}, {"Пётр", "ПЁТР"}, {"Zoë", "Zoe\u0308"},
    };
    for (const auto& [name, other] : Same) {
        TestDevice first = NewPlayer(name), second = NewPlayer(other);
        // The second player's name is refused, which leaves it empty instead of failing.
        EXPECT_EQ(Me(second)["Name"].AsText(), "") << other;
        EXPECT_EQ(Create(first, name, ClanJoinPolicy::Open), ClanResult::Success);
        // A player with another name tries next, so that the refusal below can only come from the
        // name of the clan.
        second = NewPlayer("Somebody");
        EXPECT_EQ(Create(second, other, ClanJoinPolicy::Open), ClanResult::FailureInvalidName) << other;
        // Deleting the accounts frees the names. "Anna" comes up in three pairs and "Somebody" in
        // each round.
        first.Post("/user/delete", "");
        second.Post("/user/delete", "");
    }
    TestDevice ann = NewPlayer("Ann"), bob = NewPlayer("Bob");
    EXPECT_EQ(Create(ann, "Owls", ClanJoinPolicy::Open), ClanResult::Success);
    EXPECT_EQ(Create(bob, "Owls \U0001F989", ClanJoinPolicy::Open), ClanResult::FailureInvalidName)
        << "games leave out the emoji";
}

// Earlier versions only knew the upper case of A to Z.
TEST_F(ClanServiceTest, WhoHasTheSameNameFromBeforeKeepsIt) {
    const Engine::TemporaryFolder folder;
    const std::string path = folder.Path() + "/server.db";
    Restart(path);
    TestDevice ann = NewPlayer("Драконы"), bob = NewPlayer("Bob");
    Create(ann, "Драконы", ClanJoinPolicy::Open);
    Create(bob, "Owls", ClanJoinPolicy::Open);
    // The server has to be stopped before its file is changed, and it reads the changed rows when
    // it starts again.
    server_.reset();
    // Puts back what an earlier server would have stored: names that are compared as they are
    // written, two clans and two players whose names differ only in case, and no table of players'
    // names. The first statement has to come first, as it covers all clans, and the next one
    // changes Bob's clan alone.
    Database(path).Run(
        "UPDATE clans SET normalized_name = name; UPDATE clans SET name = 'драконы', normalized_name = 'драконы' "
        "WHERE name = 'Owls'; UPDATE clan_players SET display_name = 'драконы' WHERE display_name = 'Bob'; "
        "DROP TABLE clan_player_names");
    // The first start converts the old rows. The second one finds rows that are already converted
    // and must leave both owners with their names.
    for (int starts = 0; starts < 2; ++starts) {
        Restart(path);
        const Json found = ann.PostToClans("find", {{"clan_name", "ДРАКОНЫ"}, {"avatar_level", "9"}, {"locale", ""}});
        EXPECT_EQ(found["Clans"].Values().size(), 2u);
        // Games send the name along with each change, so both players have to be able to store
        // their own name again although the other one has an equal one.
        for (TestDevice* player : {&ann, &bob}) {
            const std::string name = Me(*player)["Name"].AsText();
            EXPECT_EQ(Result(player->PostToClans("player",
                                                 {{"name", name}, {"avatar_level", "11"}, {"avatar_equipment", ""}})),
                      ClanResult::Success);
            EXPECT_EQ(Result(player->PostToClans("update", {{"name", name},
                                                            {"text", "Hello"},
                                                            {"required_avatar_level", "5"},
                                                            {"join_policy", "1"},
                                                            {"locale", "en"},
                                                            {"emblem", "1"}})),
                      ClanResult::Success);
        }
        TestDevice third = NewPlayer("ДРАКОНЫ");
        EXPECT_EQ(Me(third)["Name"].AsText(), "") << "nobody else gets it";
    }
}

TEST_F(ClanServiceTest, TheNameOfAPlayerWhomAnEarlierVersionHasDeletedIsFree) {
    const Engine::TemporaryFolder folder;
    const std::string path = folder.Path() + "/server.db";
    Restart(path);
    // The player is needed in the database only, so the device is dropped at once.
    NewPlayer("Ann");
    server_.reset();
    // Removes the player's row directly, not through a request, so nothing else that belongs to
    // the player is removed with it. The name has to be free after the next start.
    Database(path).Run("DELETE FROM clan_players");
    Restart(path);
    TestDevice other = NewPlayer("Ann");
    EXPECT_EQ(Me(other)["Name"].AsText(), "Ann");
}

TEST_F(ClanServiceTest, SeveralWhoWriteALotAreStoppedToo) {
    TestDevice owner = NewPlayer("Owner");
    Create(owner, "Owls", ClanJoinPolicy::Open);
    std::vector<TestDevice> members;
    // The reference that emplace_back returns is used before the vector grows again, which could
    // move its elements.
    for (int i = 0; i < 6; ++i) Join(members.emplace_back(NewPlayer(std::to_string(i))), ClanOf(owner));
    int written = 0;
    // The members take turns, so each of them is stopped by a limit of their own: 20 of 30 lines
    // each, 120 of 180 in all.
    for (int line = 0; line < 30; ++line) {
        for (TestDevice& member : members) {
            written += Result(member.PostToClans("messages/send", {{"message_type", "1"}, {"text", "Buy!"}})) ==
                       ClanResult::Success;
        }
    }
    EXPECT_EQ(written, 6 * 20);
    const auto count = [&] {
        return owner.PostToClans("messages", {{"last_nanostamp", "0"}})["ClanMessages"].Values().size();
    };
    // There are more than 120 messages by now, with those about the members, but a game gets the
    // newest 100.
    EXPECT_EQ(count(), 100u) << "games load no more than before";
}

TEST_F(ClanServiceTest, MembersGiveEachOtherMaterialsWithinLimits) {
    TestDevice ann = NewPlayer("Ann"), bob = NewPlayer("Bob");
    Create(ann, "Owls", ClanJoinPolicy::Open);
    Join(bob, ClanOf(ann));
    const auto ask = [&](const char* material, const char* count) {
        return Result(ann.PostToClans("resources/request", {{"material_key", material}, {"max", count}}));
    };
    // One piece more than may be asked for at once. The next number is the largest of 64 bits and
    // must be refused without an overflow.
    EXPECT_EQ(ask("wood", "61"), ClanResult::FailureInvalidMaterialRequest);
    EXPECT_EQ(ask("wood", "9223372036854775807"), ClanResult::FailureInvalidMaterialRequest);
    EXPECT_EQ(ask("gold_leaf", "1"), ClanResult::FailureInvalidMaterialRequest);
    EXPECT_EQ(ask("wood", "10"), ClanResult::Success);
    // The same request again counts as a repetition and is confirmed without making a second one.
    // Another number is a new request, which has to wait.
    EXPECT_EQ(ask("wood", "10"), ClanResult::Success) << "the answer may have been lost";
    EXPECT_EQ(ask("wood", "9"), ClanResult::FailureMaterialRequestDenied);

    const Json request = bob.PostToClans("resources", {{"ident", "0"}})["ClanResourceRequests"][0].Clone();
    const std::string id = std::to_string(request["Identifier"].AsInt64());
    const auto give = [&](TestDevice& player, const char* count) {
        return Result(player.PostToClans("resources/donate", {{"ident", id}, {"count", count}}));
    };
    // Ann can't give to her own request, and Bob can't give more than the 10 that she has asked
    // for.
    EXPECT_EQ(give(ann, "1"), ClanResult::FailureInvalidMaterialRequest);
    EXPECT_EQ(give(bob, "11"), ClanResult::FailureInvalidMaterialRequest);
    EXPECT_EQ(give(bob, "4"), ClanResult::Success);
    // There would still be room for 6, but each player gives to a request once.
    EXPECT_EQ(give(bob, "4"), ClanResult::FailureAlreadyDonated);
    EXPECT_EQ(bob.PostToClans("donations")["ClanPlayerDonationOwn"]["Rank"].AsInt(), 1);
    bob.Post("/user/delete", "");
    EXPECT_TRUE(ann.PostToClans("donations")["ClanPlayerDonations"].Values().empty()) << "he would leave a gap";
    // With the number of a request, the answer also holds the donations to it.
    const Json donations = ann.PostToClans("resources", {{"ident", id}});
    EXPECT_EQ(donations["ClanResourceDonations"].Values().size(), 1u) << "a donor's materials outlive the account";
    EXPECT_EQ(donations["ClanResourceDonations"][0]["Count"].AsInt(), 4);
    // Six hours after a request the next one is allowed. It takes the place of the old one, so the
    // count below stays at 1.
    deviceTime = deviceTime + TimeSpan::FromHours(6.01);
    EXPECT_EQ(ask("wood", "10"), ClanResult::Success);
    const auto countRequests = [&] {
        return ann.PostToClans("resources", {{"ident", "0"}})["ClanResourceRequests"].Values().size();
    };
    EXPECT_EQ(countRequests(), 1u);
    // A request that nobody has renewed disappears after eight days.
    deviceTime = deviceTime + TimeSpan::FromDays(8.01);
    EXPECT_EQ(countRequests(), 0u) << "games that have given to it have forgotten that";
}

// Each game gets a gift again and again until it has stored it, and never after that.
TEST_F(ClanServiceTest, GiftsWaitForBothGames) {
    TestDevice ann = NewPlayer("Ann"), bob = NewPlayer("Bob");
    Create(ann, "Owls", ClanJoinPolicy::Open);
    Join(bob, ClanOf(ann));
    // The second argument is the stamp up to which the game has stored its gifts; 0 confirms none.
    // The server takes it as a receipt and leaves out those gifts from then on.
    const auto gifts = [](TestDevice& player, std::int64_t stored = 0) {
        return player.PostToClans("summary", {{"deck_score", "7"}, {"stored_gifts", std::to_string(stored)}})["Gifts"]
            .Clone();
    };
    // The newest request is the last in the list, so this finds the one that Ann has just made,
    // also when it is called again later.
    const auto giveToAnn = [&] {
        ann.PostToClans("resources/request", {{"material_key", "wood"}, {"max", "10"}});
        const Json requests = bob.PostToClans("resources", {{"ident", "0"}});
        const std::int64_t id = requests["ClanResourceRequests"].Values().back()["Identifier"].AsInt64();
        return Result(bob.PostToClans("resources/donate", {{"ident", std::to_string(id)}, {"count", "4"}}));
    };
    ASSERT_EQ(giveToAnn(), ClanResult::Success);
    // She leaves before her game has heard of the donation.
    ann.PostToClans("leave");
    // Asking twice without a receipt has to give the same answer twice. Both sides get an entry
    // for the same donation, and IsGiven tells the giver's from the receiver's.
    for (int i = 0; i < 2; ++i) {
        const Json received = gifts(ann), given = gifts(bob);
        ASSERT_EQ(received.Values().size(), 1u) << "after leaving, too";
        EXPECT_FALSE(received[0]["IsGiven"].AsBool());
        EXPECT_EQ(received[0]["PlayerName"].AsText(), "Bob");
        ASSERT_EQ(given.Values().size(), 1u);
        EXPECT_TRUE(given[0]["IsGiven"].AsBool());
        EXPECT_EQ(given[0]["Count"].AsInt(), 4);
    }
    const std::int64_t stamp = gifts(ann)[0]["Nanostamp"].AsInt64();
    // Ann's receipt ends the gift for her game alone; Bob's game hasn't confirmed its own entry
    // yet.
    EXPECT_TRUE(gifts(ann, stamp).Values().empty());
    EXPECT_EQ(gifts(bob).Values().size(), 1u);

    // The game compares the stamps, so they go up even if the clock has gone back.
    const std::int64_t later = stamp + 86400 * std::int64_t{1'000'000'000};
    gifts(ann, later);
    Join(ann, ClanOf(bob));
    // This is enough for a new request, but still almost 18 hours before the stamp that Ann has
    // confirmed. A stamp taken from the clock alone would be below that one, and her game would
    // miss the gift.
    deviceTime = deviceTime + TimeSpan::FromHours(6.1);
    ASSERT_EQ(giveToAnn(), ClanResult::Success);
    EXPECT_GT(gifts(ann)[0]["Nanostamp"].AsInt64(), later);
}

// The game shows the player the same limit.
TEST_F(ClanServiceTest, ADayOfGivingBeginsWithTheFirstDonation) {
    TestDevice bob = NewPlayer("Bob");
    Create(bob, "Owls", ClanJoinPolicy::Open);
    // Each call uses up 12 of Bob's limit for the day. A new player asks each time, since one
    // player couldn't make another request so soon and Bob can give to each request only once.
    const auto giveToSomebody = [&] {
        TestDevice other = NewPlayer("Other" + std::to_string(++others_));
        Join(other, ClanOf(bob));
        other.PostToClans("resources/request", {{"material_key", "wood"}, {"max", "12"}});
        const Json requests = bob.PostToClans("resources", {{"ident", "0"}});
        const std::int64_t id = requests["ClanResourceRequests"].Values().back()["Identifier"].AsInt64();
        return Result(bob.PostToClans("resources/donate", {{"ident", std::to_string(id)}, {"count", "12"}}));
    };
    deviceTime = DateTime(2026, 3, 3, 20, 0, 0, Engine::DateKind::Utc);
    // Bob may give 300 pieces a day, which makes 25 donations of 12.
    constexpr int DonationsOfDay = 300 / 12;
    for (int i = 0; i < DonationsOfDay; ++i) EXPECT_EQ(giveToSomebody(), ClanResult::Success);
    // It is now 19:00 on the next day, so midnight has passed but 24 hours have not. The next step
    // brings it to 24.1 hours after the first donation.
    deviceTime = deviceTime + TimeSpan::FromHours(23);
    EXPECT_EQ(giveToSomebody(), ClanResult::FailureMaterialRequestDenied) << "midnight doesn't matter";
    deviceTime = deviceTime + TimeSpan::FromHours(1.1);
    EXPECT_EQ(giveToSomebody(), ClanResult::Success);

    // After a year there would be thousands to add up.
    const auto countDonations = [&](int request) {
        return bob.PostToClans("resources", {{"ident", std::to_string(request)}})["ClanResourceDonations"]
            .Values()
            .size();
    };
    EXPECT_EQ(countDonations(1), 1u);
    deviceTime = deviceTime + TimeSpan::FromDays(15);
    // After 15 days a new donation goes through, and the one to the first request is no longer
    // stored, while the new one is.
    EXPECT_EQ(giveToSomebody(), ClanResult::Success);
    EXPECT_EQ(countDonations(1), 0u);
    EXPECT_EQ(countDonations(others_), 1u);
}

TEST_F(ClanServiceTest, GoesOnAfterTheClockWasWrong) {
    TestDevice ann = NewPlayer("Ann");
    Create(ann, "Owls", ClanJoinPolicy::Open);
    const auto ask = [&](const char* count) {
        return Result(ann.PostToClans("resources/request", {{"material_key", "wood"}, {"max", count}}));
    };
    const auto newest = [&] {
        return ann.PostToClans("messages", {{"last_nanostamp", "0"}})["ClanMessages"]
            .Values()
            .back()["Nanostamp"]
            .AsInt64();
    };
    const DateTime right = deviceTime;
    // The clock is more than 50 years ahead while a request and a message are stored. Without a
    // correction the next request would have to wait until then, and the stamps of new messages
    // would lie in that future.
    deviceTime = right + TimeSpan::FromDays(20'000);
    EXPECT_EQ(ask("1"), ClanResult::Success);
    ann.PostToClans("messages/send", {{"message_type", "1"}, {"text", "Hello"}, {"sender_seq_nr", "1"}});
    deviceTime = right + TimeSpan::FromHours(1);
    // An hour after the right time the old request still blocks a new one, as if it had been made
    // now.
    EXPECT_EQ(ask("2"), ClanResult::FailureMaterialRequestDenied);
    // The stamp of the newest message is back at the present, with one second of tolerance.
    EXPECT_LE(newest(), (deviceTime.UnixSeconds() + 1) * 1'000'000'000);
    // This is 6.1 hours after the clock was set right, so the usual wait of six hours is over.
    deviceTime = right + TimeSpan::FromHours(7.1);
    EXPECT_EQ(ask("2"), ClanResult::Success);
}

}  // namespace
}  // namespace Qarn

/*
 * Plays devices against a Server that keeps its database in a temporary folder, and checks the
 * status, the body and sometimes the rows that result. The server takes its time from deviceTime,
 * so a test moves that variable and then sends a request to see what has changed. Restart builds a
 * new server on the same database, which shows what outlives the old one. Some tests open that
 * database beside the running server, to count its rows or to bring it into the state that they
 * need.
 */
#include "server/Server.h"

#include <gmock/gmock.h>

#include <fstream>
#include <thread>

#include "config/LibEventScheduler.h"
#include "engine/App.h"
#include "engine/base/Hash.h"
#include "support/CapturedLog.h"
#include "support/DamagedText.h"
#include "support/FullDisk.h"
#include "support/TemporaryFolder.h"
#include "support/TestDevice.h"

namespace Qarn {
namespace {

using Engine::DateTime, Engine::TimeSpan;
using testing::AnyOf, testing::Each, testing::ElementsAre;

// Global, so that the clock given to the server can read it without capturing anything. The
// fixture sets it anew for each test.
DateTime deviceTime;

// Each number gives another document.
std::string Document(int number, std::string_view more = "") {
    // The addition goes in front of the closing brace, so it has to begin with a comma: 1 and
    // ,"A":2 give {"Number":1,"A":2}. Doubled braces are how fmt writes a single one.
    return fmt::format("{{\"Number\":{}{}}}", number, more);
}

// The inner receipt is itself JSON, but kept as a string, hence its escaped quotes. A document
// that is stored with order1 among its orders marks this purchase as delivered.
constexpr const char* Receipt =
    R"({"Store":"GooglePlay","Receipt":"{\"orderId\":\"order1\",\"productId\":\"gems\"}","PackageId":"gems"})";

class ServerTest : public testing::Test {
protected:
    ServerSetup OwnSetup() const {
        // The path is the same at each call, so a server that is started with this setup finds the
        // data of the one before.
        ServerSetup setup = TestSetup(folder_.Path() + "/server.db");
        setup.deviceClock = [] { return deviceTime; };
        return setup;
    }
    void Restart(ServerSetup setup) {
        // The old server is gone before the new one opens the database. The new one is built in
        // the same storage of the optional, so devices that were made from *server_ go on working
        // with it.
        server_.reset();
        server_.emplace(std::move(setup));
    }
    // Stores a first document as well, because an account without one gets 205 at its login
    // instead of 200.
    TestDevice NewPlayer() {
        TestDevice device(*server_);
        device.CreateUser();
        EXPECT_EQ(device.Store(Document(0)), 200);
        return device;
    }

    Engine::App app_;
    Engine::TemporaryFolder folder_;
    // The comma expression sets the clock while the members are built. It has to stand before
    // server_, whose constructor may already ask for the time, as folder_ has to stand before it
    // because OwnSetup uses its path. Members are destroyed in reverse, so the server ends before
    // its folder does.
    const bool timeIsSet_ = (deviceTime = DateTime(2026, 3, 1, 12, 0, 0, Engine::DateKind::Utc), true);
    std::optional<Server> server_{OwnSetup()};
};

TEST_F(ServerTest, KeepsAccountsAndTheirDocuments) {
    TestDevice ann(*server_);
    ann.CreateUser();
    EXPECT_EQ(ann.Login(), 205) << "an account without a document can't be played";
    ann.CreateUser();
    // The letter outside ASCII and the escaped quotes have to come back byte for byte, also after
    // a restart.
    const std::string document = Document(1, ",\"Name\":\"Änn \\\"A\\\"\"");
    EXPECT_EQ(ann.Store(document), 200);
    Restart(OwnSetup());
    EXPECT_EQ(ann.Login(), 200);
    EXPECT_EQ(ann.Load(), document);

    // Somebody else who knows only the name can do nothing.
    TestDevice thief(*server_, {ann.user.username, "guess"});
    // Even with Ann's valid session, a wrong password gets 401. So a session doesn't stand in for
    // the password.
    thief.session = ann.session;
    EXPECT_EQ(thief.Store(Document(2)), 401);
    EXPECT_EQ(thief.Get("/save").status, 401);
    EXPECT_EQ(thief.Post("/user/delete", "").status, 401);
    EXPECT_EQ(ann.Load(), document);

    EXPECT_EQ(ann.Post("/user/delete", "").status, 200);
    EXPECT_EQ(ann.Login(), 410);
}

TEST_F(ServerTest, BeginsAnewIfItsDataAreDamaged) {
    TestDevice device = NewPlayer();
    // From here on order1 counts as delivered, but just in this second document. That is what the
    // damage below takes back.
    EXPECT_EQ(device.Store(Document(1), R"(,"orders":["order1"])"), 200);
    const std::string path = folder_.Path() + "/server.db";
    // SQLite moves its write-ahead log into the main file when the last connection closes. Before
    // that, the text to be damaged might not be found there.
    server_.reset();
    const auto damage = [&](const char* text) {
        std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
        std::string bytes(std::istreambuf_iterator<char>(file), {});
        file.clear();
        // A file stream needs a seek between reading and writing. The text must occur in the file,
        // as the result of find is used without a check.
        file.seekp(static_cast<std::streamoff>(bytes.find(text)));
        // Eight bytes replace eight others, so the file keeps its length and nothing behind them
        // moves.
        file << "damaged!";
    };
    Engine::CapturedLog log;
    // The eight bytes hit {"state" at the start of the newest document. Its JSON is broken, while
    // the database around it can still be read, so the server can go back to the document before.
    damage("{\"state\":\"{\\\"Number\\\":1");
    server_.emplace(OwnSetup());
    EXPECT_EQ(device.Login(), 200);
    EXPECT_EQ(device.Load(), Document(0)) << "the document before the damaged one";
    EXPECT_THAT(device.Post("/payment/validate", Receipt).body, testing::HasSubstr("order1")) << "it isn't in there";

    server_.reset();
    // Each SQLite file begins with these words. Without them SQLite doesn't take the file for a
    // database at all, so no single document can be rescued.
    damage("SQLite format 3");
    // The hosted server has to be tried first: the one after it begins with an empty database, and
    // then there would be no damage left to refuse.
    ServerSetup hosted = OwnSetup();
    hosted.isHosted = true;
    EXPECT_THROW(Server(std::move(hosted)), DamagedDatabase) << "it isn't for a program to forget its players";
    server_.emplace(OwnSetup());
    EXPECT_EQ(device.Login(), 205);
    EXPECT_NE(log.Take(), "");
    // A new player who is still found after one more restart shows that the new database is really
    // kept.
    const TestDevice newPlayer = NewPlayer();
    Restart(OwnSetup());
    EXPECT_EQ(server_->FindLastPlayer(), newPlayer.user);
}

// Otherwise a few strangers could stop a server with small requests that unpack to large ones.
TEST_F(ServerTest, ReadsLongRequestsOnlyOfPlayers) {
    TestDevice player = NewPlayer(), stranger(*server_, {player.user.username, "guess"});
    const auto longestBody = [&](const TestDevice& device) {
        // The request has no body yet. The limit follows from who is asking: over a million bytes
        // for a player, at most 10,000 for somebody with a known name and a wrong password, and
        // none for an unknown name.
        return server_->LongestBody(device.Request(Engine::HttpMethod::Post, "/payment/validate"));
    };
    EXPECT_GT(longestBody(player), 1'000'000u);
    EXPECT_LE(longestBody(stranger), 10'000u);
    EXPECT_EQ(longestBody(TestDevice(*server_, {"nobody", "guess"})), 0u);
    // So many equal characters pack into far less than the stranger's 10,000 bytes. The 400 shows
    // that the limit also holds for the unpacked length.
    const std::string receipt(100'000, ' ');
    EXPECT_EQ(stranger.Post("/payment/validate", receipt, true).status, 400) << "it was unpacked";
    // A wrong session takes away even the small allowance that a known name has.
    stranger.session = "\"guess\"";
    EXPECT_EQ(longestBody(stranger), 0u);
}

TEST_F(ServerTest, TheDeviceThatLoggedInLastOwnsTheDocument) {
    // The tablet has the same name and password as the phone, but no session until it logs in.
    TestDevice phone = NewPlayer(), tablet(*server_, phone.user);
    EXPECT_EQ(tablet.Load(), Document(0)) << "reading needs no login";
    EXPECT_EQ(tablet.Store(Document(1)), 401);
    ASSERT_EQ(tablet.Login(), 200);
    EXPECT_EQ(tablet.Store(Document(1)), 200);
    // 440 tells the phone that another device has logged in since, unlike the 401 of a device
    // without a session.
    EXPECT_EQ(phone.Store(Document(2)), 440);
    EXPECT_EQ(phone.Get("/schedules").status, 200) << "such a request may be under way while the device logs in again";
    // With this second login the phone's session is two logins old. One login behind was still
    // enough for a request that stores nothing, two are not.
    ASSERT_EQ(tablet.Login(), 200);
    EXPECT_EQ(phone.Get("/schedules").status, 440);

    ASSERT_EQ(phone.Login(), 200);
    // The phone's Document(2) was refused, so it goes on from what the tablet stored.
    EXPECT_EQ(phone.Load(), Document(1));
}

TEST_F(ServerTest, AStoreThatArrivesLateOrTwiceChangesNothing) {
    TestDevice device = NewPlayer();
    // The answer to a store is the SHA-1 of a document in hexadecimal. True therefore means that
    // the server answered with the hash of the document just sent, and false that it didn't take
    // it.
    const auto store = [&](int number, int document, std::string_view more = "") {
        return device.StoreNumbered(number, Document(document), more) ==
               Engine::ToHex(Engine::Sha1(Document(document)));
    };
    device.Post("/payment/validate", Receipt);
    EXPECT_TRUE(store(2, 20));
    // Number 1 comes after number 2 and is too late, so neither its document nor its list of
    // orders may count.
    EXPECT_FALSE(store(1, 10, R"(,"orders":["order1"])")) << "otherwise the order would count as delivered";
    EXPECT_TRUE(store(2, 20)) << "the first answer may have been lost";
    EXPECT_TRUE(store(3, 30));
    // Numbers have to rise but may leave gaps: 5 follows 3, and then 4 is too late. The new number
    // counts although the document is the same as before.
    EXPECT_TRUE(store(5, 30));
    EXPECT_FALSE(store(4, 40));
    EXPECT_EQ(device.Load(), Document(30));
    // The one store that named order1 was the late one, so the purchase is still waiting to be
    // delivered.
    EXPECT_NE(device.Post("/payment/validate", Receipt).body, R"({"AddTheseIaps":[]})");

    ASSERT_EQ(device.Login(), 200);
    EXPECT_TRUE(store(1, 50)) << "each session counts from the start";
}

// The player was told that it would be gone for good.
TEST_F(ServerTest, ErasesADeletedPlayerAfterAMonth) {
    const auto restart = [&] {
        ServerSetup setup = OwnSetup();
        // The clan's request for wood further down needs a material that the setup knows.
        setup.clans.materialTiers = {{"wood", 1}};
        Restart(std::move(setup));
    };
    restart();
    // Leaves traces of a player in many places: documents, log, device identifiers, sign-in,
    // identity and clans. Whatever the server forgets to erase should then be found by the search
    // below.
    const auto play = [&](const std::string& name) {
        TestDevice device = NewPlayer();
        device.Store(Document(1, ",\"Name\":\"" + name + "\""), R"(,"orders":["order1"],"logentries":[{"Id":1}])");
        device.Post("/identifiers/android", "{}");
        const std::string request = PrintJson(Json::Object("Email", name + "@example.com", "Password", "hash"));
        const Json registered = ParseJson(device.Post("/sign-in/register", request).body);
        // The answer to the registration contains the confirmation link. It has to be opened
        // before the sign-in by e-mail gives a token; that token is then exchanged for the
        // identity, which is registered for this account.
        device.Get(registered["Message"]["Secret"].AsText());
        const std::string token = ParseJson(device.Post("/sign-in/email", request).body)["Token"].AsText();
        device.Post("/identity/register", ParseJson(device.Post("/siwa/validate", token).body)["authId"].AsText());
        device.PostToClans("player", {{"name", name}, {"avatar_level", "10"}, {"avatar_equipment", ""}});
        return device;
    };
    TestDevice ann = play("Annabelle"), bob = play("Bob"), cem = play("Cem");
    bob.PostToClans("create", {{"name", "Owls"},
                               {"text", ""},
                               {"required_avatar_level", "5"},
                               {"join_policy", "1"},
                               {"locale", "en"},
                               {"emblem", "1"}});
    // Ann needs the clan's identifier, which the search gives her. Joining, writing and donating
    // then leave her traces in a clan that goes on without her.
    const Json clans = ann.PostToClans("find", {{"clan_name", ""}, {"avatar_level", "10"}, {"locale", "en"}});
    ann.PostToClans("join", {{"clan_identifier", clans["Clans"][0]["Identifier"].AsText()}});
    ann.PostToClans("messages/send", {{"message_type", "1"}, {"text", "Hello"}});
    bob.PostToClans("rank", {{"action", "promote"}, {"target_user_id", ann.user.username}, {"target_rank", "10"}});
    bob.PostToClans("resources/request", {{"material_key", "wood"}, {"max", "4"}});
    ann.PostToClans("resources/donate", {{"ident", "1"}, {"count", "4"}});
    ann.Post("/user/delete", "");
    cem.Post("/user/delete", "");

    // Goes through the columns of all tables that the schema lists, so a table added later is
    // searched without a change here. A row counts once for each column with the text. Names of
    // tables and columns can't be bound as parameters and are formatted into the query, while the
    // text is bound. The cast lets numbers and blobs be searched as text.
    const auto countRowsWith = [&](const std::string& text) {
        Database db(OwnSetup().database);
        std::int64_t rows = 0;
        for (auto column = db("SELECT t.name, c.name FROM sqlite_schema AS t, pragma_table_info(t.name) AS c "
                              "WHERE t.type = 'table'");
             column; column.Next()) {
            rows += db(fmt::format("SELECT count(*) FROM {} WHERE instr(CAST({} AS TEXT), ?)", column.Text(0),
                                   column.Text(1)),
                       text)
                        .Int(0);
        }
        return rows;
    };
    const auto waitDays = [&](int days) {
        // Bob's store gives the server an occasion to erase what is due, as moving the clock alone
        // does nothing.
        deviceTime = deviceTime + TimeSpan::FromDays(days);
        bob.Store(Document(1 + days));
    };
    // An earlier version has deleted this one, and stored no date.
    Database(OwnSetup().database)("UPDATE accounts SET deleted_on = 0 WHERE name = ?", cem.user.username);
    // After 29 days all of it must still be there, or a player couldn't come back. Two more days
    // make 31, and the month is over.
    waitDays(29);
    restart();
    EXPECT_GT(countRowsWith("Annabelle"), 3);
    EXPECT_GT(countRowsWith("annabelle@"), 0);
    waitDays(2);
    // The search heeds upper and lower case, so the name and the address need a text each.
    for (const std::string& text : {std::string("Annabelle"), std::string("annabelle@"), ann.user.password}) {
        EXPECT_EQ(countRowsWith(text), 0) << text;
    }
    EXPECT_ANY_THROW(server_->RestoreUser(ann.user.username, "annabelle@example.com"));
    // Her data and password are gone, yet the name is still known as that of a deleted account.
    // Hence 410, and not the 205 of an account without a document.
    EXPECT_EQ(TestDevice(*server_, ann.user).Login(), 410) << "another device would store everything once more";
    // The four pieces of wood that Ann gave belong to Bob and must outlive her.
    EXPECT_EQ(bob.PostToClans("summary", {{"deck_score", "7"}})["Gifts"][0]["Count"].AsInt(), 4);

    // A stored 0 taken as a date would lie far more than a month back, and Cem would be erased by
    // now. That he can be restored shows that it wasn't read that way. The 31 days after it show
    // that restoring also ends the wait for being erased.
    server_->RestoreUser(cem.user.username, "cem@example.com");
    waitDays(31);
    EXPECT_EQ(cem.Login(), 200);
}

// Everybody waits meanwhile, and somebody can make a log of millions of entries.
TEST_F(ServerTest, ErasesALongLogInParts) {
    TestDevice ann = NewPlayer(), bob = NewPlayer();
    ann.Post("/user/delete", "");
    Database db(OwnSetup().database);
    // Writes 50,000 entries in a single statement, past the limits that hold for what devices
    // send.
    db("WITH RECURSIVE ids(id) AS (SELECT 1 UNION ALL SELECT id + 1 FROM ids WHERE id < 50000) "
       "INSERT INTO log SELECT ?, id, '{}' FROM ids",
       ann.user.username);
    std::vector<std::int64_t> left;
    for (int day = 31; day < 34; ++day) {
        // The first step passes the month, the others are a day each. Each day takes 20,000
        // entries: 50,000 become 30,000, then 10,000, then none. Bob's stores bring no log entries
        // that would disturb the count.
        deviceTime = deviceTime + TimeSpan::FromDays(day == 31 ? 31 : 1);
        bob.Store(Document(day));
        left.push_back(db("SELECT count(*) FROM log").Int(0));
    }
    EXPECT_THAT(left, ElementsAre(30'000, 10'000, 0));
    EXPECT_EQ(db("SELECT count(*) FROM documents WHERE account = ?", ann.user.username).Int(0), 0);
}

TEST_F(ServerTest, ASignInIsProvedOnce) {
    TestDevice device = NewPlayer();
    const auto ask = [&](const std::string& name, const Json& request) {
        return ParseJson(device.Post("/sign-in/" + name, PrintJson(request)).body);
    };
    const Json code = ask("code", Json::Object("PhoneNumber", "+49123456789"));
    const Json signIn =
        ask("phone", Json::Object("PhoneNumber", "+49123456789", "Code", code["Message"]["Secret"].AsText()));
    const auto countNotes = [&] { return Database(OwnSetup().database)("SELECT count(*) FROM sign_in_notes").Int(0); };
    const std::int64_t notes = countNotes();
    // Proving the same token again succeeds, as an answer may be lost, but adds no further note:
    // three proofs make one row.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(device.Post("/siwa/validate", signIn["Token"].AsText()).status, 200);
    EXPECT_EQ(countNotes(), notes + 1) << "anybody could fill the memory with thousands a second";
}

TEST_F(ServerTest, ItsClockOutlivesMistakesOfTheDevice) {
    // The Date header shows the server's clock as devices see it, in whole seconds, and needs no
    // account.
    const auto now = [&] { return *DateTime::ParseHttp(*TestDevice(*server_).Get("/china").Header("Date")); };
    const DateTime start = now();
    // A small step back isn't followed, so time as players see it doesn't run backwards.
    deviceTime = deviceTime - TimeSpan::FromSeconds(30);
    EXPECT_GE(now(), start);

    const DateTime before = deviceTime;
    deviceTime = DateTime(1970, 1, 1, 0, 0, 0, Engine::DateKind::Utc);
    // A new player makes the server write something while the device's clock is wrong, and the
    // restart then has to find the right time in spite of it.
    NewPlayer();
    Restart(OwnSetup());
    EXPECT_GE(now(), before) << "the device hasn't been told the time yet";
    // The device still believes it is 1970, but the five hours that pass on its clock are added to
    // the time known before.
    deviceTime = deviceTime + TimeSpan::FromHours(5);
    EXPECT_GE(now(), before + TimeSpan::FromHours(5)) << "some devices never are, and players wait for new energy";
    // Once the device's time is later than the server's own, it is taken exactly as it is.
    deviceTime = before + TimeSpan::FromDays(1);
    EXPECT_EQ(now(), deviceTime);

    // A leap of some 54 years ahead. If the server held on to it as it does after a small step
    // back, its time would stand still until then. It returns to the device's time instead, also
    // after a restart.
    deviceTime = before + TimeSpan::FromDays(20'000);
    NewPlayer();
    deviceTime = before + TimeSpan::FromDays(2);
    EXPECT_EQ(now(), deviceTime) << "a mistake of the device doesn't last";
    Restart(OwnSetup());
    EXPECT_EQ(now(), deviceTime);
}

TEST_F(ServerTest, GivesEachPurchaseOnce) {
    TestDevice device = NewPlayer();
    const std::string gems = R"({"AddTheseIaps":[{"ProductId":"gems","OrderId":"order1","PackageId":"gems"}]})";
    // A purchase belongs to the account that shows it first, and is offered until a document of
    // that account names the order. Until then another account gets 403; afterwards both get an
    // empty list, as there is nothing left to give.
    EXPECT_EQ(device.Post("/payment/validate", Receipt).body, gems);
    EXPECT_EQ(device.Post("/payment/validate", Receipt).body, gems) << "the first answer may have been lost";
    TestDevice other = NewPlayer();
    EXPECT_EQ(other.Post("/payment/validate", Receipt).status, 403) << "the player would lose it";
    EXPECT_EQ(device.Store(Document(1), R"(,"orders":["order1"])"), 200);
    EXPECT_EQ(device.Post("/payment/validate", Receipt).body, R"({"AddTheseIaps":[]})");
    EXPECT_EQ(other.Post("/payment/validate", Receipt).body, R"({"AddTheseIaps":[]})");

    ServerSetup hosted = OwnSetup();
    hosted.isHosted = true;
    Restart(std::move(hosted));
    // A hosted server doesn't take such a receipt, not even from the player for whom it was
    // accepted before.
    EXPECT_EQ(device.Post("/payment/validate", Receipt).status, 403);
}

TEST_F(ServerTest, APurchaseOfADeletedAccountGoesToTheNextOne) {
    TestDevice deleted = NewPlayer(), next = NewPlayer();
    // The deleted player never stored a document with this order, so it wasn't delivered, and the
    // next account gets it instead of the 403 of a purchase that belongs to somebody.
    deleted.Post("/payment/validate", Receipt);
    EXPECT_EQ(deleted.Post("/user/delete", "").status, 200);
    EXPECT_NE(next.Post("/payment/validate", Receipt).body, R"({"AddTheseIaps":[]})");
    EXPECT_EQ(next.Store(Document(1), R"(,"orders":["order1"])"), 200);
    EXPECT_EQ(next.Post("/payment/validate", Receipt).body, R"({"AddTheseIaps":[]})");
}

// Sends a gift of gems to one player, or to all.
PlayerMail Gift(int gems, const std::string& player = "") {
    PlayerMail mail;
    // An empty name sends the gift to everybody.
    mail.commands.push_back({player, Json::Object("Count", gems)});
    return mail;
}

PlayerMail News(const char* title) {
    PlayerMail mail;
    mail.news.push_back(Json::Object("Titles", Json::Object("English", title), "Texts", Json::Object()));
    return mail;
}

TEST_F(ServerTest, SendsGiftsUntilTheyAreInADocument) {
    TestDevice early = NewPlayer();
    server_->Send(Gift(1, early.user.username));
    server_->Send(Gift(2));
    TestDevice late = NewPlayer();
    server_->Send(Gift(3));
    // One command is valid and the other names nobody. Since no gift of 4 turns up in the pings
    // below, a mail is sent as a whole or not at all.
    PlayerMail wrong = Gift(4);
    wrong.commands.push_back({"nobody", Json::Object()});
    EXPECT_THROW(server_->Send(wrong), std::invalid_argument);

    std::int64_t last = 0;
    // Asks for what follows the number `known`, and returns the gems of each command. It also
    // leaves the number of the last command it saw in `last`, so the pings that use `last` depend
    // on the one before them.
    const auto ping = [&](TestDevice& device, const char* kind, std::int64_t known = 0) {
        const Json answer = device.PostForm(
            "/ping", {{"AdminCommandSeq", std::to_string(known)}, {"GlobalAdminCommandSeq", std::to_string(known)}});
        std::vector<int> gems;
        for (const Json& command : answer[kind].Values()) {
            gems.push_back(command["Count"].AsInt());
            last = command["SequenceNumber"].AsInt();
        }
        return gems;
    };
    EXPECT_THAT(ping(late, "Commands"), ElementsAre());
    EXPECT_THAT(ping(late, "GlobalCommands"), ElementsAre(3)) << "only what was sent since the account began";
    EXPECT_THAT(ping(early, "GlobalCommands"), ElementsAre(2, 3));
    EXPECT_THAT(ping(early, "Commands"), ElementsAre(1));
    EXPECT_THAT(ping(early, "Commands", last), ElementsAre());
    EXPECT_EQ(early.Store(Document(1, fmt::format(R"(,"Tracker":{{"AdminCommandSeq":{}}})", last))), 200);
    // What counts is the number in the request and not the one in the stored document. A device
    // that says 0 gets the gift again, although its newest document already has it.
    EXPECT_THAT(ping(early, "Commands"), ElementsAre(1)) << "the player may go on with a game from before";
}

TEST_F(ServerTest, NewPlayersAreWelcomed) {
    // Starts the server with this news in its setup, as an update of the game would. The messages
    // are cloned, because `json` ends with the call.
    const auto restart = [&](const char* news) {
        ServerSetup setup = OwnSetup();
        const Json json = ParseJson(news);
        for (const Json& message : json.Values()) setup.news.push_back(message.Clone());
        Restart(std::move(setup));
    };
    const auto titles = [](TestDevice& device) {
        const Json news = device.PostForm("/inbox", {{"InboxMessageSeq", "0"}});
        std::vector<std::string> titles;
        for (const Json& message : news.Values()) titles.push_back(message["Titles"]["English"].AsText());
        return titles;
    };
    restart(R"([{"Titles": {"English": "Welcome"}, "Texts": {}, "IsWelcome": true}])");
    TestDevice early = NewPlayer();
    server_->Send(News("Sent"));
    // The welcome now has a German title too, but is recognised as the same message, so the early
    // player sees it once.
    restart(R"([{"Titles": {"English": "Welcome", "German": "Willkommen"}, "Texts": {}, "IsWelcome": true},
                {"Titles": {"English": "A new version"}, "Texts": {}}])");
    EXPECT_THAT(titles(early), ElementsAre("Welcome", "Sent", "A new version"));
    TestDevice late = NewPlayer();
    // The late player gets neither what was sent before nor the news of the update, as both are
    // older than the account. The welcome is the exception.
    EXPECT_THAT(titles(late), ElementsAre("Welcome"));
}

TEST_F(ServerTest, CountsTheExperienceOfTheMonth) {
    const auto avatar = [](int level, int experience) {
        return fmt::format(R"(,"Avatar":{{"AvatarLevel":{},"AvatarXp":{}}})", level, experience);
    };
    TestDevice device = NewPlayer();
    const auto gain = [&] { return ParseJson(device.Get("/user/monthly-xp").body)["XpGain"].AsInt(); };
    EXPECT_EQ(device.Store(Document(1, avatar(1, 500))), 200);
    EXPECT_EQ(gain(), 501);  // the first level takes one point
    // From the first of March, 31 days lead to the first of April, and the gain starts again at
    // zero although the document is unchanged.
    deviceTime = deviceTime + TimeSpan::FromDays(31);
    EXPECT_EQ(gain(), 0);
    EXPECT_EQ(device.Store(Document(2, avatar(2, 10))), 200);
    // Level 1 stood at 500. Completing it took 800 more, and 10 are gained in level 2, which makes
    // 810.
    EXPECT_EQ(gain(), 810);
}

// Anybody may ask, so the answer is ready and short.
TEST_F(ServerTest, TellsOthersOfAPlayer) {
    TestDevice device = NewPlayer(), other(*server_);
    // Has the player's name but no password, as anybody might.
    other.user.username = device.user.username;
    // The stars of two campaigns, 2 and 3, have to come out as a total of 5, and the field Secret
    // must not come out at all. The length decides how much there is to tell about the cards.
    const auto document = [](std::size_t length) {
        return fmt::format(R"({{"Avatar":{{"AvatarLevel":7}},"Campaigns":{{"1":{{"Stars":2}},"2":{{"Stars":3}}}},)"
                           R"("FuseEvolveCards":{{"CardLumps":["{}"]}},"Secret":1}})",
                           std::string(length, 'x'));
    };
    const std::string details = R"({"Avatar":{"AvatarLevel":7},"TotalStars":5,"Cards":)";
    EXPECT_EQ(device.Store(document(3)), 200);
    EXPECT_EQ(other.Get("/user/details").body, details + R"({"CardLumps":["xxx"]}})");
    Database(OwnSetup().database).Run("DELETE FROM details");  // earlier versions had none
    // Without a prepared answer the server works it out from the stored document, with the same
    // result.
    EXPECT_EQ(other.Get("/user/details").body, details + R"({"CardLumps":["xxx"]}})");
    EXPECT_EQ(device.Store(document(200'000)), 200);
    // Cards that are too long are left out as null, while the rest of the answer stays. So one
    // player can't make everybody else load 200,000 characters.
    EXPECT_EQ(other.Get("/user/details").body, details + R"({"CardLumps":null}})");
    other.user.username = "nobody";
    EXPECT_EQ(other.Get("/user/details").status, 404);
}

TEST_F(ServerTest, ExplainsWhyItRefuses) {
    TestDevice device = NewPlayer();
    const auto statusWith = [&](const char* name, const char* value) {
        Engine::HttpRequest request = device.Request(Engine::HttpMethod::Get, "/schedules");
        // The header has to be removed first, or the request would carry two of the same name.
        std::erase_if(request.headers, [&](const Engine::HttpField& header) { return header.name == name; });
        request.headers.push_back({name, value});
        return server_->Answer(request).status;
    };
    EXPECT_EQ(statusWith("X-PROTOCOL", "0"), 418);
    EXPECT_EQ(statusWith("X-PROTOCOL", "2"), 419);
    EXPECT_EQ(statusWith("X-SIGNATURE", ""), 401);
    // Protocol 1 lies between the two that are refused. It also shows that the exchange of a
    // header isn't what causes the refusals.
    EXPECT_EQ(statusWith("X-PROTOCOL", "1"), 200);
    EXPECT_EQ(device.Get("/converter/convert").status, 404);
    // Three mebibytes of spaces pack into a few kilobytes, so the limit has to be checked again
    // while unpacking.
    EXPECT_EQ(device.Post("/save", std::string(3 << 20, ' '), true).status, 400) << "unpacked, it is too long";
}

TEST_F(ServerTest, DamagedRequestsChangeNothing) {
    Engine::CapturedLog log;
    ServerSetup setup = OwnSetup();
    // Thousands of requests are quicker without a disk, and nothing here needs a restart.
    setup.database = ":memory:";
    Restart(std::move(setup));
    TestDevice device = NewPlayer();
    // A fixed seed gives the same damage at each run, so a failure can be repeated.
    Engine::Random random(1);
    const std::string body = R"({"state":"{}","orders":["a"],"logentries":[{"Id":1}]})";
    for (int i = 0; i < 2000; ++i) {
        const std::string damaged = DamagedText(body, {"null", "[]", "{}", "-1e99", "\\u0000", "\""}, random);
        const int status = device.Post(i % 2 ? "/save" : "/payment/validate", damaged).status;
        // Damage may leave a request valid, hence 200, or be refused with 400. Any other status
        // would mean that an error went further than it should.
        ASSERT_THAT(status, AnyOf(200, 400)) << damaged;
        if (status == 400) ASSERT_EQ(ParseJson(device.Load()).GetKind(), Json::Kind::Object) << damaged;
    }
    EXPECT_EQ(log.Take(), "");
}

// Years of log would fill the disk.
TEST_F(ServerTest, ForgetsTheOldestOfTheLog) {
    TestDevice device = NewPlayer();
    // The entry 20,002 pushes out what is more than 20,000 behind it: 2 is exactly 20,000 behind
    // and stays, 1 goes.
    for (const int id : {1, 2, 10'000, 20'002}) {
        device.Store(Document(id), fmt::format(R"(,"logentries":[{{"Id":{}}}])", id));
    }
    Database db(folder_.Path() + "/server.db");
    EXPECT_EQ(db("SELECT group_concat(id) FROM log").Text(0), "2,10000,20002");
}

// The log stays for months.
TEST_F(ServerTest, APlayerCannotFillTheDisk) {
    TestDevice device = NewPlayer();
    const std::string entry(1'000'000, 'x');
    // Thirty entries of a million characters come to 30 MB, more than the 20 MB allowed below. So
    // entries have to be dropped while each request still succeeds.
    for (int i = 0; i < 30; ++i) {
        const std::string more =
            fmt::format(R"({{"state":"{{}}","orders":[],"logentries":[{{"Id":{},"A":"{}"}}]}})", i, entry);
        EXPECT_EQ(device.Post("/save", more).status, 200) << "the document is still stored";
    }
    // The write-ahead log takes space too, and what was written last may still be in there.
    EXPECT_LT(std::filesystem::file_size(folder_.Path() + "/server.db") +
                  std::filesystem::file_size(folder_.Path() + "/server.db-wal"),
              20'000'000u);
}

// Others wait while the server reads long documents.
TEST_F(ServerTest, AnAccountCanSendSomeLongDocumentsInAnHour) {
    ServerSetup setup = OwnSetup();
    setup.isHosted = true;
    Restart(std::move(setup));
    TestDevice stranger = NewPlayer(), player = NewPlayer();
    // About 500 such requests are answered, which makes 1,000,000,000 bytes an hour for an
    // account. The test leaves room for the small requests that came before. Once the allowance is
    // used up, even a short request gets 429.
    const std::string longest(2'000'000, ' ');
    int answered = 0;
    while (answered < 1000 && stranger.Post("/chests", longest).status == 200) ++answered;
    EXPECT_NEAR(answered, 500, 2);
    EXPECT_EQ(stranger.Get("/save").status, 429);
    EXPECT_EQ(player.Store(Document(1)), 200);
    deviceTime = deviceTime + TimeSpan::FromHours(1);
    EXPECT_EQ(stranger.Store(Document(1)), 200);
}

// Threads that store at the same time share a transaction.
TEST_F(ServerTest, KeepsWhatManyStoreAtOnce) {
    std::vector<TestDevice> devices;
    for (int i = 0; i < 8; ++i) devices.push_back(NewPlayer());
    // Each thread counts in an element of its own, so no lock is needed. The elements are read
    // after the threads have joined.
    std::vector<int> failures(devices.size());
    const auto storeFromAll = [&](int from, int to) {
        std::vector<std::thread> threads;
        for (std::size_t i = 0; i < devices.size(); ++i) {
            // The index is captured by value, because the loop goes on while the thread runs.
            threads.emplace_back([&, i] {
                for (int number = from; number < to; ++number) failures[i] += devices[i].Store(Document(number)) != 200;
            });
        }
        for (std::thread& thread : threads) thread.join();
    };
    storeFromAll(1, 30);
    EXPECT_THAT(failures, Each(0));

    // On a full disk, all are told that nothing was stored. But they can log in and load.
    Engine::CapturedLog log;
    {
        const Engine::FullDisk fullDisk;
        // Three stores each, 100 to 102, and all of them have to fail: each count goes from 0 to
        // 3. The last document that was kept is 29, as `to` isn't included.
        storeFromAll(100, 103);
        EXPECT_THAT(failures, Each(3));
        for (TestDevice& device : devices) {
            EXPECT_EQ(device.Login(), 200);
            EXPECT_EQ(device.Load(), Document(29));
            EXPECT_EQ(device.Get("/invasions").status, 200);
        }
        // The server has news to store at its start and can't. It must start nevertheless, and let
        // players log in.
        ServerSetup newer = OwnSetup();
        newer.news.push_back(Json::Object("Titles", Json::Object("English", "A new version")));
        Restart(std::move(newer));
        EXPECT_EQ(devices[0].Login(), 200);
    }
    EXPECT_NE(log.Take(), "");
    EXPECT_EQ(devices[0].Store(Document(200)), 200);
    Restart(OwnSetup());
    // The session comes from the login on the full disk. It has to be written once there is space,
    // or this restart would lose it.
    EXPECT_EQ(devices[0].Store(Document(201)), 200) << "the session is still known";
    // The first device has stored newer documents since, so it is left out.
    for (std::size_t i = 1; i < devices.size(); ++i) {
        EXPECT_EQ(devices[i].Login(), 200);
        EXPECT_EQ(devices[i].Load(), Document(29));
    }
}

// Such as a backup, or somebody who sends news.
TEST_F(ServerTest, OnceADiskHasSpaceOthersCanUseTheDatabase) {
    TestDevice device = NewPlayer();
    const std::string path = OwnSetup().database;
    device.PostToClans("player", {{"name", "Ann"}, {"avatar_level", "10"}, {"avatar_equipment", ""}});
    // Brings the database into the state before an update, so that the next server has tables to
    // create.
    Database(path).Run("DROP TABLE clan_quest_last_clans; DROP TABLE clan_player_names");  // an update brings them
    const Engine::CapturedLog log;
    {
        const Engine::FullDisk fullDisk;
        Restart(OwnSetup());
        // While the disk is still full this can't succeed, but it must not throw or stop players
        // from loading.
        server_->RecoverFromFullDisk();
        EXPECT_EQ(device.Load(), Document(0));
    }
    server_->RecoverFromFullDisk();
    // The query fails if the table is missing, so it shows that the update was made up for, even
    // if the table is empty.
    EXPECT_NO_THROW(Database{path}("SELECT 1 FROM clan_quest_last_clans"));
    // The names table isn't just created but filled from the players who were there before, in
    // lower case.
    EXPECT_EQ(Database{path}("SELECT name FROM clan_player_names").Text(0), "ann");
    PlayerMail mail;
    mail.news.push_back(Json::Object("Titles", Json::Object("English", "There is space")));
    // A second server on the same database sends the news while the first one runs. The first must
    // neither keep it locked nor miss the message.
    Server(OwnSetup()).Send(mail);
    EXPECT_EQ(device.Store(Document(1)), 200);
    EXPECT_THAT(device.PostForm("/inbox", {{"InboxMessageSeq", "0"}}).Values(), testing::SizeIs(1));
}

// The game's own server has nobody who calls RecoverFromFullDisk.
TEST_F(ServerTest, TheNextStoreCompletesAnUpdateThatBeganOnAFullDisk) {
    TestDevice device = NewPlayer();
    Database(OwnSetup().database).Run("DROP TABLE details");  // an update brings it
    const Engine::CapturedLog log;
    {
        const Engine::FullDisk fullDisk;
        Restart(OwnSetup());
        // The store needs the missing table, which can't be created now, so the device is told
        // that nothing was stored.
        EXPECT_EQ(device.Store(Document(1)), 500);
    }
    // The same store now completes the update first and then succeeds, without any other call.
    EXPECT_EQ(device.Store(Document(1)), 200);
}

}  // namespace
}  // namespace Qarn

/*
 * Plays runs of the game against a server in the same process, to see which document and which
 * account survive when something fails. Start loads a document, Earn changes and stores it, and
 * the handler in network_ decides what reaches the server and what comes back. Another Start is
 * the next run: it shares no objects with the last device, only the server and the player's files,
 * such as save.pending.json and credentials.json. Handlers run on worker threads, while Await
 * steps the app until an answer is there. Only the test of broken connections uses a real one.
 */
#include "network/DefaultApiServer.h"

#include <gmock/gmock.h>

#include "config/LibDefaultPlayerSaveData.h"
#include "engine/async/Workers.h"
#include "engine/base/Random.h"
#include "engine/files/PlayerFiles.h"
#include "network/PingManager.h"
#include "network/RemotePlayerSaveManager.h"
#include "shell/input/EscManager.h"
#include "shell/input/WaitingForNetworkManager.h"
#include "support/Await.h"
#include "support/CapturedLog.h"
#include "support/DamagedText.h"
#include "support/FullDisk.h"
#include "support/SaveTest.h"
#include "support/TemporaryFolder.h"
#include "support/TestDevice.h"
#include "support/TestServer.h"

namespace Qarn {
namespace {

using Engine::HttpRequest, Engine::HttpResponse, Engine::PlayerFiles, Engine::Promise;
using testing::HasSubstr, testing::Not;

// Lets a test change what happens on the way to the server and back.
class TestExecutor final : public IRequestExecutor {
public:
    using Handler = std::function<HttpResponse(const HttpRequest&)>;
    explicit TestExecutor(Handler& handler) : handler_(handler) {}

    // The request moves into the task, as the parameter is gone when a worker gets to it. An
    // exception of the handler rejects the promise, which is how the tests lose a connection.
    Promise<HttpResponse> Execute(HttpRequest request) override {
        return Engine::Workers::Run([this, request = std::move(request)] { return handler_(request); });
    }

private:
    // A reference, so that assigning network_ also changes the connection of devices that have
    // already started. The handler has to outlive the executor, and must not be replaced while a
    // request is running.
    Handler& handler_;
};

class DefaultApiServerTest : public SaveTest {
protected:
    // A device of the player, which can be started again and again.
    struct Device {
        // The save manager is built on this one, so it comes first and is destroyed last when a
        // device goes out of scope.
        std::unique_ptr<DefaultApiServer> api;
        std::unique_ptr<RemotePlayerSaveManager> saves;
        std::unique_ptr<PlayerSaveData> save;
    };

    explicit DefaultApiServerTest(Engine::AppOptions options = {}) : SaveTest(std::move(options)) {
        GameManager& game = *GameManager::Instance();
        game.WaitingForNetworkManager.Build(Engine::Template::Require("ui/WaitingForNetwork"), *game.EscManager(),
                                            []() -> Engine::SceneObject& { return Engine::SceneObject::Create(); });
    }

    // Throws if the player can't get in, so each call is also a check of that. In "device =
    // Start()" the new device loads while the old one still exists, so it can't count on anything
    // that the old one would do at its end.
    Device Start() {
        Device device;
        // There are no addresses, because the executor hands each request to a handler.
        device.api = std::make_unique<DefaultApiServer>(
            ServerConnection{.urls = {}, .keys = TestKeys, .executor = std::make_unique<TestExecutor>(network_)});
        device.saves = std::make_unique<RemotePlayerSaveManager>(*device.api, defaults_);
        device.save = Await(device.saves->GetPlayerSave());
        return device;
    }
    template <class T>
    T Await(Promise<T> promise) {
        return Engine::Await(app_, std::move(promise));
    }
    // Gives the player gold and stores it.
    static Promise<> Earn(Device& device, int gold, bool appMayEnd = false) {
        // The gold stays in the document when the store fails, so the next store carries it too.
        // The promise is returned unawaited, which lets a test have two stores under way at once.
        device.save->AddCurrency(CurrencyType::Gold, gold, "Test");
        return device.saves->StorePlayerSave(*device.save, appMayEnd);
    }
    static int Gold(const Device& device) { return device.save->GetCurrency(CurrencyType::Gold); }

    GameConfigs::LibDefaultPlayerSaveData defaults_;
    Server server_{TestSetupWithQuests()};
    // Stands before network_, which begins as a copy of it. Tests assign it back to repair the
    // connection.
    const TestExecutor::Handler working_ = [this](const HttpRequest& request) { return server_.Answer(request); };
    TestExecutor::Handler network_ = working_;
};

TEST_F(DefaultApiServerTest, WhatWasStoredIsThereInTheNextRun) {
    Device device = Start();
    PlayerLogEntries::Add({.command = "Test"});
    device.save->AddLogEntry({.command = "Test"});
    device.save->AddOrderId("order1");
    Await(Earn(device, 5));
    // A successful store empties both lists, since the server has them now. After a refused one
    // they have to stay, as another test shows.
    EXPECT_TRUE(device.save->GetPlayerLogEntries().empty());
    EXPECT_TRUE(device.save->GetOrderIds().empty());
    EXPECT_EQ(Gold(Start()), 5);
}

// Each time, the store fails in another way, and the app ends.
TEST_F(DefaultApiServerTest, WhatCouldNotBeStoredIsSentInTheNextRun) {
    const Engine::HttpError error("no connection", true);
    const TestExecutor::Handler failures[] = {
        [&](const HttpRequest&) -> HttpResponse { throw error; },
        [&](const HttpRequest& request) -> HttpResponse {
            // The server has the new document, though the client must believe that it hasn't. The
            // next run then sends something that is already there.
            server_.Answer(request);
            throw error;  // the answer was lost
        },
        [&](const HttpRequest&) { return HttpResponse{.status = 503, .headers = {}, .body = ""}; },
        // The login page of a public network, and a server that has another document.
        [&](const HttpRequest&) { return HttpResponse{.status = 200, .headers = {}, .body = "\xEF\xBB\xBF\n<html>"}; },
        [&](const HttpRequest&) {
            return HttpResponse{.status = 200, .headers = {{"X-DOCUMENT-HASH", std::string(40, '0')}}, .body = ""};
        },
    };
    // Counts what the player has earned, stored or not: five failures, each with and without
    // appMayEnd, and 2 gold each time, make 20 at the end.
    int gold = 0;
    for (const bool appMayEnd : {false, true}) {
        for (const auto& failure : failures) {
            Device device = Start();
            // Here the gold of the previous round arrives, which was never confirmed to the device
            // that earned it.
            EXPECT_EQ(Gold(device), gold);
            network_ = failure;
            gold += 2;
            EXPECT_ANY_THROW(Await(Earn(device, 1, appMayEnd)));
            EXPECT_NE(device.save->DataDirtiness(), PlayerSaveData::Dirtiness::NotDirty);
            // The second store fails as well, and the next run must find the newer of the two
            // documents, with both pieces of gold.
            EXPECT_ANY_THROW(Await(Earn(device, 1, appMayEnd)));
            network_ = working_;
        }
    }
    EXPECT_EQ(Gold(Start()), gold);
    // Once the server has the document, the waiting copy must go, or a later run could send it
    // again.
    EXPECT_FALSE(PlayerFiles::Exists("save.pending.json"));
}

// Nothing is lost, not even purchases that the server doesn't know to be finished.
TEST_F(DefaultApiServerTest, ThePlayerGetsInThoughTheServerRefusesTheNewestDocument) {
    Device device = Start();
    device.save->AddLogEntry({.command = "Test", .amount = 3});
    device.save->AddOrderId("order1");
    // Only the store is refused. Logging in and loading still work, so it is the waiting document
    // alone that could keep the player out.
    network_ = [&](const HttpRequest& request) {
        const bool isStore = request.method == Engine::HttpMethod::Post && request.url.ends_with("/save");
        return isStore ? HttpResponse{.status = 400, .headers = {}, .body = ""} : working_(request);
    };
    EXPECT_ANY_THROW(Await(Earn(device, 5)));
    // Twice, because the first start must not use up the waiting document while the server still
    // refuses it.
    for (int start = 0; start < 2; ++start) {
        device = Start();
        EXPECT_EQ(Gold(device), 5);
        // The document counts as not stored yet, so that the game will try again.
        EXPECT_EQ(device.save->DataDirtiness(), PlayerSaveData::Dirtiness::DirtyPuntSave);
        EXPECT_THAT(device.save->GetOrderIds(), testing::ElementsAre("order1"));
        ASSERT_EQ(device.save->GetPlayerLogEntries().size(), 1u);
        EXPECT_EQ(device.save->GetPlayerLogEntries()[0].amount, 3);
    }
    network_ = working_;
    // This start delivers the waiting document, and with it the order and the log entry, without
    // another store by the test.
    device = Start();
    EXPECT_TRUE(device.save->GetOrderIds().empty());
    EXPECT_FALSE(PlayerFiles::Exists("save.pending.json"));

    // If the file is damaged, the player gets the document on the server.
    network_ = [](const HttpRequest&) { return HttpResponse{.status = 503, .headers = {}, .body = ""}; };
    // The server still has 5 gold, while the file now waits with 6.
    EXPECT_ANY_THROW(Await(Earn(device, 1)));
    network_ = working_;
    std::string file = PlayerFiles::Read("save.pending.json").value();
    // Both words have six letters, so the file keeps its length and stays readable as JSON; only
    // its content is no longer what was written. The 6 gold in it is given up for the 5 on the
    // server.
    PlayerFiles::Write("save.pending.json", file.replace(file.find("Chests"), 6, "Others"));
    EXPECT_EQ(Gold(Start()), 5);
}

// A pause writes the newest document, though older ones still wait to be sent.
TEST_F(DefaultApiServerTest, WritesTheDocumentBeforeThePauseReturns) {
    Device device = Start();
    // Nothing is awaited in between, so the second store is asked for while the first is still
    // open. The documents have 1 and 2 gold.
    const Promise<> first = Earn(device, 1), second = Earn(device, 1, true);
    // Read before the app makes another step: with appMayEnd, the file has to be there when the
    // call returns, as the app may get no more time.
    const std::string file = PlayerFiles::Read("save.pending.json").value_or("");
    // The document is a string inside the JSON of the file, hence the escaped quotes.
    EXPECT_THAT(file, HasSubstr(R"(\"Gold\":2)"));
    Await(first);
    // The answer to the older store must leave the file alone, as it holds a newer document. Only
    // the answer to the second one removes it.
    EXPECT_EQ(PlayerFiles::Read("save.pending.json"), file);
    Await(second);
    EXPECT_FALSE(PlayerFiles::Exists("save.pending.json"));
}

TEST_F(DefaultApiServerTest, DevicesTakeTurns) {
    Device phone = Start();
    Await(Earn(phone, 1));
    // Uses the same account as the phone, and its login takes the session away from it.
    TestDevice tablet(server_, *phone.api->UserCredentials());
    ASSERT_EQ(tablet.Login(), 200);
    // The added space makes it another document with the same content, so the phone finds 1 gold
    // when it starts again.
    ASSERT_EQ(tablet.Store(server_.Answer(tablet.Request(Engine::HttpMethod::Get, "/save")).body + " "), 200);

    // The phone is told to quit. What it could not store is kept for the player to choose.
    std::vector<NetworkFailureCode> failures;
    phone.api->NetworkRequestFailed.Add(
        phone.api.get(), [&](const NetworkRequestFailure& failure) { failures.push_back(failure.code); });
    // Both stores fail, and the document grows to 1 + 4 + 6 = 11 gold. That is what the conflict
    // file must hold, not the 5 of the first attempt.
    EXPECT_ANY_THROW(Await(Earn(phone, 4)));
    EXPECT_ANY_THROW(Await(Earn(phone, 6)));
    EXPECT_THAT(failures, testing::ElementsAre(NetworkFailureCode::OldSession)) << "once is enough";
    phone = Start();
    EXPECT_EQ(Gold(phone), 1);
    EXPECT_THAT(PlayerFiles::Read("save.conflict.json").value_or(""), HasSubstr(R"(\"Gold\":11)"));
    // After the restart the phone has the session again and can store, which brings it to 2 gold.
    Await(Earn(phone, 1));

    // It happens again.
    ASSERT_EQ(tablet.Login(), 200);
    ASSERT_EQ(tablet.Store(tablet.Load() + " "), 200);
    // This document has 2 + 5 = 7 gold. It goes to a second file, because the player may not have
    // chosen yet about the first, with its 11.
    EXPECT_ANY_THROW(Await(Earn(phone, 5)));
    EXPECT_EQ(Gold(Start()), 2);
    EXPECT_THAT(PlayerFiles::Read("save.conflict.json").value_or(""), HasSubstr(R"(\"Gold\":11)"));
    EXPECT_THAT(PlayerFiles::Read("save.conflict.2.json").value_or(""), HasSubstr(R"(\"Gold\":7)"));
}

// A disk wasn't mounted, for example. Then the player goes on with a new account, and gets the old one back later.
TEST_F(DefaultApiServerTest, AServerWithoutItsDataLosesNothing) {
    Device device = Start();
    const UserCredentials account = *device.api->UserCredentials();
    int gold = 0;
    // Takes the device by reference, so it works with whichever run is the current one. The gold
    // counts even if the store then fails.
    const auto earn = [&] {
        ++gold;
        return Earn(device, 1);
    };
    Await(earn());
    // The gold goes from 1 to 2 in the first round, with one store on the empty server. In the
    // second it goes to 3 and then 4, where the last store reaches no server at all.
    for (const bool isLastStoreLost : {false, true}) {
        // New in each round, so it knows neither the old account nor the one from the round
        // before. The handler refers to it, so network_ has to change before the round ends.
        Server empty{TestSetup()};
        network_ = [&](const HttpRequest& request) { return empty.Answer(request); };
        device = Start();
        EXPECT_EQ(Gold(device), gold);
        // The document moves to a new account, since the empty server can't know the old one.
        EXPECT_NE(device.api->UserCredentials(), account);
        Await(earn());
        if (isLastStoreLost) {
            network_ = [](const HttpRequest&) { return HttpResponse{.status = 503, .headers = {}, .body = ""}; };
            EXPECT_ANY_THROW(Await(earn()));
        }
        network_ = working_;
        // The first start brings the document back to the old account. The second shows that this
        // was stored, and isn't undone or done again.
        for (int start = 0; start < 2; ++start) {
            device = Start();
            EXPECT_EQ(Gold(device), gold);
            EXPECT_EQ(device.api->UserCredentials(), account);
        }
    }
    EXPECT_FALSE(PlayerFiles::Exists("save.conflict.json")) << "the player has nothing to choose";
    // Even when the file with the account can't be parsed, the player gets the same document.
    PlayerFiles::Write("credentials.json", "{");
    EXPECT_EQ(Gold(Start()), gold);
}

TEST_F(DefaultApiServerTest, AServerWithAnOldBackupGetsTheNewestDocument) {
    Device device = Start();
    TestDevice tablet(server_, *device.api->UserCredentials());
    // The document as it was before the player earned anything.
    const std::string backup = tablet.Load();
    device.save->AddLogEntry({.command = "Test"});
    for (int i = 0; i < 5; ++i) Await(Earn(device, 1));
    ASSERT_EQ(tablet.Login(), 200);
    // Puts the old text back, as if the server had been restored. In contrast to the test where
    // devices take turns, the phone has the newer document here, and it has to win.
    ASSERT_EQ(tablet.Store(backup), 200);
    EXPECT_EQ(Gold(Start()), 5);
    EXPECT_NE(tablet.Load(), backup);
    EXPECT_TRUE(PlayerFiles::Exists("save.conflict.json")) << "another device may have played with the backup";
}

TEST_F(DefaultApiServerTest, AServerWithAnotherAddressKnowsThePlayer) {
    // Each call makes a client of its own that lives until the end of the statement, so the
    // account can only come from what was written to the disk. No request is sent.
    const auto connect = [&](const char* address, ServerKeys keys = TestKeys) {
        return DefaultApiServer({.urls = ApiServerUrlConfig::All(address),
                                 .keys = std::move(keys),
                                 .executor = std::make_unique<TestExecutor>(network_)});
    };
    const UserCredentials ann{"ann", "secret"};
    connect("http://192.168.0.5:8000").SetUserCredentials(ann);
    // The keys are the same, so the account is found despite the new address. With another salt,
    // as below, the same address gets no account.
    EXPECT_EQ(connect("http://annes-computer:8000").UserCredentials(), ann);
    EXPECT_FALSE(connect("http://192.168.0.5:8000", {.requestSalt = "other", .clanRequestKey = ""}).UserCredentials())
        << "a stranger's server that has the address now";
}

TEST_F(DefaultApiServerTest, ADamagedCopyOfTheDocumentKeepsNobodyOut) {
    Device device = Start();
    Await(Earn(device, 5));
    std::string file = PlayerFiles::Read("save.confirmed.json").value();
    // Breaks the document inside the string, while the JSON around it stays valid and keeps its
    // length.
    PlayerFiles::Write("save.confirmed.json", file.replace(file.find("\"{"), 2, "\"?"));
    // The server has the document, so the damaged copy isn't needed. The second start shows that
    // the first has left nothing that gets in the way.
    for (int start = 0; start < 2; ++start) EXPECT_EQ(Gold(Start()), 5);
}

// The server has a backup from before the player deleted an account and began anew.
TEST_F(DefaultApiServerTest, ADeletedAccountThatIsThereAgainReplacesNothing) {
    Device device = Start();
    Await(Earn(device, 1));
    // The client takes this as a successful deletion, but the server never hears of it and keeps
    // the account with 1 gold.
    network_ = [](const HttpRequest&) { return HttpResponse{.status = 200, .headers = {}, .body = ""}; };
    Await(device.api->DeleteUser());
    network_ = working_;
    device = Start();
    Await(Earn(device, 7));
    // Requests that carry the name of the new account in a header get a 205, while the server goes
    // on answering for the old one. The client could now fall back to that account, and must not
    // swap 7 gold for its 1.
    network_ = [&, lost = device.api->UserCredentials()->username](const HttpRequest& request) {
        const bool isLost = std::ranges::count(request.headers, lost, &Engine::HttpField::value) > 0;
        return isLost ? HttpResponse{.status = 205, .headers = {}, .body = ""} : server_.Answer(request);
    };
    device = Start();
    EXPECT_EQ(Gold(device), 7);

    // Whoever can't switch to another account stays in their own.
    const UserCredentials own = *device.api->UserCredentials();
    // The server has no such account. The next start has to return to the credentials from before
    // the switch, along with the document.
    device.api->SetUserCredentials({"nobody", "secret"});
    device = Start();
    EXPECT_EQ(Gold(device), 7);
    EXPECT_EQ(device.api->UserCredentials(), own);
}

TEST_F(DefaultApiServerTest, RequestsThatArriveLateOrTwiceReplaceNothing) {
    Device device = Start();
    // Keeps all requests in the order in which they were sent, to send them a second time.
    std::vector<HttpRequest> requests;
    network_ = [&](const HttpRequest& request) {
        requests.push_back(request);
        return server_.Answer(request);
    };
    for (int i = 0; i < 3; ++i) Await(Earn(device, 1));
    // The server gets the stores with 1, 2 and 3 gold once more. If it took an old one, the gold
    // would fall back, or the next store would no longer fit the document that the client knows.
    for (const HttpRequest& request : requests) server_.Answer(request);
    // The device wasn't told of the repeated requests, and its store must still succeed.
    Await(Earn(device, 1));
    EXPECT_EQ(Gold(Start()), 4);
}

// The folder is the first base, so it exists when the fixture gets its path, and is removed only
// after the fixture is gone.
class DiskTest : Engine::TemporaryFolder, public DefaultApiServerTest {
protected:
    DiskTest() : DefaultApiServerTest({.playerFolder = Path()}) {}
};

TEST_F(DiskTest, AFullDiskKeepsNobodyOut) {
    // Declared outside the block, because the device goes on playing after the disk has room
    // again.
    Device device;
    {
        // Nothing can be written until the end of the block. The gold still reaches the server, so
        // a full disk costs only the local copies.
        const Engine::FullDisk fullDisk;
        device = Start();
        Await(Earn(device, 1));
    }
    Await(Earn(device, 1));
    {
        const Engine::FullDisk fullDisk;
        // The files now come from the time with room on the disk. They must not hide what the
        // server has: 2 gold here, and 3 in the end, after another store without a file.
        device = Start();
        EXPECT_EQ(Gold(device), 2);
        Await(Earn(device, 1));
    }
    EXPECT_EQ(Gold(Start()), 3);
}

// A document from before a login may be older than that of another device.
TEST_F(DefaultApiServerTest, ALoginAloneDoesNotAllowStoring) {
    Device phone = Start();
    // Logs in again without loading, so the document in memory is older than the session.
    Await(phone.api->LoginUser());
    EXPECT_ANY_THROW(Await(Earn(phone, 1)));
    // The rejected store must not have reached the server's document either. The gold waits on the
    // device until the next start, which loads first and can then deliver it.
    EXPECT_EQ(TestDevice(server_, *phone.api->UserCredentials()).Load().find("\"Gold\":1"), std::string::npos);
    EXPECT_EQ(Gold(Start()), 1) << "this device was the last one to play";
}

TEST_F(DefaultApiServerTest, WhoDeletesTheAccountBeginsAnew) {
    Device device = Start();
    Await(Earn(device, 3));
    // The status alone looks like success, but the content type shows that it isn't the game's
    // server. If the client believed it, it would forget an account that still exists.
    network_ = [](const HttpRequest&) {
        return HttpResponse{.status = 200, .headers = {{"Content-Type", "Text/HTML"}}, .body = "Welcome"};
    };
    EXPECT_ANY_THROW(Await(device.api->DeleteUser())) << "a public network has answered";
    network_ = working_;
    device = Start();
    EXPECT_EQ(Gold(device), 3);
    Await(device.api->DeleteUser());
    device = Start();
    EXPECT_EQ(Gold(device), 0);

    // The answer gets lost, or another device has deleted it.
    Await(Earn(device, 3));
    // The server does delete the account, but the client hears of a failure and keeps its
    // credentials.
    network_ = [&](const HttpRequest& request) {
        server_.Answer(request);
        return HttpResponse{.status = 503, .headers = {}, .body = ""};
    };
    EXPECT_ANY_THROW(Await(device.api->DeleteUser()));
    network_ = working_;
    // The account is gone, so the store fails with 3 + 1 = 4 gold in the document. The next run
    // must not bring these back into the new account.
    EXPECT_ANY_THROW(Await(Earn(device, 1)));
    EXPECT_EQ(Gold(Start()), 0);
}

TEST_F(DefaultApiServerTest, PingsAsOftenAsTheServerWants) {
    Device device = Start();
    int pings = 0;
    network_ = [&](const HttpRequest& request) {
        ++pings;
        return working_(request);
    };
    // Lets the given seconds pass in steps of a tenth, and returns how many requests were sent in
    // that time. The workers are finished before the count is read, as they do the counting, and
    // the last step takes no time but delivers their answers.
    const auto wait = [&](int seconds) {
        Engine::Workers::Finish();
        for (int i = 0; i < seconds * 10; ++i) app_.Step(0.1f);
        Engine::Workers::Finish();
        app_.Step(0);
        return std::exchange(pings, 0);
    };
    // Created after the start, so that the login and the load aren't counted as pings.
    PingManager manager(*device.api, *GameManager::Instance());
    EXPECT_FALSE(manager.IsLastPingSucceeded());
    manager.Initialize();
    manager.StartAutoPinging();
    // The first ping goes out at once. The second comes after more than 55 seconds and within 65,
    // so the test allows for some play around the interval.
    EXPECT_EQ(wait(55), 1);
    EXPECT_TRUE(manager.IsLastPingSucceeded());
    EXPECT_EQ(wait(10), 1);

    Engine::CapturedLog log;
    network_ = [&](const HttpRequest&) -> HttpResponse {
        ++pings;
        throw Engine::HttpError("no connection", false);
    };
    // A failed ping doesn't end the series: there is one more in each of the next two waits, until
    // it is stopped.
    EXPECT_EQ(wait(60), 1);
    EXPECT_FALSE(manager.IsLastPingSucceeded());
    EXPECT_EQ(wait(30), 1);
    manager.StopAutoPinging();
    EXPECT_EQ(wait(100), 0);
    // Drops the messages of the failed pings above, so that the check below sees only those of the
    // last one.
    log.Take();
    manager.StartAutoPinging();
    // The ping is already on its way and will fail. Its rejection still needs someone to take it,
    // though pinging has stopped.
    manager.StopAutoPinging();
    EXPECT_EQ(wait(10), 1);
    EXPECT_THAT(log.Take(), Not(HasSubstr("Unhandled"))) << "the player has gone into a battle meanwhile";

    network_ = [&](const HttpRequest& request) {
        // Counts first, then lets the server answer; only the body is replaced.
        HttpResponse response = (++pings, working_(request));
        response.body = R"({"Type": "PingMessage"})";
        return response;
    };
    manager.StartAutoPinging();
    EXPECT_GT(wait(1), 1) << "an answer without an interval asks for the next ping at once";
}

// Calls everything whose answer the client reads. Returns how many promises were rejected.
int AskForAll(Engine::App& app, DefaultApiServer& api) {
    int rejected = 0;
    // Waits for each promise before the next call is made, so the requests run one after the
    // other. The error is taken and not thrown, as the remaining calls should still be made.
    const auto count = [&](auto promise) {
        Engine::StepWhile(app, [&] { return !promise.IsSettled(); });
        rejected += promise.TakeError() != nullptr;
    };
    count(api.CheckChina());
    count(api.LoginUser());
    count(api.GetSaveData());
    count(api.GetSaveData(api.UserCredentials().value()));
    count(api.Ping());
    count(api.GetInvasions());
    count(api.GetInboxMessages(0));
    count(api.GetUserMonthlyXp());
    count(api.GetAndroidIdentifiers());
    count(api.SiwaAuthValidation("token"));
    count(api.ClanSummary(0));
    count(api.ClanQuestsGetSetup());
    count(api.ClanPollPlayers());
    count(api.ClanPollMessages(0));
    count(api.ClanPollResourceDonationsOfWeek());
    return rejected;
}

TEST_F(DefaultApiServerTest, DamagedAnswersRejectOrAreRead) {
    Engine::CapturedLog log;
    Device device = Start();
    // Gives the clan requests a player and a clan to tell about.
    Await(device.api->ClanPlayerUpdate({.name = "Ann", .avatarLevel = 9, .avatarEquipment = ""}));
    Await(device.api->ClanCreate({.name = "Owls",
                                  .description = "",
                                  .joinPolicy = ClanJoinPolicy::Open,
                                  .locale = "en",
                                  .requiredAvatarLevel = 0,
                                  .emblem = ""}));
    // With intact answers nothing is rejected, so the rejections below come from the damage.
    EXPECT_EQ(AskForAll(app_, *device.api), 0);
    log.Take();

    // A fixed seed, so that a failure can be repeated.
    Engine::Random random(1);
    const UserCredentials user = *device.api->UserCredentials();
    int rejected = 0;
    for (int i = 0; i < 40; ++i) {
        network_ = [&](const HttpRequest& request) {
            HttpResponse response = server_.Answer(request);
            // Puts pieces into the text that are valid JSON of the wrong kind, far out of range,
            // or break a string.
            response.body = DamagedText(response.body, {"null", "[]", "{}", "-1e99", "\\u0000", "\""}, random);
            return response;
        };
        rejected += AskForAll(app_, *device.api);
        network_ = working_;
        // A damaged login may have left other credentials. Each round begins with the same user.
        device.api->SetUserCredentials(user);
    }
    // These are 40 rounds of 15 calls, so 600 in all. Some of them survive the damage, but if
    // hardly any were rejected, the test would damage too little to show anything.
    EXPECT_GT(rejected, 100);
    EXPECT_THAT(log.Take(), Not(HasSubstr("PreviousSaveTimestamp"))) << "the log has no documents";
}

// The same over a real connection, where an answer can end too early.
TEST_F(DefaultApiServerTest, BrokenConnectionsReject) {
    const std::string date = "Date: Fri, 01 May 2026 12:00:00 GMT\r\n", start = "HTTP/1.1 200 OK\r\n";
    // The code tells who is to blame. Nine bytes are announced in the third case and four arrive,
    // so the connection broke. The fourth has no length and ends with the connection: it is
    // complete, but two JSON values are no answer, so the server is at fault. The same goes for a
    // date that can't be read.
    const struct {
        std::string answer;
        NetworkFailureCode code;
    } cases[] = {
        {Engine::TestServer::HangUp, NetworkFailureCode::GenericNetworkFailure},
        {start + "Date: Fri, 01", NetworkFailureCode::GenericNetworkFailure},
        {start + date + "Content-Length: 9\r\n\r\n\"abc", NetworkFailureCode::GenericNetworkFailure},
        {start + date + "\r\n\"abc\"\"abc\"", NetworkFailureCode::GenericServerFailure},
        {start + "Date: yesterday\r\nContent-Length: 5\r\n\r\n\"abc\"", NetworkFailureCode::GenericServerFailure},
        {"HTTP/1.1 419 Too new\r\nContent-Length: 0\r\n\r\n", NetworkFailureCode::ClientTooNew},
    };
    for (const auto& [answer, code] : cases) {
        const Engine::TestServer server([&](const std::string&) { return answer; });
        DefaultApiServer api({.urls = ApiServerUrlConfig::All(server.Url("")),
                              .keys = TestKeys,
                              .executor = std::make_unique<DefaultRequestExecutor>()});
        api.SetUserCredentials({"ann", "secret"});
        std::vector<NetworkFailureCode> failures;
        api.NetworkRequestFailed.Add(&api,
                                     [&](const NetworkRequestFailure& failure) { failures.push_back(failure.code); });
        EXPECT_ANY_THROW(Await(api.LoginUser())) << answer;
        // Exactly one failure is reported for each request, besides the exception.
        EXPECT_THAT(failures, testing::ElementsAre(code)) << answer;
    }
}

// The client drops a record that lacks a member.
TEST_F(DefaultApiServerTest, ReadsWhatTheClanServerSends) {
    Device ann = Start();
    // Without the file, the next start creates a second account. Ann's client goes on with the
    // credentials that it has in memory.
    PlayerFiles::Delete("credentials.json");
    Device bob = Start();
    Await(ann.api->ClanPlayerUpdate({.name = "Ann", .avatarLevel = 9, .avatarEquipment = "1 0"}));
    Await(bob.api->ClanPlayerUpdate({.name = "Bob", .avatarLevel = 9, .avatarEquipment = ""}));
    const Clan owls = Await(ann.api->ClanCreate({.name = "Owls 🦉",
                                                 .description = "",
                                                 .joinPolicy = ClanJoinPolicy::Open,
                                                 .locale = "en",
                                                 .requiredAvatarLevel = 0,
                                                 .emblem = "3"}));
    // The emoji is dropped from the name, but the space in front of it stays.
    EXPECT_EQ(owls.Name(), "Owls ");
    // Finds the clan although the case of the letters differs.
    const std::vector<Clan> found = Await(bob.api->ClanFind({.clanName = "owls", .avatarLevel = 9, .locale = "en"}));
    ASSERT_EQ(found.size(), 1u);
    Await(bob.api->ClanJoin(found[0]));
    Await(bob.api->ClanSendCardBrag(CardBaseId::TOWER_ARCHER, CardRarity::RARE, ChestId::DAILY, 0));

    const auto [summary, player, gifts] = Await(ann.api->ClanSummary(70));
    ASSERT_TRUE(summary);
    EXPECT_TRUE(summary->clanQuestsHeader.address.IsValid());
    EXPECT_EQ(player.rank, ClanPlayerRank::Owner);
    EXPECT_TRUE(gifts.empty());
    EXPECT_EQ(Await(ann.api->ClanPollPlayers()).players.size(), 2u);
    const std::vector<ClanMessage> messages = Await(ann.api->ClanPollMessages(0));
    ASSERT_EQ(messages.size(), 3u);  // Ann has founded the clan, Bob has joined, and shows his card
    EXPECT_EQ(messages[2].bragCardBase, CardBaseId::TOWER_ARCHER);
    EXPECT_TRUE(Await(ann.api->ClanQuestsGetSetup()).address.IsValidSeason());

    // A record with an error doesn't hide the others.
    network_ = [&](const HttpRequest& request) {
        HttpResponse response = working_(request);
        const std::string own = R"("ClanPlayerDonationOwn":)";
        // Ann has donated nothing, so her own record is null. It becomes an empty object, which
        // lacks every member; the 4 is the length of "null".
        response.body.replace(response.body.find(own + "null"), own.size() + 4, own + "{}");
        return response;
    };
    // The record is dropped as if it weren't there, and the promise is still fulfilled.
    EXPECT_FALSE(Await(ann.api->ClanPollResourceDonationsOfWeek()).own);
    network_ = working_;

    // The player is Ann, the owner, from the summary she asked for. The refusal of the server
    // arrives as an exception of its own type, which tells it from a failed connection.
    Promise<> refused = bob.api->ClanKickPlayer(player.userId);
    EXPECT_THROW(Await(refused), ClanException);
}

}  // namespace
}  // namespace Qarn

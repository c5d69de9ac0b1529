#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <functional>
#include <set>

#include "engine/base/Random.h"
#include "network/PingManager.h"
#include "support/BadConnection.h"
#include "support/GameProcess.h"
#include "support/ShopTest.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using Engine::StoreStandIn;

// What the games tell the test, in memory that all share.
struct Report {
    std::atomic<int> bought = 0;
    std::atomic<int> paid = 0, gems = 0, open = -1;  // as the last game has found them
};

int daysOff = 0;  // by which the clock of this game is wrong

constexpr const char* Products[] = {"gems_100", "gems_550", "gems_daily"};

// A player who buys gems as fast as the store sells them, one at a time.
class Game final : ShopTest {
public:
    // The server can be created only after the app.
    using Setup = std::function<ServerSetup()>;
    Game(const std::string& folder, const Setup& createSetup, bool isReliable) : ShopTest({.playerFolder = folder}) {
        auto server = std::make_shared<Server>(createSetup());
        if (isReliable) {
            Connect(std::make_unique<LocalRequestExecutor>(std::move(server)));
        } else {
            Connect(std::make_unique<BadConnection>(std::move(server)));
        }
        // The answers of the store fail at the last moment, too.
        if (!isReliable) {
            store_.SetPaymentSheet([this](const Engine::Store::Product&) {
                const int fault = random_.Next(12);
                if (fault == 0) store_.FailNext(std::runtime_error("the store has a problem"));
                if (fault == 1) store_.LoseNextAnswer();
                if (fault == 2) store_.RepeatNext();
                if (fault == 3) store_.DelayNext(0.02);
                return Engine::Promise<bool>::Resolved(fault != 4);
            });
        }
    }

    // Until it is killed.
    [[noreturn]] void Play(Report& report) {
        Start();
        while (true) {
            for (const char* product : Products) {
                const Engine::Promise<> purchase = Purchases().Purchase(product);
                if (random_.Next(3) == 0) Await(Purchases().Purchase(product));  // a double tap
                if (random_.Next(8) == 0) Retry([this] { LogIn(); });            // meanwhile
                Await(purchase);
                ++report.bought;
            }
            if (random_.Next(5) == 0) Retry([this] { LogIn(); });
        }
    }
    // With a reliable connection, nothing stays open.
    void Check(Report& report) {
        Start();
        for (int i = 0; i < 3; ++i) {
            for (const char* product : Products) Await(Purchases().Purchase(product));
        }
        std::set<std::string> paid;
        int open = 0;
        for (const StoreStandIn::Order& order : StoreStandIn::LoadOrders()) {
            paid.insert(order.orderId);
            open += order.state == StoreStandIn::State::Open;
        }
        LogIn();  // what the server has
        report.gems = Gems();
        report.paid = static_cast<int>(paid.size());
        report.open = open;
    }

private:
    void Retry(const auto& attempt) {
        while (true) {
            try {
                return attempt();
            } catch (const std::exception&) {
            }
        }
    }
    void Start() {
        Retry([this] { LogIn(); });
        Retry([this] { Await(Purchases().Start()); });
        GameManager::Instance()->PingManager()->Initialize();
        Retry([this] { Await(GameManager::Instance()->ApiServer()->Ping()); });
    }
    void TestBody() override {}

    Engine::Random random_{static_cast<int>(getpid())};
};

// Two devices of a player, which share the account and the store, are killed again and again, at any moment of a
// purchase. Their clocks are wrong, each time in another way. --gtest_repeat=5 buys a thousand times.
TEST(KilledPurchase, EverythingThatWasPaidIsInTheSaveOnce) {
    constexpr int Kills = 40;
    const SharedMemory<Report> shared;
    Report& report = *shared;
    const Engine::TemporaryFolder folder;
    const std::string devices[] = {folder.Path() + "/phone", folder.Path() + "/tablet"};
    for (const std::string& device : devices) std::filesystem::create_directories(device);
    std::filesystem::create_directories(devices[0] + "/services");
    std::filesystem::create_directory_symlink(devices[0] + "/services", devices[1] + "/services");

    Engine::Random random(static_cast<int>(getpid()));
    const auto start = [&](int device, bool isReliable) {
        daysOff = isReliable ? 0 : random.Next(2000) - 1000;
        return StartGameProcess([&] {
            const auto createSetup = [&] {
                ServerSetup setup = TestSetup(folder.Path() + "/server.db");
                setup.deviceClock = [] { return Engine::DateTime::UtcNow() + Engine::TimeSpan::FromDays(daysOff); };
                return setup;
            };
            Game player(devices[device], createSetup, isReliable);
            if (!isReliable) player.Play(report);
            player.Check(report);
            _exit(0);
        });
    };
    const auto check = [&] {
        int status = 0;
        waitpid(start(0, true), &status, 0);
        ASSERT_EQ(status, 0);
        EXPECT_EQ(report.open, 0);
        ASSERT_EQ(report.gems, report.paid);
    };

    check();
    // The second device knows the account.
    std::filesystem::copy(devices[0] + "/credentials.json", devices[1] + "/credentials.json");
    for (int i = 0; i < Kills; ++i) {
        const pid_t game = start(random.Next(2), false);
        // Half of the games get as far as to buy something.
        const int wanted = i % 2 ? report.bought + 5 + random.Next(20) : 0;
        ASSERT_TRUE(KillGameProcess(game, report.bought, wanted, random)) << "the game ended by itself";
        if (i % 10 == 9) check();
        if (HasFatalFailure()) return;
    }
    EXPECT_GT(report.paid, 2 * Kills);
    RecordProperty("paid", report.paid);
}

}  // namespace
}  // namespace Qarn

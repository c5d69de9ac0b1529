#include <unistd.h>

#include <atomic>

#include "config/LibDefaultPlayerSaveData.h"
#include "engine/base/Random.h"
#include "network/RemotePlayerSaveManager.h"
#include "support/Await.h"
#include "support/BadConnection.h"
#include "support/GameProcess.h"
#include "support/SaveTest.h"
#include "support/TemporaryFolder.h"
#include "support/TestDevice.h"

namespace Qarn {
namespace {

// What the game tells the test, in memory that both share.
struct Report {
    std::atomic<int> starts = 0, stores = 0;
    std::atomic<int> gold = 0;  // which can't be lost any more
    std::atomic<int> lostGold = 0;
};

// A player who earns gold as fast as the game can store it.
class Game final : SaveTest {
public:
    Game(const std::string& folder, const std::string& database, Report& report)
        : SaveTest({.playerFolder = folder}),
          report_(report),
          server_(std::make_shared<Server>(TestSetup(folder + '/' + database))) {}

    [[noreturn]] void Play() {
        for (int round = 1;; ++round) {
            if (round % 10 == 1) LogIn();
            Document().AddCurrency(CurrencyType::Gold, 1, "Test");
            const int gold = Document().GetCurrency(CurrencyType::Gold);
            // Every second time the app is paused. Then the change has to be safe before the server answers.
            const bool isPaused = round % 2 == 0;
            const Engine::Promise<> store = api_.StoreSaveData(Document(), isPaused);
            if (isPaused) report_.gold = gold;
            try {
                Engine::Await(app_, store);
            } catch (const std::exception&) {
                continue;
            }
            report_.gold = gold;
            ++report_.stores;
        }
    }

private:
    void LogIn() {
        while (true) {
            try {
                GameManager::SetPlayerSave(Engine::Await(app_, saves_.GetPlayerSave()));
                break;
            } catch (const std::exception&) {
            }
        }
        const int lost = report_.gold - Document().GetCurrency(CurrencyType::Gold);
        if (lost > 0) report_.lostGold += lost;
        ++report_.starts;
    }
    void TestBody() override {}

    Report& report_;
    std::shared_ptr<Server> server_;
    const GameConfigs::LibDefaultPlayerSaveData defaults_;
    DefaultApiServer api_{{.urls = {}, .keys = TestKeys, .executor = std::make_unique<BadConnection>(server_)}};
    RemotePlayerSaveManager saves_{api_, defaults_};
};

// Kills the game again and again, at any moment: while it starts, logs in, plays or stores. Sometimes the server has
// lost its data, and later has them again. --gtest_repeat=10 kills the game a thousand times.
TEST(KilledGame, LosesNothingThatWasStored) {
    constexpr int Kills = 100;
    const SharedMemory<Report> shared;
    Report& report = *shared;
    const Engine::TemporaryFolder folder;
    Engine::Random random(static_cast<int>(getpid()));
    for (int i = 0; i < Kills; ++i) {
        const std::string database = i % 10 < 7 ? "server.db" : "new" + std::to_string(i / 10) + ".db";
        const pid_t game = StartGameProcess([&] { Game(folder.Path(), database, report).Play(); });
        // Half of the games get as far as to store something.
        const int wanted = i % 2 ? report.stores + 1 + random.Next(4) : 0;
        ASSERT_TRUE(KillGameProcess(game, report.stores, wanted, random)) << "the game ended by itself";
        ASSERT_EQ(report.lostGold, 0);
    }
    EXPECT_GT(report.stores, Kills / 2 - 1);
    EXPECT_GT(report.starts, Kills / 2 - 1);
}

}  // namespace
}  // namespace Qarn

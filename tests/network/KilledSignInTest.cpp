#include <unistd.h>

#include <algorithm>
#include <atomic>

#include "engine/base/Random.h"
#include "network/AccountManager.h"
#include "network/LoginManager.h"
#include "network/SignInStandIn.h"
#include "support/BadConnection.h"
#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/ShopTest.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

constexpr int Devices = 2;

// What the devices tell the test, in memory that all share.
struct Report {
    std::atomic<int> minutes = 0;  // on the server's clock
    std::atomic<int> gold = 0;     // of the player's game, which can't be lost any more
    std::atomic<int> lostGold = 0, lostGames = 0, unwantedGames = 0;
    std::atomic<bool> isSignedOut[Devices] = {};
    std::atomic<int> steps = 0, returns = 0, deletions = 0;
};

std::atomic<int>* serverMinutes = nullptr;

// A player with one game that matters, and a sign-in that leads to it. They sign out, return and delete the accounts
// between, over a bad connection.
class Game final : ShopTest {
public:
    Game(const std::string& folder, Report& report, int device)
        : ShopTest({.playerFolder = folder + "/device" + std::to_string(device)}),
          report_(report),
          isSignedOut_(report.isSignedOut[device]) {
        ServerSetup setup = TestSetup(folder + "/server.db");
        setup.isHosted = true;
        setup.sendMessage = [this](const SignInMessage& message) { code_ = message.secret; };
        // Requests take minutes, so that a phone number may get many codes.
        serverMinutes = &report.minutes;
        setup.deviceClock = [] {
            return Engine::DateTime(2026, 3, 1, 12, 0, 0, Engine::DateKind::Utc) +
                   Engine::TimeSpan::FromMinutes(*serverMinutes += 3);
        };
        Connect(std::make_unique<BadConnection>(std::make_shared<Server>(std::move(setup))));
        GameManager& game = *GameManager::Instance();
        game.AccountManager.Build(game);
        game.LoginManager.Build(game);
        Engine::SignIn::Install<SignInStandIn>(*game.ApiServer());
        LogIn();
    }

    void Begin() {
        Document().AddCurrency(CurrencyType::Gold, 1000, "Test");
        while (!Login().IsUserLoggedIn()) Try([this] { EarnAndLink(); });
    }
    [[noreturn]] void Play() {
        while (true) {
            Try([this] { IsTheirGame(Document()) ? PlayAndSignOut() : LeaveThisGame(); });
        }
    }

private:
    LoginManager& Login() const { return *game_.LoginManager(); }
    static bool IsTheirGame(PlayerSaveData& save) { return save.GetCurrency(CurrencyType::Gold) >= 1000; }

    void Try(auto action) {
        try {
            action();
            ++report_.steps;
        } catch (const std::exception&) {  // they try it again
        }
        if (!AccountManager::CanChangePlayerSave() || !game_.ApiServer()->UserCredentials()) LogIn();
    }
    void LogIn() {
        game_.AccountManager()->LockPlayerSave();
        while (!AccountManager::CanChangePlayerSave()) {
            try {
                GameManager::SetPlayerSave(Await(game_.PlayerSaveManager()->GetPlayerSave()));
            } catch (const std::exception&) {
            }
        }
        if (!IsTheirGame(Document())) return;
        if (isSignedOut_) ++report_.unwantedGames;
        const int lost = report_.gold - Document().GetCurrency(CurrencyType::Gold);
        if (lost > 0) report_.lostGold += lost;
    }

    void EarnAndLink() {
        Document().AddCurrency(CurrencyType::Gold, 1, "Test");
        const int gold = Document().GetCurrency(CurrencyType::Gold);
        Await(game_.AccountManager()->StoreAllChanges());
        report_.gold = gold;
        if (Await(Login().CheckLink())) return;
        SignIn();
        Await(Login().SaveUserCredentials());
    }
    void PlayAndSignOut() {
        EarnAndLink();
        Await(game_.AccountManager()->CreateNewUser());
        isSignedOut_ = true;
    }
    void LeaveThisGame() {
        if (random_.Next(3) == 0) {
            Await(game_.ApiServer()->DeleteUser());
            ++report_.deletions;
            return;
        }
        const LoginManager::Link link = SignIn();
        if (link.status != DataStatus::EXISTS || !IsTheirGame(*link.save)) ++report_.lostGames;
        isSignedOut_ = false;
        Await(Login().ReloadUserCredentials());
        ++report_.returns;
    }
    LoginManager::Link SignIn() {
        Await(Engine::SignIn::Instance().SendCode("+49123456789"));
        return Await(Login().ReadUserCredentials(Engine::SignIn::Instance().WithCode("+49123456789", code_)));
    }
    void TestBody() override {}

    Report& report_;
    std::atomic<bool>& isSignedOut_;
    GameManager& game_ = *GameManager::Instance();
    std::string code_;
    Engine::Random random_{static_cast<int>(getpid())};
};

// Kills the game again and again, at any moment, and goes on with it on the same device or another one.
TEST(KilledSignIn, LeadsBackToTheGameOnEachDevice) {
    constexpr int Kills = 40;
    const SharedMemory<Report> shared;
    Report& report = *shared;
    const Engine::TemporaryFolder folder;
    ASSERT_TRUE(RunGameProcess([&] { Game(folder.Path(), report, 0).Begin(); }));
    Engine::Random random(static_cast<int>(getpid()));
    for (int i = 0; i < Kills; ++i) {
        const int device = random.Next(Devices);
        const pid_t game = StartGameProcess([&] { Game(folder.Path(), report, device).Play(); });
        ASSERT_TRUE(KillGameProcess(game, report.steps, report.steps + random.Next(3), random))
            << "the game ended by itself";
        ASSERT_EQ(report.lostGames, 0);
        ASSERT_EQ(report.lostGold, 0);
        ASSERT_EQ(report.unwantedGames, 0) << "the player has signed out";
    }
    EXPECT_GT(report.returns, Kills / 10);
    EXPECT_GT(report.deletions, 0);
}

// What the next game tells the test.
struct Victories {
    std::atomic<int> won = 0;  // levels that the player has seen won in the game to which the sign-in leads
    std::atomic<int> lost = 0, seen = 0;
};

// The whole game, in which the player wins levels, signs out now and then, and returns.
class Campaign final : LobbyTest {
public:
    Campaign(const std::string& folder, Victories& report) : LobbyTest({.playerFolder = folder}), report_(report) {
        dynamic_cast<SignInStandIn&>(Engine::SignIn::Instance())
            .MessageReceived.Add([this](const SignInMessage& message) { code_ = message.secret; });
        CountLosses();
    }

    void Begin() {
        SignIn();
        Await(Login().SaveUserCredentials());
    }
    [[noreturn]] void Play() {
        while (true) {
            if (!Login().IsUserLoggedIn()) {
                SignIn();
                Await(Login().ReloadUserCredentials());
                EnterGame();
            } else if (random_.Next(3) == 0) {
                Await(GameManager::Instance()->AccountManager()->CreateNewUser());
                EnterGame();
            } else {
                Save().AddCurrency(CurrencyType::Energy, 5, "Test");
                Win();
                report_.won = WonLevels();
                ++report_.seen;
                Shown<BattleResultOverlay>()->Leave();
                WaitFor(GameStateId::WorldMap);
            }
        }
    }

private:
    static LoginManager& Login() { return *GameManager::Instance()->LoginManager(); }
    static int WonLevels() {
        return Save()
            .GetCampaignModeProgress()
            .GetOrCreateCampaignProgress("meadow_normal")
            .worldProgress.GetNumberWonLevels();
    }
    template <class T>
    T Await(Engine::Promise<T> promise) {
        return Engine::Await(app, std::move(promise));
    }

    void SignIn() {
        Await(Engine::SignIn::Instance().SendCode("+49123456789"));
        Await(Login().ReadUserCredentials(Engine::SignIn::Instance().WithCode("+49123456789", code_)));
    }
    void EnterGame() {
        GameManager::Instance()->Relogin();
        WaitFor(GameStateId::Reload);
        Engine::StepWhile(app, [] { return !AccountManager::CanChangePlayerSave(); });
        Manager().GoTo(GameStateId::WorldMap);  // past the scene that new players see first
        WaitFor(GameStateId::WorldMap);
        CountLosses();
    }
    void CountLosses() {
        if (Login().IsUserLoggedIn()) report_.lost += std::max(0, report_.won - WonLevels());
    }
    void TestBody() override {}

    Victories& report_;
    std::string code_;
    Engine::Random random_{static_cast<int>(getpid())};
};

// Kills the game in the moment in which the player sees a victory, or soon after. --gtest_repeat=20 does so a hundred
// times.
TEST(KilledSignIn, KeepsEachVictory) {
    constexpr int Kills = 5, MostKills = 25;
    const SharedMemory<Victories> shared;
    Victories& report = *shared;
    const Engine::TemporaryFolder folder;
    ASSERT_TRUE(RunGameProcess([&] { Campaign(folder.Path(), report).Begin(); }));
    Engine::Random random(static_cast<int>(getpid()));
    // Who is killed before the map has opened the next level wins the same one again.
    for (int i = 0; i < Kills || (report.won < 2 && i < MostKills); ++i) {
        const pid_t game = StartGameProcess([&] { Campaign(folder.Path(), report).Play(); });
        ASSERT_TRUE(KillGameProcess(game, report.seen, report.seen + 1 + random.Next(2), random))
            << "the game ended by itself";
        ASSERT_EQ(report.lost, 0);
    }
    EXPECT_GT(report.won, 1);
}

}  // namespace
}  // namespace Qarn

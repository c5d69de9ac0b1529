/*
 * Tests that gifts mailed by a server reach each player exactly once, even when the claiming game
 * is killed. One process serves a database file in a temporary folder, another writes a mail into
 * that same file, and further processes play the games that fetch and claim it. They exchange
 * numbers through a Report in shared memory, which outlives a killed process. The order matters:
 * the port must be known before a game logs in, and both players must have begun before the mail
 * is sent, since it names them.
 */
#include <unistd.h>

#include <atomic>
#include <cstdio>

#include "audio/AudioManager.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/base/Random.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/controls/Button.h"
#include "inbox/InboxManager.h"
#include "network/DefaultApiServer.h"
#include "network/PingManager.h"
#include "save/PlayerSaveData.h"
#include "screens/inbox/InboxPopup.h"
#include "server/HttpServer.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "support/GameProcess.h"
#include "support/TemporaryFolder.h"
#include "support/TestDevice.h"
#include "ui/PopupManager.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {
namespace {

constexpr int Players = 2;

// What the processes tell each other, in memory that all share.
struct Report {
    // Stays 0 until the server listens, and the test waits for that.
    std::atomic<int> port = 0;
    struct Player {
        char name[32];
        std::atomic<int> popups = 0;                 // that were opened
        std::atomic<int> gems = 0, productGems = 0;  // that they have, and that the product brings
        // Claim writes this only at its end, so -1 means that no run has got that far.
        std::atomic<int> messages = -1;
    } players[Players];
};

// The serving process and the sending one both use this setup, so they work on the same database
// file.
ServerSetup HostedSetup(const std::string& folder) {
    ServerSetup setup = TestSetup(folder + "/hosted.db");
    setup.isHosted = true;
    return setup;
}

// Port 0 lets the system choose a free port, and Port() then tells which one it is. This function
// doesn't return, so the test has to kill its process.
[[noreturn]] void Serve(const std::string& folder, Report& report) {
    const Engine::App app;
    Server server(HostedSetup(folder));
    const HttpServer http(server, 0);
    report.port = http.Port();
    while (true) pause();
}

// Writes into the database of the running server.
void Send(const std::string& folder, const Report& report) {
    Engine::App app;
    GameConfigs::LibraryManager configuration;
    Engine::Await(app, configuration.Load());
    // The first gift names no player and is for both, the others are for one player each. With two
    // players the list holds 1 + 2 * 2 = 5 gifts. The braces are single here because this string
    // doesn't go through fmt::format, as the ones below do.
    std::string gifts = R"({"Type": "GIVE_CURRENCY", "CurrencyType": "Gems", "Count": 1000})";
    for (const Report::Player& player : report.players) {
        gifts += fmt::format(
            R"(, {{"Player": "{0}", "RewardItemList": {{"RewardItems": [{{"Type": "GEMS", "Count": 20000}}]}}}},
                 {{"Player": "{0}", "Type": "GIVE_IAP", "ProductIdentifier": "gems_100"}})",
            player.name);
    }
    const std::string mail = fmt::format(
        R"({{"News": [{{"Titles": {{"English": "News"}}, "Texts": {{"English": "All is well."}}}}], "Gifts": [{}]}})",
        gifts);
    // This is a second Server object on the same file, in a process of its own. The serving
    // process isn't told of the mail, so the games get it only if that server reads the database
    // again.
    Server(HostedSetup(folder)).Send(PlayerMail::Parse(ParseJson(mail), configuration));
}

class Game {
public:
    // Each player has a folder of their own, named by the index. A game that is opened again after
    // a kill therefore goes on with the same player. The port has to be in the report by now, as
    // the login uses it.
    Game(const std::string& folder, Report& report, int index)
        : app_({.playerFolder = folder + '/' + std::to_string(index)}), report_(report.players[index]) {
        Engine::Screen::Set(2048, 1536);
        Engine::Await(app_, Engine::Scenes::Load("Bootstrap"));
        GameManager& game = *GameManager::Instance();
        game.AudioManager()->ToggleMusic(false);
        game.AudioManager()->ToggleSfx(false);
        Engine::Await(app_, game.LoadPlayer(TestKeys.AddTo(fmt::format("http://127.0.0.1:{}", report.port.load()))));
        game.ChangeGameState(GameStateId::Campaigns);
    }

    void Begin() {
        const std::string& name = GameManager::Instance()->ApiServer()->UserCredentials()->username;
        // Cuts the name to 31 characters and a terminating zero. The array isn't atomic, but the
        // process that writes it has ended before Send reads it.
        std::snprintf(report_.name, sizeof report_.name, "%s", name.c_str());
        // Read before the mail is sent, so this is the amount without gifts.
        report_.gems = GameManager::PlayerSave()->GetCurrency(CurrencyType::Gems);
        report_.productGems = Rewardable::Of("gems_100")->rewards.front().count;
    }

    // Claims what has come, now and then all at once. Ends when nothing has come for a while.
    void Claim() {
        // The process id as seed gives runs in different processes different mixes of single
        // claims and claims of all.
        Engine::Random random(static_cast<int>(getpid()));
        // Sixty rounds without an event end the loop, which is about 0.6 seconds of real time and
        // 3 seconds of game time.
        for (int idle = 0; idle < 60; ++idle) {
            usleep(10'000);  // the server is another process
            app_.Step(0.05f);
            // Rounds without a connection don't count as idle, or the loop could end before the
            // gifts have come.
            if (!GameManager::Instance()->PingManager()->IsLastPingSucceeded()) idle = 0;
            if (auto* message = Engine::Scenes::FindComponent<UI::TextMessagePopup>()) message->CloseInstantly();
            if (const auto* popup = Engine::Scenes::FindComponent<RewardsPopup>()) {
                popup->Part<Engine::Button>("Claim").Tap();
                idle = 0;
                continue;
            }
            std::vector<std::string> messages = InboxManager::ClaimableMessages();
            if (messages.empty()) continue;
            // Any draw but 0 keeps only the first message, and a 0 claims all of them in one call.
            if (random.Next(3) != 0) messages.resize(1);
            ClaimMessages(messages);
            // Counts claims over all runs of this player, since the shared memory keeps it when a
            // process dies.
            ++report_.popups;
            idle = 0;
        }
        report_.gems = GameManager::PlayerSave()->GetCurrency(CurrencyType::Gems);
        report_.messages = static_cast<int>(GameManager::PlayerSave()->GetInboxSaveData().InboxMessages().Size());
    }

private:
    Engine::App app_;
    Report::Player& report_;
};

// Two players get news and gifts from the server, and their games are killed again and again while they claim them.
TEST(KilledInbox, EachGiftArrivesOnce) {
    const SharedMemory<Report> memory;
    Report& report = *memory;
    const Engine::TemporaryFolder folder;
    const pid_t server = StartGameProcess([&] { Serve(folder.Path(), report); });
    while (report.port == 0) usleep(1000);

    int expected[Players];
    for (int i = 0; i < Players; ++i) {
        ASSERT_TRUE(RunGameProcess([&] { Game(folder.Path(), report, i).Begin(); }));
        // A player who begins with 500 gems, and a product that brings 100, would give 500 + 1000
        // + 20000 + 100 = 21600.
        expected[i] = report.players[i].gems + 1000 + 20000 + report.players[i].productGems;
    }
    ASSERT_TRUE(RunGameProcess([&] { Send(folder.Path(), report); }));

    for (int i = 0; i < Players; ++i) {
        Report::Player& player = report.players[i];
        const auto claim = [&] { Game(folder.Path(), report, i).Claim(); };
        ASSERT_GE(KillAndRunGameProcesses(claim, player.popups, 3, 1), 1);
        EXPECT_GE(player.popups, 1);
        // A gift that was lost makes this too low, and one that was given twice makes it too high.
        EXPECT_EQ(player.gems, expected[i]);
        // The news brings nothing to claim, so it is the one message that stays when the gifts are
        // gone.
        EXPECT_EQ(player.messages, 1) << "the news";
    }
    kill(server, SIGKILL);
    waitpid(server, nullptr, 0);
}

}  // namespace
}  // namespace Qarn

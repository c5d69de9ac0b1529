/*
 * Starts the whole game against its own server and checks that players reach the lobby once, with
 * what they own, even if a request gets lost or a login is interrupted. FaultyConnection sits
 * between game and server, records the requests, and loses a chosen one or runs a function when it
 * comes by. Tests set toLose or toNotice first and then start, log in again or change the user;
 * WaitForLobby steps the app, answers a popup and watches the count that finished transitions
 * raise. The last test needs none of this and starts apps on broken content.
 */
#include "screens/startup/SessionManager.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <functional>
#include <memory>
#include <set>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/async/Workers.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "network/DefaultApiServer.h"
#include "save/PlayerSaveData.h"
#include "screens/GameStateManager.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ScreenEvents.h"
#include "shell/input/EscManager.h"
#include "support/Await.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"
#include "ui/PopupManager.h"
#include "ui/messages/NetworkErrorPopup.h"

namespace Qarn {
namespace {

using testing::ElementsAre;

// A connection to the game's own server on which a request can get lost.
class FaultyConnection final : public IRequestExecutor {
public:
    explicit FaultyConnection(std::unique_ptr<IRequestExecutor> server) : server_(std::move(server)) {}

    Engine::Promise<Engine::HttpResponse> Execute(Engine::HttpRequest request) override {
        const std::string name = (request.method == Engine::HttpMethod::Get ? "GET " : "POST ") + request.url;
        requests.insert(name);
        if (name == toNotice) {
            // Cleared before the call, since the function may log in again and send the same
            // request through here, which would call it over and over.
            toNotice.clear();
            noticed();
        }
        // Names begin with the method, so an empty toLose matches nothing. The lost request never
        // reaches the server, and as toLose is cleared, a second try gets through.
        if (name != toLose) return server_->Execute(std::move(request));
        toLose.clear();
        return Engine::Promise<Engine::HttpResponse>::Rejected(Engine::HttpError("no connection", false));
    }

    std::multiset<std::string> requests;  // "GET /save"
    std::string toLose;                   // the next such request gets lost
    std::string toNotice;                 // the next such request calls the function
    std::function<void()> noticed;

private:
    const std::unique_ptr<IRequestExecutor> server_;
};

class SessionManagerTest : public testing::Test {
protected:
    SessionManagerTest() {
        Await(app_, Engine::Scenes::Load("Bootstrap"));
        Await(app_, Game().ConfigurationLoaded());
        ServerConnection server = ServerConnection::To("", *Game().LibraryManager());
        auto connection = std::make_unique<FaultyConnection>(std::move(server.executor));
        // The pointer is taken before the connection is handed over. The game owns it from then
        // on, so it is valid only as long as the game keeps this connection.
        connection_ = connection.get();
        server.executor = std::move(connection);
        Game().ConnectTo(std::move(server));
        slot_.SubscribeOn(TransitionFinishedEvent::Name, [this](const Brimwick::Events::Event&) { CountLobbies(); });
    }

    static GameManager& Game() { return *GameManager::Instance(); }
    // New players begin with the opening scene, or go on to the map.
    void CountLobbies() { lobbies_ += Game().GameStateManager()->CurrentGameState().StateId() != GameStateId::Reload; }

    static int OpenPopups() { return UI::PopupManager::Instance()->OpenedPopupsCount(); }
    // Starts the game, or starts it again.
    bool EnterLobby() {
        const bool isFirst = Game().GameStateManager()->CurrentGameState().StateId() == GameStateId::Bootstrap;
        isFirst ? Game().SessionManager()->StartupServerFlow() : Game().Relogin();
        return WaitForLobby();
    }
    // If a popup opens, answers it as a player would, and returns true.
    bool WaitForLobby() {
        lobbies_ = 0;
        bool hadPopup = false;
        // Goes on for at least 30 frames, or 3 seconds, even if the lobby is reached sooner, so
        // that a second entry or a late popup is noticed. After 300 frames without success it
        // gives up.
        for (int frame = 0; frame < 30 || lobbies_ == 0; ++frame) {
            if (frame > 300) throw std::runtime_error("the player doesn't get into the lobby");
            app_.Step(0.1f);
            // Ends the background work within the frame, so that the number of frames doesn't
            // depend on the speed of threads.
            Engine::Workers::Finish();
            if (OpenPopups() == 0) continue;
            // A popup must be gone by the next frame after its button is tapped; one that is still
            // open, or a second one, fails here.
            EXPECT_FALSE(std::exchange(hadPopup, true)) << "one popup is enough";
            const auto& popup = *UI::PopupManager::Instance()->GetPopupsHolder().Children().back();
            popup.Part<Engine::Button>("Do").Tap();
        }
        EXPECT_EQ(lobbies_, 1) << "the lobby was entered again";
        return hadPopup;
    }

    // Declared first, so it exists before the slot is tied to the notifier and is destroyed after
    // it.
    Engine::App app_;
    FaultyConnection* connection_ = nullptr;
    Brimwick::Events::Slot slot_{GlobalNotifier::Instance()};
    int lobbies_ = 0;
};

// The player gets into the lobby whatever request gets lost, with all that they had. Most failures open a popup, where
// they try again.
TEST_F(SessionManagerTest, EachRequestOfTheStartCanFailOnce) {
    const Engine::CapturedLog log;
    const auto becomeNew = [&] {
        if (GameManager::PlayerSave()) Await(app_, Game().ApiServer()->DeleteUser());
    };
    const auto earn = [] { GameManager::PlayerSave()->AddCurrency(CurrencyType::Gold, 1, "Test"); };
    // Starts once without a fault to learn which requests are sent, then once for each of them
    // with only that one lost. Returns those whose loss opened a popup; a request that is sent but
    // missing from the lists below fails without one.
    const auto requestsWithPopup = [&](const auto& prepare) {
        prepare();
        connection_->requests.clear();
        EXPECT_FALSE(EnterLobby());
        std::vector<std::string> requests;
        // A sorted copy without duplicates: the starts in the loop add to connection_->requests,
        // and ElementsAre expects the names in this order.
        const std::set<std::string> all(connection_->requests.begin(), connection_->requests.end());
        for (const std::string& request : all) {
            SCOPED_TRACE(request);
            prepare();
            const std::int32_t gold = GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold);
            connection_->toLose = request;
            if (EnterLobby()) requests.push_back(request);
            // Empty only if the request was really sent and lost, so no run passes without its
            // fault.
            EXPECT_EQ(connection_->toLose, "");
            EXPECT_EQ(GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold), gold);
        }
        return requests;
    };
    EXPECT_THAT(requestsWithPopup(becomeNew), ElementsAre("GET /assaults", "GET /invasions", "GET /schedules",
                                                          "GET /user/create", "POST /inbox", "POST /save"));
    EXPECT_THAT(requestsWithPopup(earn), ElementsAre("GET /assaults", "GET /invasions", "GET /save", "GET /schedules",
                                                     "GET /user/login", "POST /inbox"));
}

TEST_F(SessionManagerTest, WhoLeavesTheOpeningSceneSeesItAgain) {
    const auto screen = [] { return Game().GameStateManager()->CurrentGameState().StateId(); };
    for (int start = 0; start < 2; ++start) {
        EnterLobby();
        EXPECT_EQ(screen(), GameStateId::Battle);
    }
    // Two starts in a row show the opening scene, because nobody left it. Once it is left with
    // Back, the next start leads to the map.
    Game().Back();
    WaitForLobby();
    EnterLobby();
    EXPECT_EQ(screen(), GameStateId::WorldMap);
}

TEST_F(SessionManagerTest, APlayerCanBeginAnewAndLeavesNothingBehind) {
    EnterLobby();
    const std::int32_t gold = GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold);
    const UserCredentials oldUser = Game().ApiServer()->UserCredentials().value();
    // These 5 gold tell the two accounts apart: the old one must have them on the server at the
    // end, the new one must not.
    GameManager::PlayerSave()->AddCurrency(CurrencyType::Gold, 5, "Test");

    const Engine::CapturedLog log;
    connection_->toLose = "GET /user/create";
    Game().SessionManager()->SetNewUserId([] { GameManager::Instance()->Relogin(); });
    EXPECT_TRUE(WaitForLobby());
    EXPECT_NE(Game().ApiServer()->UserCredentials(), oldUser);
    EXPECT_EQ(GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold), gold);
    EXPECT_FALSE(GameManager::PlayerSave()->Locked());
    EXPECT_EQ(Await(app_, Game().ApiServer()->GetSaveData(oldUser))->GetCurrency(CurrencyType::Gold), gold + 5);
}

TEST_F(SessionManagerTest, WhoCannotStoreTheOldSaveIsToldOnce) {
    EnterLobby();
    GameManager::PlayerSave()->AddCurrency(CurrencyType::Gold, 5, "Test");
    const Engine::CapturedLog log;
    connection_->toLose = "POST /save";
    Game().SessionManager()->SetNewUserId([] { GameManager::Instance()->Relogin(); });
    // WaitForLobby would answer the popup, so the frames are stepped here. The 2 seconds give a
    // second popup time to appear.
    for (int frame = 0; frame < 20; ++frame) {
        app_.Step(0.1f);
        Engine::Workers::Finish();
    }
    EXPECT_EQ(connection_->toLose, "");
    EXPECT_EQ(OpenPopups(), 1);
}

TEST_F(SessionManagerTest, TwoQuickTapsCreateOneAccountAndLogInOnce) {
    EnterLobby();
    connection_->requests.clear();
    const auto relogin = [] {
        Game().Relogin();
        Game().Relogin();
    };
    // Both the change of user and the login in its callback are doubled, yet one account and one
    // login must result.
    Game().SessionManager()->SetNewUserId(relogin);
    Game().SessionManager()->SetNewUserId(relogin);
    EXPECT_FALSE(WaitForLobby());
    EXPECT_EQ(connection_->requests.count("GET /user/create"), 1);
    EXPECT_EQ(connection_->requests.count("GET /user/login"), 1);
}

// Such as after another device has taken over.
TEST_F(SessionManagerTest, WhoLogsInAgainDuringALoginGetsTheNewestSave) {
    connection_->noticed = [] { Game().Relogin(); };
    for (const int logins : {1, 2}) {  // the first start creates the account
        connection_->requests.clear();
        // Set in each round, as the connection clears it. The first start creates the account, so
        // the login by the function is the only one; in the second round Relogin logs in and the
        // function does so again, which makes 2.
        connection_->toNotice = "GET /china";
        EXPECT_FALSE(EnterLobby());
        EXPECT_EQ(connection_->requests.count("GET /user/login"), logins);
    }
}

TEST_F(SessionManagerTest, AnErrorThatStopsTheGameKeepsWhatThePlayerHas) {
    EnterLobby();
    GameManager::PlayerSave()->AddCurrency(CurrencyType::Gold, 5, "Test");
    const std::int32_t gold = GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold);
    OpenNetworkErrorPopup().MarkGameCantContinueFromHere();
    EXPECT_TRUE(WaitForLobby());
    EXPECT_EQ(GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold), gold);
}

TEST_F(SessionManagerTest, WhoIsInTheLobbyNeedsNoPopupAboutTheConnection) {
    EnterLobby();
    Game().Back();  // from the opening scene, whose start closes all popups
    WaitForLobby();
    connection_->toNotice = "GET /user/login";
    // Reports a failure in the middle of the login. Its popup opens, and the login must take it
    // away without a tap, so this test too steps the frames itself.
    connection_->noticed = [] {
        Game().ApiServer()->NetworkRequestFailed(
            {NetworkRequestType::ForcePing, NetworkFailureCode::GenericNetworkFailure, {}, ""});
        EXPECT_EQ(OpenPopups(), 1);
    };
    Game().Relogin();
    lobbies_ = 0;
    for (int frame = 0; frame < 300 && lobbies_ == 0; ++frame) {
        app_.Step(0.1f);
        Engine::Workers::Finish();
    }
    EXPECT_EQ(connection_->toNotice, "");
    EXPECT_EQ(lobbies_, 1);
    EXPECT_EQ(OpenPopups(), 0);
}

// The files have typing errors.
TEST(StartTest, TellsWhichFileIsBroken) {
    const Engine::TemporaryFolder content;
    std::filesystem::copy("content", content.Path(), std::filesystem::copy_options::recursive);
    for (const std::string& file :
         std::vector<std::string>{"GameConfigs/GameConfigVip.json", "GameConfigs/RemoteConfigDefaults.json",
                                  "templates/battle/effects/Target.xml"}) {
        SCOPED_TRACE(file);
        // A lone brace is neither valid JSON nor valid XML.
        content.Write(file, "{");
        const Engine::CapturedLog log;
        Engine::App app({.contentFolder = content.Path()});
        Engine::Scenes::Load("Startup");
        // The popup manager may not exist yet in the first frames, so null counts as still
        // waiting.
        Engine::StepWhile(app, [] {
            return !UI::PopupManager::Instance() || UI::PopupManager::Instance()->OpenedPopupsCount() == 0;
        });
        const auto& popup = *UI::PopupManager::Instance()->GetPopupsHolder().Children().back();
        EXPECT_THAT(popup.Part<Engine::Label>("Message").Text(),
                    testing::HasSubstr(std::filesystem::path(file).stem().string()));
        GameManager::Instance()->EscManager()->ProcessEsc();
        EXPECT_TRUE(Engine::App::IsQuitting());
        // Mends the file, so that just one is broken in each round.
        std::filesystem::copy_file("content/" + file, content.Path() + '/' + file,
                                   std::filesystem::copy_options::overwrite_existing);
    }
}

}  // namespace
}  // namespace Qarn

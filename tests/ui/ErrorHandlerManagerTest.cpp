/*
 * Checks which popup the player sees when network requests fail, which failure wins over another,
 * and what takes the popup away again. The first fixture reports outcomes to the API server by
 * hand, so no request has to fail for real. The second one sends real requests through a
 * connection that can hold back or lose an answer, to cover the cases where the server has done
 * the work but the game doesn't know it. Both need the app to be stepped before results and closed
 * popups show.
 */
#include "ui/messages/ErrorHandlerManager.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cstddef>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/App.h"
#include "engine/async/Workers.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/AnalyticsStandIn.h"
#include "engine/ui/controls/Button.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "support/Await.h"
#include "support/ClanGame.h"
#include "ui/PopupManager.h"

namespace Qarn {
namespace {

using testing::Contains, testing::ElementsAre, testing::HasSubstr;

class ErrorHandlerManagerTest : public testing::Test {
protected:
    ErrorHandlerManagerTest() {
        Await(app_, Engine::Scenes::Load("Bootstrap"));
        Await(app_, GameManager::Instance()->LoadPlayer());
    }

    // Raises the failure event directly, so a test can choose any mix of request, code and clan
    // result.
    static void Fail(NetworkRequestType type, NetworkFailureCode code = NetworkFailureCode::GenericNetworkFailure,
                     std::optional<ClanResult> clanResult = {}) {
        GameManager::Instance()->ApiServer()->NetworkRequestFailed({type, code, clanResult, ""});
    }
    static void Succeed(NetworkRequestType type) {
        GameManager::Instance()->ApiServer()->NetworkRequestSucceeded(type);
    }
    // Only announces the scene to the listeners; the Bootstrap scene stays loaded.
    static void LoadScene(const char* name) { GlobalNotifier::Instance().Trigger(GameStateSceneLoadedEvent(name)); }
    // Returns the names of the open popups, and closes them.
    std::vector<std::string> TakePopups() {
        std::vector<std::string> names;
        for (const auto* popup :
             UI::PopupManager::Instance()->GetPopupsHolder().GetAllInChildren<CustomClosablePopup>()) {
            // A popup that is closing can still be among the children, so only the open ones
            // count.
            if (popup->IsOpen()) names.push_back(popup->Object().Name());
        }
        UI::PopupManager::Instance()->CloseAllPopupsInstantly();
        // Gives the closed popups a frame, so that the next part of the test starts from an empty
        // screen.
        app_.Step(0.01f);
        return names;
    }

    Engine::App app_;
};

TEST_F(ErrorHandlerManagerTest, OpensOnePopupForEachKindOfFailure) {
    using enum NetworkRequestType;
    using enum NetworkFailureCode;
    Fail(ForcePing);
    Fail(ForcePing);
    EXPECT_THAT(TakePopups(), ElementsAre("NetworkErrorPopup"));
    Fail(ForcePing);
    // The success of the same kind of request takes its popup away, so nothing is left to collect.
    Succeed(ForcePing);
    EXPECT_THAT(TakePopups(), ElementsAre());
    Fail(ForcePing);
    // The save takes over the popup that the ping opened. From then on neither a success nor
    // another failure of the ping may change it.
    Fail(Save);
    Succeed(ForcePing);
    Fail(ForcePing);
    EXPECT_THAT(TakePopups(), ElementsAre("NetworkErrorPopup")) << "a failed save matters more than a ping";
    Fail(GetInvasions);
    EXPECT_THAT(TakePopups(), ElementsAre()) << "its caller knows what to do";
    Fail(ClanJoin, GenericServerFailure, ClanResult::FailureClanFull);
    EXPECT_THAT(TakePopups(), ElementsAre("TextMessagePopup"));
    Fail(ClanSummary);
    EXPECT_THAT(TakePopups(), ElementsAre()) << "the game asks again";
    Fail(ClanLeave);
    EXPECT_THAT(TakePopups(), ElementsAre("TextMessagePopup")) << "otherwise the button would seem to do nothing";

    Fail(Ping, OldSession);
    Fail(Save, OldSession);
    EXPECT_THAT(TakePopups(), ElementsAre("ExpiredSessionPopup"));
    // The cast throws if another analytics service is installed, which fails the test instead of
    // passing it without a check. Two failures with an old session must leave a single line in the
    // log.
    const auto& statistics = dynamic_cast<Engine::AnalyticsStandIn&>(Engine::Analytics::Instance()).Log().Lines();
    EXPECT_THAT(statistics, Contains(HasSubstr("multiple_login_detected")).Times(1));
    Fail(Ping, OldClient);
    // The popup of the first failure stays. The same code on its own leads to the maintenance
    // popup below, so the order of the two matters.
    Fail(Ping, ClientTooNew);
    EXPECT_THAT(TakePopups(), ElementsAre("UpgradeClientPopup"));
    Fail(Ping, ClientTooNew);
    EXPECT_THAT(TakePopups(), ElementsAre("ServerMaintenancePopup"));
}

// During a battle a failed save and an outdated client stay silent, while an old session still
// opens its popup. Once the lobby is announced, a failed save is shown again.
TEST_F(ErrorHandlerManagerTest, OnlyAnExpiredSessionInterruptsABattle) {
    LoadScene("Battle");
    Fail(NetworkRequestType::Save);
    Fail(NetworkRequestType::Ping, NetworkFailureCode::OldClient);
    EXPECT_THAT(TakePopups(), ElementsAre());
    Fail(NetworkRequestType::Save, NetworkFailureCode::OldSession);
    EXPECT_THAT(TakePopups(), ElementsAre("ExpiredSessionPopup"));
    LoadScene("Lobby");
    Fail(NetworkRequestType::Save);
    EXPECT_THAT(TakePopups(), ElementsAre("NetworkErrorPopup"));
}

// Popups are hidden together with the screen on which they were opened.
TEST_F(ErrorHandlerManagerTest, WarnsAgainOnTheNextScreen) {
    UI::PopupManager& popups = *UI::PopupManager::Instance();
    // Opens a popup on a temporary screen, then hides that screen with the popup still on it. The
    // second failure must open a visible popup of its own, and the hidden one must no longer be
    // counted.
    const auto failOnTheWay = [&](NetworkFailureCode code) {
        Engine::SceneObject& screen = Engine::SceneObject::Create("Screen");
        popups.SetPopupsHolder(screen);
        Fail(NetworkRequestType::Save, code);
        popups.ResetPopupsHolder();
        screen.SetActive(false);
        Fail(NetworkRequestType::Save, code);
        EXPECT_EQ(popups.OpenedPopupsCount(), 1) << "the hidden one doesn't wait for the player's return";
    };
    failOnTheWay(NetworkFailureCode::GenericNetworkFailure);
    EXPECT_THAT(TakePopups(), ElementsAre("NetworkErrorPopup"));
    failOnTheWay(NetworkFailureCode::OldSession);
    EXPECT_THAT(TakePopups(), ElementsAre("ExpiredSessionPopup"));
    Fail(NetworkRequestType::Save);
    // The expired session replaces the network error, so only one name is collected.
    Fail(NetworkRequestType::Save, NetworkFailureCode::OldSession);
    EXPECT_THAT(TakePopups(), ElementsAre("ExpiredSessionPopup")) << "nobody can try again";
}

TEST_F(ErrorHandlerManagerTest, TryingAgainClosesThePopupWhenItSucceeds) {
    for (const NetworkRequestType type : {NetworkRequestType::Save, NetworkRequestType::ForcePing}) {
        Fail(type);
        ASSERT_EQ(UI::PopupManager::Instance()->OpenedPopupsCount(), 1);
        const auto& popup =
            *UI::PopupManager::Instance()->GetPopupsHolder().GetAllInChildren<CustomClosablePopup>().back();
        // The button sends the request again, and its success closes the popup. The loop steps the
        // app until that has happened, so a retry that never succeeds doesn't pass unnoticed.
        popup.Part<Engine::Button>("Do").Tap();
        Engine::StepWhile(app_, [] { return UI::PopupManager::Instance()->OpenedPopupsCount() > 0; });
    }
    // With locked save data there is nothing to send, so a failed save opens no popup.
    GameManager::PlayerSave()->LockSaveData();
    Fail(NetworkRequestType::Save);
    EXPECT_THAT(TakePopups(), ElementsAre()) << "nothing could be tried again";
}

class LostRequestTest : public testing::Test, protected ClanGame {
protected:
    // Passes 2 seconds of app time in 20 steps. Background work is finished after each step, so
    // that the next step can pick up its results.
    void Wait() {
        for (int i = 0; i < 20; ++i) {
            app.Step(0.1f);
            Engine::Workers::Finish();
        }
    }
    // Sends a store whose answer only arrives once it is on time.
    void SendLateStore() {
        // Everything is stored first, so that the store below is the only one under way. Only then
        // is the path marked as late; otherwise this wait would hang on its own held answer.
        Engine::Await(app, Game().AccountManager()->StoreAllChanges());
        connection.paths.clear();
        connection.lateAnswer = "/save";
        // A fresh promise holds back the new answer, since the one of an earlier round may already
        // be resolved.
        connection.isOnTime = {};
        GameManager::PlayerSave()->AddCurrency(CurrencyType::Gold, 1, "Test");
        Game().AccountManager()->StorePlayerSave();
        // Goes on until the request has reached the connection, so callers can rely on a count of
        // 1.
        Engine::StepWhile(app, [this] { return CountStores() == 0; });
        Wait();
    }
    static void TapTryAgain() {
        const auto& popup = *UI::PopupManager::Instance()->GetPopupsHolder().Children().back();
        for (int i = 0; i < 2; ++i) popup.Part<Engine::Button>("Do").Tap();  // a double tap counts once
    }
    std::ptrdiff_t CountStores() const { return std::ranges::count(connection.paths, "/save"); }
    static int CountPopups() { return UI::PopupManager::Instance()->OpenedPopupsCount(); }
    // Whether the server has all the gold.
    void ExpectStored() {
        const std::string gold =
            "\"Gold\":" + std::to_string(GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold));
        EXPECT_THAT(TestDevice(*server, *Game().ApiServer()->UserCredentials()).Load(), HasSubstr(gold));
    }
};

// Runs four cases: one or two retries, with the held answers coming either before a retry is
// answered or after one has succeeded.
TEST_F(LostRequestTest, TryingAgainSendsTheSaveAtOnce) {
    for (const int taps : {1, 2}) {
        for (const bool isLostAnswerFirst : {true, false}) {
            SendLateStore();
            Game().ApiServer()->NetworkRequestFailed({NetworkRequestType::Save, {}, {}, ""});  // the one before it
            ASSERT_EQ(CountPopups(), 1);
            for (int tap = 1; tap <= taps; ++tap) {
                // Lets only the last retry be answered at once; the earlier requests remain held
                // until the promise is resolved.
                if (tap == taps && !isLostAnswerFirst) connection.lateAnswer.clear();
                TapTryAgain();
                // The first store plus one for each retry: after the second tap round there are 3,
                // although each round taps twice.
                EXPECT_EQ(CountStores(), 1 + tap);
                if (tap < taps) Wait();
            }
            if (isLostAnswerFirst) connection.isOnTime.Resolve();
            Wait();
            EXPECT_EQ(CountPopups(), 0);
            // The overdue answers arrive after the save has succeeded and must not bring the popup
            // back.
            if (!isLostAnswerFirst) connection.isOnTime.Resolve();
            Wait();
            EXPECT_EQ(CountPopups(), 0);
            ExpectStored();
        }
    }
}

TEST_F(LostRequestTest, ASaveThatIsSentAgainOnlyFailsWithItsLastRequest) {
    SendLateStore();
    Game().ApiServer()->NetworkRequestFailed({NetworkRequestType::Save, {}, {}, ""});
    // Keeps the promise of the first request and installs a new one for the retry, so that the two
    // can end separately.
    const Engine::Promise<> first = std::exchange(connection.isOnTime, {});
    TapTryAgain();
    Wait();
    // The older request fails while the retry is still under way, so the popup stays until the
    // retry is answered.
    first.Reject(std::make_exception_ptr(Engine::HttpError("timeout", false)));
    Wait();
    EXPECT_EQ(CountPopups(), 1);
    connection.isOnTime.Resolve();
    Wait();
    EXPECT_EQ(CountPopups(), 0);
    EXPECT_EQ(CountStores(), 2);
    ExpectStored();
}

TEST_F(LostRequestTest, NobodyIsToldOfAnErrorForLongWhenTheServerHasDoneIt) {
    DefaultApiServer& server = *Game().ApiServer();
    // Sends a request whose answer gets lost, so the caller sees an error and a popup opens at
    // once. Returns whether it is still open 2 seconds later.
    const auto isToldForLong = [&](const char* path, auto send) {
        connection.lostAnswer = path;
        EXPECT_THROW(Engine::Await(app, send()), Engine::HttpError);
        EXPECT_EQ(CountPopups(), 1) << path;
        Wait();
        return CountPopups() > 0;
    };
    // A copy, because the player leaves this clan before joining it again.
    const Clan clan = *Clans().Clan();
    EXPECT_FALSE(isToldForLong("/clans/leave", [&] { return server.ClanLeave(); }));
    EXPECT_FALSE(isToldForLong("/clans/join", [&] { return server.ClanJoin(clan); }));
    EXPECT_TRUE(Clans().HasJoinedClan());
    EXPECT_TRUE(isToldForLong("/clans/find", [&] { return server.ClanFind({}); })) << "the list is still missing";
}

TEST_F(LostRequestTest, AnImpatientSecondTapIsNotRefusedForLong) {
    DefaultApiServer& server = *Game().ApiServer();
    Engine::Await(app, server.ClanLeave());
    const ClanCreateInfo info{.name = "Owls",
                              .description = {},
                              .joinPolicy = ClanJoinPolicy::Open,
                              .locale = "en",
                              .requiredAvatarLevel = 0,
                              .emblem = "000000000000"};
    connection.lostAnswer = "/clans/create";
    EXPECT_THROW(Engine::Await(app, server.ClanCreate(info)), Engine::HttpError);
    connection.lostAnswer.clear();
    // The server has already created the clan in the first try, so it refuses this one with a clan
    // error instead of a network error. That refusal must not leave a popup behind for good.
    EXPECT_THROW(Engine::Await(app, server.ClanCreate(info)), ClanException) << "the player is in the clan";
    Engine::StepWhile(app, [] { return CountPopups() > 0; });
    EXPECT_TRUE(Clans().HasJoinedClan());
}

}  // namespace
}  // namespace Qarn

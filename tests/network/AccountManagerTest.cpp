#include "network/AccountManager.h"

#include <gtest/gtest.h>

#include <atomic>
#include <memory>
#include <string>
#include <utility>

#include "engine/App.h"
#include "engine/async/Workers.h"
#include "engine/scene/Scene.h"
#include "network/ApiServerConfig.h"
#include "network/NetworkTimeManager.h"
#include "network/ServerConnection.h"
#include "server/Server.h"
#include "shell/GameManager.h"
#include "shop/offers/ScheduleManager.h"
#include "support/Await.h"
#include "support/ClanGame.h"

namespace Qarn {
namespace {

using Engine::HttpRequest, Engine::HttpResponse, Engine::Promise, Engine::TimeSpan;

constexpr int Minute = 60;

// What goes wrong when the gifts change, and what the game does then. Times are in seconds.
struct GiftChange {
    const char* name;
    int offline;               // how long there is no connection
    int serverDelay, delayed;  // how much the server's clock is behind, and until when
    bool logsIn;               // shortly before
    int asleep;                // how long the computer sleeps, until shortly before
    int latest;                // until then, the game has the new gift
    int mostQueries;           // in the first half hour, or until the game has it
};

class GiftChangeTest : public testing::TestWithParam<GiftChange> {
protected:
    GiftChangeTest() {
        now_ = -30 - GetParam().asleep;
        serverDelay_ = 0;
        Engine::Await(app_, Engine::Scenes::Load("Bootstrap"));
        Engine::Await(app_, Game().ConfigurationLoaded());
        ServerSetup setup = ServerSetup::From(*Game().LibraryManager());
        setup.deviceClock = [] { return Monday + TimeSpan::FromSeconds(now_ - serverDelay_); };
        const ServerKeys keys = setup.keys;
        Game().ConnectTo({.urls = {}, .keys = keys, .executor = std::make_unique<Connection>(*this, std::move(setup))});
        LogIn();
    }

    static GameManager& Game() { return *GameManager::Instance(); }
    void LogIn() { Engine::Await(app_, Game().LoadPlayer()); }
    void PassSecond() {
        if (++now_ == GetParam().delayed) serverDelay_ = 0;
        for (int i = 0; i < 4; ++i) {
            app_.Step(0.25f);
            Engine::Workers::Finish();
        }
    }
    // It has the same name each week.
    static bool HasGift() { return Game().ScheduleManager()->FindActive(ScheduledType::SpecialGiftSchedule, "thanks"); }

    class Connection final : public IRequestExecutor {
    public:
        Connection(GiftChangeTest& test, ServerSetup setup)
            : test_(test),
              path_(ApiServerConfig::Require()[NetworkRequestType::GetSchedules]),
              server_(std::make_shared<Server>(std::move(setup))) {}
        Promise<HttpResponse> Execute(HttpRequest request) override {
            test_.queries_ += request.url.ends_with(path_);
            const bool isOffline = now_ >= 0 && now_ < GetParam().offline;
            if (isOffline) return Promise<HttpResponse>::Rejected(Engine::HttpError("no connection", false));
            return server_.Execute(std::move(request));
        }

    private:
        GiftChangeTest& test_;
        const std::string path_;
        LocalRequestExecutor server_;
    };

    static inline const Engine::DateTime Monday{2030, 1, 7, 0, 0, 0, Engine::DateKind::Utc};
    // The server reads them on other threads.
    static inline std::atomic<int> now_, serverDelay_;
    int queries_ = 0;
    Engine::App app_;
    NetworkTimeManager clock_{[] { return TimeSpan::FromSeconds(now_ + Minute); }};
};

TEST_P(GiftChangeTest, ThePlayerGetsTheNewGiftWithoutARestart) {
    ASSERT_TRUE(HasGift());
    const ScheduleManager& schedules = *Game().ScheduleManager();
    EXPECT_NE(schedules.TimeUntilQuery(), schedules.TimeUntilQuery()) << "all players would ask in the same second";
    now_ += GetParam().asleep;
    serverDelay_ = GetParam().serverDelay;
    if (GetParam().logsIn) LogIn();
    queries_ = 0;
    while (now_ < 3) PassSecond();  // the game's clock may be a second behind, after an answer that took one
    EXPECT_FALSE(HasGift());
    EXPECT_EQ(queries_, 0);
    while (!HasGift() && now_ < GetParam().latest) PassSecond();
    EXPECT_TRUE(HasGift());
    while (now_ < 30 * Minute) PassSecond();
    EXPECT_LE(queries_, GetParam().mostQueries);
}

constexpr int Day = 24 * 60 * Minute;

INSTANTIATE_TEST_SUITE_P(
    Cases, GiftChangeTest,
    testing::Values(GiftChange{"Usual", 0, 0, 0, false, 0, 70, 1}, GiftChange{"AfterALogin", 0, 0, 0, true, 0, 70, 1},
                    GiftChange{"AfterAWeekendAsleep", 0, 0, 0, false, 2 * Day, 70, 1},
                    GiftChange{"WithoutAConnection", 5 * Minute, 0, 0, false, 0, 6 * Minute, 12},
                    GiftChange{"TheServersClockIsBehind", 0, 10 * Minute, Day, false, 0, 22 * Minute, 10},
                    GiftChange{"TheServersClockWasWrong", 0, 365 * Day, 5 * Minute, false, 0, 65 * Minute, 2}),
    [](const auto& test) { return test.param.name; });

class LostAnswerTest : public testing::Test, protected ClanGame {};

// Otherwise the settings have no way to sign in until the next start.
TEST_F(LostAnswerTest, TheGameAsksAgainWhereItIs) {
    connection.lostAnswer = "/china";
    Engine::Await(app, Game().LoadPlayer());
    EXPECT_TRUE(Game().ApiServer()->IsInChina());
    connection.lostAnswer.clear();
    for (int i = 0; i < 32 * 4; ++i) app.Step(0.25f);
    Engine::StepWhile(app, [] { return Game().ApiServer()->IsInChina(); });
}

}  // namespace
}  // namespace Qarn

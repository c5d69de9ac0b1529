#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "clans/ClanManager.h"
#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "network/DefaultApiServer.h"
#include "network/ServerConnection.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "support/FoundClan.h"
#include "support/OwnServer.h"
#include "support/TestDevice.h"

namespace Qarn {

// Remembers where requests went, and loses some of them.
class WatchedConnection final : public IRequestExecutor {
public:
    struct Log {
        std::vector<std::string> paths;
        std::string lostAnswer;  // the path whose answers don't arrive
        std::string lateAnswer;  // the path whose answers wait for this
        Engine::Promise<> isOnTime;
        Engine::HttpResponse lastAnswer;
        bool repeatsAnswer = false;  // at once, without the server
        int open = 0;                // requests that wait for their answer
    };
    WatchedConnection(std::shared_ptr<Server> server, Log& log) : connection_(std::move(server)), log_(log) {}

    Engine::Promise<Engine::HttpResponse> Execute(Engine::HttpRequest request) override {
        if (log_.repeatsAnswer) return Engine::Promise<Engine::HttpResponse>::Resolved(log_.lastAnswer);
        log_.paths.push_back(request.url);
        ++log_.open;
        const bool isLost = request.url == log_.lostAnswer, isLate = request.url == log_.lateAnswer;
        auto answer = connection_.Execute(std::move(request)).Then([this, isLost](Engine::HttpResponse response) {
            --log_.open;
            if (isLost) throw Engine::HttpError("no connection", false);
            return log_.lastAnswer = std::move(response);
        });
        if (!isLate) return answer;
        return answer.Then([this](const Engine::HttpResponse& response) {
            return log_.isOnTime.Then([response] { return response; });
        });
    }

private:
    LocalRequestExecutor connection_;
    Log& log_;
};

// The game of Robin, who leads a clan, and a friend in the same clan. Both have level 9.
class ClanGame {
public:
    ClanGame() {
        Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
        Engine::Await(app, Game().ConfigurationLoaded());
        ServerSetup setup = ServerSetup::From(*Game().LibraryManager());
        setup.keys = TestKeys;
        serverLead = {};
        setup.deviceClock = [] { return TestTime() + serverLead; };
        server = std::make_shared<Server>(std::move(setup));
        friendly.emplace(*server);
        Game().ConnectTo(
            {.urls = {}, .keys = TestKeys, .executor = std::make_unique<WatchedConnection>(server, connection)});
        Engine::Await(app, Game().LoadPlayer());
        GameManager::PlayerSave()->SetAvatarLevel(9);

        FoundClan(app, 9);
        Join(*friendly, "Ann");
        Ask();
    }

    static GameManager& Game() { return *GameManager::Instance(); }
    static ClanManager& Clans() { return *Game().ClanManager(); }
    // Asks the server what is new, and waits for all that follows.
    void Ask() {
        Engine::StepWhile(app, [this] { return connection.open > 0; });
        connection.paths.clear();
        Clans().ForceUpdateOfClanInfo();
        app.Step(0.001f);
        Engine::StepWhile(app, [this] { return connection.open > 0; });
    }
    // A new player comes into the clan.
    static void Join(TestDevice& device, const std::string& name) {
        device.CreateUser();
        device.PostToClans("player", {{"name", name}, {"avatar_level", "9"}, {"avatar_equipment", ""}});
        device.PostToClans("join", {{"clan_identifier", Clans().Clan()->identifier}});
    }
    void Say(const std::string& text) {
        friendly->PostToClans("messages/send", {{"message_type", "1"}, {"text", text}, {"sender_seq_nr", "1"}});
    }

    static inline Engine::TimeSpan serverLead;  // by which the server's clock is ahead

    Engine::App app;
    std::shared_ptr<Server> server;
    WatchedConnection::Log connection;
    std::optional<TestDevice> friendly;
};

}  // namespace Qarn

/*
 * Checks that progress counts exactly once although the game is killed at random moments and its
 * connection is bad. The test starts one game process after another on the same folder, which
 * holds both the save and the server's database, and kills each while it plays. A last process
 * with a reliable connection sends what is left and reads the result from the server. The
 * processes report through shared memory, which outlasts them. Each battle owns one bit of one
 * task, so the sums on the board tell which battles arrived.
 */
#include <algorithm>
#include <array>
#include <atomic>
#include <bit>
#include <cstdint>
#include <vector>

#include "clans/ClanManager.h"
#include "clans/ClanQuestsManager.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "network/AccountManager.h"
#include "network/DefaultApiServer.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "support/BadConnection.h"
#include "support/GameProcess.h"
#include "support/OwnServer.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

// The board must have room for at least this many bits, or the lookup with at() throws.
constexpr std::size_t MostBattles = 45;

// What the games tell the test.
struct Report {
    // Goes on counting across the processes, so a new game takes up the next battle and repeats
    // none.
    std::atomic<int> battles = 0;                            // so many have begun
    std::array<std::atomic<bool>, MostBattles> isKept = {};  // it was in the save on the disk, or on the server
    // The battle's bit on the server, 0 or 1, filled in by Check.
    std::array<std::atomic<int>, MostBattles> counted = {};
    // Set last, so it tells that all of counted is filled in.
    std::atomic<bool> isChecked = false;
};

// Somebody alone in a clan, who fights one battle after the other.
class Game {
public:
    // The server runs inside the game's process and dies with it. Only the files in the folder
    // carry over to the next game. The scene and the configuration must be loaded first, because
    // the server's setup is made from the library.
    Game(const std::string& folder, bool isReliable) : app_({.playerFolder = folder}) {
        Await(app_, Engine::Scenes::Load("Bootstrap"));
        GameManager& game = *GameManager::Instance();
        Await(app_, game.ConfigurationLoaded());
        ServerSetup setup = ServerSetup::From(*game.LibraryManager());
        setup.database = folder + "/server.db";
        setup.deviceClock = &TestTime;
        // Copied before the setup is moved into the server.
        const ServerKeys keys = setup.keys;
        auto server = std::make_shared<Server>(std::move(setup));
        std::unique_ptr<IRequestExecutor> connection = std::make_unique<BadConnection>(server);
        if (isReliable) connection = std::make_unique<LocalRequestExecutor>(server);
        game.ConnectTo({.urls = {}, .keys = keys, .executor = std::move(connection)});
        // Over the bad connection, loading may fail, so it is tried until it works.
        Retry([&] { return game.LoadPlayer(); });
    }

    // Until it is killed.
    void Play(Report& report) {
        JoinClan();
        while (report.battles < static_cast<int>(MostBattles)) {
            // Counted before anything is sent: a game killed in the middle of a battle has used up
            // its number, and the next one doesn't send other progress under it.
            const auto battle = static_cast<std::size_t>(report.battles++);
            ClanQuestsBoard increment;
            const auto [row, slot, bit] = Places().at(battle);
            increment.GetOrCreateSlot(row, slot) = std::int64_t{1} << bit;
            const auto answer = Quests().ClanQuestsTransmitIncrement(*Quests().CurrentClanQuests(), increment);
            // The random wait lets some battles be answered while others are still under way when
            // the next one starts or the game is killed.
            const int frames = random_.Next(30);
            for (int i = 0; i < frames; ++i) Step();
            // While the answer is open, nobody knows whether the battle was stored, so nothing is
            // promised about it.
            if (answer.IsSettled()) report.isKept[battle] = true;
            if (random_.Next(3) != 0) continue;
            try {
                Await(app_, GameManager::Instance()->AccountManager()->StoreAllChanges());
                // Reached only if storing succeeded. An exception skips it, and the battle stays
                // without a promise.
                report.isKept[battle] = true;
            } catch (const std::exception&) {
            }
        }
        while (true) Step();
    }

    // With a reliable connection, the server gets all that the save still has.
    void Check(Report& report) {
        JoinClan();
        const ClanQuestSaveData& save = GameManager::PlayerSave()->GetClanSaveData().GetClanQuestSaveData();
        // The lambda makes a step and then returns what stands after the comma, so the condition
        // is looked at after the step.
        Engine::StepWhile(app_, [&] { return Step(), !save.UnsentProgress().empty(); });
        const ClanQuestsAddress address = Quests().CurrentClanQuests()->address;
        // Asks the server afresh, because the game's own board could contain progress that never
        // arrived.
        const auto quests = Await(app_, GameManager::Instance()->ApiServer()->ClanQuests(
                                            address, *Quests().SetupData().GetBoardByAddress(address)));
        const ClanQuestsBoard sum = quests->GetSumBoardState();
        for (std::size_t i = 0; i < MostBattles; ++i) {
            const auto [row, slot, bit] = Places().at(i);
            // Shifts the battle's bit to the end and cuts off the rest: 13 >> 2 is 3, and 3 & 1 is
            // 1. If the battle worth 4 counted twice, the sum would get 8 instead, so bit 2 would
            // be 0 and bit 3 wrong as well.
            report.counted[i] = static_cast<int>(sum.GetValueForRow(row, slot) >> bit & 1);
        }
        report.isChecked = true;
    }

private:
    // Each battle adds a power of two to one of the tasks. So a battle that counts twice looks like others.
    struct Place {
        std::size_t row, slot;
        int bit;
    };
    // Battles are numbered in the order of the board, so all processes agree on them as long as
    // they see the same board.
    static std::vector<Place> Places() {
        std::vector<Place> places;
        Quests()
            .SetupData()
            .GetBoardByAddress(Quests().CurrentClanQuests()->address)
            ->Iterate([&](const ClanQuestsSetupSlot& setup, std::size_t row, std::size_t slot) {
                // The most bits whose sum still fits into the task. For a total of 10,
                // bit_width(11) - 1 = 3 bits, and 1 + 2 + 4 = 7. A fourth would make 15, and if
                // the sum were cut off at 10, the bits would be wrong.
                const int bits = std::bit_width(static_cast<unsigned>(setup.quest->total) + 1) - 1;
                for (int bit = 0; bit < bits; ++bit) places.push_back({row, slot, bit});
            });
        return places;
    }

    static ClanQuestsManager& Quests() { return *GameManager::Instance()->ClanQuestsManager(); }
    void Step() { app_.Step(0.25f); }
    // Takes a function rather than a request, since each attempt needs a new request. It has no
    // limit and goes on until one succeeds.
    void Retry(const auto& attempt) {
        while (true) {
            try {
                Await(app_, attempt());
                return;
            } catch (const std::exception&) {
            }
        }
    }
    // Each game calls this, but only the first ones have something to do: a name or clan that the
    // server already has is kept.
    void JoinClan() {
        DefaultApiServer& server = *GameManager::Instance()->ApiServer();
        const ClanManager& clans = *GameManager::Instance()->ClanManager();
        Engine::StepWhile(app_, [&] { return Step(), !clans.ClanPlayer(); });
        if (clans.ClanPlayer()->name.empty()) {
            Retry([&] { return server.ClanPlayerUpdate({.name = "Ann", .avatarLevel = 5, .avatarEquipment = ""}); });
        }
        while (!clans.HasJoinedClan()) {
            const auto created = server.ClanCreate({.name = "Owls",
                                                    .description = "",
                                                    .joinPolicy = ClanJoinPolicy::Open,
                                                    .locale = "en",
                                                    .requiredAvatarLevel = 1,
                                                    .emblem = "000000000000"});
            Engine::StepWhile(app_, [&] { return Step(), !created.IsSettled(); });
            // A lost answer looks like a failure even if the clan exists. So the error is dropped,
            // and 100 steps of a quarter of a second give the game time to find out before it
            // tries again.
            created.TakeError();
            for (int i = 0; i < 100; ++i) Step();
        }
        Engine::StepWhile(app_, [&] { return Step(), !Quests().CurrentClanQuests(); });
    }

    // Differs from process to process, so that the games don't all repeat the same waits.
    Engine::Random random_{static_cast<int>(getpid())};
    Engine::App app_;
};

// The game is killed again and again, and its requests and answers get lost.
TEST(KilledClanQuests, EachBattleCountsOnce) {
    const SharedMemory<Report> report;
    const Engine::TemporaryFolder folder;
    Engine::Random random(static_cast<int>(getpid()));
    const auto kept = [&] {
        return std::ranges::count_if(report->isKept, [](const auto& isKept) { return isKept.load(); });
    };
    // Five kills at least, and up to twenty as long as no battle has been kept.
    for (int killed = 0; killed < 5 || (kept() == 0 && killed < 20); ++killed) {
        // The game is to be killed after one or more new battles. The number is capped below, as
        // the count of battles ends at MostBattles.
        const int wanted = report->battles + 1 + random.Next(8);
        const pid_t game = StartGameProcess([&] { Game(folder.Path(), false).Play(*report); });
        ASSERT_TRUE(KillGameProcess(game, report->battles, std::min<int>(wanted, MostBattles), random));
    }
    ASSERT_TRUE(RunGameProcess([&] { Game(folder.Path(), true).Check(*report); }));
    ASSERT_TRUE(report->isChecked);
    for (int i = 0; i < static_cast<int>(MostBattles); ++i) {
        const auto battle = static_cast<std::size_t>(i);
        // Battles that had begun but weren't known to be kept may count or not. Those that never
        // began must be 0, which also reveals a carry from a battle counted twice.
        if (report->isKept[battle]) EXPECT_EQ(report->counted[battle], 1) << i;
        if (i >= report->battles) EXPECT_EQ(report->counted[battle], 0) << i;
    }
    // Without a kept battle, the loop above would have proved little.
    EXPECT_GT(kept(), 0);
}

}  // namespace
}  // namespace Qarn

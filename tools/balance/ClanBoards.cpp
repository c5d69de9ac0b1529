#include "balance/ClanBoards.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <map>
#include <set>
#include <string>

#include "balance/Players.h"
#include "battle/hub/BattleTimer.h"
#include "clans/ClanQuestsManager.h"
#include "support/TestBattle.h"

namespace Qarn {

namespace {

constexpr int Leagues = 8, Seasons = 30;                  // so many seasons have all tasks of the file
constexpr std::int32_t DeckScores[] = {480, 1050, 1500};  // of days 3, 7 and 14
constexpr std::int32_t Seeds = 2;

using Counts = std::map<const ClanQuestsSetupQuest*, double>;

void Play(TestBattle& battle, const std::string& level, std::int32_t deckScore, std::int32_t seed, Counts& counts) {
    constexpr float MostSeconds = 900;
    battle.StartLocation(std::make_shared<TestBattleLocation>(level, LevelDifficulty::Normal, seed), deckScore, seed);
    FightController& fight = *battle.fight;
    const Engine::Event<const QuestReport&>::Handler count = [&](const QuestReport& report) {
        for (auto& [quest, done] : counts) done += quest->Count(report);
    };
    fight.Reported.Add(count);
    const auto player = BattlePlayer::Create(PlayStyle::CAREFUL, fight, seed);
    while (!fight.BattleEnded() && fight.BattleTimer().BattleTime() < MostSeconds) {
        player->Act();
        battle.Step(1);
    }
    fight.Reported.Remove(count);
}

}  // namespace

void PrintClanBoards() {
    TestBattle battle;
    const ClanQuestsSetupData& setup = GameManager::Instance()->ClanQuestsManager()->SetupData();
    std::set<std::string> levels;
    Counts counts;
    const auto visitTasks = [&](int league, const auto& visit) {
        for (int season = 1; season <= Seasons; ++season) {
            setup.GetBoardByAddress({1, season, league})
                ->Iterate([&](const ClanQuestsSetupSlot& slot, std::size_t, std::size_t) { visit(*slot.quest); });
        }
    };
    for (int league = 1; league <= Leagues; ++league) {
        visitTasks(league, [&](const ClanQuestsSetupQuest& quest) { counts.emplace(&quest, 0); });
        for (int shift = 0; shift < Seasons; ++shift) {
            for (const auto& level : setup.GetClanQuestsSetup({1, 1, league}, 3, shift, 0)->levels) {
                levels.insert(level.fileKey);
            }
        }
    }

    int battles = 0;
    for (const std::string& level : levels) {
        for (const std::int32_t deckScore : DeckScores) {
            for (std::int32_t seed = 1; seed <= Seeds; ++seed, ++battles) Play(battle, level, deckScore, seed, counts);
        }
    }

    double wanted = 6;
    for (int league = 1; league <= Leagues; ++league, wanted *= 1.5) {
        fmt::print("League {}, which should take {:.0f} battles\n", league, wanted);
        std::set<const ClanQuestsSetupQuest*> tasks;
        visitTasks(league, [&](const ClanQuestsSetupQuest& quest) { tasks.insert(&quest); });
        for (const ClanQuestsSetupQuest* quest : tasks) {
            const double needed = quest->total * battles / std::max(counts[quest], 0.001);
            fmt::print("{:8.1f}  {} {} {}\n", needed, quest->handler->name, quest->total, quest->unitKey);
        }
    }
}

}  // namespace Qarn

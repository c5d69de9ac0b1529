#include "balance/ClanBoards.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "balance/Players.h"
#include "battle/hub/BattleTimer.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "clans/ClanQuestsManager.h"
#include "support/PlayersBattle.h"

namespace Qarn {

namespace {

constexpr int Leagues = 8, Seasons = 30;                  // so many seasons have all tasks of the file
constexpr std::int32_t DeckScores[] = {700, 1050, 1500};  // of days 3, 7 and 14
constexpr std::int32_t Seeds = 5;

using Counts = std::map<const ClanQuestsSetupQuest*, double>;

// Returns the card of the game that is the same as one of a test battle.
std::unique_ptr<Card> FindCard(const Card& played) {
    const FuseEvolveCardLibrary& library = *GameManager::Instance()->FuseEvolveCardLibrary();
    const FuseEvolveCardBaseDescriptor& base = played.CardDescriptor().base;
    for (const CardBaseId id : library.GetCardBaseIds(base.group)) {
        if (library.GetCardBaseDescriptor(id)->file == base.file) {
            return Card::GetCard(library, {id, library.GetCardRarities(id).front()});
        }
    }
    return nullptr;
}

void Play(PlayersBattle& battle, const std::string& level, std::int32_t deckScore, std::int32_t seed, Counts& counts) {
    constexpr float MostSeconds = 900;
    battle.StartLocation(std::make_shared<TestBattleLocation>(level, LevelDifficulty::Normal, seed), deckScore, seed);
    FightController& fight = *battle.fight;
    std::map<const Card*, std::unique_ptr<Card>> cards;
    const Engine::Event<const QuestReport&>::Handler count = [&](QuestReport report) {
        if (report.card) {
            auto& card = cards[report.card];
            if (!card) card = FindCard(*report.card);
            report.card = card.get();
        }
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

// Returns a text such as "KillFactionGroup 90 UNDEAD SPELL".
std::string Describe(const ClanQuestsSetupQuest& quest) {
    using enum ClanQuestsSetupQuestHandler::Filter;
    const auto filter = quest.handler->filter;
    std::string text = fmt::format("{} {}", quest.handler->name, quest.total);
    const auto add = [&](std::string_view word) { text.append(" ").append(word); };
    if (quest.factionType != FactionType::UNKNOWN) add(Engine::Enum::Name(quest.factionType));
    if (!quest.unitKey.empty()) add(quest.unitKey);
    if (quest.cardGroup) add(Engine::Enum::Name(*quest.cardGroup));
    if (filter == Domain) add(Engine::Enum::Name(quest.affinityDomain));
    if (filter == Base || filter == Card) add(Engine::Enum::Name(quest.cardBaseId));
    if (filter == Rarity || filter == Card) add(Engine::Enum::Name(quest.cardRarity));
    return text;
}

}  // namespace

void PrintClanBoards() {
    PlayersBattle battle;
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
            const auto arenas = setup.GetClanQuestsSetup({1, 1, league}, 3, shift, 0);
            for (const ClanQuestsSetupLevel& level : arenas->levels) levels.insert(level.fileKey);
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
        std::map<std::string, double> needed;
        visitTasks(league, [&](const ClanQuestsSetupQuest& quest) {
            needed[Describe(quest)] = quest.total * battles / std::max(counts[&quest], 0.001);
        });
        for (const auto& [task, average] : needed) fmt::print("{:8.1f}  {}\n", average, task);
    }
}

}  // namespace Qarn

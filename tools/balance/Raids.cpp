#include "balance/Raids.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "balance/EventBattles.h"
#include "balance/SharedOutcomes.h"
#include "balance/Trials.h"
#include "balance/Worth.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "levels/locations/RaidBattleLocation.h"
#include "map/WorldMapData.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "support/TestBattle.h"

namespace Qarn {

namespace {

using Engine::TimeSpan;
using GameConfigs::LibRaid;

constexpr const char* Towers[] = {"archer", "mage", "cannon"};
constexpr const char* Equipment[] = {"cap", "coat", "sword", "round_shield", "boots", "amulet"};

// Decks whose battles are compared. Those of a single kind of tower have the other cards, too.
struct Deck {
    std::string name;
    float share;  // of the score that the battle names
    std::string without;
    double fewestWins, mostWins;
    bool hasEquipment = false;
};

std::vector<Deck> DecksFor(std::string_view raid) {
    std::vector<Deck> decks = {{"full score", 1, "", 0.9, 1}, {"four fifths", 0.8f, "", 0.75, 1}};
    for (const std::string kind : Towers) {
        std::string others;
        for (const std::string other : Towers) {
            if (other != kind) others += other + ' ';
        }
        decks.push_back({"only " + kind, 1, others, 0, 0.5});
    }
    // The tower raid is won by heroes, the hero raid by towers, the spell raid by spells, the armoury raid by
    // equipment.
    constexpr double Most = 0.6;
    decks.push_back({"no heroes", 1, "templar ranger", raid == "unit" ? 0.75 : 0, raid == "tower" ? Most : 1});
    decks.push_back({"no spells", 1, "meteor freeze", 0, raid == "spell" ? Most : 1});
    if (raid == "equipment") {
        for (Deck& deck : decks) deck.hasEquipment = true;
        decks.push_back({"no equipment", 1, "", 0, Most});
    }
    return decks;
}

const GameConfigs::LibRaidsData& Configuration() { return GameManager::Instance()->LibraryManager()->RaidsData(); }

// Each seed is another generation of the raid, and the next battle of its map.
EventOutcome Play(TestBattle& battle, const LibRaid& raid, RaidGradeKey grade, const Deck& deck, std::int32_t seed) {
    constexpr std::int32_t FirstGeneration = 3000;  // of the year 2027
    const GameConfigs::LibraryManager& library = *GameManager::Instance()->LibraryManager();
    NetworkTimeManager::Instance().SetNetworkTimestamp({2027, 1, 1, 18, 0, 0, Engine::DateKind::Utc});
    GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(library.DefaultPlayerSaveData()));
    GameManager::PlayerSave()->SetAvatarLevel(Configuration().GetRequiredAvatarLevel(raid.grades.At(grade)));
    battle.equipment.clear();
    if (deck.hasEquipment) battle.equipment.assign(std::begin(Equipment), std::end(Equipment));
    const auto location = std::make_shared<RaidBattleLocation>(raid, grade, FirstGeneration + seed);
    return PlayEventBattle(battle, location, deck.share, seed, deck.without);
}

// --- What raids bring

constexpr double BattleMinutes = 3;

// Of all stars in the grades that are open to a player.
struct Income {
    int battles = 0;
    double worth = 0;  // in gold
    double energy = 0;
    std::map<MaterialId, int> charms;

    double Minutes() const { return battles * BattleMinutes; }
};

Income IncomeOf(const LibRaid& raid, std::int32_t generation, std::int32_t avatarLevel) {
    Income income;
    for (const auto& [key, grade] : raid.grades) {
        if (avatarLevel < Configuration().GetRequiredAvatarLevel(grade)) continue;
        RaidBattleLocation location(raid, key, generation);
        for (const MapNodeData* node : BattlesOf(location)) {
            location.SetMapNode(*node);
            const RewardItemList& rewards = grade.GetLevelRewardsForGeneration(generation, node->tag);
            income.worth += grade.levelRewardGold + ValueOf(rewards);
            income.energy += grade.levelEnergyCost;
            income.charms[std::get<MaterialId>(rewards.front().id)] += rewards.front().count;
            ++income.battles;
        }
        income.worth += ValueOf(grade.reward);
    }
    return income;
}

void Print(const LibRaid& raid, const Income& income) {
    fmt::print("{:10}{:3} battles, {:3.0f} minutes, worth {:.0f} gold, {:.0f} a minute", raid.id, income.battles,
               income.Minutes(), income.worth, income.worth / income.Minutes());
}

// Somebody who plays each raid to its end, and wins all stars.
void PrintMonth() {
    constexpr int Days = 30;
    constexpr std::pair<int, std::int32_t> Levels[] = {{28, 26}, {14, 17}, {7, 12}, {4, 8}, {0, 1}};  // from which day
    const Engine::DateTime start(2027, 3, 1, 0, 0, 0, Engine::DateKind::Utc);
    Income all;
    std::set<std::pair<std::string, std::int32_t>> played;
    fmt::print("\n30 days of raids\n");
    for (int day = 0; day < Days; ++day) {
        const GameConfigs::NetworkTime now = start + TimeSpan::FromDays(day) + TimeSpan::FromHours(18);
        const std::int32_t level =
            std::ranges::find_if(Levels, [day](const auto& entry) { return entry.first <= day; })->second;
        for (const LibRaid& raid : Configuration().Raids()) {
            const std::int32_t generation = raid.scheduler.GetCurrentGeneration(now);
            if (generation < 0 || !played.emplace(raid.id, generation).second) continue;
            const Income income = IncomeOf(raid, generation, level);
            if (income.battles == 0) continue;
            fmt::print("  day {:2}, avatar level {:2}: ", day, level);
            Print(raid, income);
            fmt::print("\n");
            all.battles += income.battles;
            all.worth += income.worth;
            all.energy += income.energy;
            for (const auto& [id, count] : income.charms) all.charms[id] += count;
        }
    }
    fmt::print("  a day: worth {:.0f} gold in {:.0f} minutes, {:.0f} a minute, for {:.0f} energy\n", all.worth / Days,
               all.Minutes() / Days, all.worth / all.Minutes(), all.energy / Days);
    for (const auto& [id, count] : all.charms) fmt::print("  {} {}\n", count, Engine::Enum::Name(id));
}

// Returns whether all grades of a raid take as long as they should, and pay less than a campaign for it.
bool CheckAllGrades() {
    constexpr std::int32_t LastLevel = 100;
    constexpr double FewestMinutes = 40, MostMinutes = 60, LeastWorth = 135, MostWorth = 185;
    constexpr std::int32_t Generation = 3000;
    bool isFine = true;
    fmt::print("\nAll grades\n");
    for (const LibRaid& raid : Configuration().Raids()) {
        const Income income = IncomeOf(raid, Generation, LastLevel);
        const double worth = income.worth / income.Minutes();
        const bool misses = income.Minutes() < FewestMinutes || income.Minutes() > MostMinutes || worth < LeastWorth ||
                            worth > MostWorth;
        isFine = isFine && !misses;
        fmt::print("  ");
        Print(raid, income);
        fmt::print("{}\n", misses ? "  <--" : "");
    }
    return isFine;
}

}  // namespace

bool CheckRaids(std::span<char*> words) {
    std::vector<int> numbers;
    std::vector<std::string_view> names;
    for (const std::string_view word : words) {
        int number = 0;
        if (word == "raids") continue;
        if (std::from_chars(word.data(), word.data() + word.size(), number).ec == std::errc()) {
            numbers.push_back(number);
        } else {
            names.push_back(word);
        }
    }
    const std::size_t battles = numbers.empty() ? 40 : static_cast<std::size_t>(std::max(numbers[0], 1));
    const std::int32_t firstSeed = numbers.size() < 2 ? 0 : std::max(numbers[1], 0);
    struct Trial {
        std::string_view raid;
        RaidGradeKey grade;
        Deck deck;
    };
    std::vector<Trial> trials;
    for (const std::string_view raid : {"generic", "tower", "unit", "spell", "equipment"}) {
        if (!names.empty() && std::ranges::find(names, raid) == names.end()) continue;
        for (const RaidGradeKey grade : Engine::Enum::Values<RaidGradeKey>()) {
            for (const Deck& deck : DecksFor(raid)) trials.push_back({raid, grade, deck});
        }
    }
    if (trials.empty()) throw std::runtime_error("there is no such raid");
    SharedOutcomes<EventOutcome> outcomes(trials.size() * battles);
    outcomes.Fill([&](TestBattle& battle, std::size_t i) {
        const Trial& trial = trials[i / battles];
        return Play(battle, *Configuration().GetRaid(trial.raid), trial.grade, trial.deck,
                    firstSeed + static_cast<std::int32_t>(i % battles));
    });

    bool isFine = true;
    for (std::size_t i = 0; i < trials.size(); ++i) {
        const auto played = outcomes.Get().subspan(i * battles, battles);
        const auto& [raid, grade, deck] = trials[i];
        if (i == 0 || trials[i - 1].grade != grade) {
            fmt::print("{} {}, deck score {:.0f}\n", raid, Engine::Enum::Name(grade),
                       Average(played, &EventOutcome::score));
        }
        const double won = Average(played, &EventOutcome::won);
        const bool misses = won < deck.fewestWins || won > deck.mostWins;
        isFine = isFine && !misses;
        fmt::print("  {:14}{}{}\n", deck.name, Describe(played), misses ? "  <--" : "");
    }
    const TestBattle battle;  // has the game's configuration
    PrintMonth();
    return CheckAllGrades() && isFine;
}

}  // namespace Qarn

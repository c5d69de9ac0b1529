/*
 * Plays raid battles with decks of different kinds and checks that wins, time and rewards stay
 * within set bounds. CheckRaids lists the trials, has SharedOutcomes play them, and reads the
 * results back by the same index. Unless raids or grades were chosen, it goes on to whole raids,
 * using the battle times of the trials, and to planned weeks, whose battles are played separately.
 * SetPlayer replaces the global player save before each trial battle and each planned one, so that
 * none builds on the progress of another.
 */
#include "balance/Raids.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <iterator>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "balance/EventBattles.h"
#include "balance/SharedOutcomes.h"
#include "balance/Trials.h"
#include "balance/Words.h"
#include "balance/Worth.h"
#include "combat/BattleNumbers.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibRaidsData.h"
#include "config/LibraryManager.h"
#include "levels/locations/RaidBattleLocation.h"
#include "map/WorldMapData.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "support/PlayersBattle.h"

namespace Qarn {

namespace {

using Engine::TimeSpan;
using GameConfigs::LibRaid, GameConfigs::LibRaidGrade;

constexpr const char* Towers[] = {"archer", "mage", "cannon"};
constexpr const char* Equipment[] = {"cap", "coat", "sword", "round_shield", "boots", "amulet"};

// Decks whose battles are compared. Those of a single kind of tower have the other cards, too.
struct Deck {
    std::string name;
    float share;  // of the score that the battle names
    // Names of the cards left out of the deck, separated by spaces.
    std::string without;
    // Shares of battles won, from 0 to 1. CheckRaids marks a deck that falls outside them.
    double fewestWins, mostWins;
    bool hasEquipment = false;
};

std::vector<Deck> DecksFor(std::string_view raid) {
    // The full score has to stay first, because CheckRaids takes a grade's deck score and battle
    // time from its first deck.
    std::vector<Deck> decks = {{"full score", 1, "", 0.9, 1}, {"four fifths", 0.8f, "", 0.75, 1}};
    for (const std::string kind : Towers) {
        std::string others;
        for (const std::string other : Towers) {
            // For mage this gives "archer cannon ", whose last space lets more names follow
            // directly.
            if (other != kind) others += other + ' ';
        }
        decks.push_back({"only " + kind, 1, others, 0, 0.5});
        // The best card of somebody who could play a harder grade, and nothing else
        decks.push_back({"one " + kind, 1.7f, others + "templar ranger meteor freeze", 0, 0.5});
    }
    // The tower raid is won by heroes, the hero raid by towers, the spell raid by spells, the armoury raid by
    // equipment.
    constexpr double Most = 0.6;
    // Without heroes, at least 0.75 of the battles have to be won in the unit raid, but at most
    // 0.6 in the tower raid. In the others any share will do.
    decks.push_back({"no heroes", 1, "templar ranger", raid == "unit" ? 0.75 : 0, raid == "tower" ? Most : 1});
    decks.push_back({"no spells", 1, "meteor freeze", 0, raid == "spell" ? Most : 1});
    if (raid == "equipment") {
        // Runs before the last deck is added, which therefore keeps the default of no equipment.
        for (Deck& deck : decks) deck.hasEquipment = true;
        decks.push_back({"no equipment", 1, "", 0, Most});
    }
    return decks;
}

const GameConfigs::LibRaidsData& Configuration() { return GameManager::Instance()->LibraryManager()->RaidsData(); }

void SetPlayer(PlayersBattle& battle, std::int32_t avatarLevel, bool hasEquipment) {
    const GameConfigs::LibraryManager& library = *GameManager::Instance()->LibraryManager();
    NetworkTimeManager::Instance().SetNetworkTimestamp({2027, 1, 1, 18, 0, 0, Engine::DateKind::Utc});
    GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(library.DefaultPlayerSaveData()));
    GameManager::PlayerSave()->SetAvatarLevel(avatarLevel);
    // The battle object is used again, so it may still hold the equipment of an earlier deck.
    battle.equipment.clear();
    if (hasEquipment) battle.equipment.assign(std::begin(Equipment), std::end(Equipment));
}

// Each seed is another generation of the raid, and the next battle of its map.
EventOutcome Play(PlayersBattle& battle, const LibRaid& raid, RaidGradeKey grade, const Deck& deck, std::int32_t seed) {
    constexpr std::int32_t FirstGeneration = 3000;  // of the year 2027
    // The player has just the avatar level that opens the grade.
    SetPlayer(battle, Configuration().GetRequiredAvatarLevel(raid.grades.At(grade)), deck.hasEquipment);
    // Seed 7 plays generation 3007. The location has to exist before its node is set, as BattleFor
    // chooses the node by it.
    const auto location = std::make_shared<RaidBattleLocation>(raid, grade, FirstGeneration + seed);
    location->SetMapNode(BattleFor(*location, seed));
    return PlayEventBattle(battle, location, deck.share, seed, deck.without);
}

// --- What raids bring

struct Income {
    // Lost tries are included, as they take time, too.
    int battles = 0;
    double seconds = 0;  // of battles
    double worth = 0;    // in gold
    double energy = 0;
    std::map<MaterialId, int> charms;

    double Minutes() const {
        constexpr double MenuSeconds = 25;  // from one battle to the next: rewards, the map, the deck, and loading
        // For example, 10 battles of 60 seconds take (600 + 250) / 60, or about 14 minutes.
        return (seconds + battles * MenuSeconds) / 60;
    }
    // Of a battle on the map, with so many stars.
    void AddVictory(const RaidBattleLocation& location, const LibRaidGrade& grade, int stars) {
        const RewardItemList& rewards =
            grade.GetLevelRewardsForGeneration(location.ActiveGeneration(), location.MapNode()->tag);
        worth += grade.levelRewardGold;
        // One reward for each star, from the front of the list, which needs at least as many
        // entries as there are stars. The gold above doesn't depend on them.
        for (int i = 0; i < stars; ++i) worth += ValueOf(rewards[static_cast<std::size_t>(i)]);
        // A victory with any star brings the first reward. It has to be a material, as std::get
        // throws for another kind.
        charms[std::get<MaterialId>(rewards.front().id)] += rewards.front().count;
    }
    std::string Describe() const {
        return fmt::format("{} battles, {:.0f} minutes, worth {:.0f} gold, {:.0f} a minute", battles, Minutes(), worth,
                           worth / Minutes());
    }
};

// Returns whether all grades of a raid take as long as they should, and pay less than a campaign for it. A battle of
// each grade takes so many seconds.
bool CheckAllGrades(const LibRaid& raid, const std::map<RaidGradeKey, double>& seconds) {
    // Minutes for the whole raid, and worth in gold for each of these minutes. The limits
    // themselves are still fine.
    constexpr double FewestMinutes = 40, MostMinutes = 60, LeastWorth = 135, MostWorth = 185;
    constexpr std::int32_t Generation = 3000;
    Income income;
    for (const auto& [key, grade] : raid.grades) {
        RaidBattleLocation location(raid, key, Generation);
        // Each battle of the map is won once with three stars, so no time is counted for lost
        // tries.
        for (const MapNodeData* node : BattlesOf(location)) {
            location.SetMapNode(*node);
            income.AddVictory(location, grade, Constants::Stars::THREE);
            // Throws if the grade has no time, so the trials have to cover all grades of the raid.
            income.seconds += seconds.at(key);
            ++income.battles;
        }
        income.worth += ValueOf(grade.reward);
    }
    const double minutes = income.Minutes(), worth = income.worth / minutes;
    const bool isFine = minutes >= FewestMinutes && minutes <= MostMinutes && worth >= LeastWorth && worth <= MostWorth;
    fmt::print("  {:10}{}{}\n", raid.id, income.Describe(), isFine ? "" : "  <--");
    return isFine;
}

// --- Weeks of raids

// The avatar and the deck of somebody who plays 40 minutes a day.
struct Progress {
    int day;  // from which on
    std::int32_t avatarLevel, deckScore;
};
// Has to be sorted by day, as Player does a binary search, and to begin no later than the first
// period.
constexpr Progress Progresses[] = {{7, 12, 1050}, {14, 17, 1500}, {28, 26, 2000}, {70, 40, 3300}};

// Days on which raids should bring so much gold, or what is worth as much.
struct Period {
    int firstDay, days;
    double worthADay;
};
// Planned battles point at these entries, and CheckPeriod tells periods apart by their addresses.
constexpr Period Periods[] = {{7, 21, 950}, {70, 28, 2200}};

// A battle that somebody wants to win, in one of the two raids of each week.
struct PlannedBattle {
    const Period* period;
    int halfWeek;
    RaidGradeKey grade;
    std::size_t index;  // on the map

    const Progress& Player() const {
        // In whole days: half week 3 of the period from day 7 is day 7 + 21 / 2 = 17, so the
        // player is the one of day 14.
        const int day = period->firstDay + halfWeek * 7 / 2;
        return *std::prev(std::ranges::upper_bound(Progresses, day, {}, &Progress::day));
    }
    // Returns null if the grade isn't open to the player, or its map has fewer battles.
    std::shared_ptr<RaidBattleLocation> Location() const {
        const Engine::DateTime start(2027, 1, 4, 12, 0, 0, Engine::DateKind::Utc);
        // 84 hours are half a week; Player rounds the same span down to whole days.
        const auto now = start + TimeSpan::FromDays(period->firstDay) + TimeSpan::FromHours(84 * halfWeek);
        const auto& raids = Configuration().Raids();
        // Finds the raid that is running at that time. The schedules need to have one for each
        // half week that is planned.
        const auto raid = std::ranges::find_if(
            raids, [&](const LibRaid& each) { return each.scheduler.GetCurrentGeneration(now) >= 0; });
        const std::int32_t level = Configuration().GetRequiredAvatarLevel(raid->grades.At(grade));
        if (Player().avatarLevel < level) return nullptr;
        const std::int32_t generation = raid->scheduler.GetCurrentGeneration(now);
        auto location = std::make_shared<RaidBattleLocation>(*raid, grade, generation);
        const auto battles = BattlesOf(*location);
        // PlanBattles plans the same number of battles for each map without knowing its size, so
        // those beyond the last are dropped here.
        if (index >= battles.size()) return nullptr;
        location->SetMapNode(*battles[index]);
        return location;
    }
};

std::vector<PlannedBattle> PlanBattles() {
    constexpr std::size_t MostBattles = 6;  // on a map
    std::vector<PlannedBattle> battles;
    for (const Period& period : Periods) {
        // A period of 21 days has 21 * 2 / 7 = 6 half weeks, one of 28 days has 8.
        for (int halfWeek = 0; halfWeek < period.days * 2 / 7; ++halfWeek) {
            for (const RaidGradeKey grade : Engine::Enum::Values<RaidGradeKey>()) {
                // Stores an index and no location, so that planning needs no game configuration.
                for (std::size_t i = 0; i < MostBattles; ++i) battles.push_back({&period, halfWeek, grade, i});
            }
        }
    }
    return battles;
}

struct PlayedBattle {
    // Stays 0 if the planned battle has no location.
    int tries = 0;
    int stars = 0;
    float seconds = 0;  // of all tries
};

// Who loses tries once more.
PlayedBattle Play(PlayersBattle& battle, const PlannedBattle& planned) {
    constexpr int MostTries = 2;
    PlayedBattle played;
    const auto location = planned.Location();
    if (!location) return played;
    SetPlayer(battle, planned.Player().avatarLevel, location->Raid().id == "equipment");
    // Scales the deck to the player's score: 1500 against a battle's 1200 is a share of 1.25.
    const float share = static_cast<float>(planned.Player().deckScore) / static_cast<float>(DeckScoreOf(*location));
    while (played.stars == 0 && played.tries < MostTries) {
        // The number of the try is also its seed: 1, then 2.
        const EventOutcome outcome = PlayEventBattle(battle, location, share, ++played.tries);
        played.stars = outcome.stars;
        played.seconds += outcome.seconds;
    }
    return played;
}

// Returns whether raids bring what they should.
bool CheckPeriod(const Period& period, std::span<const PlannedBattle> planned, std::span<const PlayedBattle> played) {
    Income income;
    for (std::size_t i = 0; i < planned.size(); ++i) {
        // Battles of other periods are skipped but keep their place, since planned and played
        // share their indices.
        const auto location = planned[i].period == &period ? planned[i].Location() : nullptr;
        if (!location) continue;
        const LibRaidGrade& grade = location->Raid().grades.At(planned[i].grade);
        income.battles += played[i].tries;
        income.seconds += played[i].seconds;
        income.energy += played[i].tries * grade.levelEnergyCost;
        // A lost battle has cost time and energy but brings nothing.
        if (played[i].stars == 0) continue;
        income.AddVictory(*location, grade, played[i].stars);
        // The grade's own reward comes with the milestone battle, so a player who loses that one
        // goes without it.
        if (location->MapNode()->HasFlag(MapNodeFlag::MAPNODE_BIT_MILESTONE)) income.worth += ValueOf(grade.reward);
    }
    constexpr double Tolerance = 0.2;
    const double worthADay = income.worth / period.days;
    // With 950 gold a day as the aim, 760 to 1140 is fine.
    const bool isFine = std::abs(worthADay / period.worthADay - 1) <= Tolerance;
    fmt::print("\n{} days of raids, from day {} on: {}\n", period.days, period.firstDay, income.Describe());
    fmt::print("  worth {:.0f} gold a day, of {:.0f}, for {:.0f} energy{}\n", worthADay, period.worthADay,
               income.energy / period.days, isFine ? "" : "  <--");
    for (const auto& [id, count] : income.charms) fmt::print("  {} {}\n", count, Engine::Enum::Name(id));
    return isFine;
}

}  // namespace

bool CheckRaids(std::span<char*> words) {
    std::vector<int> numbers;
    std::vector<std::string_view> names;
    std::vector<RaidGradeKey> grades;
    for (const std::string_view word : words) {
        int number = 0;
        if (word == "raids") continue;
        // Grades are tried first, then numbers, and what is left is taken for a raid's name. The
        // order of the words therefore matters only between numbers.
        if (const auto grade = Find<RaidGradeKey>(word)) {
            grades.push_back(*grade);
        } else if (std::from_chars(word.data(), word.data() + word.size(), number).ec == std::errc()) {
            numbers.push_back(number);
        } else {
            names.push_back(word);
        }
    }
    // The first number is the battles for each deck, the second the seed to begin with. Another
    // seed gives other generations.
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
            if (!grades.empty() && std::ranges::find(grades, grade) == grades.end()) continue;
            for (const Deck& deck : DecksFor(raid)) trials.push_back({raid, grade, deck});
        }
    }
    if (trials.empty()) throw std::runtime_error("there is no such raid");
    SharedOutcomes<EventOutcome> outcomes(trials.size() * battles);
    outcomes.Fill([&](PlayersBattle& battle, std::size_t i) {
        // Outcomes lie trial by trial. With 40 battles each, index 85 belongs to trial 2 and is 5
        // seeds after the first.
        const Trial& trial = trials[i / battles];
        return Play(battle, *Configuration().GetRaid(trial.raid), trial.grade, trial.deck,
                    firstSeed + static_cast<std::int32_t>(i % battles));
    });

    bool isFine = true;
    std::map<std::string_view, std::map<RaidGradeKey, double>> seconds;  // of battles with the full deck score
    for (std::size_t i = 0; i < trials.size(); ++i) {
        const auto results = outcomes.Get().subspan(i * battles, battles);
        const auto& [raid, grade, deck] = trials[i];
        // True for the first deck of each raid and grade, as their trials follow one another.
        if (i == 0 || trials[i - 1].raid != raid || trials[i - 1].grade != grade) {
            fmt::print("{} {}, deck score {:.0f}\n", raid, Engine::Enum::Name(grade),
                       Average(results, &EventOutcome::score));
            seconds[raid][grade] = Average(results, &EventOutcome::seconds);
        }
        const double won = Average(results, &EventOutcome::won);
        const bool misses = won < deck.fewestWins || won > deck.mostWins;
        // One miss settles the result, but the loop goes on so that the other decks are printed,
        // too.
        isFine = isFine && !misses;
        fmt::print("  {:14}{}{}\n", deck.name, Describe(results), misses ? "  <--" : "");
        fmt::print("              {}\n", DescribeLevels(results));
    }
    // A choice of raids or grades may leave out battle times that CheckAllGrades needs.
    if (!names.empty() || !grades.empty()) return isFine;

    const std::vector<PlannedBattle> planned = PlanBattles();
    SharedOutcomes<PlayedBattle> played(planned.size());
    played.Fill([&](PlayersBattle& battle, std::size_t i) { return Play(battle, planned[i]); });
    const TestBattle battle;  // has the game's configuration
    fmt::print("\nAll grades\n");
    // The right side of &= is evaluated in any case, so each raid and period is printed even after
    // one has failed.
    for (const auto& [raid, ofGrades] : seconds) isFine &= CheckAllGrades(*Configuration().GetRaid(raid), ofGrades);
    for (const Period& period : Periods) isFine &= CheckPeriod(period, planned, played.Get());
    return isFine;
}

}  // namespace Qarn

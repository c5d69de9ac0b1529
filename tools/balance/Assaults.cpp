#include "balance/Assaults.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "balance/EventBattles.h"
#include "balance/SharedOutcomes.h"
#include "balance/Trials.h"
#include "balance/Worth.h"
#include "config/LibAssaultsData.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibraryManager.h"
#include "levels/locations/AssaultBattleLocation.h"
#include "map/WorldMapData.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "server/EventSchedule.h"
#include "server/ServerSetup.h"

namespace Qarn {

namespace {

using Cards = std::vector<std::pair<CardGroup, std::string>>;
using enum CardGroup;

struct Deck {
    AffinityDomain affinity;  // Neutral for cards of all kinds
    float share;              // of the score that the battle names; 0 for only the card that the assault lends
    double fewestWins, mostWins;
    Cards cards;
};

// Those of one affinity have cards that players find early.
const Deck Decks[] = {
    {AffinityDomain::Neutral, 1, 0.9, 1, {}},
    {AffinityDomain::Neutral, 0.8f, 0.7, 1, {}},
    {AffinityDomain::Neutral, 0, 0, 0.5, {}},
    {AffinityDomain::Sun,
     1,
     0,
     1,
     {{TOWER, "cannon"},
      {TOWER, "spear_thrower"},
      {UNIT, "templar"},
      {SPELL, "meteor"},
      {TOWER, "pepper_mill"},
      {SPELL, "big_bomb"},
      {UNIT, "tin_soldier"}}},
    {AffinityDomain::Moon,
     1,
     0,
     1,
     {{TOWER, "mage"},
      {TOWER, "herb_witch"},
      {UNIT, "ranger"},
      {SPELL, "poison_cloud"},
      {TOWER, "gravedigger"},
      {SPELL, "glyph"},
      {UNIT, "acrobat"}}},
    {AffinityDomain::Cloud,
     1,
     0,
     1,
     {{TOWER, "archer"},
      {TOWER, "snowman"},
      {UNIT, "sheepdog"},
      {SPELL, "freeze"},
      {TOWER, "lookout"},
      {SPELL, "chain_lightning"},
      {UNIT, "cook"}}},
};
constexpr AffinityDomain Affinities[] = {AffinityDomain::Sun, AffinityDomain::Moon, AffinityDomain::Cloud};
constexpr std::int32_t FirstDay = 20'820;  // since 1970, in the year 2027

const GameConfigs::LibAssaultsData& Configuration() {
    return GameManager::Instance()->LibraryManager()->AssaultsData();
}
const GameConfigs::LibAssault& Pibbin() { return *Configuration().GetAssault(AssaultId::Pibbin); }

// Each seed is another day, and the next battle of its map.
EventOutcome Play(PlayersBattle& battle, AssaultGradeId grade, AffinityDomain affinity, const Deck& deck,
                  std::int32_t seed) {
    const GameConfigs::LibraryManager& library = *GameManager::Instance()->LibraryManager();
    NetworkTimeManager::Instance().SetNetworkTimestamp({2027, 1, 1, 18, 0, 0, Engine::DateKind::Utc});
    GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(library.DefaultPlayerSaveData()));
    GameManager::PlayerSave()->SetAvatarLevel(Pibbin().grades.At(grade).requiredAvatarLevel);
    battle.hasAffinities = true;
    battle.chosenCards = deck.cards;
    const auto location = std::make_shared<AssaultBattleLocation>(
        Pibbin(), grade, AssaultBattleLocation::Play{.dailyGeneration = FirstDay + seed, .affinity = affinity});
    location->SetMapNode(BattleFor(*location, seed));
    float share = deck.share;
    if (share == 0) {
        const Card lent = *location->LentCard();
        const auto& card = lent.CardDescriptor().base;
        battle.chosenCards = {{card.group, card.file}};
        share = static_cast<float>(lent.Score()) / static_cast<float>(DeckScoreOf(*location));
    }
    return PlayEventBattle(battle, location, share, seed);
}

// --- What assaults bring

// Somebody who wins all stars of one grade each day of an assault.
void PrintMonth() {
    constexpr int Days = 30;
    constexpr double BattleMinutes = 3;
    ServerSetup setup;
    setup.assaults = {AssaultId::Pibbin};
    const Engine::DateTime start(2027, 3, 1, 18, 0, 0, Engine::DateKind::Utc);
    fmt::print("\n30 days of assaults, all stars of a grade\n");
    for (const auto& [id, grade] : Pibbin().grades) {
        double worth = 0, minutes = 0, longest = 0;
        int gems = 0;
        std::map<std::int64_t, int> starsOfEvents;
        for (int day = 0; day < Days; ++day) {
            const Engine::DateTime now = start + Engine::TimeSpan::FromDays(day);
            const Json schedule = EventSchedule::Assaults(setup, now);
            GameConfigs::AssaultSchedule event;
            if (schedule.Has("CurrentAssault")) event.Load(schedule["CurrentAssault"]);
            if (!event.IsVisible(now)) continue;
            const std::int32_t generation = Pibbin().scheduler.GetCurrentGeneration(now);
            const AssaultBattleLocation location(Pibbin(), id, {.dailyGeneration = generation});
            const auto battles = BattlesOf(location);
            for (const MapNodeData* node : battles) {
                worth += grade.levelRewardGold + ValueOf(grade.GetLevelRewardsForGeneration(generation, node->tag));
            }
            worth += ValueOf(grade.rewardPerfect);
            for (const RewardItem& reward : grade.rewardPerfect) {
                gems += reward.type == RewardItemType::GEMS ? reward.count : 0;
            }
            const double time = static_cast<double>(battles.size()) * BattleMinutes;
            minutes += time;
            longest = std::max(longest, time);
            starsOfEvents[event.Generation()] += location.WorldMapData()->GetMaxStars();
        }
        const std::int32_t cost = Configuration().GetShardData().forgeCost;
        fmt::print("  {:7} worth {:.0f} gold a day, {:.0f} a minute; {} gems; at most {:.0f} minutes a day\n",
                   Engine::Enum::Name(id), worth / Days, worth / minutes, gems, longest);
        for (const auto& [generation, count] : starsOfEvents) {
            fmt::print("          event {}: {} stars, {} shards, of which a card needs {}: {:.0f}% of the stars\n",
                       generation, count, count * grade.shardsPerStar, cost,
                       100.0 * cost / std::max(count * grade.shardsPerStar, 1));
        }
    }
}

}  // namespace

bool CheckAssaults(std::span<char*> words) {
    std::vector<int> numbers;
    for (const std::string_view word : words) {
        int number = 0;
        if (std::from_chars(word.data(), word.data() + word.size(), number).ec == std::errc())
            numbers.push_back(number);
    }
    const auto battles = numbers.empty() ? 40 : static_cast<std::size_t>(std::max(numbers[0], 1));
    const std::int32_t firstSeed = numbers.size() < 2 ? 0 : std::max(numbers[1], 0);
    struct Trial {
        AssaultGradeId grade;
        AffinityDomain affinity;
        const Deck* deck;
    };
    std::vector<Trial> trials;
    for (const AssaultGradeId grade : Engine::Enum::Values<AssaultGradeId>()) {
        for (const AffinityDomain affinity : Affinities) {
            for (const Deck& deck : Decks) trials.push_back({grade, affinity, &deck});
        }
    }
    SharedOutcomes<EventOutcome> outcomes(trials.size() * battles);
    outcomes.Fill([&](PlayersBattle& battle, std::size_t i) {
        const Trial& trial = trials[i / battles];
        return Play(battle, trial.grade, trial.affinity, *trial.deck,
                    firstSeed + static_cast<std::int32_t>(i % battles));
    });

    bool isFine = true;
    for (std::size_t i = 0; i < trials.size(); ++i) {
        const auto [grade, affinity, deck] = trials[i];
        const auto played = outcomes.Get().subspan(i * battles, battles);
        if (deck == std::begin(Decks)) {
            fmt::print("{} under the affinity {}, deck score {:.0f}\n", Engine::Enum::Name(grade),
                       Engine::Enum::Name(affinity), Average(played, &EventOutcome::score));
        }
        const double won = Average(played, &EventOutcome::won);
        const bool misses = won < deck->fewestWins || won > deck->mostWins;
        isFine = isFine && !misses;
        const std::string name = deck->share == 0 ? "only the lent card"
                                 : deck->affinity == AffinityDomain::Neutral
                                     ? fmt::format("{:.0f}% of the score", 100 * deck->share)
                                     : fmt::format("only {}", Engine::Enum::Name(deck->affinity));
        fmt::print("  {:18}{}{}\n", name, Describe(played), misses ? "  <--" : "");
        fmt::print("                  {}\n", DescribeLevels(played));
    }
    const TestBattle battle;  // has the game's configuration
    PrintMonth();
    return isFine;
}

}  // namespace Qarn

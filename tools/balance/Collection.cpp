#include "balance/Collection.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <fstream>
#include <functional>
#include <map>
#include <numeric>
#include <set>
#include <stdexcept>
#include <string_view>
#include <utility>
#include <vector>

#include "balance/Trials.h"
#include "cards/library/CardsGenerator.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "combat/units/UnitType.h"
#include "engine/base/Enum.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/files/Assets.h"
#include "support/CampaignLevels.h"
#include "support/TestBattle.h"

namespace Qarn {

namespace {

using CardName = std::pair<CardGroup, std::string>;
using Deck = std::vector<CardName>;
constexpr const char* NoCard = "";  // in an empty place

// How many cards of each group a deck of six has.
constexpr std::pair<CardGroup, std::size_t> Places[] = {
    {CardGroup::TOWER, 3}, {CardGroup::UNIT, 1}, {CardGroup::SPELL, 2}};

// Returns the names of all cards of a group. Needs the configuration.
std::vector<std::string> FilesOf(CardGroup group) {
    std::vector<std::string> files;
    for (const CardBaseId id : GameManager::Instance()->FuseEvolveCardLibrary()->GetCardBaseIds(group))
        files.push_back(CardsGenerator::GenerateCardsByIds({id}, false).at(0).CardDescriptor().base.file);
    return files;
}

std::map<CardGroup, std::vector<std::string>> AllCards() {
    TestBattle game;  // loads the configuration
    std::map<CardGroup, std::vector<std::string>> cards;
    for (const auto& [group, places] : Places) cards.emplace(group, FilesOf(group));
    return cards;
}

// In each group, one deck in four has an empty place, so that the others can be compared with it.
Deck RandomDeck(std::map<CardGroup, std::vector<std::string>>& cards, Engine::Random& random) {
    constexpr std::int32_t DecksForEachEmptyPlace = 4;
    Deck deck;
    for (const auto& [group, places] : Places) {
        std::vector<std::string>& choice = cards[group];
        for (std::size_t i = 0; i < places; ++i) {
            const auto rest = static_cast<std::int32_t>(choice.size() - i);
            std::swap(choice[i], choice[i + static_cast<std::size_t>(random.Next(rest))]);
            deck.emplace_back(group, choice[i]);
        }
        if (random.Next(DecksForEachEmptyPlace) == 0) deck.back().second = NoCard;
    }
    return deck;
}

// The lives that a battle cost, and one more for each wave that didn't come to it.
double Loss(const Outcome& outcome) {
    const auto last = std::ranges::find_if(outcome.livesLost.rbegin(), outcome.livesLost.rend(), std::identity());
    const auto wavesSeen = static_cast<int>(outcome.livesLost.rend() - last);
    return outcome.LivesLost() + (outcome.won ? 0 : std::max(outcome.waves - wavesSeen, 0));
}

// How many lives something saves, and how far chance may have changed that.
struct Saving {
    double lives = 0, error = 0;

    // Chance alone brings one card in forty so far.
    bool IsClear() const { return lives > 2 * error; }
};

// Of the differences between pairs of battles.
Saving SavingOf(std::span<const double> differences) {
    const auto count = static_cast<double>(differences.size());
    const double mean = std::accumulate(differences.begin(), differences.end(), 0.0) / count;
    double squares = 0;
    for (const double difference : differences) squares += (difference - mean) * (difference - mean);
    return {mean, std::sqrt(squares / std::max(count - 1, 1.0) / count)};
}

// What a card saves, compared with an empty place and with the average card of its group.
struct Effect {
    Saving thanNone, thanOthers;
};

using Effects = std::map<CardName, Effect>;

// Finds the effects whose sums for all decks come closest to the results, so that no card is blamed for the others of
// its decks.
Effects EffectsIn(std::span<const Trial> trials, std::span<const Outcome> outcomes) {
    std::vector<double> unexplained;  // lives lost in each battle
    std::map<CardName, std::vector<std::size_t>> battlesWith;
    const double average = Average(outcomes, Loss);
    for (std::size_t i = 0; i < trials.size(); ++i) {
        unexplained.push_back(Loss(outcomes[i]) - average);
        for (const CardName& card : trials[i].deck) battlesWith[card].push_back(i);
    }

    std::map<CardName, double> saved;
    constexpr int Rounds = 20;
    for (int round = 0; round < Rounds; ++round) {
        for (const auto& [card, battles] : battlesWith) {
            double lost = 0;
            for (const std::size_t i : battles) lost += unexplained[i];
            lost /= static_cast<double>(battles.size());
            saved[card] -= lost;
            for (const std::size_t i : battles) unexplained[i] -= lost;
        }
    }

    const double squares = std::inner_product(unexplained.begin(), unexplained.end(), unexplained.begin(), 0.0);
    const auto count = static_cast<double>(trials.size());
    const double freedom = std::max(count - static_cast<double>(saved.size()), 1.0);
    const auto errorOf = [&](const CardName& card) {
        return std::sqrt(squares * count / static_cast<double>(battlesWith[card].size())) / freedom;
    };
    std::map<CardGroup, std::pair<double, double>> groups;  // sum and number of their cards
    for (const auto& [card, lives] : saved) {
        if (card.second == NoCard) continue;
        groups[card.first].first += lives;
        ++groups[card.first].second;
    }
    Effects effects;
    for (const auto& [card, lives] : saved) {
        if (card.second == NoCard) continue;
        const CardName none(card.first, NoCard);
        const auto& [sum, cards] = groups[card.first];
        const double error = errorOf(card);
        effects[card] = {.thanNone = {lives - saved[none], std::hypot(error, errorOf(none))},
                         .thanOthers = {lives - sum / cards, error}};
    }
    return effects;
}

// Returns the cards that help most, as many as there are places for.
std::string BestDeck(const Effects& effects) {
    std::vector<std::string> deck;
    for (const auto& [group, places] : Places) {
        std::vector<std::pair<double, std::string>> best;
        for (const auto& [card, effect] : effects) {
            if (card.first == group) best.emplace_back(-effect.thanOthers.lives, card.second);
        }
        std::ranges::sort(best);
        best.resize(std::min(best.size(), places));
        std::ranges::sort(best, {}, [](const auto& each) { return each.second; });
        for (const auto& [lives, card] : best) deck.push_back(card);
    }
    return fmt::format("{}", fmt::join(deck, ", "));
}

constexpr std::size_t FewestLevels = 3;  // in which each card should help

// Names the levels in which a card saves most, with the lives. They are negative, so that the most come first.
std::string FirstOf(std::vector<std::pair<double, std::string>>& levels) {
    std::ranges::sort(levels);
    std::string names;
    for (std::size_t i = 0; i < std::min(levels.size(), FewestLevels); ++i)
        names += fmt::format(" {} {:.1f}", levels[i].second, -levels[i].first);
    return names;
}

// Returns the name of the campaign map that has the level.
std::string LandOf(std::string_view level) {
    for (const std::string land : {"meadow", "hills", "snow"}) {
        std::ifstream rows("content/worldmap/" + land + ".txt");
        for (std::string row; std::getline(rows, row);) {
            if (row.starts_with("mapnode ") && row.ends_with(fmt::format("// {}", level))) return land;
        }
    }
    return "";
}

// --- Answers

// Returns the enemies of the bestiary.
std::vector<const UnitType*> Enemies() {
    constexpr std::string_view Folder = "unitData";
    std::vector<const UnitType*> enemies;
    for (const std::string& path : Engine::Assets::Paths(Folder)) {
        const std::string key = path.substr(Folder.size() + 1, path.rfind('.') - Folder.size() - 1);
        const UnitType* type = UnitType::GetBestiaryUnitType(key);
        if (type && !type->bestiaryIgnore) enemies.push_back(type);
    }
    return enemies;
}

// Lets a group of an enemy walk past an archer and, unless it is null, the card. Returns the health that they lose, in
// parts of a group's health.
double Hurt(TestBattle& battle, const UnitType& enemy, const Card* card) {
    constexpr float GroupToughness = 500, SecondsBetween = 0.8f, MostSeconds = 60;
    battle.StartRows();
    battle.Tower("archer", 1);
    if (card && card->GetTowerType()) battle.Tower(card->CardDescriptor().base.file, 0);
    if (card && card->GetUnitType())
        battle.fight->UnitsController().CreateHero(*card->GetUnitType(), {600, 384}, false, 0, card);
    battle.CallWave();

    const float toughness = enemy.health * enemy.velocity / 30;
    const auto count = static_cast<std::size_t>(std::clamp(std::lround(GroupToughness / toughness), 1l, 20l));
    std::vector<std::pair<const UnitModel*, float>> walkers;  // and the health that each has left
    for (float time = 0; time < MostSeconds; time += SecondsBetween) {
        if (walkers.size() < count) walkers.emplace_back(&battle.Walker(enemy), 1.0f);
        battle.Step(SecondsBetween);
        for (auto& [walker, left] : walkers) {
            if (!walker->escaped) left = std::max(walker->CurrentHealth() / walker->MaxHealth(), 0.0f);
        }
    }
    double left = 0;
    for (const auto& [walker, health] : walkers) left += health;
    return 1 - left / static_cast<double>(count);
}

}  // namespace

bool PrintCollection(std::span<const std::string> levels, LevelDifficulty difficulty, int decks, int seed) {
    auto cards = AllCards();
    std::vector<Trial> trials;
    // Each level has other decks, so that a card with bad company in one of them has better company elsewhere.
    Engine::Random random(seed);
    for (const std::string& level : levels) {
        for (int i = 0; i < decks; ++i) {
            Trial& trial = trials.emplace_back();
            trial.level = level;
            trial.difficulty = difficulty;
            trial.player = PlayStyle::CAREFUL;
            trial.deck = RandomDeck(cards, random);
            trial.firstSeed = seed * decks + i;
        }
    }
    const std::vector<Outcome> outcomes = PlayAll(trials, 1);

    const auto count = static_cast<std::size_t>(decks);
    std::map<CardName, std::vector<std::pair<double, std::string>>> helpsIn;
    std::map<CardName, std::size_t> winsIn;  // the number of levels
    std::map<std::string, std::pair<std::vector<Trial>, std::vector<Outcome>>> lands;
    std::map<std::string, int> bestDecks;
    fmt::print("Lives lost, and the best deck\n");
    for (std::size_t i = 0; i < levels.size(); ++i) {
        const auto played = std::span(trials).subspan(i * count, count);
        const auto results = std::span(outcomes).subspan(i * count, count);
        const Effects effects = EffectsIn(played, results);
        for (const auto& [card, effect] : effects) {
            if (effect.thanNone.IsClear()) helpsIn[card].emplace_back(-effect.thanNone.lives, levels[i]);
            winsIn[card] += effect.thanOthers.IsClear();
        }
        const std::string best = BestDeck(effects);
        ++bestDecks[best];
        fmt::print("{:18}{:5.1f}  {}\n", levels[i], Average(results, Loss), best);
        auto& [landTrials, landOutcomes] = lands[LandOf(levels[i])];
        landTrials.insert(landTrials.end(), played.begin(), played.end());
        landOutcomes.insert(landOutcomes.end(), results.begin(), results.end());
    }

    bool isFine = true;
    std::set<std::string> bestOfLands;
    fmt::print("\n");
    for (const auto& [land, battles] : lands) {
        const std::string best = BestDeck(EffectsIn(battles.first, battles.second));
        isFine &= bestOfLands.insert(best).second;
        fmt::print("{:18}       {}\n", land, best);
    }
    isFine &= 2 * bestDecks.size() > levels.size();

    fmt::print("\nLives saved on average, levels in which it wins, levels in which it helps, and the first of them\n");
    const Effects all = EffectsIn(trials, outcomes);
    for (const auto& [card, effect] : all) {
        auto& places = helpsIn[card];
        const std::string names = FirstOf(places);
        // Spells change less than chance does here. CheckSpellLevels judges them.
        const bool isRare = card.first != CardGroup::SPELL && places.size() < FewestLevels;
        const bool isEverywhere = 4 * winsIn[card] > 3 * levels.size();
        isFine &= !isRare && !isEverywhere;
        fmt::print("{:18}{:5.1f}{:4}{:4} {}{}{}\n", card.second, effect.thanNone.lives, winsIn[card], places.size(),
                   names, isRare ? "  <- helps in too few" : "", isEverywhere ? "  <- wins in too many" : "");
    }
    return isFine;
}

bool PrintAnswers() {
    constexpr double MuchBetter = 1.25;
    constexpr std::size_t FewestAnswers = 2;
    TestBattle battle;
    std::vector<const Card*> cards;
    for (const CardGroup group : {CardGroup::TOWER, CardGroup::UNIT}) {
        for (const std::string& file : FilesOf(group)) cards.push_back(&battle.NewCard(group, file));
    }
    bool isFine = true;
    fmt::print("For the same mana, these hurt the enemy more than the average card does, which is 1\n");
    for (const UnitType* enemy : Enemies()) {
        const double alone = Hurt(battle, *enemy, nullptr);
        std::vector<std::pair<double, std::string>> worths;
        double sum = 0;
        for (const Card* card : cards) {
            const double worth = (Hurt(battle, *enemy, card) - alone) / card->TypeObject().CastingCost();
            worths.emplace_back(worth, card->CardDescriptor().base.file);
            sum += std::max(worth, 0.0);
        }
        std::ranges::sort(worths, std::greater());
        const double average = sum / static_cast<double>(worths.size());
        std::string answers;
        std::size_t count = 0;
        for (const auto& [worth, card] : worths) {
            if (worth < MuchBetter * average) break;
            answers += fmt::format(" {} {:.1f}", card, worth / average);
            ++count;
        }
        isFine &= count >= FewestAnswers;
        fmt::print("{:16}{}{}\n", enemy->name, answers, count < FewestAnswers ? "  <- too few" : "");
    }
    return isFine;
}

bool CheckSpellLevels(std::span<char*> words) {
    auto cards = AllCards();
    std::vector<int> numbers;
    std::vector<std::string> spells;
    LevelDifficulty difficulty = LevelDifficulty::Hard;
    for (const char* word : words.subspan(1)) {
        const auto isWord = [&](LevelDifficulty value) { return Engine::ToLower(Engine::Enum::Name(value)) == word; };
        const auto difficulties = Engine::Enum::Values<LevelDifficulty>();
        const auto named = std::ranges::find_if(difficulties, isWord);
        if (named != difficulties.end()) {
            difficulty = *named;
        } else if (const int number = std::atoi(word); number > 0) {
            numbers.push_back(number);
        } else if (std::ranges::count(cards[CardGroup::SPELL], word) > 0) {
            spells.emplace_back(word);
        } else {
            throw std::runtime_error(fmt::format("there is no spell {}", word));
        }
    }
    const int decks = numbers.empty() ? 20 : numbers[0], seed = numbers.size() < 2 ? 1 : numbers[1];
    if (spells.empty()) spells = cards[CardGroup::SPELL];
    std::ranges::sort(spells);
    spells.insert(spells.begin(), NoCard);

    // Each deck is played with each spell in its last place, and with nothing there. Chance is the same in all of these
    // battles, so that they differ only where the spell was cast.
    std::vector<Trial> trials;
    Engine::Random random(seed);
    for (const std::string& level : CampaignLevels()) {
        for (int i = 0; i < decks; ++i) {
            Deck deck = RandomDeck(cards, random);
            for (const std::string& spell : spells) {
                Trial& trial = trials.emplace_back();
                trial.level = level;
                trial.difficulty = difficulty;
                trial.player = PlayStyle::CAREFUL;
                trial.deck = deck;
                trial.deck.back().second = NoCard;
                if (std::ranges::count(trial.deck, CardName(CardGroup::SPELL, spell)) == 0)
                    trial.deck.back().second = spell;
                trial.firstSeed = seed * decks + i;
            }
        }
    }
    const std::vector<Outcome> outcomes = PlayAll(trials, 1);

    fmt::print(
        "Lives saved on average, casts in a battle, levels in which it helps and harms, and where it helps most\n");
    bool isFine = true;
    for (std::size_t spell = 1; spell < spells.size(); ++spell) {
        std::vector<std::pair<double, std::string>> helpsIn;
        std::size_t harms = 0;
        double lives = 0, casts = 0;
        for (std::size_t level = 0; level < CampaignLevels().size(); ++level) {
            std::vector<double> saved;
            for (int i = 0; i < decks; ++i) {
                const std::size_t without =
                    (level * static_cast<std::size_t>(decks) + static_cast<std::size_t>(i)) * spells.size();
                saved.push_back(Loss(outcomes[without]) - Loss(outcomes[without + spell]));
                casts += outcomes[without + spell].lastCardUses;
            }
            const Saving saving = SavingOf(saved);
            lives += saving.lives;
            if (saving.IsClear()) helpsIn.emplace_back(-saving.lives, CampaignLevels()[level]);
            harms += Saving{-saving.lives, saving.error}.IsClear();
        }
        const auto levels = static_cast<double>(CampaignLevels().size());
        const bool isRare = helpsIn.size() < FewestLevels;
        isFine &= !isRare;
        fmt::print("{:18}{:5.2f}{:5.1f}{:4}{:4} {}{}\n", spells[spell], lives / levels, casts / levels / decks,
                   helpsIn.size(), harms, FirstOf(helpsIn), isRare ? "  <- helps in too few" : "");
    }
    return isFine;
}

}  // namespace Qarn

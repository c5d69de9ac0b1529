/*
 * Makes trials with random decks for given levels, and has helpers to score and list results.
 * RandomDeckTrials loads the card names once and draws the decks from a single random generator,
 * so the same options, levels and cards give the same decks. Read turns command words into those
 * options.
 */
#include "balance/RandomDecks.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <map>

#include "balance/Words.h"
#include "cards/library/CardsGenerator.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "engine/base/Random.h"
#include "support/TestBattle.h"

namespace Qarn {

RandomDeckOptions RandomDeckOptions::Read(std::span<char*> words, LevelDifficulty difficulty) {
    RandomDeckOptions options{.difficulty = difficulty, .names = {}};
    bool hasDecks = false;
    for (const char* word : words) {
        if (const auto named = Find<LevelDifficulty>(word)) {
            // The first positive number is the number of decks, a later one the seed. std::atoi
            // gives 0 for other words, so they count as names.
            options.difficulty = *named;
        } else if (const int number = std::atoi(word); number > 0) {
            (hasDecks ? options.seed : options.decks) = number;
            hasDecks = true;
        } else {
            options.names.emplace_back(word);
        }
    }
    return options;
}

std::vector<std::string> FilesOf(CardGroup group) {
    std::vector<std::string> files;
    for (const CardBaseId id : GameManager::Instance()->FuseEvolveCardLibrary()->GetCardBaseIds(group))
        files.push_back(CardsGenerator::GenerateCardsByIds({id}, false).at(0).CardDescriptor().base.file);
    return files;
}

static std::map<CardGroup, std::vector<std::string>> AllCards() {
    TestBattle game;  // loads the configuration
    std::map<CardGroup, std::vector<std::string>> cards;
    // FilesOf reads the card library, so the game above has to exist first.
    for (const auto& [group, places] : Places) cards.emplace(group, FilesOf(group));
    return cards;
}

static std::vector<CardName> RandomDeck(std::map<CardGroup, std::vector<std::string>>& cards, Engine::Random& random) {
    constexpr std::int32_t DecksForEachEmptyPlace = 4;
    std::vector<CardName> deck;
    for (const auto& [group, places] : Places) {
        std::vector<std::string>& choice = cards[group];
        for (std::size_t i = 0; i < places; ++i) {
            const auto rest = static_cast<std::int32_t>(choice.size() - i);
            // A partial shuffle: files before i are taken already, so none is drawn twice. With 5
            // files and i = 1, it chooses among indices 1 to 4. A group needs at least as many
            // files as places.
            std::swap(choice[i], choice[i + static_cast<std::size_t>(random.Next(rest))]);
            deck.emplace_back(group, choice[i]);
        }
        if (random.Next(DecksForEachEmptyPlace) == 0) deck.back().second = NoCard;
    }
    return deck;
}

std::vector<Trial> RandomDeckTrials(std::span<const std::string> levels, const RandomDeckOptions& options) {
    auto cards = AllCards();
    std::vector<Trial> trials;
    // Each level has other decks, so that a card with bad company in one of them has better company elsewhere.
    Engine::Random random(options.seed);
    for (const std::string& level : levels) {
        for (int i = 0; i < options.decks; ++i) {
            Trial& trial = trials.emplace_back();
            trial.level = level;
            trial.difficulty = options.difficulty;
            trial.player = PlayStyle::CAREFUL;
            trial.deck = RandomDeck(cards, random);
            // With seed 3 and 10 decks, deck 4 begins at 34, and the decks of seed 4 begin at 40.
            trial.firstSeed = options.seed * options.decks + i;
        }
    }
    return trials;
}

double Loss(const Outcome& outcome) {
    // Searches from the end for the last wave that cost a life. With losses of 0, 2, 0, 1, 0 that
    // makes 4 waves seen, so a lost battle of 10 waves adds 6.
    const auto last = std::ranges::find_if(outcome.livesLost.rbegin(), outcome.livesLost.rend(), std::identity());
    const auto wavesSeen = static_cast<int>(outcome.livesLost.rend() - last);
    return outcome.LivesLost() + (outcome.won ? 0 : std::max(outcome.waves - wavesSeen, 0));
}

std::string FirstOf(std::vector<std::pair<double, std::string>>& levels) {
    // The numbers come negated, so sorting puts the greatest first, and printing turns the sign
    // back. The caller's list is reordered.
    std::ranges::sort(levels);
    std::string names;
    for (std::size_t i = 0; i < std::min(levels.size(), FewestLevels); ++i)
        names += fmt::format(" {} {:.1f}", levels[i].second, -levels[i].first);
    return names;
}

}  // namespace Qarn

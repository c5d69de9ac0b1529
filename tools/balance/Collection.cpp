#include "balance/Collection.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <map>
#include <numeric>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "balance/RandomDecks.h"
#include "balance/Trials.h"
#include "support/CampaignLevels.h"

namespace Qarn {

namespace {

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

}  // namespace

bool CheckCollection(std::span<char*> words) {
    const auto options = RandomDeckOptions::Read(words.subspan(1), LevelDifficulty::Normal);
    const std::vector<std::string>& levels = options.names.empty() ? CampaignLevels() : options.names;
    const std::vector<Trial> trials = RandomDeckTrials(levels, options);
    const std::vector<Outcome> outcomes = PlayAll(trials, 1);

    const auto count = static_cast<std::size_t>(options.decks);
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

}  // namespace Qarn

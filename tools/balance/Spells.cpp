/*
 * Judges spells in two ways. One measures in a test battle what each spell is worth for its mana,
 * and sets that against the score of its card. The other plays the same random decks with and
 * without each spell, and looks at the lives saved in each level. There the outcomes lie in one
 * flat list, ordered by level, deck and spell, and the evaluation finds its pairs by that order
 * alone.
 */
#include "balance/Spells.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numeric>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "balance/RandomDecks.h"
#include "balance/Trials.h"
#include "cards/library/CardsGenerator.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "support/CampaignLevels.h"
#include "support/SpellTrial.h"
#include "support/TestBattle.h"

namespace Qarn {

// Each rank is tried with a card of its own, but the mana column shows the cost at rank 3, the
// last one read.
void PrintSpells() {
    TestBattle battle;
    SpellTrial trial(battle);
    fmt::print("Health for 100 mana at each rank, in parts of what the card's score promises\n");
    fmt::print("{:18}{:>5}{:>7}{:>7}{:>7}\n", "", "mana", "rank 1", "2", "3");
    for (const CardBaseId id : GameManager::Instance()->FuseEvolveCardLibrary()->GetCardBaseIds(CardGroup::SPELL)) {
        const std::string& file = CardsGenerator::GenerateCardsByIds({id}, false).at(0).CardDescriptor().base.file;
        std::string line;
        std::int32_t cost = 0;
        for (std::int32_t rank = 1; rank <= 3; ++rank) {
            const Card& card = battle.NewCard(CardGroup::SPELL, file, rank);
            cost = card.TypeObject().CastingCost();
            // Scales the worth to 100 mana and a score of 100. With a cost of 40 and a score of
            // 150, this is 0.6, so a worth of 90 is printed as 150.
            const float promised = static_cast<float>(cost * card.Score()) / 10'000;
            const float worth = trial.Worth(file, rank) / promised;
            line += worth > 0 ? fmt::format("{:7.0f}", worth) : "      -";
        }
        fmt::print("{:18}{:5}{}\n", file, cost, line);
    }
}

// Of the differences between pairs of battles.
static Saving SavingOf(std::span<const double> differences) {
    // The error is the standard error of the mean. Differences of 1, 0, 2 and 1 have the mean 1
    // and the error sqrt(2 / 3 / 4) = 0.41, which is clear, as 1 > 0.82. With a single difference,
    // the divisor stays 1 and the error is 0.
    const auto count = static_cast<double>(differences.size());
    const double mean = std::accumulate(differences.begin(), differences.end(), 0.0) / count;
    double squares = 0;
    for (const double difference : differences) squares += (difference - mean) * (difference - mean);
    return {mean, std::sqrt(squares / std::max(count - 1, 1.0) / count)};
}

// Returns the spells to play: first none, and then those that the words name, or all.
static std::vector<std::string> SpellsOf(const RandomDeckOptions& options) {
    const TestBattle game;  // has the configuration
    std::vector<std::string> spells = FilesOf(CardGroup::SPELL);
    for (const std::string& name : options.names) {
        // A wrong name ends the run here, before any battle is played.
        if (std::ranges::count(spells, name) == 0) throw std::runtime_error(fmt::format("there is no spell {}", name));
    }
    if (!options.names.empty()) spells = options.names;
    std::ranges::sort(spells);
    // Has to come first, because the evaluation takes index 0 as the battle without a spell.
    spells.insert(spells.begin(), NoCard);
    return spells;
}

bool CheckSpellLevels(std::span<char*> words) {
    const auto options = RandomDeckOptions::Read(words.subspan(1), LevelDifficulty::Hard);
    const std::vector<std::string> spells = SpellsOf(options);
    // Each deck is played with each spell in its last place, and with nothing there. Chance is the same in all of these
    // battles, so that they differ only where the spell was cast.
    std::vector<Trial> trials;
    for (const Trial& drawn : RandomDeckTrials(CampaignLevels(), options)) {
        for (const std::string& spell : spells) {
            Trial& trial = trials.emplace_back(drawn);
            // Emptied before the search below, so that the card drawn for this place doesn't count
            // as a duplicate.
            trial.deck.back().second = NoCard;
            // A deck that has the spell in another place keeps the last one empty. Its battle is
            // then the same as the one without, and the spell saves nothing there.
            if (std::ranges::count(trial.deck, CardName(CardGroup::SPELL, spell)) == 0) {
                trial.deck.back().second = spell;
            }
        }
    }
    // One seed for each trial keeps the index of an outcome equal to that of its trial.
    const std::vector<Outcome> outcomes = PlayAll(trials, 1);

    const auto decks = static_cast<std::size_t>(options.decks);
    fmt::print(
        "Lives saved on average, casts in a battle, levels in which it helps and harms, and where it helps most\n");
    bool isFine = true;
    for (std::size_t spell = 1; spell < spells.size(); ++spell) {
        std::vector<std::pair<double, std::string>> helpsIn;
        std::size_t harms = 0;
        double lives = 0, casts = 0;
        for (std::size_t level = 0; level < CampaignLevels().size(); ++level) {
            std::vector<double> saved;
            for (std::size_t i = 0; i < decks; ++i) {
                // With 20 decks and 5 entries in `spells`, deck 3 of level 2 starts at (2 * 20 +
                // 3) * 5 = 215, and its battle with spell 4 is at 219.
                const std::size_t without = (level * decks + i) * spells.size();
                saved.push_back(Loss(outcomes[without]) - Loss(outcomes[without + spell]));
                casts += outcomes[without + spell].lastCardUses;
            }
            const Saving saving = SavingOf(saved);
            lives += saving.lives;
            if (saving.IsClear()) helpsIn.emplace_back(-saving.lives, CampaignLevels()[level]);
            // The same test with the sign turned: -3 lives with an error of 1 count as harm, since
            // 3 > 2.
            harms += Saving{-saving.lives, saving.error}.IsClear();
        }
        const auto levels = static_cast<double>(CampaignLevels().size());
        const bool isRare = helpsIn.size() < FewestLevels;
        // One rare spell is enough for a bad result, but the others are still printed.
        isFine &= !isRare;
        fmt::print("{:18}{:5.2f}{:5.1f}{:4}{:4} {}{}\n", spells[spell], lives / levels, casts / levels / options.decks,
                   helpsIn.size(), harms, FirstOf(helpsIn), isRare ? "  <- helps in too few" : "");
    }
    return isFine;
}

}  // namespace Qarn

#include "battle/deck/ReadyDeck.h"

#include <algorithm>
#include <array>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "engine/base/Names.h"
#include "levels/locations/TestBattleLocation.h"
#include "shell/GameManager.h"

namespace Qarn {

namespace {

using TwoSpells = std::array<CardBaseId, 2>;

TwoSpells SpellsFor(std::string_view level) {
    using enum CardBaseId;
    static constexpr std::pair<std::string_view, TwoSpells> Spells[] = {
        {"bee_line", {SPELL_THUNDERSTORM, SPELL_CHAINLIGHTNING}},
        {"captains_visit", {SPELL_DEATHRAY, SPELL_TOTEM_OF_POISON}},
        {"dry_bridge", {SPELL_HUNGRYTEETH, SPELL_ARTILLERY}},
        {"her_majesty", {SPELL_DEATHRAY, SPELL_THUNDERSTORM}},
        {"hot_dogs", {SPELL_CHAINLIGHTNING, SPELL_HEALSPRING}},
        {"long_shadows", {SPELL_ELVENRANGERS, SPELL_LIGHTNINGGOOSE}},
        {"man_overboard", {SPELL_FREEZE, SPELL_ELVENRANGERS}},
        {"night_watch", {SPELL_CHIVALRIC_CALL, SPELL_CHAINLIGHTNING}},
        {"nobody_there", {SPELL_BEARTRAP, SPELL_BIG_BOMB}},
        {"old_friend", {SPELL_DEATHRAY, SPELL_SKYFIST}},
        {"over_the_wall", {SPELL_ELVENRANGERS, SPELL_THUNDERSTORM}},
        {"royal_visit", {SPELL_DEATHRAY, SPELL_FROSTSTORM}},
        {"short_cut", {SPELL_BIG_BOMB, SPELL_AREASLOWDOWN}},
        {"the_knot", {SPELL_CHAINLIGHTNING, SPELL_AREASLOWDOWN}},
        {"the_quarry", {SPELL_HEALSPRING, SPELL_DEATHRAY}},
        {"the_slide", {SPELL_AREASLOWDOWN, SPELL_FREEZE}},
        {"the_well", {SPELL_CHIVALRIC_CALL, SPELL_METEOR_STRIKE}},
        {"thin_ice", {SPELL_FROSTSTORM, SPELL_TOTEM_OF_POISON}},
        {"two_gates", {SPELL_CHIVALRIC_CALL, SPELL_FIRESTORM}},
        {"wasp_waist", {SPELL_DEATHRAY, SPELL_CHAINLIGHTNING}},
        {"wolf_den", {SPELL_AREASLOWDOWN, SPELL_BEARTRAP}},
        {"yeti_cave", {SPELL_FIRESTORM, SPELL_FROSTSTORM}},
    };
    const auto* found = std::ranges::find(Spells, level, [](const auto& spells) { return spells.first; });
    return found == std::end(Spells) ? TwoSpells{SPELL_METEOR_STRIKE, SPELL_FREEZE} : found->second;
}

// Returns the cards of the game that are wanted.
std::vector<Card> ImprovedCards(std::int32_t difficultyRating, auto&& isWanted) {
    constexpr std::int32_t LastRank = 3;
    const std::int32_t score = difficultyRating / TestBattleLocation::DeckSizeFor(difficultyRating);
    const FuseEvolveCardLibrary& library = *GameManager::Instance()->FuseEvolveCardLibrary();
    std::vector<Card> cards;
    for (const CardGroup group : {CardGroup::TOWER, CardGroup::UNIT, CardGroup::SPELL}) {
        for (const CardBaseId id : library.GetCardBaseIds(group)) {
            if (!isWanted(group, id)) continue;
            Card& card = cards.emplace_back(*Card::GetCard(library, {id, library.GetCardRarities(id).front()}));
            while (card.Score() < score && !card.IsMaxed() && card.Rank() <= LastRank) {
                const bool hasNextLevel = card.IsFusePossible();
                card.SetLevel(hasNextLevel ? card.Level() + 1 : Card::MINIMUM_LEVEL);
                if (!hasNextLevel) card.SetRank(card.Rank() + 1);
            }
        }
    }
    return cards;
}

}  // namespace

std::vector<Card> ReadyCardsFor(std::int32_t difficultyRating) {
    return ImprovedCards(difficultyRating, [](CardGroup, CardBaseId) { return true; });
}

std::vector<Card> ReadyDeckFor(std::string_view levelPath, std::int32_t difficultyRating) {
    const TwoSpells spells = SpellsFor(Engine::FileStem(levelPath));
    return ImprovedCards(difficultyRating, [&](CardGroup group, CardBaseId id) {
        return group != CardGroup::SPELL || std::ranges::count(spells, id) > 0;
    });
}

}  // namespace Qarn

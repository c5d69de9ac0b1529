/*
 * Builds cards for a level of a given difficulty without a player's collection. The level's file
 * name selects three helpers from a table, which join a fixed set of five. These ids serve only as
 * a filter: the cards themselves are made by walking through the library, and each is levelled up
 * until its score fits the rating. The result is therefore in the order of the library, grouped
 * into towers, heroes and spells.
 */
#include "battle/deck/ReadyDeck.h"

#include <algorithm>
#include <array>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "engine/base/Names.h"
#include "levels/locations/TestBattleLocation.h"
#include "shell/Game.h"

namespace Qarn {

namespace {

// The cards that every deck has.
constexpr std::array Basics = {CardBaseId::TOWER_ARCHER, CardBaseId::TOWER_MORTAR, CardBaseId::TOWER_ILLUMINATOR,
                               CardBaseId::UNIT_TEMPLAR, CardBaseId::UNIT_ARTEMIS};

// A tower or a hero, and two spells.
using Helpers = std::array<CardBaseId, 3>;

// Unknown levels are no error; they get a general set of a tower and two spells.
Helpers HelpersFor(std::string_view level) {
    using enum CardBaseId;
    // The order inside an entry matters: ReadyDeckFor replaces the first for a wanted tower or
    // hero and the last for a wanted spell. Keep a tower or hero in front and a spell at the end,
    // or the mix of the deck changes.
    static constexpr std::pair<std::string_view, Helpers> Levels[] = {
        {"bee_line", {UNIT_DRAKE, SPELL_THUNDERSTORM, SPELL_CHAINLIGHTNING}},
        {"captains_visit", {TOWER_JAVELIN, SPELL_DEATHRAY, SPELL_TOTEM_OF_POISON}},
        {"dry_bridge", {UNIT_IRON, SPELL_HUNGRYTEETH, SPELL_ARTILLERY}},
        {"firewood", {TOWER_SHOTGUN, SPELL_METEOR_STRIKE, SPELL_TOTEM_OF_POISON}},
        {"grandfather", {TOWER_MOONLIGHT, SPELL_DEATHRAY, SPELL_SKYFIST}},
        {"her_majesty", {UNIT_DRAKE, SPELL_DEATHRAY, SPELL_THUNDERSTORM}},
        {"horseshoe", {UNIT_ULFR, SPELL_CHAINLIGHTNING, SPELL_BEARTRAP}},
        {"hot_dogs", {TOWER_BOLAS, SPELL_CHAINLIGHTNING, SPELL_HEALSPRING}},
        {"hot_soup", {TOWER_POISONWITCH, SPELL_METEOR_STRIKE, SPELL_DEATHRAY}},
        {"last_lantern", {TOWER_VOLCANOTREE, SPELL_CHIVALRIC_CALL, SPELL_LAVAFLOOR}},
        {"last_water", {TOWER_POISONWITCH, SPELL_METEOR_STRIKE, SPELL_FREEZE}},
        {"long_shadows", {UNIT_BLINK, SPELL_ELVENRANGERS, SPELL_LIGHTNINGGOOSE}},
        {"man_overboard", {TOWER_AQUARIUM, SPELL_FREEZE, SPELL_ELVENRANGERS}},
        {"market_day", {TOWER_ROCKET, SPELL_METEOR_STRIKE, SPELL_FREEZE}},
        {"merry_go_round", {TOWER_ROCKET, SPELL_ELVENRANGERS, SPELL_METEOR_STRIKE}},
        {"night_watch", {TOWER_NECROMANCER, SPELL_CHIVALRIC_CALL, SPELL_CHAINLIGHTNING}},
        {"nobody_there", {TOWER_SCOUT, SPELL_BEARTRAP, SPELL_BIG_BOMB}},
        {"old_friend", {UNIT_BENTLEYBEAR, SPELL_DEATHRAY, SPELL_SKYFIST}},
        {"over_the_wall", {TOWER_JAVELIN, SPELL_ELVENRANGERS, SPELL_THUNDERSTORM}},
        {"royal_visit", {UNIT_HEALER, SPELL_DEATHRAY, SPELL_FROSTSTORM}},
        {"sand_in_the_gears", {TOWER_JAVELIN, SPELL_FREEZE, SPELL_ZIBBLESMASH}},
        {"short_cut", {UNIT_FURNACE, SPELL_BIG_BOMB, SPELL_AREASLOWDOWN}},
        {"snowball", {TOWER_VOLCANOTREE, SPELL_FREEZE, SPELL_BLADESTORM}},
        {"stuck_ferry", {UNIT_FROSTBEARD, SPELL_GUARDIAN_OF_TIME, SPELL_DRAGON}},
        {"summit_meeting", {TOWER_OBELISK, SPELL_THUNDERMOOSE, SPELL_DRAGON_GREEN}},
        {"the_knot", {TOWER_SNOWBALL, SPELL_CHAINLIGHTNING, SPELL_AREASLOWDOWN}},
        {"the_quarry", {UNIT_BLINK, SPELL_HEALSPRING, SPELL_DEATHRAY}},
        {"the_slide", {UNIT_FROSTBEARD, SPELL_AREASLOWDOWN, SPELL_FREEZE}},
        {"the_well", {TOWER_NECROMANCER, SPELL_CHIVALRIC_CALL, SPELL_METEOR_STRIKE}},
        {"thin_ice", {UNIT_IRON, SPELL_FROSTSTORM, SPELL_TOTEM_OF_POISON}},
        {"toll_house", {UNIT_HAUNT, SPELL_CHIVALRIC_CALL, SPELL_MINIMIZE}},
        {"two_gates", {TOWER_NECROMANCER, SPELL_CHIVALRIC_CALL, SPELL_FIRESTORM}},
        {"two_roads", {TOWER_MANA_EXTRACTOR, SPELL_METEOR_STRIKE, SPELL_MANAEGG}},
        {"wagon_race", {UNIT_ULFR, SPELL_AREASLOWDOWN, SPELL_HUNGRYTEETH}},
        {"wasp_waist", {TOWER_LIGHTNING, SPELL_DEATHRAY, SPELL_CHAINLIGHTNING}},
        {"wet_feet", {UNIT_BENTLEYBEAR, SPELL_DRAGON_BLACK, SPELL_HUNGRYTEETH}},
        {"wet_paint", {UNIT_FURNACE, SPELL_BLADESTORM, SPELL_BIG_BOMB}},
        {"wolf_den", {UNIT_ULFR, SPELL_AREASLOWDOWN, SPELL_BEARTRAP}},
        {"yeti_cave", {UNIT_BENTLEYBEAR, SPELL_FIRESTORM, SPELL_FROSTSTORM}},
    };
    // The name must match exactly, without folder or extension.
    const auto* found = std::ranges::find(Levels, level, [](const auto& each) { return each.first; });
    return found == std::end(Levels) ? Helpers{TOWER_SNOWBALL, SPELL_METEOR_STRIKE, SPELL_FREEZE} : found->second;
}

// Returns the cards of the game that are wanted.
std::vector<Card> ImprovedCards(std::int32_t difficultyRating, auto&& isWanted) {
    constexpr std::int32_t LastRank = 3;
    // The rating is shared out among the cards of a deck: a rating of 800 with a deck size of 8
    // asks for a score of 100 from each card. The integer division drops the remainder.
    const std::int32_t score = difficultyRating / TestBattleLocation::DeckSizeFor(difficultyRating);
    const FuseEvolveCardLibrary& library = CardLibrary();
    std::vector<Card> cards;
    for (const CardGroup group : {CardGroup::TOWER, CardGroup::UNIT, CardGroup::SPELL}) {
        for (const CardBaseId id : library.GetCardBaseIds(group)) {
            if (!isWanted(id)) continue;
            // Every card begins at the first rarity that the library lists for it. The reference
            // stays valid during the inner loop, as nothing is added to the vector there.
            Card& card = cards.emplace_back(*Card::GetCard(library, {id, library.GetCardRarities(id).front()}));
            // A card stops at the first step that reaches the score, so it can end a little above
            // it. A card that is maxed or past the rank limit stops too, even if its score is
            // still too low.
            while (card.Score() < score && !card.IsMaxed() && card.Rank() <= LastRank) {
                // Asked before SetLevel and kept, because the answer belongs to the old level.
                // Without a next level, the card goes back to the lowest level and one rank up.
                const bool hasNextLevel = card.IsFusePossible();
                card.SetLevel(hasNextLevel ? card.Level() + 1 : Card::MINIMUM_LEVEL);
                if (!hasNextLevel) card.SetRank(card.Rank() + 1);
            }
        }
    }
    return cards;
}

}  // namespace

// The filter accepts everything, so this gives one card for each id in the three groups.
std::vector<Card> ReadyCardsFor(std::int32_t difficultyRating) {
    return ImprovedCards(difficultyRating, [](CardBaseId) { return true; });
}

std::vector<Card> ReadyDeckFor(std::string_view levelPath, std::int32_t difficultyRating, CardBaseId wanted) {
    // Turns a path such as "level/wolf_den" into "wolf_den", the form of the table's keys.
    Helpers helpers = HelpersFor(Engine::FileStem(levelPath));
    const auto* card = CardLibrary().GetCardBaseDescriptor(wanted);
    // A wanted card that is already in the deck changes nothing. Putting it in twice would cost a
    // card, since the filter below yields one card per id. In "wolf_den", a wanted spell replaces
    // SPELL_BEARTRAP, and a wanted tower or hero replaces UNIT_ULFR. An id without a descriptor
    // leaves the helpers as they are.
    if (card && std::ranges::count(Basics, wanted) + std::ranges::count(helpers, wanted) == 0) {
        (card->group == CardGroup::SPELL ? helpers.back() : helpers.front()) = wanted;
    }
    return ImprovedCards(difficultyRating, [&](CardBaseId id) {
        return std::ranges::count(Basics, id) > 0 || std::ranges::count(helpers, id) > 0;
    });
}

}  // namespace Qarn

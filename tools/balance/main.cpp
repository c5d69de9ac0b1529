/*
 * Picks one job from the words of the command line, runs it and turns its result into the exit
 * status. A request for help comes first, then the creation of a player, then the jobs in
 * Commands; if none of these fits, PlayLevels gets all the words. Jobs report success as a bool,
 * and exceptions from them end up as a message on stderr and status 1.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <span>
#include <string_view>

#include "balance/Answers.h"
#include "balance/Assaults.h"
#include "balance/ClanBoards.h"
#include "balance/Clans.h"
#include "balance/Collection.h"
#include "balance/Endless.h"
#include "balance/Invasions.h"
#include "balance/Journey.h"
#include "balance/Levels.h"
#include "balance/Merchant.h"
#include "balance/Month.h"
#include "balance/Offers.h"
#include "balance/Quests.h"
#include "balance/Raids.h"
#include "balance/ReadyPlayer.h"
#include "balance/SharedOutcomes.h"
#include "balance/Spells.h"
#include "balance/Trials.h"

namespace {

using namespace Qarn;

// Nothing ties this text to the table of commands below, so a new command needs its lines here
// too. The text is passed to print as an argument and not as the format, so braces in it would
// need no escaping.
constexpr std::string_view Help =
    R"(Plays levels without a display, and tells how hard they are, or what spells are worth.

    balance [check] [fit] [LEVEL...] [DIFFICULTY...] [PLAYER...] [TOWER...] [SEEDS [FIRST]] [cards] [kinds] [ready]
            [beginner] [alone]

    balance                          all levels at all difficulties, by all players, 20 times each
    balance thin_ice normal 100      one level at one difficulty, 100 times
    balance thin_ice normal 100 101  the same with other chance: from the 101st battle on
    balance careful cards            also without each card: how much does it matter?
    balance careful kinds            also with a single kind of tower
    balance careful archer goldfish  also with one of these towers, which costs nothing: how much does it help?
    balance ready                    with the decks that the gallery deals, which have spells for each level
    balance beginner                 as a new player, who has won each battle before this one once
    balance alone                    without the player's avatar
    balance check two_roads          what misses the targets that README.md explains
    balance fit two_roads            the power levels at which the careful player loses as many lives as he should
    balance spells                   the health that each spell takes, saves or gives for its mana
    balance collection hard 300      which cards help where: 300 random decks of six in each campaign level
    balance collection hard 300 2    the same with other decks and other chance
    balance spell_levels [DIFFICULTY] [DECKS [SEED]] [SPELL...]
                                     in which campaign levels decks do better with a spell than without it
    balance answers                  which towers and heroes are good against each enemy
    balance month                    how many new cards players get, and how many have enough for assaults
    balance journey [PLAYER] [PLAYERS [DAYS]] [picked]
                                     how often new players try each campaign battle, with the cards that they earn;
                                     "picked" leaves their decks to the game
    balance quests                   how many battles each quest takes, and what quests and missions bring in a day
    balance boards                   how many battles each task of the clans' boards takes
    balance offers                   whether the shop's offers save as much as they say
    balance clans                    what it is worth to members of clans to help each other
    balance merchant                 what the merchant is worth to players who visit him each day
    balance endless [SEEDS]          how long players last in the arenas of clan quests
    balance invasions                what invasions bring in 30 days
    balance raids [NAME...] [GRADE...] [SEEDS [FIRST]]
                                     how hard the grades of raids are; without names and grades, also what raids bring
    balance assaults [SEEDS [FIRST]] the same for assaults, and which cards win under which affinity
    balance player DIR LEVEL [DAYS]  creates a player of this level, for ./play --player DIR; with days, he has the cards
                                     and all else that so many days of 40 minutes bring

Difficulties are normal, hard, vorrel and nightmare. Players are
    idle       who only watches,
    greedy     who spends all mana at once, on whatever there is,
    hasty      who does the same, and calls each wave as soon as he can,
    usual      who builds sensibly, but notices things late and misjudges what helps most,
    careful    who looks at what is coming, and saves for what helps most,
    autoplay   the game's own, with the deck that it picks.
)";

// What the tool does if one of its words is this, instead of playing levels.
struct Command {
    // Must match a whole word in the same case: "Month" is not found here, and goes to PlayLevels
    // with the rest.
    std::string_view word;
    // Gets all words, its own name included, because that name may stand anywhere among them. As
    // this is a plain function pointer, a lambda in the table can't capture anything.
    bool (*run)(std::span<char*> words);  // returns whether all is as it should be
};
// The search goes through this table and not through the words, so the earlier entry wins if two
// are named: "balance quests month" runs month. Entries that end in ", true" only print and so
// can't fail, short of an exception; the others pass on a verdict of their own.
constexpr Command Commands[] = {
    {"collection", &CheckCollection},
    {"spells", [](std::span<char*>) { return PrintSpells(), true; }},
    {"spell_levels", &CheckSpellLevels},
    {"answers", [](std::span<char*>) { return PrintAnswers(); }},
    {"month", [](std::span<char*>) { return PrintMonth(), true; }},
    {"journey", &CheckJourney},
    {"quests", [](std::span<char*>) { return PrintQuests(LevelNames()), true; }},
    {"offers", [](std::span<char*>) { return CheckOffers(); }},
    {"clans", [](std::span<char*>) { return PrintClans(), true; }},
    {"merchant", [](std::span<char*>) { return PrintMerchant(), true; }},
    {"invasions", [](std::span<char*>) { return CheckInvasions(); }},
    {"boards", [](std::span<char*>) { return PrintClanBoards(), true; }},
    {"assaults", &CheckAssaults},
    {"raids", &CheckRaids},
    {"endless", &CheckEndlessBattles},
};

}  // namespace

int main(int count, char** arguments) {
    // Leaves out the program's name, so count must be at least 1. Without further words the span
    // is empty, no command matches, and PlayLevels gets the empty span.
    const std::span words(arguments + 1, static_cast<std::size_t>(count - 1));
    // The string_view makes this a comparison of texts; two char pointers would be compared by
    // address. Help is asked for by this word at any place, even next to a command.
    if (std::ranges::count(words, std::string_view("--help"))) {
        fmt::print("{}", Help);
        return 0;
    }
    LogOnlyErrors();
    try {
        // Unlike the commands in the table, "player" has to be the first word, as its operands are
        // told apart by position. It is checked before the table, so that a folder with the name
        // of a command, as in "player month 12", doesn't start that command. With fewer than two
        // operands the words go on to the search below.
        if (words.size() >= 3 && words[0] == std::string_view("player")) {
            // "player saves 12 5" stands for level 12 and 5 days; without the last word there are
            // 0 days. atoi also turns a word that is no number into 0.
            CreatePlayer(words[1], std::atoi(words[2]), words.size() > 3 ? std::atoi(words[3]) : 0);
            return 0;
        }
        const auto isNamed = [&](const Command& command) { return std::ranges::count(words, command.word) > 0; };
        const auto* command = std::ranges::find_if(Commands, isNamed);
        // Negated because a job returns true for success, whereas a process reports it with 0. A
        // check that finds something amiss therefore ends with 1, just as an exception does.
        return !(command == std::end(Commands) ? PlayLevels(words) : command->run(words));
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}

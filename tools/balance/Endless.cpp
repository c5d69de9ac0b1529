/*
 * Plays endless battles for each pairing of arena and deck, in both styles and with several seeds,
 * then prints averages and judges them. CheckEndlessBattles keeps all runs in one flat array,
 * ordered by style, then by trial (arena and deck), then by seed. The callback of Fill turns an
 * index into these parts and Play returns one outcome. The report below reads the same order back,
 * so both places have to change together.
 */
#include "balance/Endless.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <string>
#include <string_view>

#include "balance/Players.h"
#include "balance/SharedOutcomes.h"
#include "balance/Trials.h"
#include "battle/ClanQuestsBattleLocation.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/LifeController.h"
#include "levels/locations/TestBattleLocation.h"
#include "support/PlayersBattle.h"

namespace Qarn {

namespace {

constexpr std::string_view Arenas[] = {"clan_windmill", "clan_graveyard", "clan_yeti_lake", "clan_shipwreck"};

// What somebody has who plays 40 minutes a day. The difficulty only chooses the avatar.
struct Deck {
    int day;
    std::int32_t score;
    LevelDifficulty difficulty;
};
// Ordered from the weakest to the strongest, because the report compares each deck with the one
// before it.
constexpr Deck Decks[] = {
    {3, 700, LevelDifficulty::Normal}, {14, 1500, LevelDifficulty::Vorrel}, {65, 3200, LevelDifficulty::Nightmare}};
constexpr float ShortestBattle = 120, LongestBattle = 300;  // seconds
// If the first deck lasts 150 seconds on average, the second has to last at least 172.5.
constexpr double GrowthFromDeckToDeck = 1.15;
// The second one calls each wave as soon as he can. That pays as if he had lasted so much longer.
constexpr PlayStyle Styles[] = {PlayStyle::CAREFUL, PlayStyle::HASTY};
constexpr double MostForEarlyCalls = 2;  // times what the first one gets

struct EndlessOutcome {
    float seconds = 0, paid = 0;  // how long it took, and for how many seconds it pays
    int waves = 0, towers = 0;
    // What tasks of clan quests count
    int kills = 0, mana = 0, cards = 0, upgrades = 0;
    // The report reads this with at(), so a wave beyond the 64th ends it with an exception.
    std::array<int, 64> livesLost{};  // in each wave
};

// Plays one battle to its end. The same seed goes to the location, the battle and the player, so
// seeds are what tells the runs of a trial apart.
EndlessOutcome Play(PlayersBattle& battle, std::string_view arena, const Deck& deck, PlayStyle style,
                    std::int32_t seed) {
    const auto location = std::make_shared<TestBattleLocation>(fmt::format("level/{}", arena), deck.difficulty, seed);
    battle.StartLocation(location, deck.score, seed);
    const FightController& fight = *battle.fight;
    const auto player = BattlePlayer::Create(style, *battle.fight, seed);
    EndlessOutcome outcome;
    // Declared after the outcome, so it is destroyed before the counters that the callback writes
    // to.
    struct Listener : Engine::WeakTarget {
    } listener;
    battle.fight->Reported.Add(&listener, [&outcome](const QuestReport& report) {
        if (report.event == QuestEvent::Kill && report.allegiance == Allegiance::ENEMY) ++outcome.kills;
        if (report.event == QuestEvent::Mana) outcome.mana += report.amount;
        if (report.event == QuestEvent::CardUse) ++outcome.cards;
        if (report.event == QuestEvent::TowerUpgrade) ++outcome.upgrades;
    });
    // The callback has to be registered by now, and the figures below are final only after this
    // returns.
    PlayToEnd(battle, *player, outcome.livesLost);
    outcome.seconds = fight.BattleTimer().BattleTime();
    outcome.paid = ClanQuestsBattleLocation::SecondsPlayed();
    // The index counts from 0, so a battle that ends in its first wave has 1.
    outcome.waves = fight.WaveController().CurrentWaveIndex() + 1;
    outcome.towers = static_cast<int>(fight.TowersController().Towers().size());
    return outcome;
}

}  // namespace

bool CheckEndlessBattles(std::span<char*> words) {
    int seeds = 20;
    // A word that isn't a number leaves the value as it is. Of several numbers the last one
    // counts.
    for (const std::string_view word : words) std::from_chars(word.data(), word.data() + word.size(), seeds);
    // At least one battle, since the index is divided by this number.
    const auto battles = static_cast<std::size_t>(std::max(seeds, 1));
    constexpr std::size_t Trials = std::size(Arenas) * std::size(Decks);
    SharedOutcomes<EndlessOutcome> outcomes(std::size(Styles) * Trials * battles);
    outcomes.Fill([&](PlayersBattle& battle, std::size_t i) {
        // With 20 battles, index 290 gives 14 % 12 = trial 2, which is the first arena with the
        // third deck. The style is 290 / 20 / 12 = 1, the hasty one, and the seed is 11.
        const std::size_t trial = i / battles % Trials;
        return Play(battle, Arenas[trial / std::size(Decks)], Decks[trial % std::size(Decks)],
                    Styles[i / battles / Trials], static_cast<std::int32_t>(i % battles) + 1);
    });

    bool isFine = true;
    double before = 0;
    for (std::size_t trial = 0; trial < Trials; ++trial) {
        const auto played = outcomes.Get().subspan(trial * battles, battles);
        // The hasty runs follow after all careful ones: for trial 2 with 20 battles these are 280
        // to 299, against 40 to 59.
        const auto playedHastily = outcomes.Get().subspan((Trials + trial) * battles, battles);
        const auto average = [&](auto value) { return Average(played, value); };
        const Deck& deck = Decks[trial % std::size(Decks)];
        // The first deck starts a new arena. Setting the last duration to 0 keeps it from being
        // compared with the strongest deck of the arena before.
        if (&deck == Decks) {
            fmt::print("{}\n", Arenas[trial / std::size(Decks)]);
            before = 0;
        }
        const double seconds = average(&EndlessOutcome::seconds);
        const auto [shortest, longest] = std::ranges::minmax(played, {}, &EndlessOutcome::seconds);
        const bool misses =
            seconds < ShortestBattle || seconds > LongestBattle || seconds < GrowthFromDeckToDeck * before;
        isFine = isFine && !misses;
        before = seconds;
        std::string waves;
        // Goes as far as the longest battle came. Battles that ended earlier still count in the
        // average, with no lives lost.
        for (int wave = 0; wave < std::ranges::max(played, {}, &EndlessOutcome::waves).waves; ++wave) {
            double lost = 0;
            for (const EndlessOutcome& each : played) lost += each.livesLost.at(static_cast<std::size_t>(wave));
            waves += fmt::format("{:4.1f}", lost / static_cast<double>(battles));
        }
        fmt::print("  day {:2}: {:3.0f} seconds ({:.0f} to {:.0f}), {:4.1f} waves, {:3.1f} towers{}\n", deck.day,
                   seconds, shortest.seconds, longest.seconds, average(&EndlessOutcome::waves),
                   average(&EndlessOutcome::towers), misses ? "  <--" : "");
        fmt::print("          {:3.0f} kills, {:4.0f} mana, {:3.1f} cards, {:3.1f} upgrades; lives lost{}\n",
                   average(&EndlessOutcome::kills), average(&EndlessOutcome::mana), average(&EndlessOutcome::cards),
                   average(&EndlessOutcome::upgrades), waves);
        const double paid = Average(playedHastily, &EndlessOutcome::paid);
        // Only the pay of the hasty player is judged. His battles may be shorter than the limits
        // above.
        const bool isOverpaid = paid > MostForEarlyCalls * average(&EndlessOutcome::paid);
        isFine = isFine && !isOverpaid;
        fmt::print("          with early calls: {:3.0f} seconds, paid for {:3.0f}; {:4.0f} mana{}\n",
                   Average(playedHastily, &EndlessOutcome::seconds), paid,
                   Average(playedHastily, &EndlessOutcome::mana), isOverpaid ? "  <--" : "");
    }
    return isFine;
}

}  // namespace Qarn

/*
 * Turns each trial and seed into one battle, played by an automatic player, and returns the
 * outcomes in the order of the trials. PlayAll hands the numbered battles to several processes.
 * Each process uses one PlayersBattle again and again, so the setup of a battle has to replace all
 * that the one before has chosen. The battle then runs in steps in which the player acts first and
 * the lost lives are charged to a wave.
 */
#include "balance/Trials.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string_view>

#include "balance/SharedOutcomes.h"
#include "battle/deck/ReadyDeck.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/LifeController.h"
#include "battle/hub/ManaController.h"
#include "levels/scene/TowerSlot.h"
#include "support/CampaignLevels.h"
#include "support/PlayersBattle.h"

namespace Qarn {

namespace {

// Builds a tower where it sees most of the roads, as strong as the cards of the deck.
void GiveTower(PlayersBattle& battle, const std::string& file) {
    constexpr float Range = 200, Step = 20;
    const FightController& fight = *battle.fight;
    const auto& slots = fight.TowerSlotsController().TowerSlots();
    // Each place gets a point for every sampled spot of a road within its range. Where several
    // paths share a road, it counts once for each.
    std::vector<int> seen(slots.size());
    for (const auto& path : fight.Level().Paths()) {
        for (float distance = 0; distance < path->TotalLength(); distance += Step) {
            const Engine::Vec2 road = path->PointAtDistance(distance);
            for (std::size_t i = 0; i < slots.size(); ++i) {
                seen[i] += glm::distance(road, slots[i]->LevelPosition()) < Range;
            }
        }
    }
    const std::int32_t rating = fight.Level().DifficultyRating();
    // The first place wins a tie. There must be at least one, as the index is used unchecked.
    const auto best = static_cast<std::size_t>(std::ranges::max_element(seen) - seen.begin());
    // Shares the level's rating out among the cards of a deck: a rating of 1200 and six cards give
    // 200.
    battle.Tower(battle.ImprovedCard(CardGroup::TOWER, file, rating / TestBattleLocation::DeckSizeFor(rating)), best);
}

Outcome Play(PlayersBattle& battle, const Trial& trial, int seed) {
    const std::string path = "level/" + trial.level;
    // These are set even when they are off or empty, because the battle may still have those of
    // the previous trial. They must be in place before the level starts.
    battle.picksDeck = trial.player == PlayStyle::AUTOPLAY;
    battle.isBeginner = trial.isBeginner;
    battle.chosenCards = trial.deck;
    battle.StartLevel(path, trial.difficulty, seed, trial.withoutCards, trial.hasAvatar, trial.powerLevel);
    FightController& fight = *battle.fight;
    // Declared outside the block, so that the cards last until the outcome has been read.
    std::vector<Card> readyDeck;
    if (trial.hasReadyDeck) {
        readyDeck = ReadyDeckFor(path, fight.Level().DifficultyRating());
        // The ready deck depends on the rating, which is known only once the level has started, so
        // the fight is begun a second time.
        fight.ResetLevelForBattleRestart();
        fight.StartFight({readyDeck.begin(), readyDeck.end()}, trial.hasAvatar ? &battle.Avatar() : nullptr);
    }
    if (!trial.gift.empty()) GiveTower(battle, trial.gift);
    const auto cards = PlayersBattle::CardsFor(trial.isBeginner ? 1000 : fight.Level().DifficultyRating());
    const std::string_view first = std::string_view(trial.withoutCards).substr(0, trial.withoutCards.find(' '));
    // The outcome that is returned here has no waves, so a loop over its waves does nothing.
    if (!first.empty() && !std::ranges::count(cards, first, [](auto& card) { return card.second; })) return {};

    const auto player = BattlePlayer::Create(trial.player, fight, seed);
    // Lives are read before the first step, since they are the base for the share lost.
    Outcome outcome{.lives = fight.LifeController().CurrentLife(),
                    .waves = fight.WaveController().WaveCount(),
                    .isArena = fight.Level().IsArena(),
                    .rating = fight.Level().DifficultyRating()};
    const std::string_view boss = BossBeforeLand(trial.level);
    if (!boss.empty()) outcome.scoreAfterBoss = PlayersBattle::BeginnersDeckScoreAfter(boss);
    outcome.won = PlayToEnd(battle, *player, outcome.livesLost);
    outcome.mana = fight.ManaController().CurrentMana();
    outcome.seconds = fight.BattleTimer().BattleTime();
    outcome.purchases = player->Purchases();
    // Compares by file name. It may only be called if the trial has a deck of its own, because of
    // back().
    const auto isLast = [&](const Card* card) { return card->CardDescriptor().base.file == trial.deck.back().second; };
    if (!trial.deck.empty()) outcome.lastCardUses = static_cast<int>(std::ranges::count_if(fight.UsedCards(), isLast));
    const auto towers = static_cast<float>(fight.TowersController().Towers().size());
    // Six towers and four slots in the list give 6 / 10 = 0.6.
    outcome.builtSlots = towers / (towers + static_cast<float>(fight.TowerSlotsController().TowerSlots().size()));
    return outcome;
}

}  // namespace

bool PlayToEnd(TestBattle& battle, BattlePlayer& player, std::span<int> livesLost) {
    constexpr float MostSeconds = 1200;
    const FightController& fight = *battle.fight;
    while (!fight.BattleEnded() && fight.BattleTimer().BattleTime() < MostSeconds) {
        player.Act();
        // Read after the player has acted but before the step, because the wave may change during
        // it. What a step costs belongs to the wave in which it began.
        const std::int32_t lives = fight.LifeController().CurrentLife();
        const auto wave = static_cast<std::size_t>(fight.WaveController().CurrentWaveIndex());
        battle.Step(1);
        // With 32 numbers, wave index 40 is added to the last one, 31. Lives won back in a step
        // are subtracted.
        livesLost[std::min(wave, livesLost.size() - 1)] += lives - fight.LifeController().CurrentLife();
    }
    // A battle that runs out of time is not won, however many lives are left.
    return fight.BattleEnded() && fight.LifeController().CurrentLife() > 0;
}

std::vector<Outcome> PlayAll(std::span<const Trial> trials, int seeds) {
    const auto count = static_cast<std::size_t>(seeds);
    SharedOutcomes<Outcome> outcomes(trials.size() * count);
    outcomes.Fill([&](PlayersBattle& battle, std::size_t i) {
        // With 3 seeds, battle 7 belongs to trial 2 and has the seed firstSeed + 1. The number
        // alone decides this, so it doesn't matter which process plays it.
        const Trial& trial = trials[i / count];
        return Play(battle, trial, trial.firstSeed + static_cast<int>(i % count));
    });
    // Copies the outcomes, because the shared memory goes away with this function.
    return {outcomes.Get().begin(), outcomes.Get().end()};
}

std::vector<std::string> LevelNames() {
    std::vector<std::pair<std::size_t, std::string>> levels;
    // The path is relative, so the tool has to run in the folder that holds `content`.
    for (const auto& file : std::filesystem::directory_iterator("content/level")) {
        if (file.path().extension() != ".txt") continue;
        std::ifstream text(file.path());
        const std::string name = file.path().stem();
        for (std::string word; text >> word;) {
            // Files without this word are left out.
            if (word == "level_id_normal") levels.emplace_back(VictoriesBefore(name), name);
        }
    }
    // The directory has no fixed order. Pairs compare by victories first and then by name, so the
    // result is the same on each run.
    std::ranges::sort(levels);
    std::vector<std::string> names;
    for (auto& [victories, name] : levels) names.push_back(std::move(name));
    return names;
}

}  // namespace Qarn

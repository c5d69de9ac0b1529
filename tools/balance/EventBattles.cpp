/*
 * Chooses battles on the map of an event, plays them and sums up the outcomes as text. BattlesOf
 * and BattleFor only find a map node. DeckScoreOf and PlayEventBattle use the battle that the
 * location already has, so the caller sets it first.
 */
#include "balance/EventBattles.h"

#include <fmt/format.h>

#include <map>
#include <utility>

#include "balance/Players.h"
#include "balance/SharedOutcomes.h"
#include "balance/Trials.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/LifeController.h"
#include "levels/LevelDataLoader.h"
#include "map/WorldMapData.h"

namespace Qarn {

// The pointers lead into the map of the location, so they are valid only as long as that map is.
std::vector<const MapNodeData*> BattlesOf(const BattleLocation& location) {
    std::vector<const MapNodeData*> battles;
    for (const MapNodeData& node : location.WorldMapData()->MapNodes()) {
        if (node.HasBattle()) battles.push_back(&node);
    }
    return battles;
}

const MapNodeData& BattleFor(const BattleLocation& location, std::int32_t seed) {
    const auto battles = BattlesOf(location);
    const auto index = static_cast<std::size_t>(seed);
    // Each full round shifts by one. With 4 battles, seeds 0 to 3 give 0, 1, 2, 3 and seeds 4 to 7
    // give 1, 2, 3, 0. Without the shift, seeds 0, 4 and 8 would all get battle 0. The map needs
    // at least one battle, and the seed must not be negative.
    return *battles[(index + index / battles.size()) % battles.size()];
}

std::int32_t DeckScoreOf(const BattleLocation& location) {
    return LevelDataLoader::LoadLevel(location, LevelDataLoadMode::LevelPreparationPopup)->DifficultyRating();
}

EventOutcome PlayEventBattle(PlayersBattle& battle, const std::shared_ptr<BattleLocation>& location, float share,
                             std::int32_t seed, std::string_view withoutCards) {
    const std::int32_t score = DeckScoreOf(*location);
    battle.StartLocation(location, static_cast<std::int32_t>(share * static_cast<float>(score)), seed, withoutCards);

    const FightController& fight = *battle.fight;
    const auto player = BattlePlayer::Create(PlayStyle::CAREFUL, *battle.fight, seed);
    EventOutcome outcome{.score = score};
    const std::string& path = location->LevelFilePath();
    // Drops the folder: "level/arena_caravan" becomes "arena_caravan". A path without a slash is
    // copied from its start, as npos + 1 is 0. At most 31 characters are copied, so the last zero
    // of the array ends the text.
    path.copy(outcome.level.data(), outcome.level.size() - 1, path.find('/') + 1);
    outcome.won = PlayToEnd(battle, *player, outcome.livesLost);
    outcome.stars = outcome.won ? fight.LifeController().GetStarsEarned() : 0;
    outcome.seconds = fight.BattleTimer().BattleTime();
    return outcome;
}

std::string Describe(std::span<const EventOutcome> outcomes) {
    constexpr std::size_t Waves = 8;
    std::string text =
        fmt::format("{:4.0f}% won {:4.0f} seconds, lives lost in each wave",
                    100 * Average(outcomes, &EventOutcome::won), Average(outcomes, &EventOutcome::seconds));
    for (std::size_t wave = 0; wave < Waves; ++wave) {
        double lost = 0;
        for (const EventOutcome& each : outcomes) lost += each.livesLost[wave];
        text += fmt::format("{:5.1f}", lost / static_cast<double>(outcomes.size()));
    }
    return text;
}

std::string DescribeLevels(std::span<const EventOutcome> outcomes) {
    // The keys point into the outcomes instead of copying the names. The map also sorts the levels
    // by name.
    std::map<std::string_view, std::pair<int, int>> levels;  // battles that were won, and all
    for (const EventOutcome& each : outcomes) {
        auto& [won, all] = levels[each.level.data()];
        won += each.won;
        ++all;
    }
    std::string text;
    for (const auto& [level, battles] : levels) {
        text += fmt::format("  {} {:.0f}%", level, 100.0 * battles.first / battles.second);
    }
    return text;
}

}  // namespace Qarn

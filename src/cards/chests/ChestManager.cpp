/*
 * Claims chests for the player as they fall due. The constructor collects the chests that have a
 * generator and registers a check for each second, which leaves out star chests. A call of
 * UpdateChests without an argument includes them.
 */
#include "cards/chests/ChestManager.h"

#include "cards/chests/ChestsUtils.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/timing/CoroutinesManager.h"

namespace Qarn {

ChestManager::ChestManager(GameManager& game) : game_(game) {
    for (const ChestId id : Engine::Enum::Values<ChestId>()) {
        const GameConfigs::LibChest* chest = game.LibraryManager()->ChestsData().GetChestData(id);
        // UpdateChests relies on this test: it reads the chest and its generator without checking
        // for null.
        if (chest && chest->generator) generatedChests_.push_back(id);
    }
    if (game.CoroutinesManager()) {
        game.CoroutinesManager()->Register(CoroutineIntervalId::OneSecond, {this, &ChestManager::CheckEachSecond});
    }
}

void ChestManager::CheckEachSecond() { UpdateChests(ChestGeneratorType::STARS); }

void ChestManager::UpdateChests(std::optional<ChestGeneratorType> excluded) {
    // Nothing is lost here, as the next check tries again.
    if (!AccountManager::CanChangePlayerSave()) return;
    ChestsSaveData& save = PlayerSave().GetChestsSaveData();
    for (const ChestId id : generatedChests_) {
        const GameConfigs::LibChest& chest = *game_.LibraryManager()->ChestsData().GetChestData(id);
        // An empty optional equals no type, so without an argument no chest is excluded.
        if (chest.generator->type == excluded || !ChestsUtils::IsAvailable(chest.availabilityType)) continue;
        if (save.AnyChestToClaim(id)) save.Claim(id);
    }
}

std::int32_t ChestManager::GetBadgeCountByCategory(ChestCategory category) const {
    ChestsSaveData& save = PlayerSave().GetChestsSaveData();
    std::int32_t count = save.GetChestCountByCategory(category);
    for (const GameConfigs::LibChest* chest : game_.LibraryManager()->ChestsData().GetChestDataByCategory(category)) {
        // This filter concerns only the chests that can still be claimed. Those that the save
        // counts were added above.
        const bool counts =
            ChestsUtils::IsAvailable(chest->availabilityType) && !ChestsUtils::IsIgnoredChest(chest->id);
        if (counts) count += save.GetClaimableCount(chest->id);
    }
    return count;
}

}  // namespace Qarn

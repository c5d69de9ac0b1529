#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "cards/Card.h"
#include "cards/CardRarity.h"
#include "cards/ChestId.h"
#include "cards/MaterialId.h"
#include "map/LevelDifficulty.h"

namespace Qarn {

// The rules of shards. Players win them in an assault and forge its cards from them. Each rarity has its own shards,
// which belong to the assault that the player has seen last. When its shop closes, or the next assault begins, those
// that are left have expired: they are forged or converted before the player enters the next one. Shards of a player
// who has never seen an assault wait for the first one.
class ShardUtils {
public:
    // The rarities that have shards.
    static constexpr CardRarity Rarities[] = {CardRarity::UNCOMMON, CardRarity::RARE, CardRarity::EPIC};

    // Other rarities have the shards of an uncommon card.
    static MaterialId GetShardMaterialId(CardRarity rarity);
    static bool IsShard(MaterialId material);
    static std::string GetShardSpriteName(CardRarity rarity);
    static std::int32_t GetShardCount(CardRarity rarity);

    // Whether the open shop is that of the assault that the player has seen last.
    static bool HasSeenShardShop();
    // To be called when the player looks at the assault or its shop: from now on, shards belong to it. Does nothing
    // while the player has expired ones, so that they don't get lost.
    static void MarkShardShopSeen();
    static bool HasShards();
    static bool HasExpiredShards() { return HasShards() && HaveExpired("shards"); }

    // Whether the first material in such a chest is a shard.
    static bool ContainsShards(ChestId chest);
    // Returns the kinds of chests with shards that the player has, or only the first one.
    static std::vector<ChestId> GetShardChests(bool getAll = true);
    static bool HasExpiredShardChests() { return !GetShardChests(false).empty() && HaveExpired("shard chests"); }

    // Returns the card that the assault lends for the battles of a grade, or none if no assault runs. It is as strong
    // as the stage asks for, unless the player's own one is stronger. Stages count from 1. Stage 0 is the card as it is
    // forged.
    static std::optional<Card> GetCurrentShardCard(CardRarity rarity, std::int32_t stage);
    static std::optional<Card> GetCurrentShardCard(LevelDifficulty difficulty, std::int32_t stage = 0);
    // Returns the player's own card if it has at least this score. Otherwise returns the given one at the first level
    // that exceeds the score, or at its last one, without duplicates.
    static Card AdjustShardCard(const Card& card, std::int32_t cardScore);

private:
    // Whether what the player has is from an earlier assault. Its name is for the log.
    static bool HaveExpired(std::string_view things);
};

}  // namespace Qarn

/*
 * Turns configured base ids into the concrete cards that a battle allows. The difficulty gives two
 * rarities, and each base id is paired with both. For pools that vary by generation, the right
 * list is found first and then expanded the same way.
 */
#include "levels/locations/CardPools.h"

#include <array>
#include <iterator>

#include "cards/library/FuseEvolveCardLibrary.h"

namespace Qarn {

static std::array<CardRarity, 2> RaritiesOf(CampaignDifficulty difficulty) {
    switch (difficulty) {
        case CampaignDifficulty::NORMAL:
            return {CardRarity::COMMON, CardRarity::UNCOMMON};
        case CampaignDifficulty::HARD:
            return {CardRarity::UNCOMMON, CardRarity::RARE};
        default:
            // Takes in each difficulty that has no case above.
            return {CardRarity::RARE, CardRarity::EPIC};
    }
}

CardPool SelectCardPool(const std::vector<CardBaseId>& baseIds, CampaignDifficulty difficulty,
                        const FuseEvolveCardLibrary& cards) {
    CardPool pool;
    for (const CardBaseId baseId : baseIds) {
        for (const CardRarity rarity : RaritiesOf(difficulty)) {
            // Pairs that the library doesn't have are left out. On NORMAL, two base ids give at
            // most four cards, the common one of each before the uncommon.
            if (cards.GetCardDescriptor({baseId, rarity})) pool.push_back({baseId, rarity});
        }
    }
    return pool;
}

const std::vector<CardBaseId>* FindCardPool(const std::optional<GameConfigs::CardPools>& pools,
                                            std::int32_t generation) {
    if (!pools || pools->IsEmpty()) return nullptr;
    const std::vector<CardBaseId>* own = pools->Find(generation);
    // A generation without a list of its own uses the last entry: with lists for 1, 2 and 3,
    // generation 7 gets that of 3. The check for emptiness above must come first, as an empty map
    // has no element before its end.
    return own ? own : &std::prev(pools->end())->second;
}

std::optional<CardPool> SelectCardPool(const std::optional<GameConfigs::CardPools>& pools, bool useCardPool,
                                       std::int32_t generation, CampaignDifficulty difficulty,
                                       const FuseEvolveCardLibrary& cards) {
    // No value means no restriction, which differs from an empty pool.
    if (!pools) return std::nullopt;
    if (useCardPool) {
        const std::vector<CardBaseId>* pool = FindCardPool(pools, generation);
        return pool ? std::optional(SelectCardPool(*pool, difficulty, cards)) : std::nullopt;
    }
    // Pools are configured but not used here, so the base ids of these three groups are all taken
    // and only the rarities limit the choice.
    std::vector<CardBaseId> all;
    for (const CardGroup group : {CardGroup::TOWER, CardGroup::UNIT, CardGroup::SPELL}) {
        const std::vector<CardBaseId> ofGroup = cards.GetCardBaseIds(group);
        all.insert(all.end(), ofGroup.begin(), ofGroup.end());
    }
    return SelectCardPool(all, difficulty, cards);
}

}  // namespace Qarn

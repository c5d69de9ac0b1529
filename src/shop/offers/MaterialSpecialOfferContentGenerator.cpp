/*
 * Puts together a special offer of materials for the neutral battle deck. It first collects in one
 * map what the next upgrades lack and what the player last asked the clan for, each with the
 * amount to offer. A random entry of the map then decides the base material, and the wanted tiers
 * of that base become the goods. Their worth gives the price, which must lie within fixed bounds.
 */
#include "shop/offers/MaterialSpecialOfferContentGenerator.h"

#include <algorithm>
#include <cstddef>
#include <iterator>

#include "cards/Card.h"
#include "cards/MaterialDescriptor.h"
#include "cards/library/FuseEvolveCardDescriptor.h"
#include "cards/rewards/RewardWorth.h"
#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"

namespace Qarn {

namespace {

using Wanted = Engine::OrderedMap<MaterialId, std::int32_t>;

// Expects a number that isn't negative and a positive step. 120 with step 100 gives 219 / 100 *
// 100 = 200, while 200 stays 200.
std::int32_t RoundUp(std::int32_t number, std::int32_t step) { return (number + step - 1) / step * step; }

// Offers more than one upgrade needs. For a need of 30, level-up material of the first tier gives
// 120, rounded up to 200, and a higher tier gives 90. For a need of 3, evolve material gives 6 in
// the first tier and 4 above it. Other categories give 0.
std::int32_t OfferedAmount(const MaterialDescriptor& material, std::int32_t needed) {
    const bool isFirstTier = material.materialTier == 1;
    if (material.materialCategory == MaterialCategory::LEVEL_UP) {
        return isFirstTier ? RoundUp(4 * needed, 100) : RoundUp(3 * needed, 10);
    }
    if (material.materialCategory == MaterialCategory::EVOLVE) return isFirstTier ? 2 * needed : needed + 1;
    return 0;
}

// Keeps the largest amount and doesn't add them up: if two cards lead to 30 and 40 of the same
// material, 40 are offered.
void Raise(Wanted& wanted, MaterialId id, std::int32_t amount) {
    std::int32_t& current = wanted.GetOrAdd(id);
    current = std::max(current, amount);
}

// The player has asked the clan for this material, so they need it, unless they have much of it by now.
void AddLatestClanRequest(Wanted& wanted, const GameConfigs::LibMaterialDescriptorsData& materials) {
    constexpr std::int32_t Enough[] = {500, 250, 100};
    PlayerSaveData& save = PlayerSave();
    const MaterialDescriptor* asked = materials.GetDescriptor(save.GetPlayerTracker().LatestMaterialKey());
    if (!asked || asked->materialCategory != MaterialCategory::LEVEL_UP) return;
    // Tier 1 becomes index 0. A tier of 0 would wrap to a huge index, so the one comparison below
    // rules out tiers on both sides of the table.
    const auto tier = static_cast<std::size_t>(asked->materialTier - 1);
    if (tier < std::size(Enough) && !save.IsEnoughMaterial(asked->materialId, Enough[tier])) {
        // The threshold is also the amount offered, without the factors of OfferedAmount.
        Raise(wanted, asked->materialId, Enough[tier]);
    }
}

}  // namespace

std::optional<SpecialOfferContent> SelectMaterialContent(Engine::Random& random) {
    constexpr std::size_t SmallestDeck = 5;
    constexpr std::int32_t Cheapest = 10, MostExpensive = 20'000;
    PlayerSaveData& save = PlayerSave();
    const auto& materials = Configuration().MaterialData().MaterialDescriptorData();
    const std::vector<Card*> deck = save.GetFuseEvolveCardSaveData().GetBattleDeckCards(BattleDeckIndex::Neutral);
    if (deck.size() < SmallestDeck) return std::nullopt;

    Wanted wanted;
    for (const Card* card : deck) {
        for (const MaterialAmount& needed : card->GetUpgradeCost().materials) {
            const MaterialDescriptor* material = materials.GetDescriptor(needed.id);
            // Materials without a descriptor never get into the map, so the lookups further down
            // can use the result without a check. The amount follows from the full cost, not from
            // the missing part: a card that needs 50 counts as 50 even if the player has 40.
            if (!material || save.IsEnoughMaterial(needed.id, needed.count)) continue;
            Raise(wanted, needed.id, OfferedAmount(*material, needed.count));
        }
    }
    AddLatestClanRequest(wanted, materials);
    if (wanted.IsEmpty()) return std::nullopt;

    // Draws among entries, not bases, so a base that is wanted in three tiers has three entries in
    // the draw.
    const std::int32_t drawn = random.Next(static_cast<std::int32_t>(wanted.Size()));
    const MaterialBase base = materials.GetDescriptor(std::next(wanted.begin(), drawn)->first)->materialBaseId;
    MaterialsCollection goods;
    double worth = 0;
    for (const auto& [id, amount] : wanted) {
        const MaterialDescriptor& material = *materials.GetDescriptor(id);
        // Entries with an amount of 0 are in the map and can be drawn, but add neither goods nor
        // worth.
        if (material.materialBaseId != base || amount == 0) continue;
        worth += WorthInGems(material) * amount;
        goods.Add(id, amount);
    }
    const std::int32_t price = ReducedPrice(worth, GeneratedOfferSaving);
    // Both bounds are allowed: 10 and 20,000 still make an offer.
    if (price < Cheapest || price > MostExpensive) return std::nullopt;
    return SpecialOfferContent::Material(std::move(goods), 10 * price);
}

}  // namespace Qarn

/*
 * Replaces rewards that depend on chance with definite ones. GetReward looks up the draw function
 * of the reward's kind, and that function chooses from the configuration, the card library or what
 * the player owns. A nest prize goes through GetReward again with its result, so prizes within
 * prizes and cards without a rarity are resolved in one call. Failure at any step gives an empty
 * result.
 */
#include "cards/rewards/RewardItemRandomPickingMechanism.h"

#include <algorithm>
#include <functional>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "cards/rewards/RewardKind.h"
#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "framework/Logging.h"
#include "framework/WeightedRandom.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/utils/WeightList.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// The chances of a rarity or a higher one.
constexpr float EPIC_CARD_CHANCE = 0.001f;
constexpr float RARE_CARD_CHANCE = 0.01f;
constexpr float UNCOMMON_CARD_CHANCE = 0.1f;

bool CardExists(const FuseEvolveCardIdent& ident) { return CardLibrary().GetCardDescriptor(ident) != nullptr; }

}  // namespace

// The rarity is drawn once, so all copies of the reward are the same card. A rarity that is
// already set is kept.
std::optional<RewardItem> RewardItemRandomPickingMechanism::DrawCard(const RewardItem& reward, Engine::Random& random) {
    auto ident = std::get<FuseEvolveCardIdent>(reward.id);
    if (ident.rarity == CardRarity::UNDEFINED) {
        ident = GetRandomRarityCardIdent(ident.baseId, random);
    }
    if (CardExists(ident)) return RewardItem{RewardItemType::CARD, reward.count, ident};
    Logging::LogErrorFormat("Unknown Card Base: {0} Rarity: {1}", ident.baseId, ident.rarity);
    return {};
}

std::optional<RewardItem> RewardItemRandomPickingMechanism::DrawFromSet(const RewardItem& reward,
                                                                        Engine::Random& random) {
    const auto id = std::get<SetPrizeId>(reward.id);
    const GameConfigs::LibSetPrize* prize = Configuration().RewardsData().SetPrizesData().GetSetPrize(id);
    if (!prize) {
        Logging::LogErrorFormat("Unable to find SetPrize from config data with id {0}", id);
        return {};
    }
    // Null if there is nothing with a weight to choose from.
    const auto* drawn = Brimwick::WeightedRandom::Choose(prize->GetRewards(), random);
    if (!drawn) {
        Logging::LogError("Failed to Instantiate Item with 0 weight SetPrize");
        return {};
    }
    // The draw decides the base card, while the rarity is the same for the whole set.
    const FuseEvolveCardIdent ident = {drawn->CardBaseId(), prize->CardRarity()};
    if (CardExists(ident)) return RewardItem{RewardItemType::CARD, reward.count, ident};
    Logging::LogErrorFormat("SetPrize {0} tried to create a null card descriptor", id);
    return {};
}

std::optional<RewardItem> RewardItemRandomPickingMechanism::DrawFromNest(const RewardItem& reward,
                                                                         Engine::Random& random) {
    const auto id = std::get<NestPrizeId>(reward.id);
    const GameConfigs::LibRewardItemBranch* prize = Configuration().RewardsData().NestPrizesData().GetNestPrize(id);
    const RewardItem* drawn = prize ? prize->Instantiate(random) : nullptr;
    if (!drawn) return {};
    RewardItem result = *drawn;
    // Draws once and multiplies, rather than drawing once for each count: a prize with count 2
    // that draws 3 of a material gives 6 of that one.
    result.count *= reward.count;
    return GetReward(result, random);  // may be another prize
}

std::optional<RewardItem> RewardItemRandomPickingMechanism::DrawMissingMaterial(const RewardItem& reward,
                                                                                Engine::Random& random) {
    constexpr std::int32_t MaxAmount = 1'000'000;  // more don't count, so that the weights can be added up

    const auto id = std::get<MaterialMissingTableId>(reward.id);
    const auto* table = Configuration().MaterialData().MaterialMissingData().GetMaterialMissingTable(id);
    // The code below reads the front of the list, so it mustn't be empty.
    if (!table || table->Items().empty()) return {};

    WeightList<MaterialId> materials;
    std::int32_t mostOwned = 0;
    for (const MaterialId material : table->Items()) {
        const std::int32_t owned = std::clamp(PlayerSave().GetMaterial(material), 0, MaxAmount);
        mostOwned = std::max(mostOwned, owned);
        // The weight holds the number owned for now, as the real weight depends on the maximum,
        // which is known after the loop.
        materials.list.push_back({owned, material});
    }
    // Owning 5, 2 and 0 gives the weights 1, 4 and 6. The 1 that is added lets even the material
    // owned most be drawn.
    for (auto& material : materials.list) material.weight = mostOwned - material.weight + 1;
    // Puts the materials with the highest weight in front, so that others marks where the rest
    // begins.
    std::ranges::stable_sort(materials.list, std::greater(), &WeightedItem<MaterialId>::weight);

    const std::int32_t highestWeight = materials.list.front().weight;
    const auto isMostMissing = [&](const auto& material) { return material.weight == highestWeight; };
    const auto others = std::ranges::find_if_not(materials.list, isMostMissing);
    std::int32_t weightOfOthers = 0;
    for (auto other = others; other != materials.list.end(); ++other) weightOfOthers += other->weight;
    for (auto missing = materials.list.begin(); missing != others; ++missing) {
        // With the weights 6, 4 and 1 the first becomes 4 + 1 = 5, which is half of the new total
        // of 10. If the player has equally many of all, there are no others and the sum is 0; the
        // minimum of 1 then makes all equally likely.
        missing->weight = std::max(weightOfOthers, 1);
    }
    return RewardItem{RewardItemType::MATERIAL, reward.count, materials.Select(random)};
}

std::optional<RewardItem> RewardItemRandomPickingMechanism::GetReward(const RewardItem& reward,
                                                                      Engine::Random& random) {
    const RewardKind& kind = RewardKind::Of(reward.type);
    return kind.draw ? kind.draw(reward, random) : reward;
}

CardRarity RewardItemRandomPickingMechanism::GetRandomCardRarity(Engine::Random& random) {
    // One number is compared with rising limits, so each limit includes the rarer cards: rare has
    // 0.01 - 0.001 = 0.9 %, uncommon 9 % and common 90 %. A draw of 0.005 is rare. The order of
    // the checks matters, since the last limit would also catch the rarer draws.
    const double draw = random.Fraction();
    if (draw < EPIC_CARD_CHANCE) return CardRarity::EPIC;
    if (draw < RARE_CARD_CHANCE) return CardRarity::RARE;
    if (draw < UNCOMMON_CARD_CHANCE) return CardRarity::UNCOMMON;
    return CardRarity::COMMON;
}

FuseEvolveCardIdent RewardItemRandomPickingMechanism::GetRandomRarityCardIdent(CardBaseId baseId,
                                                                               Engine::Random& random) {
    const CardRarity drawn = GetRandomCardRarity(random);
    std::optional<CardRarity> lower;
    for (const CardRarity rarity : Engine::Enum::Values<CardRarity>()) {
        if (rarity < CardRarity::COMMON || rarity > CardRarity::EPIC || !CardExists({baseId, rarity})) continue;
        // Needs the rarities in ascending order: the first match is then the nearest higher one,
        // and lower ends up as the nearest below. A card that exists as common and epic becomes
        // epic on an uncommon draw; one that is just common stays common on a rare draw.
        if (rarity >= drawn) return {baseId, rarity};
        lower = rarity;
    }
    return lower ? FuseEvolveCardIdent{baseId, *lower} : FuseEvolveCardIdent();
}

}  // namespace Qarn

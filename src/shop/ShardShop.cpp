/*
 * Forges cards from shards, sells shards for gems, counts the packs bought and turns leftovers
 * into rewards. Shards are materials in the player's save, while purchases are counted in the
 * progress record of the assault. A gem offer is computed anew by GetGemOffer; after payment,
 * GiveGemOffer adds the shards and records the purchase, which the next offer takes into account.
 * Forge and Convert finish their checks before the first change, so a refusal leaves the save as
 * it was.
 */
#include "shop/ShardShop.h"

#include <algorithm>
#include <string>

#include "cards/ShardUtils.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "cards/rewards/CardConversionMechanism.h"
#include "cards/rewards/RewardsGiver.h"
#include "config/LibShopItemsData.h"
#include "map/AssaultManager.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

using GameConfigs::LibAssault;

namespace {

// The assault to which the player's shards belong, unless its shop has closed. Null if there is none.
const LibAssault* SeenAssault() { return ShardUtils::HasSeenShardShop() ? Assaults().GetActiveShardShop() : nullptr; }

// What the player has done in the assault to which the shards belong, also when it is over, and before the server has
// told which one runs. It begins with the first call. Null for players who haven't seen any.
AssaultProgress* SeenProgress() {
    AssaultsProgress& assaults = PlayerSave().GetAssaultsProgress();
    if (!assaults.latestSeenAssault) return nullptr;
    // Inserts a record when there is none, so the first forged card or bought pack has a place to
    // be counted.
    AssaultProgress* progress = assaults.GetLatestSeenAssaultProgress();
    return progress ? progress
                    : &assaults.InsertAssaultProgress(*assaults.latestSeenAssault,
                                                      assaults.latestSeenAssaultEventGeneration);
}

// Packs that the player has bought today, also before the grade was reset.
std::int32_t CountDailyPacks(const LibAssault& assault, AssaultGradeId id) {
    AssaultProgress* progress = PlayerSave().GetAssaultsProgress().GetCurrentAssaultProgress(assault);
    AssaultDailyProgress* today = progress ? progress->GetCurrentDailyAssaultProgress() : nullptr;
    std::int32_t count = 0;
    // Each play of the grade has its own counter: 2 packs in the first play and 1 in the second
    // make 3. Without a record for today the count is 0.
    for (std::int32_t play = 0; today && play < today->CountPlays(id); ++play) {
        count += today->GetGradeProgress(id, play)->DailyShardsBought();
    }
    return count;
}

ShardShop::GemOffer GetDailyPack(const LibAssault& assault, CardRarity rarity) {
    const auto* prices = Assaults().GetCurrentShardData().shardPrices.Find(rarity);
    const auto* grade = assault.grades.Find(assault.GetGradeIdForRarity(rarity));
    if (!prices || !grade) return {};
    const bool isReached = AvatarLevel() >= grade->requiredAvatarLevel;
    // The total stays 0, so this counts as no offer, but the caller can tell which level is
    // needed.
    if (!isReached) return {.requiredAvatarLevel = grade->requiredAvatarLevel};
    const auto total = static_cast<std::int32_t>(prices->size());
    // The count becomes an index into the prices, so it must not exceed the list. With prices of
    // 50, 80 and 120 gems and 1 pack bought, the next costs 80 and 2 are left; after the third,
    // the gems are 0.
    const std::int32_t bought = std::clamp(CountDailyPacks(assault, assault.GetGradeIdForRarity(rarity)), 0, total);
    return {.rarity = rarity,
            .isDaily = true,
            .shards = Assaults().GetCurrentShardData().dailyShards,
            .gems = bought < total ? (*prices)[bought] : 0,
            .left = total - bought,
            .total = total};
}

// Offers exactly the gap to one card: with a forge cost of 100, 70 shards owned and 5 gems per
// shard, it is 30 shards for 150 gems. A used offer keeps its total of 1 with 0 left, which sets
// it apart from no offer.
ShardShop::GemOffer GetMissingShards(const LibAssault& assault, CardRarity rarity) {
    const std::int32_t* price = Assaults().GetCurrentShardData().shardFinalPrices.Find(rarity);
    const std::int32_t missing = ShardShop::ForgeCost() - ShardUtils::GetShardCount(rarity);
    if (!price || missing <= 0) return {};
    const AssaultProgress* progress = PlayerSave().GetAssaultsProgress().GetCurrentAssaultProgress(assault);
    const bool isUsed = progress && progress->IsGemOfferUsed(rarity);
    return {.rarity = rarity, .shards = missing, .gems = *price * missing, .left = isUsed ? 0 : 1, .total = 1};
}

}  // namespace

// --- Forging

std::int32_t ShardShop::ForgeCost() { return std::max(Assaults().GetCurrentShardData().forgeCost, 1); }

bool ShardShop::Forge(const FuseEvolveCardIdent& card) {
    const bool exists = CardLibrary().GetCardDescriptor(card);
    if (!exists || ShardUtils::GetShardCount(card.rarity) < ForgeCost()) return false;
    if (!AccountManager::CanChangePlayerSave()) return false;
    const GlobalNotifier::Hold hold;
    PlayerSave().SubtractMaterial(ShardUtils::GetShardMaterialId(card.rarity), ForgeCost());
    RewardItem{RewardItemType::CARD, 1, card}.AddToPlayerSave();
    // Players who haven't seen an assault still get the card; it just isn't counted.
    if (AssaultProgress* assault = SeenProgress()) assault->AddForgedCard(card.rarity);
    return true;
}

std::int32_t ShardShop::GetForgedCount(CardRarity rarity) {
    const AssaultProgress* progress = PlayerSave().GetAssaultsProgress().GetLatestSeenAssaultProgress();
    return progress ? progress->GetForgedCardCount(rarity) : 0;
}

// --- Buying

ShardShop::GemOffer ShardShop::GetGemOffer(CardRarity rarity) {
    const LibAssault* assault = SeenAssault();
    if (!assault) return {};
    return Assaults().GetActiveAssault() ? GetDailyPack(*assault, rarity) : GetMissingShards(*assault, rarity);
}

// Adds the paid shards before looking for the assault. If the shop closes between payment and this
// call, the player still gets them, and only the counting is skipped.
void ShardShop::GiveGemOffer(const GemOffer& offer) {
    PlayerSave().AddMaterial(ShardUtils::GetShardMaterialId(offer.rarity), offer.shards);
    const LibAssault* assault = SeenAssault();
    if (!assault) return;
    if (!offer.isDaily) return SeenProgress()->SetGemOfferUsed(offer.rarity, true);
    const AssaultGradeId id = assault->GetGradeIdForRarity(offer.rarity);
    AssaultDailyProgress& today = PlayerSave().GetAssaultsProgress().BeginDay(*assault);
    AssaultGradeProgress* grade = today.GetCurrentGradeProgress(id);
    if (!grade) grade = &today.InsertGradeProgress(id);
    grade->SetDailyShardsBought(grade->DailyShardsBought() + 1);
}

bool ShardShop::HasBadge(CardRarity rarity) {
    if (!SeenAssault() || Assaults().GetActiveAssault()) return false;
    return ShardUtils::GetShardCount(rarity) > 0 || GetGemOffer(rarity).left > 0;
}

// Needs latestSeenAssault to be set. CountPack ensures it by asking SeenProgress first, which
// returns null otherwise.
static AssaultExchangeItemIdent IdentOf(std::string_view productId) {
    const AssaultsProgress& assaults = PlayerSave().GetAssaultsProgress();
    return {*assaults.latestSeenAssault, assaults.latestSeenAssaultEventGeneration, std::string(productId)};
}

std::int32_t ShardShop::GetPacksLeft(const GameConfigs::LibShopItem& pack) {
    if (!SeenAssault()) return 0;
    const AssaultProgress* progress = PlayerSave().GetAssaultsProgress().GetLatestSeenAssaultProgress();
    const std::uint32_t bought = progress ? progress->GetExchangeItemsCount(IdentOf(pack.productIdentifier)) : 0;
    return std::max(pack.content.stock - static_cast<std::int32_t>(bought), 0);
}

void ShardShop::CountPack(std::string_view productId) {
    if (AssaultProgress* assault = SeenProgress()) assault->IncreaseExchangeItemCount(IdentOf(productId));
}

// --- Exchanging what is left

bool ShardShop::CanConvert(CardRarity rarity) {
    // With a forge cost of 100, 99 shards can be exchanged, but 100 still make a card.
    const std::int32_t count = ShardUtils::GetShardCount(rarity);
    const bool isOver = ShardUtils::HasExpiredShards() || (SeenAssault() && !Assaults().GetActiveAssault());
    return isOver && count > 0 && count < ForgeCost();
}

RewardItemList ShardShop::GetConversionRewards(const FuseEvolveCardIdent& card) {
    const auto* descriptor = CardLibrary().GetCardDescriptor(card);
    const std::int64_t shards = ShardUtils::GetShardCount(card.rarity);
    if (!descriptor || shards <= 0) return {};
    RewardItemList rewards = CardConversionMechanism::GetCardConversionRewards(*descriptor);
    // Chosen before scaling and erasing, while the full amounts can still be compared. One unit of
    // this reward is the fallback if rounding leaves nothing.
    const auto largest = std::ranges::max_element(rewards, {}, &RewardItem::count);
    const RewardItem smallest = largest == rewards.end() ? RewardItem{} : RewardItem{largest->type, 1, largest->id};
    for (RewardItem& reward : rewards) {
        // Rounds down: 30 of 100 shards turn a reward of 500 into 150, and one of 3 into 0, which
        // is then dropped. The 64-bit shard count keeps the product from overflowing.
        reward.count = static_cast<std::int32_t>(reward.count * shards / ForgeCost());
    }
    std::erase_if(rewards, [](const RewardItem& reward) { return reward.count < 1; });
    if (rewards.empty()) rewards.push_back(smallest);  // even a single shard is worth something
    return rewards;
}

RewardItemList ShardShop::Convert(const FuseEvolveCardIdent& card) {
    if (!CanConvert(card.rarity) || !AccountManager::CanChangePlayerSave()) return {};
    const GlobalNotifier::Hold hold;
    // Computed before the shards are taken, because the amounts depend on how many the player has.
    const RewardItemList rewards = GetConversionRewards(card);
    if (rewards.empty()) return {};
    PlayerSave().SubtractMaterial(ShardUtils::GetShardMaterialId(card.rarity), ShardUtils::GetShardCount(card.rarity));
    return RewardsGiver::GiveRewards(rewards);
}

}  // namespace Qarn

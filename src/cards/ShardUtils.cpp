/*
 * Works out which shards and shard chests a player holds, whether they are left from an earlier
 * assault, and which card the running assault lends. Expiry rests on the assault and event
 * generation saved in the player's progress: they are compared with the open shop, and
 * MarkShardShopSeen moves them on only when nothing has expired. The lent card comes from a grade
 * of the assault, and AdjustShardCard raises it to the score of the stage.
 */
#include "cards/ShardUtils.h"

#include <algorithm>
#include <iterator>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "framework/Logging.h"
#include "map/AssaultManager.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"

namespace Qarn {

namespace {

std::optional<Card> GetCardForStage(const GameConfigs::LibAssaultGrade& grade, std::int32_t stage) {
    const auto* descriptor = CardLibrary().GetCardDescriptor(grade.rewardCard);
    if (!descriptor) return std::nullopt;
    const Card card(*descriptor);
    const std::vector<std::int32_t>& scores = grade.lockedCardScore;
    // A grade without scores gives the card as it is forged. Stages past the end share the last
    // score: with three scores, stage 1 takes the first and stage 5 the third.
    if (stage <= 0 || scores.empty()) return card;
    return ShardUtils::AdjustShardCard(card, scores[std::min<std::size_t>(stage, scores.size()) - 1]);
}

}  // namespace

MaterialId ShardUtils::GetShardMaterialId(CardRarity rarity) {
    return rarity == CardRarity::EPIC   ? MaterialId::SHARD_EPIC
           : rarity == CardRarity::RARE ? MaterialId::SHARD_RARE
                                        : MaterialId::SHARD_UNCOMMON;
}

bool ShardUtils::IsShard(MaterialId material) {
    // Goes through GetShardMaterialId, so a rarity with its own shards must also be in Rarities to
    // be recognised here.
    return std::ranges::any_of(Rarities, [&](CardRarity rarity) { return GetShardMaterialId(rarity) == material; });
}

std::string ShardUtils::GetShardSpriteName(CardRarity rarity) {
    return rarity == CardRarity::EPIC   ? "materials/material_shard_epic"
           : rarity == CardRarity::RARE ? "materials/material_shard_rare"
                                        : "materials/material_shard_uncommon";
}

std::int32_t ShardUtils::GetShardCount(CardRarity rarity) {
    return PlayerSave().GetMaterial(GetShardMaterialId(rarity));
}

// The event generation must match too, so the same assault in a later generation counts as not yet
// seen.
bool ShardUtils::HasSeenShardShop() {
    const GameConfigs::LibAssault* assault = Assaults().GetActiveShardShop();
    const AssaultsProgress& progress = PlayerSave().GetAssaultsProgress();
    return assault && progress.latestSeenAssault == assault->id &&
           progress.latestSeenAssaultEventGeneration == Assaults().GetCurrentEventGeneration();
}

bool ShardUtils::HasShards() {
    return std::ranges::any_of(Rarities, [](CardRarity rarity) { return GetShardCount(rarity) > 0; });
}

// Callers ask this only when the player has such things, so the error means items that no seen
// assault accounts for.
bool ShardUtils::HaveExpired(std::string_view things) {
    if (HasSeenShardShop()) return false;
    if (PlayerSave().GetAssaultsProgress().latestSeenAssault) return true;
    Brimwick::Logging::LogErrorFormat("Expired {0} from unknown source", things);
    return false;
}

void ShardUtils::MarkShardShopSeen() {
    const GameConfigs::LibAssault* assault = Assaults().GetActiveShardShop();
    // Expired things must be checked before the save changes: afterwards HasSeenShardShop would be
    // true, and old shards would pass as those of the new assault.
    if (!assault || HasSeenShardShop() || HasExpiredShards() || HasExpiredShardChests()) return;
    if (!AccountManager::CanChangePlayerSave()) return;
    PlayerSave().GetAssaultsProgress().SetLatestSeenAssault(assault->id, Assaults().GetCurrentEventGeneration());
}

bool ShardUtils::ContainsShards(ChestId id) {
    const GameConfigs::LibChest* chest = Configuration().ChestsData().GetChestData(id);
    if (!chest) return false;
    for (const GameConfigs::LibChestContentClass& contents : chest->contentClasses) {
        for (const ChestReward& reward : contents.rewards) {
            // The first reward that holds a material decides, and later ones aren't looked at.
            // std::get throws unless the id of a MATERIAL item holds a MaterialId.
            const auto material = std::ranges::find(reward.rewards, RewardItemType::MATERIAL, &RewardItem::type);
            if (material != reward.rewards.end()) return IsShard(std::get<MaterialId>(material->id));
        }
    }
    return false;
}

std::vector<ChestId> ShardUtils::GetShardChests(bool getAll) {
    const ChestsSaveData& chests = PlayerSave().GetChestsSaveData();
    std::vector<ChestId> found;
    for (const ChestId id : chests.GetPlayerChestIds()) {
        if (chests.GetChestCount(id) <= 0 || !ContainsShards(id)) continue;
        found.push_back(id);
        if (!getAll) break;
    }
    return found;
}

std::optional<Card> ShardUtils::GetCurrentShardCard(CardRarity rarity, std::int32_t stage) {
    const GameConfigs::LibAssault* assault = Assaults().GetActiveAssault();
    const auto* grade = assault ? assault->grades.Find(assault->GetGradeIdForRarity(rarity)) : nullptr;
    return grade ? GetCardForStage(*grade, stage) : std::nullopt;
}

std::optional<Card> ShardUtils::GetCurrentShardCard(LevelDifficulty difficulty, std::int32_t stage) {
    const GameConfigs::LibAssault* assault = Assaults().GetActiveAssault();
    if (!assault) return std::nullopt;
    if (difficulty > LevelDifficulty::Vorrel) {
        Brimwick::Logging::LogErrorFormat("Not supported LevelDifficulty for Assault: {0}",
                                          Engine::Enum::Describe(difficulty));
        difficulty = LevelDifficulty::Normal;
    }
    // The difficulty's number serves as the grade id, so both enums must keep the same numbering.
    const auto* grade = assault->grades.Find(static_cast<AssaultGradeId>(difficulty));
    return grade ? GetCardForStage(*grade, stage) : std::nullopt;
}

Card ShardUtils::AdjustShardCard(const Card& card, std::int32_t cardScore) {
    const FuseEvolveCardSaveLump* own = SavedCards().GetLumpByCardId(card.CardDescriptor().Ident());
    if (own && own->GetCard().Score() >= cardScore) return own->GetCard();
    Card adjusted(card.CardDescriptor());
    // Starts from a fresh card, so the level and rank of the one passed in don't count. The score
    // must be exceeded, not just met: if the levels score 90, 100 and 110, a score of 100 ends at
    // 110. When no fuse is possible, the next rank begins at the first level.
    while (adjusted.Score() <= cardScore && !adjusted.IsMaxed()) {
        if (adjusted.IsFusePossible()) {
            adjusted.SetLevel(adjusted.Level() + 1);
        } else {
            adjusted.SetLevel(Card::MINIMUM_LEVEL);
            adjusted.SetRank(adjusted.Rank() + 1);
        }
    }
    return adjusted;
}

}  // namespace Qarn

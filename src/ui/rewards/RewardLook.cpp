/*
 * Finds the sprites and text keys for a reward from its type. LookOf picks the row of the type in
 * a constant table, which holds either fixed strings or a function that looks the reward up in the
 * configuration. A failed lookup gives a look with empty fields instead of an error, and LookOf
 * then fills in a missing title.
 */
#include "ui/rewards/RewardLook.h"

#include <cstddef>
#include <limits>
#include <optional>

#include "cards/FindMaterial.h"
#include "cards/MaterialDescriptor.h"
#include "config/LibChestsData.h"
#include "config/LibMaterialData.h"
#include "config/LibRewardsData.h"
#include "config/LibraryManager.h"
#include "engine/base/EnumRows.h"
#include "shell/Game.h"
#include "ui/rewards/NestPrizeFrame.h"

namespace Qarn {

namespace {

using Type = RewardItemType;

// An empty name stays empty, because the bare folder would no longer count as "no frame".
std::string MaterialSprite(std::string_view name) { return name.empty() ? "" : "materials/" + std::string(name); }

RewardLook LookOfGold(const RewardItem& reward) {
    // The sprite depends on the amount of gold, so two gold rewards can have different pictures.
    const auto& gold = Configuration().RewardsData().GoldSpriteThresholdData().GetGoldViewSprite(reward.count);
    return {.picture = "ui/" + gold.goldSprite, .textKey = "UI_BATTLEREWARD_GOLD_TEXT"};
}

// The largest possible minimum keeps the amount from being written. There is no picture or text
// either.
RewardLook LookOfSetPrize(const RewardItem&) { return {.smallestAmount = std::numeric_limits<std::int32_t>::max()}; }

// A single card is shown without a number; from two on the amount is written.
RewardLook LookOfCard(const RewardItem&) { return {.smallestAmount = 2}; }

RewardLook LookOfChest(const RewardItem& reward) {
    // std::get throws if the id is of another kind, so type and id of a reward have to match. The
    // same holds for the prizes and missing materials below.
    const GameConfigs::LibChest* chest = Configuration().ChestsData().GetChestData(std::get<ChestId>(reward.id));
    if (!chest) return {};
    return {.picture = "ui/" + chest->rewardSpriteName, .textKey = chest->textKey, .smallestAmount = 2};
}

RewardLook LookOfMaterial(const RewardItem& reward) {
    const MaterialDescriptor* material = FindMaterial(reward);
    if (!material) return {};
    return {.picture = MaterialSprite(material->frameContent),
            .frame = MaterialSprite(material->frameBackground),
            .textKey = material->text};
}

// What the player gets is still secret, but the frame shows how good it is.
RewardLook LookOfSurprise(std::string_view frame) {
    // The title is set here so that LookOf doesn't fall back to the reward's own name, which could
    // give the secret away.
    return {.picture = "materials/material_random",
            .frame = MaterialSprite(frame),
            .titleKey = "UI_BATTLEREWARD_RANDOM_TITLE",
            .textKey = "UI_BATTLEREWARD_RANDOM_TEXT",
            .smallestAmount = std::numeric_limits<std::int32_t>::max()};
}

RewardLook LookOfNestPrize(const RewardItem& reward) {
    const auto* prize = Configuration().RewardsData().NestPrizesData().GetNestPrize(std::get<NestPrizeId>(reward.id));
    // An unknown prize still looks like a surprise, but has no frame.
    return LookOfSurprise(prize ? GetNestPrizeFrameSpriteName(*prize) : "");
}

RewardLook LookOfMissingMaterial(const RewardItem& reward) {
    const auto& tables = Configuration().MaterialData().MaterialMissingData();
    const auto* table = tables.GetMaterialMissingTable(std::get<MaterialMissingTableId>(reward.id));
    return LookOfSurprise(table ? table->FrameSpriteName() : "");
}

// A type has either a picture and a text, or a function that finds them.
struct Row {
    Type type;
    const char* picture = "";
    const char* textKey = "";
    RewardLook (*lookOf)(const RewardItem& reward) = nullptr;
};

// LookOf uses the value of the type as index, so the rows have to stand in the order of the enum,
// without gaps. A new type needs its row at the same place.
constexpr Row ROWS[] = {
    {.type = Type::GOLD, .lookOf = LookOfGold},
    {.type = Type::GEMS, .picture = "ui/resource_ingame_crystals", .textKey = "UI_MENUTOPBAR_GEMS_TEXT"},
    {.type = Type::ENERGY, .picture = "ui/resource_energy_nobg", .textKey = "UI_MENUTOPBAR_ENERGY_TEXT"},
    {.type = Type::VIP, .picture = "ui/resource_vip", .textKey = "UI_VIP_HELP_TEXT"},
    {.type = Type::CLAN_QUESTS_CREDITS, .picture = "ui/resource_clan_credits", .textKey = "UI_CLAN_QUEST_CREDITS_TEXT"},
    {.type = Type::CARD, .lookOf = LookOfCard},
    {.type = Type::SET_PRIZE, .lookOf = LookOfSetPrize},
    {.type = Type::CHEST, .lookOf = LookOfChest},
    {.type = Type::MATERIAL, .lookOf = LookOfMaterial},
    {.type = Type::NEST_PRIZE, .lookOf = LookOfNestPrize},
    {.type = Type::MATERIAL_MISSING, .lookOf = LookOfMissingMaterial},
};
static_assert(Engine::Enum::HasRowForEach(ROWS, &Row::type));

}  // namespace

RewardLook LookOf(const RewardItem& reward) {
    const Row& row = ROWS[static_cast<std::size_t>(reward.type)];
    RewardLook look = row.lookOf ? row.lookOf(reward) : RewardLook{.picture = row.picture, .textKey = row.textKey};
    // Applies to rows with and without a function, and also to lookups that found nothing.
    if (look.titleKey.empty()) look.titleKey = reward.NameKey();
    return look;
}

}  // namespace Qarn

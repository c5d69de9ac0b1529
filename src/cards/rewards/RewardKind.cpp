/*
 * Describes each type of reward in one table: its keyword in row files, its id, its name, and how
 * it is read, drawn and given. Other code finds a row by type or by keyword and calls the
 * functions in it, instead of switching over the types. The readers here fill in a reward from a
 * row, the name functions look up its text key, and the give functions change the player's save or
 * the VIP points. A type that leaves its result to chance has a draw function that must run before
 * the reward is given.
 */
#include "cards/rewards/RewardKind.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <iterator>
#include <string>
#include <type_traits>

#include "cards/FindMaterial.h"
#include "cards/MaterialDescriptor.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "cards/rewards/RewardItemRandomPickingMechanism.h"
#include "clans/ClanManager.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/base/EnumRows.h"
#include "framework/Logging.h"
#include "network/DefaultApiServer.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/utils/StringToEnumMapUtils.h"
#include "shop/VipManager.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

using Picking = RewardItemRandomPickingMechanism;
using Type = RewardItemType;

// The argument just selects the message by its type. An enumeration that is to be read with
// ReadNamed needs an overload here.
constexpr const char* UnknownName(MaterialId) { return "Failed to get material id for material key {0}"; }
constexpr const char* UnknownName(NestPrizeId) { return "Failed to get nest prize id for id string {0}"; }
constexpr const char* UnknownName(MaterialMissingTableId) { return "Failed to parse material missing id: {0}"; }

// What row files call the members of an enumeration.
template <Engine::NamedEnum Id>
Engine::OrderedMap<std::string, Id> NamesInRows() {
    auto names = StringToEnumMapUtils::MembersInLowerCase<Id>();
    // Without its name, "nest resource_chest" is reported as unknown when a row is read.
    if constexpr (std::is_same_v<Id, NestPrizeId>) names.Remove("resource_chest");  // only chests have it
    if constexpr (std::is_same_v<Id, MaterialMissingTableId>) {
        // Row files can thus refer to these tables by number as well as by name.
        for (const Id id : Engine::Enum::Values<Id>()) names.Add(std::to_string(static_cast<std::int32_t>(id)), id);
    }
    return names;
}

// Reads such a name and an amount: "amber_1 3".
template <Engine::NamedEnum Id>
bool ReadNamed(RewardItem& reward, RowReader& row) {
    // Built on first use, once for each enumeration, and then shared by all rows.
    static const auto ids = NamesInRows<Id>();
    const std::string_view name = row.Word();
    // Read before the name is checked, so that an unknown name still uses up its amount and the
    // row continues at the next keyword.
    reward.count = row.Int();
    const Id* id = ids.Find(name);
    if (!id) {
        Logging::LogErrorFormat(UnknownName(Id()), name);
        return false;
    }
    reward.id = *id;
    return true;
}

// Takes one number, the id. The count stays as the caller set it.
bool ReadChest(RewardItem& reward, RowReader& row) {
    const auto chest = static_cast<ChestId>(row.Int());
    reward.id = chest;
    // The cast accepts any number, so this is where one that is no member gets rejected.
    if (Engine::Enum::Has(chest)) return true;
    Logging::LogErrorFormat("Not supported chest id {0}", chest);
    return false;
}

bool ReadCard(RewardItem& reward, RowReader& row) {
    const auto base = static_cast<CardBaseId>(row.Int());
    // Both numbers are read before either is checked, which keeps the row in step after an error.
    const auto rarity = static_cast<CardRarity>(row.Int());
    reward.id = FuseEvolveCardIdent{base, rarity};
    // Checks the two values separately. Whether the card exists at this rarity is found out when
    // it is drawn.
    if (Engine::Enum::Has(base) && Engine::Enum::Has(rarity)) return true;
    Logging::LogErrorFormat("There is no card {0} of rarity {1}", base, rarity);
    return false;
}

// Uses the base card, so a card whose rarity is still to be drawn has a name too. If the card is
// unknown, the name is empty.
std::string CardName(const RewardItem& reward) {
    const CardBaseId id = std::get<FuseEvolveCardIdent>(reward.id).baseId;
    const auto* card = CardLibrary().GetCardBaseDescriptor(id);
    return card ? card->title : "";
}

std::string ChestName(const RewardItem& reward) {
    const auto* chest = Configuration().ChestsData().GetChestData(std::get<ChestId>(reward.id));
    return chest ? chest->titleKey : "";
}

std::string MaterialName(const RewardItem& reward) {
    const MaterialDescriptor* material = FindMaterial(reward);
    return material ? material->title : "";
}

// Members of a clan see each other's rare cards.
void TellClanOf(const FuseEvolveCardIdent& card) {
    const GameManager& game = *GameManager::Instance();
    if (card.rarity != CardRarity::RARE && card.rarity != CardRarity::EPIC) return;
    // The order matters: there must be a manager before it can be asked for the clan.
    if (!game.ClanManager() || !game.ClanManager()->Clan() || !game.ClanManager()->HasJoinedClan()) return;
    const auto ignore = [](std::exception_ptr) {};  // it isn't worth another try
    game.ApiServer()->ClanSendCardBrag(card.baseId, card.rarity, ChestId::DAILY, 0).Catch(ignore);
}

void GiveCard(const RewardItem& reward, PlayerSaveData& save) {
    const auto& ident = std::get<FuseEvolveCardIdent>(reward.id);
    const auto* card = CardLibrary().GetCardDescriptor(ident);
    // Cards are added one at a time, so a count of 3 makes three calls, and a count of 0 or less
    // makes none.
    for (int i = 0; i < reward.count; ++i) save.GetFuseEvolveCardSaveData().AddFuseEvolveCard(card);
    // The clan is told once, however many copies there are.
    if (card) TellClanOf(ident);
}
void GiveChest(const RewardItem& reward, PlayerSaveData& save) {
    save.GetChestsSaveData().AddChest(std::get<ChestId>(reward.id), reward.count);
}
// The points don't go through the save that is passed in; the parameter is there because all give
// functions have the same signature.
void GiveVipPoints(const RewardItem& reward, PlayerSaveData&) { VipManager::AddCompensationPoints(reward.count); }
void GiveMaterial(const RewardItem& reward, PlayerSaveData& save) {
    save.AddMaterial(std::get<MaterialId>(reward.id), reward.count);
}

// Of uses the type's value as the index, so the rows must be in the order of RewardItemType, and a
// new type needs its row at the matching place. Fields that a row omits keep the defaults of
// RewardKind; the currencies rely on this for their reader. The id sets which alternative of
// RewardItem::Id the type uses, and it must be the one that the row's functions get from the
// variant. Rows without a keyword, VIP and SET_PRIZE, can't occur in row files.
constexpr RewardKind KINDS[] = {
    {.type = Type::GOLD,
     .keyword = "gold",
     .nameKey = "UI_BATTLEREWARD_GOLD_TITLE",
     .currency = CurrencyType::Gold,
     .logContext = "GoldRewardItem"},
    {.type = Type::GEMS,
     .keyword = "gems",
     .nameKey = "UI_MENUTOPBAR_GEMS_TITLE",
     .currency = CurrencyType::Gems,
     .logContext = "GemsRewardItem"},
    {.type = Type::ENERGY,
     .keyword = "energy",
     .nameKey = "UI_MENUTOPBAR_ENERGY_TITLE",
     .currency = CurrencyType::Energy,
     .logContext = "EnergyRewardItem"},
    {.type = Type::VIP, .nameKey = "UI_REWARD_ITEM_VIP_NAME", .give = GiveVipPoints},
    {.type = Type::CLAN_QUESTS_CREDITS,
     .keyword = "clan_quests_credits",
     .nameKey = "UI_CLAN_QUEST_CREDITS_TITLE",
     .currency = CurrencyType::ClanQuestsCredits,
     .logContext = "ClanQuestCreditRewardItem"},
    {.type = Type::CARD,
     .keyword = "card",
     .id = FuseEvolveCardIdent(),
     .read = ReadCard,
     .nameKeyOf = CardName,
     .draw = Picking::DrawCard,
     .give = GiveCard},
    {.type = Type::SET_PRIZE, .id = SetPrizeId(), .idKey = "SetPrizeId", .draw = Picking::DrawFromSet},
    {.type = Type::CHEST,
     .keyword = "chest",
     .id = ChestId(),
     .idKey = "ChestId",
     .read = ReadChest,
     .nameKeyOf = ChestName,
     .give = GiveChest},
    {.type = Type::MATERIAL,
     .keyword = "material",
     .id = MaterialId(),
     .idKey = "MaterialId",
     .read = ReadNamed<MaterialId>,
     .nameKeyOf = MaterialName,
     .give = GiveMaterial},
    {.type = Type::NEST_PRIZE,
     .keyword = "nest",
     .id = NestPrizeId(),
     .idKey = "NestPrizeId",
     .read = ReadNamed<NestPrizeId>,
     .draw = Picking::DrawFromNest},
    {.type = Type::MATERIAL_MISSING,
     .keyword = "material_missing",
     .id = MaterialMissingTableId(),
     .idKey = "MaterialMissingTableId",
     .read = ReadNamed<MaterialMissingTableId>,
     .draw = Picking::DrawMissingMaterial},
};
static_assert(Engine::Enum::HasRowForEach(KINDS, &RewardKind::type));

}  // namespace

// Nothing checks the index, so the type must be a member of the enumeration.
const RewardKind& RewardKind::Of(RewardItemType type) { return KINDS[static_cast<std::size_t>(type)]; }

const RewardKind* RewardKind::FindByKeyword(std::string_view keyword) {
    const RewardKind* kind = std::ranges::find(KINDS, keyword, &RewardKind::keyword);
    // An empty keyword would otherwise match the first row that has none. The result points into
    // the constant table, so callers can keep it.
    return kind == std::end(KINDS) || keyword.empty() ? nullptr : kind;
}

}  // namespace Qarn

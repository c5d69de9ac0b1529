#include "cards/rewards/RewardItem.h"

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibraryManager.h"
#include "data/json/JSONObjectUtils.h"
#include "data/rowformat/RowKeywords.h"
#include "framework/Logging.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

template <RewardItemType Type>
void ReadAmount(RewardItemList& rewards, RowReader& row) {
    rewards.push_back({Type, row.Int(), {}});
}

constexpr const char* UnknownName(MaterialId) { return "Failed to get material id for material key {0}"; }
constexpr const char* UnknownName(NestPrizeId) { return "Failed to get nest prize id for id string {0}"; }
constexpr const char* UnknownName(MaterialMissingTableId) { return "Failed to parse material missing id: {0}"; }

// Reads a member of an enumeration in lower case and an amount, such as "amber_1 3".
template <RewardItemType Type, Engine::NamedEnum Id>
void ReadNamed(RewardItemList& rewards, RowReader& row) {
    static const auto ids = StringToEnumMapUtils::MembersInLowerCase<Id>();
    const std::string_view name = row.Word();
    const std::int32_t count = row.Int();
    if (const Id* id = ids.Find(name)) {
        rewards.push_back({Type, count, *id});
    } else {
        Logging::LogErrorFormat(UnknownName(Id()), name);
    }
}

void ReadChest(RewardItemList& rewards, RowReader& row) {
    const auto chest = static_cast<ChestId>(row.Int());
    if (!Engine::Enum::Has(chest)) return Logging::LogErrorFormat("Not supported chest id {0}", chest);
    rewards.push_back({RewardItemType::CHEST, 1, chest});
}

void ReadCard(RewardItemList& rewards, RowReader& row) {
    const auto base = static_cast<CardBaseId>(row.Int());
    const auto rarity = static_cast<CardRarity>(row.Int());
    if (!Engine::Enum::Has(base) || !Engine::Enum::Has(rarity)) {
        return Logging::LogErrorFormat("There is no card {0} of rarity {1}", base, rarity);
    }
    rewards.push_back({RewardItemType::CARD, 1, FuseEvolveCardIdent{base, rarity}});
}

// The id of a type of reward, before it is loaded.
RewardItem::Id MakeId(RewardItemType type) {
    switch (type) {
        case RewardItemType::CARD:
            return FuseEvolveCardIdent();
        case RewardItemType::CHEST:
            return ChestId();
        case RewardItemType::MATERIAL:
            return MaterialId();
        case RewardItemType::NEST_PRIZE:
            return NestPrizeId();
        case RewardItemType::SET_PRIZE:
            return SetPrizeId();
        case RewardItemType::MATERIAL_MISSING:
            return MaterialMissingTableId();
        default:
            return std::monostate();
    }
}

constexpr const char* KeyOf(ChestId) { return "ChestId"; }
constexpr const char* KeyOf(MaterialId) { return "MaterialId"; }
constexpr const char* KeyOf(NestPrizeId) { return "NestPrizeId"; }
constexpr const char* KeyOf(SetPrizeId) { return "SetPrizeId"; }
constexpr const char* KeyOf(MaterialMissingTableId) { return "MaterialMissingTableId"; }

void LoadParams(const Json&, std::monostate) {}
void LoadParams(const Json& params, FuseEvolveCardIdent& card) {
    JSONObjectUtils::GetField(params, card.baseId, "Base");
    JSONObjectUtils::GetField(params, card.rarity, "Rarity");
}
void LoadParams(const Json& params, Engine::NamedEnum auto& id) { JSONObjectUtils::GetField(params, id, KeyOf(id)); }

Json SaveParams(std::monostate) { return {}; }
Json SaveParams(const FuseEvolveCardIdent& card) {
    return Json::Object("Base", JSONObjectUtils::SaveEnumField(card.baseId), "Rarity",
                        JSONObjectUtils::SaveEnumField(card.rarity));
}
Json SaveParams(Engine::NamedEnum auto id) { return Json::Object(KeyOf(id), JSONObjectUtils::SaveEnumField(id)); }

std::string TitleOf(const auto* descriptor, auto title) { return descriptor ? descriptor->*title : std::string(); }

}  // namespace

std::string RewardItem::NameKey() const {
    const GameManager& game = *GameManager::Instance();
    switch (type) {
        case RewardItemType::GOLD:
            return "UI_BATTLEREWARD_GOLD_TITLE";
        case RewardItemType::GEMS:
            return "UI_MENUTOPBAR_GEMS_TITLE";
        case RewardItemType::ENERGY:
            return "UI_MENUTOPBAR_ENERGY_TITLE";
        case RewardItemType::CLAN_QUESTS_CREDITS:
            return "UI_CLAN_QUEST_CREDITS_TITLE";
        case RewardItemType::VIP:
            return "UI_REWARD_ITEM_VIP_NAME";
        case RewardItemType::CARD: {
            const CardBaseId baseId = std::get<FuseEvolveCardIdent>(id).baseId;
            return TitleOf(game.FuseEvolveCardLibrary()->GetCardBaseDescriptor(baseId),
                           &FuseEvolveCardBaseDescriptor::title);
        }
        case RewardItemType::CHEST:
            return TitleOf(game.LibraryManager()->ChestsData().GetChestData(std::get<ChestId>(id)),
                           &GameConfigs::LibChest::titleKey);
        case RewardItemType::MATERIAL: {
            const auto& materials = game.LibraryManager()->MaterialData().MaterialDescriptorData();
            return TitleOf(materials.GetDescriptor(std::get<MaterialId>(id)), &MaterialDescriptor::title);
        }
        default:
            return "";
    }
}

void RewardItem::AddToPlayerSave() const {
    PlayerSaveData& save = *GameManager::PlayerSave();
    switch (type) {
        case RewardItemType::GOLD:
            return save.AddCurrency(CurrencyType::Gold, count, "GoldRewardItem");
        case RewardItemType::GEMS:
            return save.AddCurrency(CurrencyType::Gems, count, "GemsRewardItem");
        case RewardItemType::ENERGY:
            return save.AddCurrency(CurrencyType::Energy, count, "EnergyRewardItem");
        case RewardItemType::CLAN_QUESTS_CREDITS:
            return save.AddCurrency(CurrencyType::ClanQuestsCredits, count, "ClanQuestCreditRewardItem");
        case RewardItemType::CARD: {
            const auto* card =
                GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor(std::get<FuseEvolveCardIdent>(id));
            for (int i = 0; i < count; ++i) save.GetFuseEvolveCardSaveData().AddFuseEvolveCard(card);
            return;
        }
        case RewardItemType::CHEST:
            return save.GetChestsSaveData().AddChest(std::get<ChestId>(id), count);
        case RewardItemType::MATERIAL:
            return save.AddMaterial(std::get<MaterialId>(id), count);
        default:
            Logging::LogWarningFormat("Adding {0} to Player Save not yet supported", type);
    }
}

void RewardItem::Load(const Json& json) {
    type = JSONObjectUtils::LoadEnum(json, "Type", RewardItemType::GOLD);
    id = MakeId(type);
    JSONObjectUtils::GetField(json, count, "Count");
    if (!json.Has("Params")) return;
    JSONObjectUtils::ReadAt("Params", [&] { std::visit([&](auto& value) { LoadParams(json["Params"], value); }, id); });
}

Json RewardItem::Save() const {
    return Json::Object("Type", JSONObjectUtils::SaveEnumField(type), "Count", count, "Params",
                        std::visit([](const auto& value) { return SaveParams(value); }, id));
}

void RewardItemList::Load(const Json& json) {
    const auto items = JSONObjectUtils::LoadFromArray<RewardItem>(json["RewardItems"]);
    insert(end(), items.begin(), items.end());
}

Json RewardItemList::Save() const { return Json::Object("RewardItems", JSONObjectUtils::SaveToArray(*this)); }

RewardItemList ReadRewards(RowReader& row) {
    using Type = RewardItemType;
    static const RowKeywords<RewardItemList> keywords = {
        {"none"},
        {"gold", ReadAmount<Type::GOLD>},
        {"gems", ReadAmount<Type::GEMS>},
        {"energy", ReadAmount<Type::ENERGY>},
        {"clan_quests_credits", ReadAmount<Type::CLAN_QUESTS_CREDITS>},
        {"chest", ReadChest},
        {"card", ReadCard},
        {"material", ReadNamed<Type::MATERIAL, MaterialId>},
        {"material_missing", ReadNamed<Type::MATERIAL_MISSING, MaterialMissingTableId>},
        {"nest", ReadNamed<Type::NEST_PRIZE, NestPrizeId>},
        {"card_level", [](RewardItemList&, RowReader& row) { row.Word(); }},  // occurs in old files and has no effect
    };
    RewardItemList rewards;
    while (row.HasMore()) {
        if (!keywords.Read(rewards, row)) {
            Logging::LogErrorFormat("Not supported key for RewardItemList parsing: {0}", row.Word());
        }
    }
    return rewards;
}

}  // namespace Qarn

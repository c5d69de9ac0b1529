/*
 * Converts rewards between JSON, row text and the player's save. What differs between types comes
 * from the RewardKind of the type: its currency, its functions and the kind of id it has. Reading
 * a reward first sets the id to the kind's default, which fixes the alternative in the variant;
 * loading parameters, saving and paying then rely on type and id matching.
 */
#include "cards/rewards/RewardItem.h"

#include <algorithm>

#include "cards/rewards/RewardKind.h"
#include "data/json/JSONObjectUtils.h"
#include "framework/Logging.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// std::visit picks one of these overloads by the alternative that the id holds. Currencies have
// nothing to load.
void LoadParams(const Json&, std::string_view, std::monostate) {}
// A card has two parameters with fixed names, so the key of the kind is ignored.
void LoadParams(const Json& params, std::string_view, FuseEvolveCardIdent& card) {
    JSONObjectUtils::GetField(params, card.baseId, "Base");
    JSONObjectUtils::GetField(params, card.rarity, "Rarity");
}
void LoadParams(const Json& params, std::string_view key, Engine::NamedEnum auto& id) {
    JSONObjectUtils::GetField(params, id, key);
}

Json SaveParams(std::string_view, std::monostate) { return {}; }
Json SaveParams(std::string_view, const FuseEvolveCardIdent& card) {
    return Json::Object("Base", JSONObjectUtils::SaveEnumField(card.baseId), "Rarity",
                        JSONObjectUtils::SaveEnumField(card.rarity));
}
Json SaveParams(std::string_view key, Engine::NamedEnum auto id) {
    return Json::Object(key, JSONObjectUtils::SaveEnumField(id));
}

}  // namespace

std::string RewardItem::NameKey() const {
    const RewardKind& kind = RewardKind::Of(type);
    return kind.nameKeyOf ? kind.nameKeyOf(*this) : std::string(kind.nameKey);
}

void RewardItem::AddToPlayerSave() const {
    const RewardKind& kind = RewardKind::Of(type);
    PlayerSaveData& save = PlayerSave();
    // Currencies are handled first and need no function of their own. Prizes have neither a
    // currency nor a give function, so they end at the warning if they weren't drawn before.
    if (kind.currency) return save.AddCurrency(*kind.currency, count, kind.logContext);
    if (kind.give) return kind.give(*this, save);
    Logging::LogWarningFormat("Adding {0} to Player Save not yet supported", type);
}

std::int32_t RewardItem::OwnedCount() const {
    const PlayerSaveData& save = PlayerSave();
    const auto& currency = RewardKind::Of(type).currency;
    // For a type that is neither a currency nor a material, std::get throws
    // std::bad_variant_access.
    return currency ? save.GetCurrency(*currency) : save.GetMaterial(std::get<MaterialId>(id));
}

void RewardItem::SubtractFromPlayerSave(std::string_view logContext) const {
    PlayerSaveData& save = PlayerSave();
    if (const auto& currency = RewardKind::Of(type).currency)
        return save.SubtractCurrency(*currency, count, logContext);
    save.SubtractMaterial(std::get<MaterialId>(id), count);
}

void RewardItem::Load(const Json& json) {
    type = JSONObjectUtils::LoadEnum(json, "Type", RewardItemType::GOLD);
    const RewardKind& kind = RewardKind::Of(type);
    // Must come before the parameters are loaded: the visit below fills in whichever alternative
    // is there, which could be that of an earlier type.
    id = kind.id;
    JSONObjectUtils::GetField(json, count, "Count");
    if (!json.Has("Params")) return;
    JSONObjectUtils::ReadAt(
        "Params", [&] { std::visit([&](auto& value) { LoadParams(json["Params"], kind.idKey, value); }, id); });
}

Json RewardItem::Save() const {
    const auto saveParams = [&](const auto& value) { return SaveParams(RewardKind::Of(type).idKey, value); };
    return Json::Object("Type", JSONObjectUtils::SaveEnumField(type), "Count", count, "Params",
                        std::visit(saveParams, id));
}

void RewardItemList::Add(const RewardItem& reward) {
    // The type has to be compared too, since gold and gems both have an empty id. Adding 100 gold
    // to a list with 250 gold and 20 gems gives 350 gold in the same place.
    const auto same = std::ranges::find_if(
        *this, [&](const RewardItem& other) { return other.type == reward.type && other.id == reward.id; });
    if (same == end()) {
        push_back(reward);
    } else {
        same->count += reward.count;
    }
}

void RewardItemList::Load(const Json& json) {
    const auto items = JSONObjectUtils::LoadFromArray<RewardItem>(json["RewardItems"]);
    insert(end(), items.begin(), items.end());
}

Json RewardItemList::Save() const { return Json::Object("RewardItems", JSONObjectUtils::SaveToArray(*this)); }

RewardItemList ReadRewards(RowReader& row) {
    RewardItemList rewards;
    while (row.HasMore()) {
        const std::string_view keyword = row.Word();
        if (keyword == "none") continue;
        if (keyword == "card_level") {  // occurs in old files and has no effect
            // Skips the value, which would otherwise be taken for the next keyword.
            row.Word();
            continue;
        }
        const RewardKind* kind = RewardKind::FindByKeyword(keyword);
        if (!kind) {
            // The values of an unknown keyword stay in the row and are tried as keywords: "abc 3
            // gold 5" logs errors for "abc" and "3", then reads the gold.
            Logging::LogErrorFormat("Not supported key for RewardItemList parsing: {0}", keyword);
            continue;
        }
        // The count of 1 stays for cards and chests, whose rows have no amount.
        RewardItem reward{kind->type, 1, kind->id};
        if (kind->read(reward, row)) rewards.push_back(reward);
    }
    return rewards;
}

}  // namespace Qarn

/*
 * Loads and saves the cards and goods of offers as JSON, and turns the goods into a list of
 * rewards. Card entries that can't be identified are set aside as raw JSON while loading and
 * written back when saving, so that a round trip doesn't lose them.
 */
#include "cards/rewards/ResourceCollections.h"

namespace Qarn {

void CardsCollection::Load(const Json& json) {
    Clear();
    unknown_.clear();
    for (const Json& item : json.Values()) {
        FuseEvolveCardIdent card;
        // Starts from a fresh identity for each entry, so no value of the previous card can slip
        // into this one.
        card.Load(item["FuseEvolveIdent"]);
        if (card.baseId == CardBaseId::UNDEFINED || card.rarity == CardRarity::UNDEFINED) {
            // A copy, since the entry belongs to the document being loaded and the collection can
            // outlive that.
            unknown_.push_back(std::make_shared<const Json>(item.Clone()));
            continue;
        }
        std::int32_t count = 0;
        JSONObjectUtils::GetField(item, count, "Count");
        Add(card, count);
    }
}

Json CardsCollection::Save() const {
    Json json = Json::Array();
    for (const auto& [card, count] : GetValues()) {
        json.Append(Json::Object("FuseEvolveIdent", card.Save(), "Count", count));
    }
    // These follow the known cards, so the order of entries can differ from the loaded one. They
    // are cloned because the collection keeps its own for the next save.
    for (const auto& item : unknown_) json.Append(item->Clone());
    return json;
}

void RewardBundle::Load(const Json& json) {
    *this = {};
    JSONObjectUtils::GetField(json, currencies, "Currencies");
    JSONObjectUtils::GetField(json, materials, "Materials");
    JSONObjectUtils::GetField(json, chests, "Chests");
    JSONObjectUtils::GetField(json, cards, "Cards");
    JSONObjectUtils::GetField(json, cardPool, "CardPool");
}

Json RewardBundle::Save() const {
    using JSONObjectUtils::SaveValue;
    return Json::Object("Currencies", SaveValue(currencies), "Materials", SaveValue(materials), "Chests",
                        SaveValue(chests), "Cards", SaveValue(cards), "CardPool", SaveValue(cardPool));
}

RewardItemList RewardBundle::ToRewards() const {
    RewardItemList rewards;
    if (currencies) {
        const std::int32_t gems = currencies->GetResource(CurrencyType::Gems);
        const std::int32_t gold = currencies->GetResource(CurrencyType::Gold);
        // An amount of 0 would otherwise show up as a reward of nothing.
        if (gems > 0) rewards.push_back({RewardItemType::GEMS, gems, {}});
        if (gold > 0) rewards.push_back({RewardItemType::GOLD, gold, {}});
    }
    // Works for all three collections because their keys are each an alternative of
    // RewardItem::Id. Unlike for currencies, the counts aren't checked here.
    const auto add = [&](RewardItemType type, const auto& collection) {
        if (!collection) return;
        for (const auto& [id, count] : collection->GetValues()) rewards.push_back({type, count, id});
    };
    add(RewardItemType::MATERIAL, materials);
    add(RewardItemType::CHEST, chests);
    add(RewardItemType::CARD, cards);
    return rewards;
}

}  // namespace Qarn

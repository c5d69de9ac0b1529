/*
 * Loads and saves a card's identity without losing names that this version can't read.
 */
#include "cards/FuseEvolveCardIdentSaveLump.h"

#include "data/json/JSONObjectUtils.h"

namespace Qarn {

void FuseEvolveCardIdentSaveLump::Load(const Json& json) {
    json.Keys();  // throws if it isn't an object
    ident_.baseId = JSONObjectUtils::LoadEnumFieldOr(json["Base"], CardBaseId::UNDEFINED);
    ident_.rarity = JSONObjectUtils::LoadEnumFieldOr(json["Rarity"], CardRarity::UNDEFINED);
    // One unknown name is enough to keep the whole object, since Save returns either the copy or
    // the two enums. A known card clears the copy of an earlier Load.
    const bool isKnown = ident_.baseId != CardBaseId::UNDEFINED && ident_.rarity != CardRarity::UNDEFINED;
    unknown_ = isKnown ? nullptr : std::make_shared<const Json>(json.Clone());
}

Json FuseEvolveCardIdentSaveLump::Save() const {
    if (unknown_) return unknown_->Clone();
    return Json::Object("Base", JSONObjectUtils::SaveEnumField(ident_.baseId), "Rarity",
                        JSONObjectUtils::SaveEnumField(ident_.rarity));
}

}  // namespace Qarn

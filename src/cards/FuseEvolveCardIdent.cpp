/*
 * Converts a card's identity to and from JSON, and to text for logs.
 */
#include "cards/FuseEvolveCardIdent.h"

#include <fmt/format.h>

#include "data/json/JSONObjectUtils.h"

namespace Qarn {

namespace {

template <class E>
E LoadMember(const Json& json) {
    // A missing member is caught before its text is read, and an unknown name gives no value, so
    // both end as UNDEFINED. E therefore needs an enumerator of that name.
    return json.Exists() ? StringEnumMapper::TryParseEnumString<E>(json.AsText()).value_or(E::UNDEFINED) : E::UNDEFINED;
}

}  // namespace

void FuseEvolveCardIdent::Load(const Json& json) {
    baseId = LoadMember<CardBaseId>(json["BaseId"]);
    rarity = LoadMember<CardRarity>(json["Rarity"]);
}

Json FuseEvolveCardIdent::Save() const {
    Json json = Json::Object();
    JSONObjectUtils::SaveEnum(json, "BaseId", baseId);
    JSONObjectUtils::SaveEnum(json, "Rarity", rarity);
    return json;
}

std::string FuseEvolveCardIdent::GetLoggingString() const {
    return fmt::format("(Ident: {}, Rarity: {})", Engine::Enum::Describe(baseId), Engine::Enum::Describe(rarity));
}

}  // namespace Qarn

/*
 * Loads and saves the card filters, one map of toggles for each enumeration.
 */
#include "save/CardFilterSaveData.h"

#include "data/json/JsonFields.h"

namespace Qarn {

template <Engine::NamedEnum E>
void CardFilterSaveData::Toggles<E>::Load(const Json& json) {
    // Keeps an unused filter empty instead of filling it with toggles that are off.
    if (json.Keys().empty()) return;
    for (const E value : Engine::Enum::Values<E>()) {
        const Json& toggle = json[Engine::Enum::Name(value)];
        // A missing or non-boolean entry counts as off.
        this->Set(value, toggle.GetKind() == Json::Kind::Boolean && toggle.AsBool());
    }
}

template <Engine::NamedEnum E>
Json CardFilterSaveData::Toggles<E>::Save() const {
    return JSONObjectUtils::SaveDictionary(*this);
}

void CardFilterSaveData::Fields(JsonFields& f) {
    f("CardRarity", cardRarityToggles_)("AffinityDomain", affinityDomainToggles_)("CardGroup", cardGroupToggles_);
}

}  // namespace Qarn

/*
 * Ties the JSON names of a card's base data to its members; data files rely on these names,
 * whatever the members are called.
 */
#include "cards/library/FuseEvolveCardBaseDescriptor.h"

#include "data/json/JsonFields.h"

namespace Qarn {

void FuseEvolveCardBaseDescriptor::Fields(JsonFields& f) {
    f("BaseId", baseId)("Group", group)("Domain", domain)("Title", title)("Info", info)("Key", key)("File", file);
    f("CardSpriteFrameName", cardSpriteFrameName);
}

}  // namespace Qarn

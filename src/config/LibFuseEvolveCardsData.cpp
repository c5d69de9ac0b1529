/*
 * Binds the card records to their JSON keys. A card's BaseDescriptor goes through Required, unlike
 * its list of rarities and its material palette, which are bound as plain fields.
 */
#include "config/LibFuseEvolveCardsData.h"

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

void LibFuseEvolveCardDescriptorInfo::Fields(JsonFields& f) { f("Rarity", rarity_)("UpgradeFile", upgradeFile_); }

void LibFuseEvolveCardBase::Fields(JsonFields& f) {
    f.Required("BaseDescriptor", baseDescriptor_);
    f("DescriptorInfos", descriptorInfos_)("UpgradeMaterialPalette", upgradeMaterialPalette_);
}

void LibFuseEvolveCardsData::Fields(JsonFields& f) { f("CardBases", cardBases_).SortKeys(); }

}  // namespace Qarn::GameConfigs

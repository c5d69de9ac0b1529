/*
 * Maps a material's members to their names in JSON. Some differ, so Tier fills materialTier and
 * Category fills materialCategory, and the data files depend on them.
 */
#include "cards/MaterialDescriptor.h"

#include "data/json/JsonFields.h"

namespace Qarn {

void MaterialDescriptor::Fields(JsonFields& f) {
    f("MaterialId", materialId)("MaterialBaseId", materialBaseId)("MaterialKey", materialKey)("Tier", materialTier);
    f("Category", materialCategory)("Sort", sort)("Title", title)("Text", text);
    f.OmitEmpty("FrameBackground", frameBackground)("FrameContent", frameContent);
    f("EnergyAmount", energyAmount)("GoldValue", goldValue)("GemValue", gemValue);
}

}  // namespace Qarn

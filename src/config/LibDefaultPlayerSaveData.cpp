#include "config/LibDefaultPlayerSaveData.h"

#include "data/json/JsonFields.h"

namespace Qarn {

void FuseEvolveCardIdentSaveLump::Fields(JsonFields& f) { f("Base", ident.baseId)("Rarity", ident.rarity); }

namespace GameConfigs {

void LibDefaultPlayerSaveData::Fields(JsonFields& f) {
    f("StartCurrencies", currencies_)("StartMaterials", materials_)("StartAvatarLevel", avatarLevel_);
    f("StartAvatarExperience", avatarExperience_)("StartCards", cards_);
}

}  // namespace GameConfigs
}  // namespace Qarn

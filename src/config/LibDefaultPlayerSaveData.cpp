#include "config/LibDefaultPlayerSaveData.h"

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

// Maps a new player's starting currencies, materials, avatar progress and cards to and from their
// JSON names.
void LibDefaultPlayerSaveData::Fields(JsonFields& f) {
    f("StartCurrencies", currencies_)("StartMaterials", materials_)("StartAvatarLevel", avatarLevel_);
    f("StartAvatarExperience", avatarExperience_)("StartCards", cards_);
}

}  // namespace Qarn::GameConfigs

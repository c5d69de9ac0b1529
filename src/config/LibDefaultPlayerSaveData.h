#pragma once

#include <cstdint>
#include <vector>

#include "cards/FuseEvolveCardIdentSaveLump.h"
#include "cards/rewards/ResourceCollections.h"
#include "data/json/JsonRecord.h"

namespace Qarn::GameConfigs {

// What a new player has.
class LibDefaultPlayerSaveData final : public JsonRecord {
public:
    // The maximum of energy and of battle tickets starts at these amounts, too.
    const CurrenciesCollection& StartCurrencies() const { return currencies_; }
    const MaterialsCollection& StartMaterials() const { return materials_; }
    std::int32_t StartAvatarLevel() const { return avatarLevel_; }
    std::int32_t StartAvatarExperience() const { return avatarExperience_; }
    // The first ones that aren't equipment fill the open slots of the deck.
    const std::vector<FuseEvolveCardIdentSaveLump>& StartCards() const { return cards_; }

private:
    void Fields(JsonFields& f) override;

    CurrenciesCollection currencies_;
    MaterialsCollection materials_;
    std::int32_t avatarLevel_ = 0;
    std::int32_t avatarExperience_ = 0;
    std::vector<FuseEvolveCardIdentSaveLump> cards_;
};

}  // namespace Qarn::GameConfigs

#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "cards/MaterialId.h"
#include "data/json/JsonRecord.h"

namespace Qarn {

// The configuration of a material.
struct MaterialDescriptor final : JsonRecord {
    MaterialId materialId = MaterialId::TOKEN_CLAN_1;
    MaterialBase materialBaseId = MaterialBase::UNDEFINED;
    std::string materialKey;  // the name in row files: "amber_1"
    std::int32_t materialTier = 0;
    MaterialCategory materialCategory = MaterialCategory::ITEM;
    std::int32_t sort = 0;                     // position in the inventory
    std::string title, text;                   // text keys
    std::string frameBackground;               // sprite behind the material, which shows its tier
    std::string frameContent;                  // sprite of the material itself
    std::optional<std::int32_t> energyAmount;  // the energy that using it gives
    std::optional<std::int32_t> goldValue;     // the gold that an upgrade costs for each that it needs
    std::optional<float> gemValue;             // the gems that buy one

private:
    void Fields(JsonFields& f) override;
};

}  // namespace Qarn

#pragma once

#include <cstdint>
#include <string>

#include "cards/ChestId.h"
#include "cards/MaterialId.h"
#include "data/json/JsonRecord.h"

namespace Qarn {

// How players get the next chest of a kind. ChestsSaveData::Claim gives it to them.
struct ChestGenerator final : JsonRecord {
    ChestGeneratorType type = ChestGeneratorType::COOLDOWN;
    float cooldown = 0;  // seconds between two chests, for COOLDOWN and STARS
    // The price of a chest, for MATERIAL.
    MaterialId materialId = MaterialId::TOKEN_CLAN_1;
    std::int32_t count = 0;
    std::int32_t starAmount = 0;  // stars to collect, for STARS

    // How many of these stars the player has: "3 / 10", and 0.3.
    std::string ProgressTextString() const;
    float ProgressPercentage() const;

private:
    void Fields(JsonFields& f) override;
};

}  // namespace Qarn

/*
 * Shows how far the player's stars reach towards the next chest, and names the JSON fields of a
 * generator.
 */
#include "cards/chests/ChestGenerator.h"

#include <fmt/format.h>

#include "data/json/JsonFields.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"

namespace Qarn {

namespace {

std::int32_t CurrentStars() { return PlayerSave().GetChestsSaveData().GetStarChestProgress().CurrentStars(); }

}  // namespace

std::string ChestGenerator::ProgressTextString() const { return fmt::format("{} / {}", CurrentStars(), starAmount); }

float ChestGenerator::ProgressPercentage() const {
    // A chest that needs no stars counts as complete, which also avoids a division by zero.
    return starAmount > 0 ? static_cast<float>(CurrentStars()) / static_cast<float>(starAmount) : 1;
}

void ChestGenerator::Fields(JsonFields& f) {
    // Has to come first, since the type decides which fields follow.
    f("GeneratorType", type);
    if (type == ChestGeneratorType::MATERIAL) {
        f("MaterialId", materialId)("Count", count);
    } else {
        f("Cooldown", cooldown);
    }
    if (type == ChestGeneratorType::STARS) f("StarAmount", starAmount);
}

}  // namespace Qarn

/*
 * Fills the look structs of a level from the values of their rows, with one ReadValue overload for
 * each struct. Each overload takes the values in the order of the row, because the reader moves on
 * with each one; the order of the statements is therefore the file format. Where a row may stop
 * early, the code asks what is left first and otherwise uses a default.
 */
#include "levels/LevelLook.h"

#include "data/rowformat/RowReader.h"
#include "engine/base/Numbers.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

constexpr std::size_t CHARACTERS_PER_CELL = 2;

}  // namespace

std::int32_t BackgroundLevelData::GetTextureInIndex(std::int32_t index) const {
    return index >= 0 && index < std::ssize(textures) ? textures[index] : -1;
}

void ReadValue(RowReader& row, TimeLevelData& time) {
    time.timeMin = row.Float();
    time.timeMax = row.Float();
}

void ReadValue(RowReader& row, ToneLevelData& tone) {
    ReadValue(row, tone.tone);
    tone.v = row.Float();
    // The last two values come as a pair. After "tone 1 0.8 0.6 0.4" nothing is left, so both keep
    // their defaults.
    if (row.Left() < 2) return;
    tone.layer = row.Int();
    tone.background = row.Int() != 0;
}

void ReadValue(RowReader& row, NightLevelData& night) {
    night.activated = true;
    night.ambientLight = row.HasMore() ? row.Float() : NightLevelData::DEFAULT_AMBIENT_LIGHT_VALUE;
}

void ReadValue(RowReader& row, NightFactorLevelData& factors) {
    ReadValue(row, factors.nightF1);
    ReadValue(row, factors.nightF2);
}

void ReadValue(RowReader& row, RainLevelData& rain) {
    rain.drops = row.Int();
    for (float* factor : {&rain.bdx, &rain.vdx, &rain.bdy}) *factor = row.Float();
    if (!row.HasMore()) return;
    const std::int32_t type = row.Int();
    // An unknown number is logged and leaves the type as it was, RAIN in a fresh struct.
    if (const auto known = Engine::Enum::FromValue<RainType>(type)) {
        rain.rainType = *known;
    } else {
        Logging::LogErrorFormat("There is no rain of type {0}", type);
    }
}

void ReadValue(RowReader& row, BackgroundLevelData& background) {
    background.size.x = row.Int();
    background.size.y = row.Int();
    const std::string_view cells = row.Word();
    // Takes two digits at a time: "000a" gives the textures 0 and 10.
    for (std::size_t i = 0; i + CHARACTERS_PER_CELL <= cells.size(); i += CHARACTERS_PER_CELL) {
        const auto texture = Engine::ParseHexadecimal(cells.substr(i, CHARACTERS_PER_CELL));
        if (!texture) Logging::LogErrorFormat("'{0}' is no number of a background", cells.substr(i, 2));
        // A pair that can't be parsed still takes up its cell, as texture 0, so that the cells
        // after it keep their places.
        background.textures.push_back(static_cast<std::int32_t>(texture.value_or(0)));
    }
    if (std::ssize(background.textures) != std::int64_t(background.size.x) * background.size.y) {
        Logging::LogErrorFormat("A background of {0} x {1} cells has {2} textures", background.size.x,
                                background.size.y, background.textures.size());
    }
}

void ReadValue(RowReader& row, RoadLevelData& road) {
    road.texture = row.Text();
    road.width = row.Float();
}

}  // namespace Qarn

#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Color.h"
#include "engine/base/Enum.h"
#include "engine/base/Vectors.h"

// How a level looks, and how long it takes: one struct for each kind of row. Colours are written as three numbers from
// 0 to 1.
namespace Qarn {

// "time 90 150": how many seconds a game usually takes.
struct TimeLevelData {
    float timeMin = 0, timeMax = 0;
};

// "tone 1 0.8 0.6 0.4 3 1": tints the art.
struct ToneLevelData {
    Engine::Color tone;
    float v = 0;             // strength; without any, nothing is tinted
    std::int32_t layer = 0;  // the last layer of items that is tinted
    bool background = false;
};

// "night 0.3": dims the level except around lights.
struct NightLevelData {
    static constexpr float DEFAULT_AMBIENT_LIGHT_VALUE = 0.5f;

    bool activated = false;
    float ambientLight = 1;
};

// "night_factors 0.2 0.7 0.1 0.3 0.3 1": the colours of the night.
struct NightFactorLevelData {
    Engine::Color nightF1{0.2f, 0.7f, 0.1f, 1}, nightF2{0.3f, 0.3f, 1, 1};
};

ENGINE_ENUM(RainType, std::int32_t, RAIN, SNOW, ASH)

// "rain 300 4 0 10 1": the weather. Speeds are in units per step.
struct RainLevelData {
    std::int32_t drops = 0;  // none for clear weather
    float bdx = 0;           // speed to the side, to which the wind adds up to 1
    float vdx = 0;           // without effect
    float bdy = 0;           // speed at which near drops fall
    RainType rainType = RainType::RAIN;
};

// "background 2 1 000a": the textures under the level's art, in a grid. Each has two hexadecimal digits, which are its
// number in GameConfigBackgroundTextures.
struct BackgroundLevelData {
    Engine::IVec2 size{0, 0};
    std::vector<std::int32_t> textures;  // row by row, from the bottom

    // -1 for a cell outside the grid.
    std::int32_t GetTextureInIndex(std::int32_t index) const;
};

// "road ground/dirt 76": a road wherever units can walk, with its texture and width.
struct RoadLevelData {
    std::string texture;
    float width = 0;
};

void ReadValue(RowReader& row, TimeLevelData& time);
void ReadValue(RowReader& row, ToneLevelData& tone);
void ReadValue(RowReader& row, NightLevelData& night);
void ReadValue(RowReader& row, NightFactorLevelData& factors);
void ReadValue(RowReader& row, RainLevelData& rain);
void ReadValue(RowReader& row, BackgroundLevelData& background);
void ReadValue(RowReader& row, RoadLevelData& road);

}  // namespace Qarn

#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Vectors.h"

namespace Qarn {

// A sprite of a tower.
struct PngTowerItem {
    Engine::Vec2 pos{0, 0};
    std::string pngName;
    Engine::Vec2 anchor{0, 0};  // the point of the sprite that is at `pos`, as fractions of its size

    // Reads a row such as "png towers/base.png 0.5 0.1".
    explicit PngTowerItem(RowParams row);
};

// Animations of a figure that is lit while the charge of the tower's battery is between two levels.
struct BatteryLevelIndicator {
    std::string offAnimationName, beginAnimationName, onAnimationName, endAnimationName;
    float minLevel = 0, maxLevel = 0;
};
void ReadValue(RowReader& row, std::optional<BatteryLevelIndicator>& indicator);

// An animated figure of a tower: a soldier, or a moving part.
struct WendleTowerItem {
    std::string entityName;
    std::vector<std::string> cmaps;  // its character maps
    std::string idleAnimationName = "idle", fireAnimationName = "atk";
    bool interruptibleFireAnim = true;  // another shot restarts the animation
    Engine::Vec2 pos{0, 0};
    bool isLauncher = false;              // the figure fires projectiles
    Engine::Vec2 launch{0, 0};            // where they start, relative to the figure
    bool flip = false;                    // turns toward its target
    bool lefty = false;                   // faces left in its art
    std::string cmapFlipOn, cmapFlipOff;  // character maps of the figure when it is mirrored, and when it isn't
    std::optional<BatteryLevelIndicator> batteryLevelIndicator;

    // Reads a row such as "wendle bowman pos 0 46 launchpt 10 12 flip".
    explicit WendleTowerItem(RowParams row);
};

}  // namespace Qarn

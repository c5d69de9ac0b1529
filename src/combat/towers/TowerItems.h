#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/rowformat/RowReader.h"

namespace Qarn {

// A picture that a tower is drawn from.
struct PngTowerItem {
    Engine::Vec2 pos{0, 0};
    std::string pngName;
    Engine::Vec2 anchor{0, 0};  // the point of the picture that is at `pos`, in parts of its size

    // "png towers/base.png 0.5 0.1"
    explicit PngTowerItem(RowParams row);
};

// Animations of a figure that shows how full the tower's battery is: it lights up between two levels.
struct BatteryLevelIndicator {
    std::string offAnimationName, beginAnimationName, onAnimationName, endAnimationName;
    float minLevel = 0, maxLevel = 0;
};
void ReadValue(RowReader& row, std::optional<BatteryLevelIndicator>& indicator);

// An animated figure of a tower: its soldier, or a part that moves.
struct WendleTowerItem {
    std::string entityName;
    std::vector<std::string> cmaps;  // its character maps
    std::string idleAnimationName = "idle", fireAnimationName = "atk";
    bool interruptibleFireAnim = true;  // the next shot may start it anew
    Engine::Vec2 pos{0, 0};
    bool isLauncher = false;              // projectiles come from it,
    Engine::Vec2 launch{0, 0};            // from this point
    bool flip = false;                    // turns toward its target
    bool lefty = false;                   // its art looks to the left
    std::string cmapFlipOn, cmapFlipOff;  // character maps for when it is mirrored, and when it isn't
    std::optional<BatteryLevelIndicator> batteryLevelIndicator;

    // "wendle bowman pos 0 46 launchpt 10 12 flip"
    explicit WendleTowerItem(RowParams row);
};

}  // namespace Qarn

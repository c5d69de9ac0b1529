/*
 * Reads the visible parts of a tower, sprites and animated figures, from rows of text. A sprite
 * has a fixed number of words, while a figure has a name followed by keywords in any order, which
 * a table maps to its fields.
 */
#include "combat/towers/TowerItems.h"

#include "data/rowformat/RowKeywords.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

PngTowerItem::PngTowerItem(RowParams row) {
    // The count includes the keyword "png" itself, then the file name and the two numbers of the
    // anchor.
    Logging::Assert(row.Count() == 4, "Not supported number of parameters for png tower item");
    RowReader words(row);
    pngName = words.FileName();
    anchor = words.Vector2();
}

void ReadValue(RowReader& row, std::optional<BatteryLevelIndicator>& indicator) {
    // Replaces an indicator that was read before. The words must come in the order off, begin, on,
    // end, lowest level, highest level.
    BatteryLevelIndicator& read = indicator.emplace();
    for (std::string* animation :
         {&read.offAnimationName, &read.beginAnimationName, &read.onAnimationName, &read.endAnimationName}) {
        *animation = row.Text();
    }
    read.minLevel = row.Float();
    read.maxLevel = row.Float();
}

WendleTowerItem::WendleTowerItem(RowParams row) {
    using W = WendleTowerItem;
    // "cmap" may be repeated, and each one adds a map. "cmap_flip" takes the map for the
    // unmirrored figure first.
    static const RowKeywords<W> keywords = {
        {"cmap", [](W& item, RowReader& words) { item.cmaps.push_back(words.Text()); }},
        {"idle", &W::idleAnimationName},
        {"attack", &W::fireAnimationName},
        {"pos", &W::pos},
        {"launchpt", &W::isLauncher, &W::launch},
        {"lefty", &W::lefty},
        {"flip", &W::flip},
        {"dont_interrupt", [](W& item, RowReader&) { item.interruptibleFireAnim = false; }},
        {"cmap_flip", &W::cmapFlipOff, &W::cmapFlipOn},
        {"battery_level_indicator", &W::batteryLevelIndicator},
    };
    RowReader words(row);
    entityName = words.Text();
    while (words.HasMore()) {
        if (!keywords.Read(*this, words)) Logging::LogErrorFormat("Not supported key \"{0}\"", words.Word());
    }
}

}  // namespace Qarn

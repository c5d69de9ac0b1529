#pragma once

#include <cstdint>

#include "data/rowformat/RowReader.h"
#include "engine/base/OrderedMap.h"
#include "levels/scene/LevelController.h"
#include "shell/utils/StringToEnumMapUtils.h"
#include "shell/utils/TweenUtils.h"

namespace Qarn {

// Calls `action` for each node of the level with one of the tags, and for their shadows. It must not add nodes.
void ForEachSceneryNode(const LevelController& level, const Engine::OrderedSet<std::int32_t>& tags, auto&& action) {
    const auto actOnTagged = [&](Node& node) {
        if (node.tag != 0 && tags.Contains(node.tag)) action(node);
    };
    level.IterateStaticItemsUsing(actOnTagged);
    level.IterateScmlItemsUsing(actOnTagged);
    level.IterateShadowsUsing(actOnTagged);
}

// Reads the easing of a movement, such as "sine_in_out". Any other word is logged, and eases as "none" does.
inline Engine::Ease ReadEase(RowReader& row) {
    return TweenUtils::GetEaseWithActionEase(StringToEnumMapUtils::GetMemberForString<ActionEase>(row.Word()));
}

}  // namespace Qarn

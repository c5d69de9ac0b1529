/*
 * Turns a count and its total into the fill and the text of a bar.
 */
#include "ui/bars/QuotaBar.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"

namespace Qarn {

void DrawQuota(const Engine::SceneObject& bar, std::int32_t count, std::int32_t all) {
    constexpr float SmallestFill = 0.05f;
    // A total of 0 is divided as 1. 5 of 12 fills 0.417, 0 of 12 is raised to 0.05, and 15 of 12
    // is cut to 1.
    const float share = static_cast<float>(count) / static_cast<float>(std::max(all, 1));
    bar.Part<Engine::Image>("Fill").SetFillAmount(std::clamp(share, SmallestFill, 1.0f));
    bar.Part<Engine::Label>("Number").SetKey({"UI_QUOTA_%d_%d"}, {count, all});
}

}  // namespace Qarn

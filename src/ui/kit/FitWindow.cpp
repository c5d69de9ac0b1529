/*
 * Takes the height of the empty rows of a grid off a popup's window.
 */
#include "ui/kit/FitWindow.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Grid.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn {

void FitWindowToGrid(const Engine::SceneObject& popup, const char* name, std::size_t columns, std::size_t rows) {
    const auto& grid = popup.Part<Engine::Grid>(name);
    const auto shown = static_cast<std::size_t>(
        std::ranges::count_if(grid.Object().Children(), [](const auto& item) { return item->IsActiveSelf(); }));
    // Rounds up: 5 items in 4 columns give (5 + 3) / 4 = 2 rows. The upper limit keeps the
    // unsigned `rows - filled` from wrapping round.
    const std::size_t filled = std::clamp<std::size_t>((shown + columns - 1) / columns, 1, rows);
    auto& window = popup.Part("Window").GetRectTransform();
    // Works from the current size, so a second call would shrink the window again.
    window.SetSize(window.Size() -
                   Engine::Vec2(0, static_cast<float>(rows - filled) * (grid.Cell().y + grid.Spacing().y)));
}

}  // namespace Qarn

#include "ui/kit/FitWindow.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Grid.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn {

void FitWindowToGrid(const Engine::SceneObject& popup, const char* name, std::size_t columns) {
    const auto& grid = popup.Part<Engine::Grid>(name);
    if (grid.Object().Children().size() > columns) return;
    auto& window = popup.Part("Window").GetRectTransform();
    window.SetSize(window.Size() - Engine::Vec2(0, grid.Cell().y + grid.Spacing().y));
}

}  // namespace Qarn

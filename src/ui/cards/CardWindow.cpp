#include "ui/cards/CardWindow.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Grid.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/EngineExtensions.h"

namespace Qarn {

using Brimwick::Extensions::RequireBelow;

void FitWindowToCards(const Engine::SceneObject& popup) {
    constexpr std::size_t Columns = 4;
    const Engine::SceneObject& cards = RequireBelow(popup, "Cards");
    if (cards.Children().size() > Columns) return;
    const auto& grid = cards.Require<Engine::Grid>();
    auto& window = RequireBelow(popup, "Window").GetRectTransform();
    window.SetSize(window.Size() - Engine::Vec2(0, grid.Cell().y + grid.Spacing().y));
}

}  // namespace Qarn

/*
 * Counts the children of `Cards`, so the cards have to be there before the call.
 */
#include "ui/cards/CardWindow.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Grid.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn {

void FitWindowToCards(const Engine::SceneObject& popup) {
    constexpr std::size_t Columns = 4;
    const Engine::SceneObject& cards = popup.Part("Cards");
    if (cards.Children().size() > Columns) return;
    const auto& grid = cards.Require<Engine::Grid>();
    auto& window = popup.Part("Window").GetRectTransform();
    // With cells 200 high and a spacing of 10, the window loses 210. It shrinks from its present
    // size, so a second call would take off another row.
    window.SetSize(window.Size() - Engine::Vec2(0, grid.Cell().y + grid.Spacing().y));
}

}  // namespace Qarn

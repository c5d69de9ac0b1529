/*
 * Measures in each late update how much of the screen is free to the right of the board, then
 * shows, hides and shifts the figures accordingly.
 */
#include "ui/kit/ShownBeside.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn::UI {

ENGINE_COMPONENT(ShownBeside);

void ShownBeside::OnLateUpdate(float) {
    const Engine::Rect screen = Engine::Canvas::Area();
    const float left = screen.max.x - board_->GetRectTransform().WorldBounds().max.x;
    figures_->SetActive(left >= room_);
    // On a screen 1800 wide, a reach of 1000 gives 900 - 1000 = -100; from 2000 on it stays 0.
    if (reach_ > 0) figures_->SetLocalPosition({std::min(screen.Size().x / 2 - reach_, 0.0f), 0, 0});
}

void ShownBeside::Fields(Engine::FieldReader& f) {
    f("figures", figures_)("board", board_)("room", room_)("reach", reach_);
}

}  // namespace Qarn::UI

#include "ui/kit/ShownBeside.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn::UI {

ENGINE_COMPONENT(ShownBeside);

void ShownBeside::OnLateUpdate(float) {
    const float left = Engine::Canvas::Area().max.x - board_->GetRectTransform().WorldBounds().max.x;
    figures_->SetActive(left >= room_);
}

void ShownBeside::Fields(Engine::FieldReader& f) { f("figures", figures_)("board", board_)("room", room_); }

}  // namespace Qarn::UI

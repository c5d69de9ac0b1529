#pragma once

namespace Engine {
class RectTransform;
}

namespace Qarn::UI {

// Puts a tooltip above a control, or below it where there is no room above. It stays on the screen, and its tail points
// to the control.
void PlaceTooltip(Engine::RectTransform& tooltip, const Engine::RectTransform& control);

}  // namespace Qarn::UI

/*
 * Switches its own object on or off by a count, and keeps the number in its label.
 */
#include "ui/kit/RedBadge.h"

#include <utility>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"

namespace Qarn::UI {

ENGINE_COMPONENT(RedBadge);

void RedBadge::Draw(int count) {
    Object().SetActive(count > 0);
    // A hidden badge keeps its last text.
    if (count > 0) SetBadgeText(std::to_string(count));
}

void RedBadge::SetBadgeText(std::string text) { Part<Engine::Label>("Number").SetText(std::move(text)); }

}  // namespace Qarn::UI

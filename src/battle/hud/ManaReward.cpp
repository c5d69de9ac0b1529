/*
 * Writes the mana with a plus sign, puts the object at the given anchored position, and registers
 * Destroy by name so that a clip can call it.
 */
#include "battle/hud/ManaReward.h"

#include <fmt/format.h>

#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn {

ENGINE_COMPONENT(ManaReward);

void ManaReward::Init(std::int32_t mana, const Engine::Vec2& position) {
    text_->SetText(fmt::format("+{}", mana));
    Object().GetRectTransform().SetAnchoredPosition(position);
}

void ManaReward::Fields(Engine::FieldReader& f) {
    f("text", text_);
    f.Operation("Destroy", &ManaReward::Destroy);
}

}  // namespace Qarn

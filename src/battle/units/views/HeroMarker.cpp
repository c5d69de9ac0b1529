/*
 * Puts a sprite, looked up by name in the marker's own sheet, on a renderer at the sorting order
 * the caller passes.
 */
#include "battle/units/views/HeroMarker.h"

#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(HeroMarker);

void HeroMarker::Init(int sortingOrder, std::string_view spriteName) {
    renderer_->SetSortingOrder(sortingOrder);
    renderer_->SetSprite(sprites_.GetSprite(spriteName));
}

void HeroMarker::Fields(Engine::FieldReader& f) { f("sprites", sprites_)("renderer", renderer_); }

}  // namespace Qarn

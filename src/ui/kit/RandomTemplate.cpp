/*
 * Draws one name from a list when its object is created, and instantiates only that template, as a
 * child of the object.
 */
#include "ui/kit/RandomTemplate.h"

#include "engine/base/Chance.h"
#include "engine/base/Numbers.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"

namespace Qarn {

ENGINE_COMPONENT(RandomTemplate);

void RandomTemplate::OnCreate() {
    // An empty list leaves no index to draw, so nothing is added.
    if (templates_.empty()) return;
    const auto chosen = static_cast<std::size_t>(Engine::Chance::Range(0, Engine::ToInt(templates_.size())));
    Instantiate(Engine::Template::Require(templates_[chosen]), &Object());
}

void RandomTemplate::Fields(Engine::FieldReader& f) { f("templates", templates_); }

}  // namespace Qarn

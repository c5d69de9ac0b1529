#pragma once

#include "cards/attributes/AttributeDescriptor.h"
#include "engine/text/Markup.h"

namespace Qarn {

// Returns the value of an attribute as stat sheets show it, in the player's language: "12–15/s".
Engine::Markup AttributeText(const AttributeDescriptor& attribute);

}  // namespace Qarn

#pragma once

#include <string>

#include "engine/text/TextArgument.h"

namespace Brimwick {

// A text in any language, with what fills its places.
struct LocTextConfig {
    std::string textKey;
    Engine::TextArguments textArgs;
};

}  // namespace Brimwick

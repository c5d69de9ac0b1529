#pragma once

#include <string>

#include "engine/text/TextArgument.h"

namespace Brimwick {

// The key of a translated text, with the arguments for its placeholders.
struct LocTextConfig {
    std::string textKey = {};
    Engine::TextArguments textArgs = {};
};

}  // namespace Brimwick

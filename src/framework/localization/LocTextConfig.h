#pragma once

#include <string>
#include <vector>

#include "engine/base/Format.h"

namespace Brimwick {

// A text in any language, with what fills its places.
struct LocTextConfig {
    std::string textKey;
    std::vector<Engine::FormatArgument> textArgs;
};

}  // namespace Brimwick

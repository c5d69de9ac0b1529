#pragma once

#include <cmath>

#include "engine/base/TimeSpan.h"

namespace Brimwick::Extensions {

// Rounds up to a multiple of precisionSeconds.
inline Engine::TimeSpan CeilToSeconds(Engine::TimeSpan span, int precisionSeconds) {
    return Engine::TimeSpan::FromSeconds(std::ceil(span.TotalSeconds() / precisionSeconds) * precisionSeconds);
}

}  // namespace Brimwick::Extensions

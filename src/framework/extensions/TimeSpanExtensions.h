#pragma once

#include <cmath>

#include "engine/base/TimeSpan.h"

namespace Brimwick::Extensions {

// Up to the next whole multiple of so many seconds.
inline Engine::TimeSpan CeilToSeconds(Engine::TimeSpan span, int precisionSeconds) {
    return Engine::TimeSpan::FromSeconds(std::ceil(span.TotalSeconds() / precisionSeconds) * precisionSeconds);
}

}  // namespace Brimwick::Extensions

#pragma once

#include "engine/base/Enum.h"

namespace Engine {

// Curves for tweens: In starts slowly, Out ends slowly, InOut does both. Each row has one curve in Ease.cpp.
// clang-format off
ENGINE_ENUM(Ease, int,
    Linear,
    InSine,    OutSine,    InOutSine,
    InQuad,    OutQuad,    InOutQuad,
    InCubic,   OutCubic,   InOutCubic,
    InQuart,   OutQuart,   InOutQuart,
    InQuint,   OutQuint,   InOutQuint,
    InExpo,    OutExpo,    InOutExpo,
    InCirc,    OutCirc,    InOutCirc,
    InElastic, OutElastic, InOutElastic,
    InBack,    OutBack,    InOutBack,
    InBounce,  OutBounce,  InOutBounce
)
// clang-format on

// Progress of a tween when `time` of its duration has passed. Both go from 0 to 1; elastic and back curves overshoot.
float Eased(Ease ease, float time);

}  // namespace Engine

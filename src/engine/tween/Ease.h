#pragma once

#include "engine/base/Enum.h"

namespace Engine {

// In begins slowly, Out ends slowly, InOut does both. Each row has its curve in Ease.cpp.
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

// How far a tween has come, when `time` of its duration has passed; both go from 0 to 1.
float Eased(Ease ease, float time);

}  // namespace Engine

/*
 * Binds the four points of a curve to the functions of Geometrics, so that callers pass only the
 * parameter or the number of steps.
 */
#pragma once

#include "shell/utils/Geometrics.h"

namespace Qarn {

// A cubic Bezier curve from a to b.
struct BezierConfig {
    Engine::Vec2 a{0, 0}, c1{0, 0}, c2{0, 0}, b{0, 0};

    Engine::Vec2 BezierEval(float t) const { return Geometrics::BezierEval(a, c1, c2, b, t); }
    float BezierAng(float t) const { return Geometrics::BezierAng(a, c1, c2, b, t); }
    Engine::Vec2 BezierTan(float t) const { return Geometrics::BezierTan(a, c1, c2, b, t); }
    float BezierLen(int steps) const { return Geometrics::BezierLen(a, c1, c2, b, steps); }
};

}  // namespace Qarn

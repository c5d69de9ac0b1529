/*
 * Turns the elapsed share of a tween into eased progress. Only the In curves are written out as
 * functions; Eased picks one from a table and mirrors it for Out, or joins two half-size copies
 * for InOut. The table's rows depend on the order of the enum, which lists In, Out and InOut for
 * each curve.
 */
#include "engine/tween/Ease.h"

#include <cmath>
#include <numbers>

namespace Engine {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

template <int Power>
float Raised(float time) {
    float result = time;
    for (int i = 1; i < Power; ++i) result *= time;
    return result;
}

float Sine(float time) { return 1 - std::cos(time * Pi / 2); }
float Expo(float time) { return std::exp2(10 * (time - 1)); }
float Circ(float time) { return 1 - std::sqrt(1 - time * time); }

// The factor grows from about 0.001 to 1, and the shift by a quarter period puts the sine at -1
// when time is 1, so the curve ends at exactly 1.
float Swing(float time, float period) {
    return -std::exp2(10 * (time - 1)) * std::sin((time - 1 - period / 4) * 2 * Pi / period);
}
float Elastic(float time) { return Swing(time, 0.3f); }
float SlowElastic(float time) { return Swing(time, 0.45f); }

// Negative until time reaches by / (by + 1), about 0.63 for Back, then climbs to 1.
float PullBack(float time, float by) { return time * time * ((by + 1) * time - by); }
float Back(float time) { return PullBack(time, 1.70158f); }  // overshoots by 10 %
float FarBack(float time) { return PullBack(time, 1.70158f * 1.525f); }

// Parabolas of the same curvature, each half as wide as the one after it.
float Bounce(float time) {
    // Counts back from the end: time 0.5 gives 1.375, so middle is 1.5, floor 0.75 and the result
    // about 0.234.
    const float left = 2.75f * (1 - time);
    const float middle = left < 1 ? 0 : left < 2 ? 1.5f : left < 2.5f ? 2.25f : 2.625f;
    const float floor = left < 1 ? 0 : left < 2 ? 0.75f : left < 2.5f ? 0.9375f : 0.984375f;
    return 1 - floor - (left - middle) * (left - middle);
}

// The In curve of an ease, and the one from which its InOut curve is made.
struct Curve {
    float (*in)(float);
    float (*inOut)(float) = in;
};

constexpr Curve Curves[] = {
    {Sine},          {Raised<2>}, {Raised<3>}, {Raised<4>}, {Raised<5>}, {Expo}, {Circ}, {Elastic, SlowElastic},
    {Back, FarBack}, {Bounce},
};

}  // namespace

float Eased(Ease ease, float time) {
    // Expo and the elastic curves aren't exactly 0 at time 0, so the ends are fixed here.
    if (time <= 0) return 0;
    if (time >= 1) return 1;
    if (ease == Ease::Linear) return time;
    // InOutQuad gives 5: row 1, Raised<2>, and remainder 2, InOut.
    const int index = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
    const Curve& curve = Curves[index / 3];
    switch (index % 3) {
        case 0:
            return curve.in(time);
        case 1:
            return 1 - curve.in(1 - time);
        default:
            // With InOutQuad, 0.25 gives 0.125 and 0.75 gives 0.875.
            return time < 0.5f ? curve.inOut(2 * time) / 2 : 1 - curve.inOut(2 - 2 * time) / 2;
    }
}

}  // namespace Engine

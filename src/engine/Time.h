#pragma once

#include <cstdint>

namespace Engine {

// The frame's times in seconds. Play time follows the time scale (0 stops it, 2 and 4 are fast-forward); real time
// doesn't. No frame counts for more than a third of a second.
class Time {
public:
    static constexpr float LongestFrame = 1.0f / 3;

    static float Delta() { return delta_; }
    static float RealDelta() { return realDelta_; }
    // Since the app began.
    static double Now() { return now_; }
    static double RealNow() { return realNow_; }
    static std::int64_t Frame() { return frame_; }

    static float Scale() { return scale_; }
    // Holds from the next frame on.
    static void SetScale(float scale) { scale_ = scale; }

private:
    friend class App;
    static void Reset();
    static void Advance(float realSeconds);

    static inline float delta_ = 0, realDelta_ = 0, scale_ = 1;
    static inline double now_ = 0, realNow_ = 0;
    static inline std::int64_t frame_ = 0;
};

}  // namespace Engine

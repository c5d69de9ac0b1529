#pragma once

#include <cstdint>

namespace Engine {

// The frame's times in seconds. Play time follows the time scale (0 stops it, 2 and 4 are fast-forward); real time
// doesn't. No frame counts for more than a third of a second.
//
// With a step, play goes on in steps of that length, whatever the length of the frames: a frame plays none, one or
// several of them. So the same play ends the same on every device and at every speed.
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

    // 0 for a single step as long as the frame. Holds from the next frame on.
    static void SetStep(float seconds) {
        step_ = seconds;
        due_ = 0;
    }

private:
    friend class App;
    static void Reset();
    static void Advance(float realSeconds);
    // To the frame's next step, if it has another; no real time passes in that.
    static bool AdvanceStep();

    static constexpr int MostSteps = 8;  // in a frame; a device that would need more plays slower

    static inline float delta_ = 0, realDelta_ = 0, scale_ = 1;
    static inline float step_ = 0, due_ = 0;
    static inline int stepsLeft_ = 0;
    static inline double now_ = 0, realNow_ = 0;
    static inline std::int64_t frame_ = 0;
};

}  // namespace Engine

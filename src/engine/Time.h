#pragma once

#include <algorithm>
#include <cstdint>

namespace Engine {

// The frame's times in seconds. Play time follows the time scale (0 stops it, 2 and 4 are fast-forward); real time
// doesn't. No frame counts for more than a third of a second.
//
// With a step, play goes on in steps of that length, whatever the length of the frames: a frame plays none, one or
// several of them. So the same play ends the same on every device and at every speed, if what decides it does nothing
// while Delta is 0, as in a pause, and waits for Seconds instead of NextFrame.
class Time {
public:
    static constexpr float LongestFrame = 1.0f / 3;
    // A sum of frame times misses a moment by rounding; what is so little early is on time.
    static constexpr double Tolerance = 1e-5;

    static float Delta() { return delta_; }
    // The first step of a frame gets all of it.
    static float RealDelta() { return realDelta_; }
    // Since the app began.
    static double Now() { return now_; }
    static double RealNow() { return realNow_; }
    // Counts the frames, and each step as one.
    static std::int64_t Frame() { return frame_; }

    // The Delta for something that began in the given frame: none in that frame. If that one was part of a pause, there
    // is none in the first frame after the pause either, so that a pause makes no difference.
    static float DeltaSince(std::int64_t beginFrame, bool isReal = false) {
        if (beginFrame == frame_) return 0;
        if (isReal) return realDelta_;
        return beginFrame <= playedFrame_ ? delta_ : 0;
    }

    static float Scale() { return scale_; }
    // Holds from the next frame on, but 0 also ends the steps of this one.
    static void SetScale(float scale) { scale_ = LimitSpeed(scale); }
    // From 0 to 100, also for one that was divided by a time scale of 0: a frame has to come to its end.
    static constexpr float LimitSpeed(float speed) {
        return speed > 0 ? std::min(speed, 100.0f) : 0;  // 0 for NaN
    }

    static float Step() { return step_; }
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
    static void BeginFrame();

    static constexpr int MaxSteps = 8;  // in a frame; a device that would need more plays slower

    static inline float delta_ = 0, realDelta_ = 0, scale_ = 1;
    static inline float step_ = 0, due_ = 0;  // how many steps are due
    static inline int stepsLeft_ = 0;
    static inline double now_ = 0, realNow_ = 0;
    static inline std::int64_t frame_ = 0;
    static inline std::int64_t playedFrame_ = 0;  // the last one before this in which play time passed
};

}  // namespace Engine

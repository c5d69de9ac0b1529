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

    static float Delta();
    // The first step of a frame gets all of it.
    static float RealDelta();
    // Since the app began.
    static double Now();
    static double RealNow();
    // Counts the frames, and each step as one.
    static std::int64_t Frame();

    // The Delta for something that began in the given frame: none in that frame. If that one was part of a pause, there
    // is none in the first frame after the pause either, so that a pause makes no difference.
    static float DeltaSince(std::int64_t beginFrame, bool isReal = false);

    static float Scale();
    // Holds from the next frame on, but 0 also ends the steps of this one.
    static void SetScale(float scale);
    // From 0 to 100, also for one that was divided by a time scale of 0: a frame has to come to its end.
    static constexpr float LimitSpeed(float speed) {
        return speed > 0 ? std::min(speed, 100.0f) : 0;  // 0 for NaN
    }

    static float Step();
    // 0 for a single step as long as the frame. Holds from the next frame on.
    static void SetStep(float seconds);

    struct State;
};

}  // namespace Engine

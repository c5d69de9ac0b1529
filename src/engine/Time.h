#pragma once

#include <algorithm>
#include <cstdint>

namespace Engine {

// The times of the current frame, in seconds. Game time follows the time scale (0 pauses it, 2 and 4 are fast-forward);
// real time doesn't. Objects of the UI follow real time, all others game time. A frame never counts for more than a
// third of a second.
//
// SetStep makes game time advance in steps of a fixed length, whatever the frame rate: a frame runs none, one or
// several steps. A battle then ends the same on every device and at every speed, provided that its code does nothing
// while Delta is 0, as in a pause, and waits with Seconds instead of NextFrame.
class Time {
public:
    static constexpr float LongestFrame = 1.0f / 3;
    // Summed frame times have rounding errors, so a time that is missed by this little counts as reached.
    static constexpr double Tolerance = 1e-5;

    static float Delta();
    // In a frame of several steps, the first one gets all of the real time.
    static float RealDelta();
    // Seconds since the app began.
    static double Now();
    static double RealNow();
    // Number of the frame. Each step of a frame counts as one.
    static std::int64_t Frame();

    // Delta for something that began in the given frame: 0 in that frame. If it began during a pause, the first frame
    // after the pause counts as that frame, so that a pause makes no difference.
    static float DeltaSince(std::int64_t beginFrame, bool isReal = false);

    static float Scale();
    // Takes effect in the next frame. But 0 also cancels the steps of this one that haven't begun to update objects, so
    // that a pause by a touch takes effect at once.
    static void SetScale(float scale);
    // Clamps to 0 to 100, also the result of a division by a time scale of 0, so that a frame always ends.
    static constexpr float ClampSpeed(float speed) {
        return speed > 0 ? std::min(speed, 100.0f) : 0;  // 0 for NaN
    }

    static float Step();
    // Length of a step in seconds; 0 for one step as long as the frame. Takes effect in the next frame.
    static void SetStep(float seconds);

    struct State;
};

}  // namespace Engine

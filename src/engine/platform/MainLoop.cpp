#include "engine/platform/MainLoop.h"

#include <fmt/core.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/App.h"
#include "engine/async/Workers.h"
#include "engine/http/Http.h"
#include "engine/platform/Window.h"

namespace Engine {

namespace {

using Clock = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

// Measures frames, including work on other threads and drawing, but not the time until the next frame.
struct FrameTimes {
    int count = 0;
    Seconds sum{0}, worst{0};

    void Add(Seconds time) {
        ++count;
        sum += time;
        worst = std::max(worst, time);
    }
    void Print() const {
        fmt::print("{} frames: {:.3f} ms each, the longest {:.3f} ms\n", count, sum.count() * 1000 / count,
                   worst.count() * 1000);
    }
};

// Does nothing for short times, because sleeping takes longer than asked for, and the display synchronises the frames,
// too.
void WaitUntil(Clock::time_point time) {
    if (time - Clock::now() > std::chrono::milliseconds(1)) std::this_thread::sleep_until(time);
}

}  // namespace

void MainLoop::Run(App& app, Window* window, const Options& options) {
    FrameTimes times;
    Clock::time_point lastBegin = Clock::now();
    while (!App::IsQuitting() && (options.frames == 0 || times.count < options.frames)) {
        const Clock::time_point begin = Clock::now();
        if (options.step > 0) {  // so that each run gets the results in the same frame
            Workers::Finish();
            Http::Finish();
        }
        const Seconds sinceLast = begin - lastBegin;
        lastBegin = begin;
        if (window) window->HandleEvents(app);
        app.Step(options.step > 0 ? options.step : static_cast<float>(sinceLast.count()));
        if (window) window->Show();
        times.Add(Clock::now() - begin);
        if (options.step == 0)
            WaitUntil(begin + std::chrono::duration_cast<Clock::duration>(Seconds(1) / App::FrameRate()));
    }
    app.SetPaused(true);  // lets the game save
    if (options.frames == 0) return;
    times.Print();
    if (window) fmt::print("{}\n", window->DescribeMemory());
}

}  // namespace Engine

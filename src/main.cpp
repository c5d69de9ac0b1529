#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cstdio>
#include <string_view>

#include "engine/App.h"
#include "engine/base/Errors.h"
#include "engine/scene/Scene.h"

namespace {

constexpr const char* Usage =
    "The game has no picture.\n"
    "  --frames N   run N frames without one, as fast as they go, and tell how long they took\n";

// Zero unless the arguments ask for frames.
int FramesAskedFor(int count, char** arguments) {
    int frames = 0;
    if (count == 3 && arguments[1] == std::string_view("--frames")) {
        const std::string_view number = arguments[2];
        std::from_chars(number.data(), number.data() + number.size(), frames);
    }
    return frames;
}

// Whether anything went wrong that nobody handled.
bool failed = false;

void WatchForErrors() {
    static const Engine::ErrorReporter report = Engine::SetErrorReporter(nullptr);
    Engine::SetErrorReporter([](std::exception_ptr error) {
        failed = true;
        report(error);
    });
}

void RunFrames(int count) {
    Engine::App app;
    Engine::Scenes::Load("Startup");

    using Milliseconds = std::chrono::duration<double, std::milli>;
    Milliseconds all{}, worst{};
    for (int i = 0; i < count; ++i) {
        const auto start = std::chrono::steady_clock::now();
        app.Step(1.0f / 60);
        const Milliseconds taken = std::chrono::steady_clock::now() - start;
        all += taken;
        worst = std::max(worst, taken);
    }
    fmt::print("{} frames: {:.3f} ms each, the longest {:.3f} ms\n", count, all.count() / count, worst.count());
}

}  // namespace

int main(int count, char** arguments) {
    const int frames = FramesAskedFor(count, arguments);
    if (frames <= 0) {
        std::fputs(Usage, stdout);
        return count == 1 ? 0 : 2;
    }

    WatchForErrors();
    RunFrames(frames);
    return failed ? 1 : 0;
}

#include <charconv>
#include <cstdio>
#include <string_view>

#include "engine/App.h"
#include "engine/base/Errors.h"
#include "engine/platform/MainLoop.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"

namespace {

constexpr const char* Usage =
    "Options:\n"
    "  --frames N   run N frames, as fast as they go, and tell how long they took\n";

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

void Play(const Engine::MainLoop::Options& options) {
    Engine::App app;
    Engine::Window window({.title = "Tower defence"});
    Engine::Scenes::Load("Startup");
    Engine::MainLoop::Run(app, &window, options);
}

}  // namespace

int main(int count, char** arguments) {
    const int frames = FramesAskedFor(count, arguments);
    if (frames <= 0 && count > 1) {
        std::fputs(Usage, stdout);
        return 2;
    }

    WatchForErrors();
    Engine::Guarded([&] { Play({.frames = frames, .step = frames > 0 ? 1.0f / 60 : 0}); });
    return failed ? 1 : 0;
}

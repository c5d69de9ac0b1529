#pragma once

#include <exception>
#include <functional>
#include <stdexcept>
#include <string>

namespace Engine {

// Thrown to those who await a result that nobody will give, because an object that had to do its part is gone. It is no
// error to report: whatever waited just ends.
struct Cancelled : std::runtime_error {
    Cancelled() : runtime_error("cancelled, because an object is gone") {}
};

// Where every other exception ends that nobody looked at: thrown by a callback of the engine, or carried by a promise
// that was dropped. Any thread may report. The default reporter writes to the log.
using ErrorReporter = std::function<void(std::exception_ptr)>;

// Gives back the reporter that was there before.
ErrorReporter SetErrorReporter(ErrorReporter reporter);
void ReportError(std::exception_ptr error) noexcept;

// What an exception says of itself.
std::string MessageOf(std::exception_ptr error);

// Runs a callback of the game; what it throws is reported and doesn't stop the frame.
template <class Function>
void Guarded(Function&& function) noexcept {
    try {
        function();
    } catch (...) {
        ReportError(std::current_exception());
    }
}

}  // namespace Engine

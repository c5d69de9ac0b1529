#pragma once

#include <exception>
#include <functional>
#include <stdexcept>
#include <string>

namespace Engine {

// Thrown to code that awaits a result which can't come any more, because an object that takes part was destroyed. It
// isn't reported as an error.
struct Cancelled : std::runtime_error {
    Cancelled() : runtime_error("cancelled, because an object was destroyed") {}
};

// Receives every other exception that nobody caught: thrown by a callback of the engine, or left in a dropped promise.
// May be called on any thread. The default reporter writes to the log.
using ErrorReporter = std::function<void(std::exception_ptr)>;

// Returns the previous reporter.
ErrorReporter SetErrorReporter(ErrorReporter reporter);
void ReportError(std::exception_ptr error) noexcept;

// what() of the exception.
std::string MessageOf(std::exception_ptr error);

// Calls the function, and reports what it throws, so that an error in one callback doesn't stop the frame.
template <class Function>
void CatchAndReport(Function&& function) noexcept {
    try {
        function();
    } catch (...) {
        ReportError(std::current_exception());
    }
}

}  // namespace Engine

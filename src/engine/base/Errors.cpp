#include "engine/base/Errors.h"

#include <cstdio>
#include <utility>

#include "engine/files/Log.h"

namespace Engine {

namespace {

ErrorReporter& CurrentReporter() {
    static ErrorReporter reporter = [](std::exception_ptr error) { Log::Error("Unhandled: " + MessageOf(error)); };
    return reporter;
}

bool IsCancelled(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const Cancelled&) {
        return true;
    } catch (...) {
        return false;
    }
}

}  // namespace

ErrorReporter SetErrorReporter(ErrorReporter reporter) { return std::exchange(CurrentReporter(), std::move(reporter)); }

// An error inside the reporter goes to the log.
void ReportError(std::exception_ptr error) noexcept {
    static thread_local bool isReporting = false;
    if (IsCancelled(error)) return;
    if (isReporting) return Log::Error("While reporting another error: " + MessageOf(error));
    isReporting = true;
    try {
        const ErrorReporter reporter = CurrentReporter();  // a copy, because it may replace itself
        reporter(error);
    } catch (...) {
        Log::Error("Couldn't report: " + MessageOf(error) + ", because: " + MessageOf(std::current_exception()));
    }
    isReporting = false;
}

std::string MessageOf(std::exception_ptr error) {
    try {
        std::rethrow_exception(std::move(error));
    } catch (const std::exception& e) {
        return e.what();
    } catch (...) {
        return "something that is no std::exception";
    }
}

}  // namespace Engine

/*
 * Passes each message, with the prefixes of the current thread's contexts, to a writer that can be
 * replaced. A recursive lock covers the writer and the isWriting flag, while each thread has its
 * own chain of LogContext objects, linked from the innermost outwards. Standard error is the
 * fallback when the writer fails or logs itself.
 */
#include "engine/files/Log.h"

#include <cstdio>
#include <mutex>
#include <utility>

namespace Engine {

namespace {

void WriteToStandardError(LogLevel level, std::string_view text) {
    // Indexed by LogLevel, so the order has to match the enum.
    static constexpr const char* Names[] = {"info", "warning", "error"};
    std::fprintf(stderr, "%s: %.*s\n", Names[static_cast<int>(level)], static_cast<int>(text.size()), text.data());
}

// Recursive, because a writer that logs takes it again on the same thread and would otherwise
// block itself.
std::recursive_mutex lock;
thread_local const LogContext* innermostContext = nullptr;
bool isWriting = false;  // if it is true when the lock is taken, the writer itself is logging

Log::Writer& CurrentWriter() {
    static Log::Writer writer = WriteToStandardError;
    return writer;
}

}  // namespace

void Log::Write(LogLevel level, std::string_view text) noexcept {
    std::lock_guard guard(lock);
    if (isWriting) return WriteToStandardError(level, text);
    isWriting = true;
    try {
        // The prefix is built inside the try, so a context that throws costs only the prefix. The
        // combined text is a temporary that ends with this statement; a writer that keeps it has
        // to copy it.
        CurrentWriter()(level, innermostContext ? LogContext::Prefix(innermostContext).append(text) : text);
    } catch (...) {
        WriteToStandardError(level, text);
    }
    isWriting = false;
}

Log::Writer Log::SetWriter(Writer writer) {
    std::lock_guard guard(lock);
    return std::exchange(CurrentWriter(), std::move(writer));
}

LogContext::LogContext(Describe describe)
    : describe_(std::move(describe)), outer_(std::exchange(innermostContext, this)) {}

// Restores the outer context, so contexts have to end in reverse order and on the thread that
// created them, as local variables do.
LogContext::~LogContext() { innermostContext = outer_; }

std::string LogContext::Prefix(const LogContext* innermost) {
    // The recursion puts the outermost first: "a: " around "b: " gives "a: b: ".
    return innermost ? Prefix(innermost->outer_) + innermost->describe_() : "";
}

}  // namespace Engine

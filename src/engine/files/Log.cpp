#include "engine/files/Log.h"

#include <cstdio>
#include <mutex>
#include <utility>

namespace Engine {

namespace {

void WriteToStandardError(LogLevel level, std::string_view text) {
    static constexpr const char* Names[] = {"info", "warning", "error"};
    std::fprintf(stderr, "%s: %.*s\n", Names[static_cast<int>(level)], static_cast<int>(text.size()), text.data());
}

std::mutex lock;

Log::Writer& CurrentWriter() {
    static Log::Writer writer = WriteToStandardError;
    return writer;
}

}  // namespace

void Log::Write(LogLevel level, std::string_view text) {
    std::lock_guard guard(lock);
    CurrentWriter()(level, text);
}

Log::Writer Log::SetWriter(Writer writer) {
    std::lock_guard guard(lock);
    return std::exchange(CurrentWriter(), std::move(writer));
}

}  // namespace Engine

#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "engine/files/Log.h"

namespace Engine {

// Captures all log messages as long as it exists, or only those that are as important as a level.
class CapturedLog {
public:
    explicit CapturedLog(LogLevel least = LogLevel::Info) : least_(least) {}
    CapturedLog(const CapturedLog&) = delete;
    ~CapturedLog() { Log::SetWriter(previousWriter_); }

    // Returns the lines since the last call, each with a line end.
    std::string Take() { return std::exchange(lines_, ""); }

private:
    const LogLevel least_;
    std::string lines_;
    Log::Writer previousWriter_ = Log::SetWriter([this](LogLevel level, std::string_view line) {
        if (level >= least_) lines_.append(line) += '\n';
    });
};

}  // namespace Engine

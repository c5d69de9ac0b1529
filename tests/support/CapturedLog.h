#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "engine/files/Log.h"

namespace Engine {

// Captures all log messages as long as it exists.
class CapturedLog {
public:
    CapturedLog() = default;
    CapturedLog(const CapturedLog&) = delete;
    ~CapturedLog() { Log::SetWriter(previousWriter_); }

    // Returns the lines since the last call, each with a line end.
    std::string Take() { return std::exchange(lines_, ""); }

private:
    std::string lines_;
    Log::Writer previousWriter_ =
        Log::SetWriter([this](LogLevel, std::string_view line) { lines_.append(line) += '\n'; });
};

}  // namespace Engine

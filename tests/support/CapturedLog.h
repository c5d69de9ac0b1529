#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "engine/files/Log.h"

namespace Engine {

// Takes what is logged while it lives.
class CapturedLog {
public:
    CapturedLog() = default;
    CapturedLog(const CapturedLog&) = delete;
    ~CapturedLog() { Log::SetWriter(before_); }

    // The lines since the last call, each with a line end.
    std::string Take() { return std::exchange(lines_, ""); }

private:
    std::string lines_;
    Log::Writer before_ = Log::SetWriter([this](LogLevel, std::string_view line) { lines_.append(line) += '\n'; });
};

}  // namespace Engine

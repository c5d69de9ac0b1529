#pragma once

#include <string_view>

#include "framework/Logging.h"

namespace Qarn {

// The game's log: the framework's, but crash reports get the production log only while they are in use.
class Logging : public Brimwick::Logging {
public:
    static void ProductionLog(std::string_view message) {
        useCrashReporter_ ? Brimwick::Logging::ProductionLog(message) : Engine::Log::Info(message);
    }
    template <class... Arguments>
    static void ProductionLogFormat(std::string_view format, const Arguments&... arguments) {
        ProductionLog(Fill(format, {arguments...}));
    }

    // Off until crash reporting has started.
    static void SetUseCrashReporter(bool use) { useCrashReporter_ = use; }

private:
    static inline bool useCrashReporter_ = false;
};

}  // namespace Qarn

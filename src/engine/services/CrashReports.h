#pragma once

#include <string>
#include <string_view>

#include "engine/async/Promise.h"
#include "engine/services/Service.h"

namespace Engine {

// Collects what helps to find out why the app has crashed: values, the last lines of the log, and the stack.
class CrashReports : public Service<CrashReports> {
public:
    // The player has consented, so that the reports can be sent, also those of earlier runs.
    virtual Promise<> Start(std::string playerId) = 0;
    // The player has taken their consent back: further reports stay on the device, and don't say who they are.
    virtual void Stop() = 0;

    // Reports have the value from now on.
    virtual void SetValue(const std::string& key, const std::string& value) = 0;
    virtual void AddLogLine(std::string_view line) = 0;
};

}  // namespace Engine

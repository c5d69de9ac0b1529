#pragma once

#include <deque>
#include <string>

#include "engine/base/OrderedMap.h"
#include "engine/services/CrashReports.h"
#include "engine/services/StandIn.h"

namespace Engine {

// A stand-in that writes the report of the latest crash to services/Crash.txt in the player's folder. c++filt makes the
// names of its functions readable. Without such a folder there are no reports.
class CrashReportsStandIn final : public CrashReports, public StandIn {
public:
    static constexpr const char* File = "services/Crash.txt";

    CrashReportsStandIn();
    ~CrashReportsStandIn() override;

    const std::string* FindValue(std::string_view key) const { return values_.Find(key); }

    Promise<> Start(std::string playerId) override;
    void Stop() override;
    void SetValue(const std::string& key, const std::string& value) override;
    void AddLogLine(std::string_view line) override;

private:
    void PrepareReport() const;

    OrderedMap<std::string, std::string> values_;
    std::deque<std::string> lines_;
};

}  // namespace Engine

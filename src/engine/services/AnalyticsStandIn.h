#pragma once

#include <string>
#include <string_view>

#include "engine/services/Analytics.h"
#include "engine/services/ServiceLog.h"
#include "engine/services/StandIn.h"

namespace Engine {

// Stand-ins that only write down what they get, such as "chest_opened type=golden".
class AnalyticsStandIn final : public Analytics, public StandIn {
public:
    const ServiceLog& Log() const { return log_; }

    Promise<> Start(std::string playerId) override;
    void Stop() override { log_.Add("[stop]"); }
    void SendEvent(const std::string& name, const EventData& data) override;
    void SetProperty(const std::string& key, const std::string& value) override;

private:
    ServiceLog log_{"Analytics"};
};

// Knows the link with which the app was opened: App::Link.
class AttributionStandIn final : public Attribution, public StandIn {
public:
    const ServiceLog& Log() const { return log_; }
    void OpenLink(std::string_view url);

    Promise<> Start(std::string playerId) override;
    void Stop() override { log_.Add("[stop]"); }
    void SendEvent(const std::string& name, const EventData& data) override;

private:
    ServiceLog log_{"Attribution"};
    std::string unreportedLink_ = App::Link();
};

}  // namespace Engine

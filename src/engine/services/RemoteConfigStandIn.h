#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/services/RemoteConfig.h"
#include "engine/services/StandIn.h"

namespace Engine {

// A stand-in that reads its values from services/RemoteConfig.xml in the player's folder. The file can be edited while
// the game runs:
//
//   <values>
//       <value key="EnergyRechargeSeconds" value="60"/>
//   </values>
class RemoteConfigStandIn final : public RemoteConfig, public StandIn {
public:
    RemoteConfigStandIn();

    // Changes a value in that file.
    void Publish(std::string_view key, std::string_view value);

    Promise<> SetDefaults(Values defaults) override;
    std::optional<std::string> GetText(std::string_view key) const override;
    Promise<> Fetch() override;
    Promise<> Activate() override;

private:
    Values defaults_;
    Values fetched_;
    Values active_;
    Promise<> fetch_ = Promise<>::Resolved();  // the last call of Fetch
};

}  // namespace Engine

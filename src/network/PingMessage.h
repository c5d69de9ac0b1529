#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "data/json/JsonRecord.h"
#include "inbox/AdminCommand.h"
#include "network/PingMessageType.h"

namespace Qarn {

// The server's answer to a ping.
class PingMessage : public JsonRecord {
public:
    // Returns null if the answer has no message.
    static std::unique_ptr<PingMessage> CreateFromJson(const Json& json);

    virtual PingMessageType Type() const { return PingMessageType::PingMessage; }
    std::int32_t PingIntervalSeconds() const { return pingIntervalSeconds_; }  // until the next ping
    // The commands for this player, and then those for all players. Only an AdminCommandMessage has some.
    const std::vector<AdminCommand>& Commands() const { return commands_; }

protected:
    void Fields(JsonFields& f) override;

    std::vector<AdminCommand> commands_;

private:
    std::int32_t pingIntervalSeconds_ = 0;
};

}  // namespace Qarn

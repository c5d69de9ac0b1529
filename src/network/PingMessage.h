#pragma once

#include <cstdint>
#include <memory>

#include "data/json/JsonRecord.h"
#include "network/PingMessageType.h"

namespace Qarn {

// The server's answer to a ping.
class PingMessage : public JsonRecord {
public:
    // Returns null if the answer has no message.
    static std::unique_ptr<PingMessage> CreateFromJson(const Json& json);

    virtual PingMessageType Type() const { return PingMessageType::PingMessage; }
    std::int32_t PingIntervalSeconds() const { return pingIntervalSeconds_; }  // until the next ping

protected:
    void Fields(JsonFields& f) override;

private:
    std::int32_t pingIntervalSeconds_ = 0;
};

}  // namespace Qarn

/*
 * Turns the answer to a ping into a message object whose class depends on the answer's Type.
 * CreateFromJson gets the object from a factory, in which the part below registers both classes,
 * and then lets it load itself.
 */
#include "network/PingMessage.h"

#include "data/json/JsonFields.h"
#include "framework/FactoryPart.h"
#include "framework/Logging.h"
#include "shell/FactoriesHub.h"

namespace Qarn {

namespace {

// An answer that can also have commands for the game.
class AdminCommandMessage final : public PingMessage {
public:
    PingMessageType Type() const override { return PingMessageType::AdminCommandMessage; }

    void Load(const Json& json) override {
        // Reads the ping interval, which this kind of message has as well.
        PingMessage::Load(json);
        for (const char* key : {"Commands", "GlobalCommands"}) {
            for (const Json& command : json[key].Values()) commands_.push_back(AdminCommand::Read(command));
        }
    }
};

const Brimwick::FactoryPart<PingMessageType, PingMessage> part(
    [](Brimwick::Factory<PingMessageType, PingMessage>& messages) {
        messages.RegisterType<PingMessage>(PingMessageType::PingMessage);
        messages.RegisterType<AdminCommandMessage>(PingMessageType::AdminCommandMessage);
    });

}  // namespace

// Null also comes back for a type that no class is registered for, after an error is logged, so
// callers have to check.
std::unique_ptr<PingMessage> PingMessage::CreateFromJson(const Json& json) {
    if (json.GetKind() != Json::Kind::Object || !json.Has("Type")) return nullptr;
    auto type = PingMessageType::PingMessage;
    JSONObjectUtils::LoadValue(json["Type"], type);
    auto message = FactoriesHub::PingMessageFactory().Create(type);
    if (!message) {
        Brimwick::Logging::LogErrorFormat("Failed to create ping message from json for type {0}.", type);
        return nullptr;
    }
    // Load is virtual: an AdminCommandMessage reads its commands here too.
    message->Load(json);
    return message;
}

void PingMessage::Fields(JsonFields& f) { f("PingIntervalSeconds", pingIntervalSeconds_); }

}  // namespace Qarn

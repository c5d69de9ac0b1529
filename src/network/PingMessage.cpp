#include "network/PingMessage.h"

#include <exception>
#include <utility>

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
        PingMessage::Load(json);
        for (const char* key : {"Commands", "GlobalCommands"}) {
            for (const Json& command : json[key].Values()) LoadCommand(command);
        }
    }

private:
    // A command that only newer versions of the game know doesn't keep the player from the others.
    void LoadCommand(const Json& json) {
        try {
            AdminCommand command;
            command.Load(json);
            commands_.push_back(std::move(command));
        } catch (const std::exception& error) {
            Brimwick::Logging::LogErrorFormat("A command of the server can't be read: {0}", error.what());
        }
    }
};

const Brimwick::FactoryPart<PingMessageType, PingMessage> part(
    [](Brimwick::Factory<PingMessageType, PingMessage>& messages) {
        messages.RegisterType<PingMessage>(PingMessageType::PingMessage);
        messages.RegisterType<AdminCommandMessage>(PingMessageType::AdminCommandMessage);
    });

}  // namespace

std::unique_ptr<PingMessage> PingMessage::CreateFromJson(const Json& json) {
    if (json.GetKind() != Json::Kind::Object || !json.Has("Type")) return nullptr;
    auto type = PingMessageType::PingMessage;
    JSONObjectUtils::LoadValue(json["Type"], type);
    auto message = FactoriesHub::PingMessageFactory().Create(type);
    if (!message) {
        Brimwick::Logging::LogErrorFormat("Failed to create ping message from json for type {0}.", type);
        return nullptr;
    }
    message->Load(json);
    return message;
}

void PingMessage::Fields(JsonFields& f) { f("PingIntervalSeconds", pingIntervalSeconds_); }

}  // namespace Qarn

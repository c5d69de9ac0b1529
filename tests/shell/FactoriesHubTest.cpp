/*
 * Checks that message types registered by separate FactoryPart objects all end up in the one ping
 * message factory of FactoriesHub.
 */
#include "shell/FactoriesHub.h"

#include <gtest/gtest.h>

namespace Qarn {

// The game's own classes join later; these stand in for the ping messages.
class PingMessage {
public:
    virtual ~PingMessage() = default;
    virtual int Kind() const = 0;
};

namespace {

// Kind() returns the template argument, so the test can tell which registered class the factory
// made.
template <int Value>
struct Message final : PingMessage {
    int Kind() const override { return Value; }
};

// An object at namespace scope, so its registration is done before the test asks the factory.
const Brimwick::FactoryPart<PingMessageType, PingMessage> commands([](auto& messages) {
    messages.template RegisterType<Message<1>>(PingMessageType::AdminCommandMessage);
});
const Brimwick::FactoryPart<PingMessageType, PingMessage> others([](auto& messages) {
    messages.template RegisterType<Message<0>>(PingMessageType::PingMessage);
});

TEST(FactoriesHubTest, MakesWhatAnyFolderHasAdded) {
    EXPECT_EQ(FactoriesHub::PingMessageFactory().Create(PingMessageType::PingMessage)->Kind(), 0);
    EXPECT_EQ(FactoriesHub::PingMessageFactory().Create(PingMessageType::AdminCommandMessage)->Kind(), 1);
}

}  // namespace
}  // namespace Qarn

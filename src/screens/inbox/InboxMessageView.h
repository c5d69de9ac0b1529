#pragma once

#include <string>
#include <string_view>

#include "engine/base/DateTime.h"
#include "engine/scene/Component.h"

namespace Engine {
class SceneObject;
}

namespace Qarn {

struct InboxMessage;

// A message in the list. A tap opens it.
class InboxMessageView final : public Engine::Component {
public:
    void OnCreate() override;
    // Does nothing if the message looks as before.
    void Draw(const InboxMessage& message);
    // How long ago the message came, and when it goes.
    void DrawTimes();

private:
    void DrawRewards(const InboxMessage& message);

    std::string messageId_;
    Engine::DateTime created_, expiry_;  // the latter isn't set if the message stays
    bool isRead_ = false, isClaimed_ = false;
};

// Shows what a message is about: its picture and its title.
void DrawHeading(const InboxMessage& message, Engine::SceneObject& picture, Engine::SceneObject& title);

}  // namespace Qarn

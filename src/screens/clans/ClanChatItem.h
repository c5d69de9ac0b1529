#pragma once

#include <cstdint>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Qarn {

class ClanMessage;
class ClanResourceRequest;

// Component of the items of a clan's chat: screens/Clans/Message, News, Brag, Request and Marker. An item has the parts
// that its kind needs.
class ClanChatItem final : public Engine::Component {
public:
    Engine::Event<> Selected;  // the player wants to give what a member asks for

    // The template for a message.
    static const char* TemplateFor(const ClanMessage& message);
    void Init(const ClanMessage& message);
    // Can be called again when the request has changed.
    void Init(const ClanResourceRequest& request);
    // Shows how long ago it was. To be called every second.
    void UpdateTimeText();

private:
    void DrawDonation(const ClanResourceRequest& request);
    // Lists who has given something for the player's own request, the last first.
    void ShowGivers(const ClanResourceRequest& request);
    // What the gift has earned flies off.
    void Donate();

    std::int64_t nanostamp_ = 0, shownMinutes_ = -1;
    bool isOffered_ = false;        // whether the player can give something
    std::int64_t listedGifts_ = 0;  // the amount of which the givers are shown
    Engine::Tween gift_;
};

// The key of what the chat says about a change in the clan. Null for messages that players write.
const char* GetSpecialMessageKey(const ClanMessage& message);

}  // namespace Qarn

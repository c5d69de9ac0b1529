#pragma once

#include <cstdint>

#include "clans/ClanEnums.h"
#include "engine/async/Promise.h"
#include "engine/base/Enum.h"
#include "engine/base/Ref.h"
#include "engine/tween/Tween.h"
#include "screens/MenuGameStateController.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// The camp of the player's clan, with its chat, members and settings. Players without a clan find or found one here.
// The clan server decides what they see: their record changes with each of its answers.
class ClansGameStateController final : public MenuGameStateController {
public:
    ENGINE_NESTED_ENUM(View, std::int32_t, NOTHING, CREATE_PLAYER, CREATE_CLAN, INFO, LIST, JOIN_REQUEST_SENT, REJECTED,
                       ACCEPTED, DISBANDED, KICKED, BANNED, CHAT, MATERIAL_REQUEST)

    void SwitchView(View view);
    // Tells the server that the player has seen what became of an application or a membership.
    void Acknowledge();

    void ShowMenu() override;
    void HideMenu() override;
    void OnCreate() override;

private:
    void BuildSummary();
    void FixClanTitle();
    void ShowServerError();

    View oldView_ = View::NOTHING;
    ClanPlayerState lastState_ = ClanPlayerState::Undefined;
    Engine::Tween timeout_;  // ends the wait for the server's answer
    Engine::Ref<CustomClosablePopup> serverError_;
};

}  // namespace Qarn

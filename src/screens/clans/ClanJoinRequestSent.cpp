/*
 * Tells the player what became of their application or membership. Each time the panel is enabled
 * it reads the player's state from the clan manager and picks the matching title and message from
 * a table. Cancel withdraws by leaving the clan, and Ok acknowledges a final outcome before going
 * back.
 */
#include "screens/clans/ClanJoinRequestSent.h"

#include "clans/ClanManager.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "shell/Game.h"

namespace Qarn {

ENGINE_COMPONENT(ClanJoinRequestSent);

using enum ClanPlayerState;

void ClanJoinRequestSent::OnCreate() {
    Part<Engine::Button>("Ok").Clicked.Add(this, &ClanJoinRequestSent::CbBtnOk);
    Part<Engine::Button>("Cancel").Clicked.Add(this, [] { Server().ClanLeave().Catch([](std::exception_ptr) {}); });
}

void ClanJoinRequestSent::OnEnable() {
    constexpr struct {
        ClanPlayerState state;
        const char *title, *message;
    } Notices[] = {
        {Pending, "UI_CLANLAYER_PENDING_TEXT", ""},
        {Rejected, "UI_CLANLAYER_APPLICATION_REJECTED_TITLE", "UI_CLANLAYER_APPLICATION_REJECTED_TEXT"},
        {Accepted, "UI_CLANLAYER_APPLICATION_ACCEPTED_TITLE", "UI_CLANLAYER_APPLICATION_ACCEPTED_TEXT"},
        {Kicked, "UI_CLANLAYER_KICKED_TITLE", "UI_CLANLAYER_KICKED_TEXT"},
        {Disbanded, "UI_CLANLAYER_DISBANDED_TITLE", "UI_CLANLAYER_DISBANDED_TEXT"},
        {Banned, "UI_CLANLAYER_BANNED_TITLE", "UI_CLANLAYER_BANNED_INFO"},
    };
    const ClanManager* clans = GameManager::Instance() ? GameManager::Instance()->ClanManager() : nullptr;
    if (!clans || !clans->ClanPlayer()) return;  // where all templates are shown
    const ClanPlayerState state = clans->ClanPlayer()->state;
    // Only an application that is still open can be withdrawn.
    Part("Cancel").SetActive(state == Pending);
    for (const auto& notice : Notices) {
        if (notice.state != state) continue;
        Part<Engine::Label>("Says").SetKey({notice.title});
        Part<Engine::Label>("Why").SetKey({notice.message});
        // A notice with an empty message hides the second label.
        Part("Why").SetActive(*notice.message != 0);
    }
}

void ClanJoinRequestSent::CbBtnOk() const {
    const ClanPlayerState state = Clans().ClanPlayer()->state;
    // These outcomes are settled once read. Pending and Banned aren't acknowledged: Ok just goes
    // back from them.
    if (state == Rejected || state == Accepted || state == Kicked || state == Disbanded) {
        // The controller is looked up among the parents, so this panel has to stand below it.
        Object().GetInParents<ClansGameStateController>()->Acknowledge();
    }
    GameManager::Instance()->Back();
}

}  // namespace Qarn

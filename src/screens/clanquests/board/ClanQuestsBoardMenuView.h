#pragma once

#include <memory>
#include <optional>

#include "clans/ClanQuestsSituation.h"
#include "engine/async/Promise.h"
#include "engine/base/Ref.h"
#include "engine/tween/Tween.h"
#include "screens/clanquests/ClanQuestsPanel.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Panel with the clan's board. From here the player fights for it, claims what it has earned them, and follows the clan
// to the next board.
class ClanQuestsBoardMenuView final : public ClanQuestsPanel {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    // What the panel depends on. It is only drawn anew if this has changed.
    struct Look {
        ClanQuestsSituation::Board state;
        std::shared_ptr<const ClanQuests> quests;
        ClanQuestsAddress active;
        bool operator==(const Look&) const = default;
    };

    void Redraw();
    void Draw(const ClanQuestsSituation& now);
    void DrawBoard(const ClanQuestsSituation& now);
    void DrawButtons(const ClanQuestsSituation& now);
    void DrawTimes();
    // Returns whether there was something to celebrate.
    bool TryClaimLeagueReward(const ClanQuests& quests);

    void HandlePlayButtonClick();
    void SetJoining(bool isJoining);
    void OpenArenas();
    void HandleJoined(ClanResult result, std::int64_t stage);
    void HandleContinueButtonClick();
    void HandleInfoButtonClick();
    void AskForSeason();
    void AskForStage();

    // While a popup waits for the player, the board behind it stays as it is.
    void WaitFor(CustomClosablePopup& popup, Engine::Delegate<void()> next);
    void TellAndLeave(const char* title, const char* text);
    void ShowServerError();
    void Leave();

    std::optional<Look> drawn_;
    Engine::Ref<CustomClosablePopup> popup_;
    Engine::Tween timeout_;  // ends the wait for the server's answer
    Engine::Ref<CustomClosablePopup> serverError_;
    bool isJoining_ = false, hasAskedForNextBoard_ = false;
};

}  // namespace Qarn

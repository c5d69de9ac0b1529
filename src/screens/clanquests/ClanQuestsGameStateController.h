#pragma once

#include <cstdint>

#include "engine/base/Enum.h"
#include "screens/MenuGameStateController.h"
#include "ui/kit/PageHistory.h"

namespace Qarn {

// The clan's quests: the board in its camp, the arenas, the leagues and the clan's shop. The way back leads through
// those that the player has seen.
class ClanQuestsGameStateController final : public MenuGameStateController {
public:
    // Each is an object of the screen with a ClanQuestsPanel.
    ENGINE_NESTED_ENUM(View, std::int32_t, BOARD, ARENA, LEAGUE, SHOP)

    void OpenPanel(View view);
    // Leads back by one panel, or out of the screen.
    void ClosePanel();

    void ShowMenu() override;
    void HideMenu() override;
    void OnCreate() override;

private:
    static void DrawTopPanel(View view);

    UI::PageHistory<View> clanQuestsViewHistory_{*this};
};

}  // namespace Qarn

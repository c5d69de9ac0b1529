/*
 * Fills a popup with a quest board in one of two ways and opens it. Each open function creates the
 * popup, gives it its content and only then opens it. Both ways share Draw, where a null quests
 * pointer means that there is no progress to show; the scout way also lists the enemies.
 */
#include "screens/clanquests/board/ClanQuestsBoardPopup.h"

#include "battle/units/views/UnitUiView.h"
#include "combat/units/UnitType.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "screens/clanquests/tasks/ClanQuestsSlotView.h"
#include "screens/clanquests/tasks/ClanQuestsSlotsView.h"
#include "screens/clanquests/tasks/ClanQuestsTaskDetailsPopup.h"
#include "ui/PopupManager.h"

namespace Qarn {

ENGINE_COMPONENT(ClanQuestsBoardPopup);

using ViewState = ClanQuestsSlotView::ViewState;

void ClanQuestsBoardPopup::InitAsLeague(const ClanQuestsSetupBoard& board, std::int32_t league) {
    Part<Engine::Label>("Title").SetKey({"UI_CLANLAYER_QUESTS_LEAGUE_%d"}, {league});
    Draw(board, nullptr);
}

void ClanQuestsBoardPopup::InitAsScout(const ClanQuestsSetupBoard& board, const std::vector<const UnitType*>& enemies,
                                       const ClanQuests& quests) {
    Draw(board, &quests);
    // The league way doesn't touch this part, so there it stays as the template has it.
    Part("Enemies").SetActive(true);
    for (const UnitType* type : enemies) {
        Engine::SceneObject& place =
            Instantiate(Engine::Template::Require("screens/ClanQuests/Enemy"), &Part("Enemies"));
        auto& view =
            Instantiate(Engine::Template::Require("battle/UnitPicture"), &place.Part("Unit")).Require<UnitUiView>();
        view.InitStill(*type, true, false);
        view.AddUnitTypeYOffset(*type);
        view.ShrinkTallUnit(*type);
    }
}

void ClanQuestsBoardPopup::Draw(const ClanQuestsSetupBoard& board, const ClanQuests* quests) {
    auto& slots = Part<ClanQuestsSlotsView>("Rows");
    board.Iterate([&](const ClanQuestsSetupSlot& slot, std::size_t row, std::size_t index) {
        const auto values = quests ? ClanQuestsSlotValues::Of(*quests, row, index) : ClanQuestsSlotValues();
        // Claimed serves here as the look of a finished slot, whether or not anyone took its
        // reward. With a total of 50, a slot is finished at 50 and still Incomplete at 49. Without
        // quests nothing is compared, so all slots of a league are Incomplete.
        const bool isComplete = quests && values.all >= slot.quest->total;
        slots.GetSlotView(row, index)
            .Init(isComplete ? ViewState::Claimed : ViewState::Incomplete, slot, values,
                  quests ? quests->GetTopContributorRow(row, index) : nullptr);
    });
    // The handler captures neither the board nor the quests, which are only borrowed from the
    // caller. It takes what it needs from the clicked view.
    slots.SlotViewClicked.Add(this, [](ClanQuestsSlotsView::SlotViewPosition, ClanQuestsSlotView& view) {
        OpenClanQuestsTaskDetailsPopup(view.SlotData());
    });
}

ClanQuestsBoardPopup& OpenClanQuestsLeaguePopup(const ClanQuestsSetupBoard& board, std::int32_t league) {
    auto& popup = UI::PopupManager::Instance()->CreatePopup<ClanQuestsBoardPopup>();
    popup.InitAsLeague(board, league);
    popup.Open();
    return popup;
}

ClanQuestsBoardPopup& OpenClanQuestsScoutPopup(const ClanQuestsSetupBoard& board,
                                               const std::vector<const UnitType*>& enemies, const ClanQuests& quests) {
    auto& popup = UI::PopupManager::Instance()->CreatePopup<ClanQuestsBoardPopup>();
    popup.InitAsScout(board, enemies, quests);
    popup.Open();
    return popup;
}

}  // namespace Qarn

/*
 * Lists the leagues with their rewards, marks the one of the player's current board and scrolls to
 * it. The items are created once, when the panel is first enabled within a game; later calls of
 * OnEnable only move the mark. CreateItems and OnEnable share a rule: the place of an item in the
 * list tells its league, so the order of the children must not change.
 */
#include "screens/clanquests/ClanQuestsLeagueMenuView.h"

#include <algorithm>
#include <array>
#include <cstddef>

#include "cards/CardUtils.h"
#include "engine/base/Color.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/Layout.h"
#include "screens/clanquests/board/ClanQuestsBoardPopup.h"
#include "ui/kit/UIUtils.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

ENGINE_COMPONENT(ClanQuestsLeagueMenuView);

// The board that the player sees: that of the clan, until they have joined another one.
static ClanQuestsAddress CurrentAddress() {
    // This is read afresh on each call, so the mark and the popup follow the current board
    // although the items are kept. Without current quests the address is a default one.
    const GameManager& game = *GameManager::Instance();
    const auto& quests = game.ClanQuestsManager()->CurrentClanQuests();
    return quests ? quests->address : ClanQuestsAddress();
}

void ClanQuestsLeagueMenuView::OnEnable() {
    if (!HasGame()) return;
    const Engine::SceneObject& list = Part("Items");
    if (list.Children().empty()) CreateItems();
    const std::int32_t current = Quests().SetupData().GetLeagueForAddress(CurrentAddress());
    const auto leagues = static_cast<std::int32_t>(list.Children().size());
    for (std::int32_t i = 0; i < leagues; ++i) {
        Engine::SceneObject& item = *list.Children()[static_cast<std::size_t>(i)];
        // The highest league comes first: of 5 items, the one at index 0 is league 5 and the one
        // at index 4 is league 1. If current matches no item, none is marked and the list does not
        // scroll.
        const bool isCurrent = leagues - i == current;
        item.Require<Engine::Image>().SetColor(isCurrent ? Engine::Color(1, 0.91f, 0.54f) : Engine::Color(1, 1, 1));
        item.Part("Here").SetActive(isCurrent);
        if (!isCurrent) continue;
        // Items that were just created have no final position yet, and the scroll view needs it to
        // bring the right one into view.
        Engine::Layout::ArrangeNow(Object());
        UIUtils::VerticalScrollRectFocusItem(Part<Engine::ScrollView>("List"), item.GetRectTransform());
    }
}

void ClanQuestsLeagueMenuView::CreateItems() {
    // From the first league to the last.
    constexpr std::array Colors = {CardRarity::COMMON, CardRarity::UNCOMMON, CardRarity::RARE, CardRarity::EPIC,
                                   CardRarity::UNIQUE};
    const auto rewards = Quests().SetupData().GetAllLeagueRewards();
    for (auto league = static_cast<std::int32_t>(rewards.size()); league >= 1; --league) {
        Engine::SceneObject& item = Instantiate(leaguePrefab_, &Part("Items"));
        item.SetName("League" + std::to_string(league));
        item.Part<Engine::Label>("Name").SetKey({"UI_CLANLAYER_QUESTS_LEAGUE_%d"}, {league});
        // Leagues beyond the last color share it: league 1 gets index 0, COMMON, while leagues 5
        // and 7 both get index 4, UNIQUE.
        const std::size_t color = std::min(static_cast<std::size_t>(league), Colors.size()) - 1;
        item.Part<Engine::Image>("Medal").SetColor(CardUtils::GetRarityColor(Colors[color]));
        for (const RewardItem& reward : rewards[static_cast<std::size_t>(league - 1)]) {
            AddItem(item.Part("Rewards"), reward,
                    {.isShowAmount = true, .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
        }
        // The number is captured by value, because the loop's variable is gone by the time of the
        // tap.
        item.Part<Engine::Button>("Tasks").Clicked.Add(this, [league] { OpenLeague(league); });
    }
}

// Takes the player's address and replaces only the stage, so the popup shows the board that the
// chosen league has there. If there is none, nothing opens.
void ClanQuestsLeagueMenuView::OpenLeague(std::int32_t league) {
    ClanQuestsAddress address = CurrentAddress();
    address.stage = league;
    if (const auto board = Quests().SetupData().GetBoardByAddress(address)) OpenClanQuestsLeaguePopup(*board, league);
}

void ClanQuestsLeagueMenuView::Fields(Engine::FieldReader& f) { f("leaguePrefab", leaguePrefab_); }

}  // namespace Qarn

/*
 * Makes up a clan's progress on a quest board and shows it, with operations that open the related
 * popups. OnStart leads to LoadPlayer, which loads the save if there is none, sets the season and
 * stage in it, and builds quests_ from the setup data before it initialises the board. Scout and
 * Exchange read quests_, so they need LoadPlayer to have finished. The other operations don't use
 * it.
 */
#include "gallery/ClanBoards.h"

#include "clans/ClanQuestsManager.h"
#include "combat/units/UnitType.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "save/PlayerSaveData.h"
#include "screens/clanquests/ClanQuestsSeasonEndPopup.h"
#include "screens/clanquests/ClanQuestsWaitingPeriodPopup.h"
#include "screens/clanquests/board/ClanQuestsBoardPopup.h"
#include "screens/clanquests/board/ClanQuestsBoardView.h"
#include "screens/clanquests/shop/ClanQuestsShopOfferingConfirmationPopup.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"

namespace Gallery {

using namespace Qarn;

ENGINE_COMPONENT(ClanBoards);

static const ClanQuestsSetupData& Setup() { return GameManager::Instance()->ClanQuestsManager()->SetupData(); }

// Everybody has done something for each task, and some tasks are complete.
static std::shared_ptr<const ClanQuests> PlayHalfOf(const ClanQuestsSetupBoard& board,
                                                    const ClanQuestsAddress& address) {
    constexpr struct {
        const char *name, *equipment;
    } Members[] = {{"Robin", "1 2 armor 40200 2 1 1 0 shield 60100 1 1 1 0"},
                   {"Greta", "1 2 helmet 30100 1 1 1 0 weapon 50100 1 1 1 0"},
                   {"Tom of the Long Road", "1 2 helmet 30200 2 1 1 0 boots 70200 1 1 1 0"}};
    auto quests = std::make_shared<ClanQuests>();
    quests->address = address;
    quests->playersCap = 30;
    for (const auto& [name, equipment] : Members) {
        // Read before the new player is added, so it is true for the second member only.
        const bool isSelf = quests->players.size() == 1;
        quests->players.push_back({name, name, ClanQuestsAvatarSetup(equipment), {}, isSelf});
    }
    board.Iterate([&](const ClanQuestsSetupSlot& slot, std::size_t row, std::size_t index) {
        // The member with the double share changes with each row and index, so that nobody leads
        // everywhere.
        const std::size_t best = (row + index) % quests->players.size();
        for (std::size_t i = 0; i < quests->players.size(); ++i) {
            // The three members have 1 + 1 + 2 shares, so together they reach (index + 1) * (3 -
            // row) / 8 of the total. In row 0, index 1 comes to 6/8 and index 2 to 9/8, which
            // completes the task. Row 3 would get nothing.
            const std::int64_t part = (index + 1) * (i == best ? 2 : 1) * (3 - row);
            quests->players[i].board.GetOrCreateSlot(row, index) = slot.quest->total * part / 32;
        }
    });
    return quests;
}

void ClanBoards::OnStart() {
    // Without a game manager nothing is loaded, and quests_ stays null.
    if (GameManager::Instance()) StartRoutine(LoadPlayer());
}

Engine::Routine ClanBoards::LoadPlayer() {
    if (!GameManager::PlayerSave()) co_await GameManager::Instance()->LoadPlayer();
    const ClanQuestsAddress address{1, 1, 1};
    ClanQuestSaveData& save = PlayerSave().GetClanSaveData().GetClanQuestSaveData();
    save.SetActiveSeason(address.season);
    save.ClaimStage(address.stage, 0, 3);
    // Must come before the buttons are switched on, since Scout and Exchange dereference quests_.
    quests_ = PlayHalfOf(*Setup().GetBoardByAddress(address), address);
    Part("Board").SetActive(true);
    Part("Buttons").SetActive(true);
    Part<ClanQuestsBoardView>("Board").Init(quests_);
}

void ClanBoards::ShowLeague() {
    constexpr int Highest = 8;
    OpenClanQuestsLeaguePopup(*Setup().GetBoardByAddress({1, 1, Highest}), Highest);
}

void ClanBoards::Scout() {
    std::vector<const UnitType*> enemies;
    for (const char* key : {"boar/charger", "boar/king", "mino/recruit", "mino/berserker"}) {
        enemies.push_back(UnitType::GetBestiaryUnitType(key));
    }
    OpenClanQuestsScoutPopup(*Setup().GetBoardByAddress(quests_->address), enemies, *quests_);
}

void ClanBoards::Wait() {
    constexpr std::int64_t Hours = 20;
    const std::int64_t now = Now().UnixSeconds();
    // Adds 72,000 seconds to the current time and converts the sum to nanoseconds, which still
    // fits into 64 bits.
    OpenClanQuestsWaitingPeriodPopup((now + Hours * 3600) * 1'000'000'000);
}

void ClanBoards::EndSeason() {
    // This changes the player's save: each call adds another 35 credits.
    PlayerSave().AddCurrency(CurrencyType::ClanQuestsCredits, 35, "Gallery");
    AskForNewSeason();
}

void ClanBoards::Exchange() {
    const auto goods = Setup().GetExchangeItems(quests_->address);
    // Offers the first item, so the board's exchange list mustn't be empty.
    UI::OpenPopup<ClanQuestsShopOfferingConfirmationPopup>(goods.front().rewards, goods.front().cost);
}

void ClanBoards::Fields(Engine::FieldReader& f) {
    // The methods are private; these names make them available outside the class.
    f.Operation("ShowLeague", &ClanBoards::ShowLeague);
    f.Operation("Scout", &ClanBoards::Scout);
    f.Operation("Wait", &ClanBoards::Wait);
    f.Operation("EndSeason", &ClanBoards::EndSeason);
    f.Operation("Exchange", &ClanBoards::Exchange);
}

}  // namespace Gallery

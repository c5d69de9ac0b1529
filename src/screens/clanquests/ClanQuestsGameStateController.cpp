#include "screens/clanquests/ClanQuestsGameStateController.h"

#include <cstddef>
#include <memory>
#include <vector>

#include "clans/ClanManager.h"
#include "framework/Logging.h"
#include "localization/LocalizationManager.h"
#include "screens/GameStateManager.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/NewShopGameStateData.h"
#include "ui/panels/PanelsManager.h"

namespace Qarn {

ENGINE_COMPONENT(ClanQuestsGameStateController);

void ClanQuestsGameStateController::OnCreate() {
    clanQuestsViewHistory_.Shown.Add(this, &DrawTopPanel);
    // The goods of the shop would hide half of the members in the camp.
    clanQuestsViewHistory_.Shown.Add(this, [this](View view) { Part("Life").SetActive(view != View::SHOP); });
}

void ClanQuestsGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    PanelsManager::Instance()->TopPanel().OverrideBackButtonAction({this, &ClanQuestsGameStateController::ClosePanel});
    if (Clans().ClanPlayer() && !Clans().HasJoinedClan()) {
        Brimwick::Logging::LogError("Clan Quests menu: Clan player is missing");
    }
    Clans().SetPingInterval(ClanPingInterval::InClanQuests);
    Clans().ForceUpdateOfClanInfo();
    clanQuestsViewHistory_.Restart(View::BOARD);
}

void ClanQuestsGameStateController::HideMenu() {
    for (const View view : Engine::Enum::Values<View>()) Part(Engine::Enum::Name(view)).SetActive(false);
    Clans().SetPingInterval(ClanPingInterval::InLobby);
    MenuGameStateController::HideMenu();
}

void ClanQuestsGameStateController::OpenPanel(View view) {
    // The board comes first. Otherwise the way back would lead into the arenas of a season that is over.
    view == View::BOARD ? clanQuestsViewHistory_.Restart(view) : clanQuestsViewHistory_.Open(view);
}

// Who has come from the clan's page of the shop finds it again.
void ClanQuestsGameStateController::ClosePanel() {
    GameManager& game = *GameManager::Instance();
    const bool isFromShop = game.GameStateManager()->GetPreviousGamestateId() == GameStateId::Shop;
    if (clanQuestsViewHistory_.Current() != View::BOARD || !isFromShop) return clanQuestsViewHistory_.Back();
    game.BackWithData(std::make_shared<NewShopGameStateData>(ShopCategory::ClanShop), GameStateId::Shop);
}

// Each panel has the bars of what the player spends there.
void ClanQuestsGameStateController::DrawTopPanel(View view) {
    // The board leads former members out at once. Then the next screen has the panel.
    if (!GameManager::Instance()->IsIn(GameStateId::ClanQuests)) return;
    using enum CurrencyType;
    const struct {
        const char* title;
        std::vector<CurrencyType> bars;
    } looks[] = {{"UI_MENU_CLAN_QUESTS", {ClanQuestsCredits, BattleTicket}},
                 {"UI_CLANLAYER_QUESTS_ARENAS", {BattleTicket, Gems}},
                 {"UI_CLANLAYER_QUESTS_LEAGUES", {}},
                 {"UI_CLANLAYER_QUESTS_EXCHANGE", {ClanQuestsCredits}}};
    const auto& look = looks[static_cast<std::size_t>(view)];
    TopPanel& panel = PanelsManager::Instance()->TopPanel();
    panel.SetTitleText(LocalizationManager::Instance().Translate(look.title).text);
    panel.ShowBars(look.bars);
}

}  // namespace Qarn

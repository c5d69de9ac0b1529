#include "clans/ClanQuestsSituation.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "screens/clanquests/ClanQuestsPanel.h"
#include "screens/clanquests/LeagueLabel.h"
#include "screens/clanquests/shop/ClanShopGoods.h"
#include "shell/Game.h"

namespace Qarn {

namespace {

// Panel with the goods of the clan's shop.
class ClanQuestsShopMenuView final : public ClanQuestsPanel {
public:
    void OnCreate() override;
    void OnEnable() override { Draw(); }

private:
    void Draw() const;
};

}  // namespace

ENGINE_COMPONENT(ClanQuestsShopMenuView);

void ClanQuestsShopMenuView::OnCreate() {
    if (!GameManager::Instance() || !GameManager::Instance()->ClanManager()) return;  // where all templates are shown
    Quests().ClanQuestsForceUpdateBoard.Add(this, &ClanQuestsShopMenuView::Draw);
}

void ClanQuestsShopMenuView::Draw() const {
    if (!Object().IsActive() || !HasGame()) return;
    const ClanQuestsAddress address = ClanQuestsSituation::Now().ShopAddress();
    if (!address.IsValid()) return SwitchView(View::BOARD);  // which says why there is nothing to buy any more
    ShowLeague(Part<Engine::Label>("League"), address);
    Part<ClanShopGoods>("Items").Draw(address);
    if (!AccountManager::CanChangePlayerSave() || !Quests().ActiveHeader()) return;
    PlayerSave().GetClanSaveData().GetClanQuestSaveData().SetLastSeenShopStage(Quests().ActiveHeader()->address.stage);
}

}  // namespace Qarn

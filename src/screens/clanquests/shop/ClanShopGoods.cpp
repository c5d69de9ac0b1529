/*
 * Builds the shop's list for one address, goods first and credit packs after them, and keeps it
 * until the address changes. Events about credits and store offers only refresh the tiles that
 * exist. The address, the view pointers and the child objects belong together, so Reset clears all
 * three.
 */
#include "screens/clanquests/shop/ClanShopGoods.h"

#include "clans/ClanQuestsManager.h"
#include "clans/ClanQuestsSituation.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "framework/extensions/EngineExtensions.h"
#include "screens/clanquests/shop/ClanQuestsExchangeItemView.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "shop/ClanShop.h"
#include "shop/ShopEvents.h"

namespace Qarn {

ENGINE_COMPONENT(ClanShopGoods);

void ClanShopGoods::OnCreate() {
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(ClanQuestsCreditsUpdatedEvent::Name, {this, &ClanShopGoods::Redraw});
    // The store can answer late.
    evtSlot_.SubscribeOn(ShopOffersBadgeCountChangedEvent::Name, {this, &ClanShopGoods::Redraw});
}

ClanQuestsExchangeItemView& ClanShopGoods::Add(const Engine::Template& prefab) {
    return *views_.emplace_back(&Instantiate(prefab, &Object()).Require<ClanQuestsExchangeItemView>());
}

void ClanShopGoods::Draw(const ClanQuestsAddress& address) {
    // The check for views makes the first call build the list even if the address equals the
    // default one.
    if (address == address_ && !views_.empty()) return Redraw();
    Reset();
    address_ = address;
    const ClanQuestsSetupData& setup = GameManager::Instance()->ClanQuestsManager()->SetupData();
    for (const ClanQuestsSetupSeasonExchangeItem& item : setup.GetExchangeItems(address)) {
        // Compares at the time of the tap, so tiles left over from an earlier address sell
        // nothing.
        const auto isThere = [address] { return ClanQuestsSituation::Now().ShopAddress() == address; };
        // Stage 0 takes the season's template, any other stage the league's.
        Add(item.ident.address.stage != 0 ? leaguePrefab_ : seasonPrefab_).Init(item, isThere);
    }
    for (const GameConfigs::LibShopItem* pack : ClanShop::GetCreditPacks()) Add(creditsPrefab_).InitAsIap(*pack);
}

void ClanShopGoods::Reset() {
    // These are plain pointers to components of the children, so they go before the children are
    // destroyed.
    views_.clear();
    address_ = {};
    Brimwick::Extensions::DestroyChildrenImmediate(Object());
}

void ClanShopGoods::Redraw() {
    // The tiles compare prices with the player's credits, which needs a save.
    if (!GameManager::PlayerSave()) return;
    for (const ClanQuestsExchangeItemView* view : views_) view->Redraw();
}

void ClanShopGoods::Fields(Engine::FieldReader& f) {
    f("leaguePrefab", leaguePrefab_)("seasonPrefab", seasonPrefab_)("creditsPrefab", creditsPrefab_);
}

}  // namespace Qarn

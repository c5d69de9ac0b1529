/*
 * Decides from the remote configuration and the save whether the wallet gift is shown, and keeps
 * in the save whether the player has seen it.
 */
#include "shop/offers/WalletOffer.h"

#include "config/remote/RemoteConfigManager.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"

namespace Qarn {

bool IsWalletOfferAvailable() {
    const PromotionRemoteConfig& promotions = RemoteConfigManager::Instance().PromotionRemoteConfig();
    return promotions.IsWalletLinkPromotion() && !promotions.WalletLinkPromotionUrl().empty() &&
           !PlayerSave().GetPlayerTracker().WalletLinkRewardReceived();
}

bool HasSeenWalletOffer() { return PlayerSave().GetSpecialOffersSaveData().HasSeenBRELLCOINStarterKit(); }

void MarkWalletOfferSeen() {
    // While the save can't be changed, nothing is marked, so a later call can still do it. The
    // badge event is raised only when the mark is new.
    if (HasSeenWalletOffer() || !AccountManager::CanChangePlayerSave()) return;
    PlayerSave().GetSpecialOffersSaveData().SetHasSeenBRELLCOINStarterKit(true);
    GlobalNotifier::Instance().TriggerAndReport(ShopOffersBadgeCountChangedEvent());
}

}  // namespace Qarn

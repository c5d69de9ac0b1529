/*
 * Shows the shard shop, or what is left over from an earlier assault, depending on the state that
 * GetState works out anew at each call. Refresh builds the page for that state and keeps it in
 * state_. Events lead to Draw and each second to CheckState; both compare state_ with the present
 * state, then either rebuild the page or update only the cards and times. UseWhatIsLeft deals with
 * the leftovers, chests before shards.
 */
#include "screens/shop/ShopShardShopSection.h"

#include <memory>

#include "cards/CardEvents.h"
#include "cards/ChestEvents.h"
#include "cards/ShardUtils.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibAssaultsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/ScrollView.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "map/AssaultManager.h"
#include "notifications/BadgeUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/shop/ShardForgeView.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/NewShopGameStateData.h"
#include "shop/ShardShop.h"
#include "shop/ShopEvents.h"
#include "ui/kit/EachSecond.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/shards/ShardConversionPopup.h"
#include "ui/shards/ShardPopup.h"

namespace Qarn {

using Engine::Label;

ENGINE_COMPONENT(ShopShardShopSection);

void ShopShardShopSection::OnCreate() {
    MenuSection::OnCreate();
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    for (const std::string_view event :
         {MaterialAmountChangedEvent::Name, ChestCountChangedEvent::Name, PurchaseSuccessEvent::Name}) {
        evtSlot_.SubscribeOn(event, {this, &ShopShardShopSection::Draw});
    }
    UI::EachSecond(*this, [this] { CheckState(); });
}

ShopShardShopSection::State ShopShardShopSection::GetState() {
    // The first match wins. A player with expired chests and expired shards gets ExpiredChests,
    // and Open is reached only when nothing expired is left, even if a shop is active.
    if (ShardUtils::HasExpiredShardChests()) return State::ExpiredChests;
    if (ShardUtils::HasExpiredShards()) return State::ExpiredShards;
    return Assaults().GetActiveShardShop() ? State::Open : State::Over;
}

// The expired states count as available too, so the page can be reached without an active shop as
// long as something is left to use.
bool ShopShardShopSection::IsAvailable() const { return GetState() != State::Over; }

int ShopShardShopSection::CountBadge() const { return isNew_ ? 1 : BadgeUtils::GetShardShopBadgeCount(); }

void ShopShardShopSection::MarkSeen() {
    // The count must be read before the shop is marked as seen, which can change it. On a second
    // call before Refresh, CountBadge returns 1 because of isNew_, so the badge stays.
    isNew_ = CountBadge() > 0;
    ShardUtils::MarkShardShopSeen();
}

void ShopShardShopSection::Refresh() {
    RecycleItems();
    ShardUtils::MarkShardShopSeen();
    isNew_ = false;
    // Must be set before DrawTimes, which does nothing unless state_ is Open.
    state_ = GetState();
    if (state_ == State::Open) {
        // A rarity for which the assault has no reward card gets no tile.
        for (const CardRarity rarity : ShardUtils::Rarities) {
            const auto card = Assaults().GetActiveShardShop()->GetRewardCardForRarity(CardLibrary(), rarity);
            if (!card) continue;
            Instantiate(Engine::Template::Require("screens/Shop/ShardCard"), &ItemsParent())
                .Require<ShardForgeView>()
                .Init(*card);
        }
    }
    Part("Times").SetActive(state_ == State::Open);
    Part("Expired").SetActive(state_ != State::Open);
    const bool isChests = state_ == State::ExpiredChests;
    // Matters only for expired shards: with an assault running the text is INFO2, without one it
    // is INFO. Expired chests have their own text in either case.
    const bool isNextOpen = Assaults().GetActiveAssault();
    Part("Expired").Part<Label>("Text").SetKey({isChests     ? "UI_SHARDS_OPEN_EXPIRED_CHESTS_INFO_TEXT"
                                                : isNextOpen ? "UI_SHARDS_CONVERT_EXPIRED_INFO2_TEXT"
                                                             : "UI_SHARDS_CONVERT_EXPIRED_INFO_TEXT"});
    Part("Expired").Part<Label>("Do/Content/Text").SetKey({isChests ? "UI_CHEST_OPEN" : "UI_SHARDS_CONVERT"});
    DrawTimes();
    // Comes after isNew_ is cleared, since CountBadge would otherwise still return 1.
    BadgeChanged();
}

void ShopShardShopSection::RecycleItems() { Brimwick::Extensions::DestroyChildrenImmediate(ItemsParent()); }

// The assault can end or begin while the player looks at the page, and the store can answer late.
void ShopShardShopSection::CheckState() {
    // The second test catches a shop that isn't marked as seen although the state is still Open.
    // Refresh marks it, so the page isn't rebuilt again each second.
    if (GetState() != state_ || (state_ == State::Open && !ShardUtils::HasSeenShardShop())) return Refresh();
    for (auto* card : ItemsParent().GetAllInChildren<ShardForgeView>()) card->DrawPacks();
    DrawTimes();
}

void ShopShardShopSection::Draw() {
    BadgeChanged();
    if (!Object().IsActive()) return;
    // An event can change the state itself: when the last expired chest is gone, ExpiredChests
    // gives way to one of the later states, which needs another page.
    if (GetState() != state_) return Refresh();
    for (auto* card : ItemsParent().GetAllInChildren<ShardForgeView>()) card->Draw();
}

void ShopShardShopSection::DrawTimes() {
    if (state_ != State::Open) return;
    // The shop can stay open after its assault. Then the first label says that the assault is
    // over, while the second still counts down to the clearance.
    const bool isRunning = Assaults().GetActiveAssault();
    auto& assault = Part<Label>("Times/Assault/Number");
    if (isRunning) {
        assault.SetKey({"UI_ASSAULT_EVENT_TIME_LEFT"},
                       {FormatUtils::FormatTimeSpan(Assaults().GetTimeLeftFromAssault())});
    } else {
        assault.SetKey({"UI_ASSAULTS_EVENT_OVER_TITLE"});
    }
    Part<Label>("Times/Shop/Number")
        .SetKey({"UI_SHOPLAYER_TIME_LEFT"}, {FormatUtils::FormatTimeSpan(Assaults().GetTimeLeftFromClearance())});
}

// What is enough for a card is forged, all else is exchanged.
void ShopShardShopSection::UseWhatIsLeft() {
    // The state is asked for again, as state_ may be out of date when the player taps. Only the
    // first chest is passed on.
    if (GetState() == State::ExpiredChests) {
        return GameManager::Instance()->ChangeGameState(
            GameStateId::Shop, std::make_shared<NewShopGameStateData>(ShardUtils::GetShardChests().front()));
    }
    // The reward cards come from the assault last seen, because the leftover shards belong to it
    // and not to one that may be active now.
    const auto& last = PlayerSave().GetAssaultsProgress().latestSeenAssault;
    const auto* assault = last ? Configuration().AssaultsData().GetAssault(*last) : nullptr;
    // If the shards are gone meanwhile, or the assault isn't known, the page is only built anew.
    if (GetState() != State::ExpiredShards || !assault) return Refresh();
    for (const CardRarity rarity : ShardUtils::Rarities) {
        const auto card = assault->GetRewardCardForRarity(CardLibrary(), rarity);
        const std::int32_t shards = ShardUtils::GetShardCount(rarity);
        if (!card || shards == 0) continue;
        const FuseEvolveCardIdent ident = card->CardDescriptor().Ident();
        // Having exactly the cost is enough: at a cost of 100, 100 shards would open the forge
        // popup and 99 the conversion. Each rarity opens its own popup, so one tap can open
        // several.
        if (shards >= ShardShop::ForgeCost()) {
            OpenShardPopup(ident);
        } else {
            OpenShardConversionPopup(ident);
        }
    }
}

void ShopShardShopSection::ShowInfo() {
    UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_ASSAULT_INFO_TITLE"}, {"UI_ASSAULT_INFO_TEXT"}});
}

void ShopShardShopSection::Fields(Engine::FieldReader& f) {
    MenuSection::Fields(f);
    f.Operation("UseWhatIsLeft", &ShopShardShopSection::UseWhatIsLeft);
    f.Operation("ShowInfo", &ShopShardShopSection::ShowInfo);
}

}  // namespace Qarn

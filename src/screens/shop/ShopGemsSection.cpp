/*
 * Lists the gem packs and, where available, a tile for the offerwall. PopulateItems throws away
 * the old tiles, builds new ones and notes in two flags which sources it found. CheckAvailability
 * compares these flags with the present each second and calls Redraw on a difference; purchases
 * and changed annuities lead there too.
 */
#include "screens/shop/ShopGemsSection.h"

#include "config/LibShopItemsData.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "framework/extensions/EngineExtensions.h"
#include "screens/shop/ShopItemView.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"
#include "shop/ads/OfferwallManager.h"
#include "shop/purchases/GemPacks.h"
#include "ui/kit/EachSecond.h"

namespace Qarn {

ENGINE_COMPONENT(ShopGemsSection);

void ShopGemsSection::OnCreate() {
    MenuSection::OnCreate();
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    for (const std::string_view event : {PurchaseSuccessEvent::Name, GemsAnnuitiesChangedEvent::Name}) {
        evtSlot_.SubscribeOn(event, {this, &ShopGemsSection::Redraw});
    }
    UI::EachSecond(*this, [this] { CheckAvailability(); });
}

bool ShopGemsSection::IsAvailable() const {
    // One of the two sources is enough to keep the page.
    return !GetGemPacks().empty() || OfferwallManager::Instance().IsOfferwallAvailable();
}

void ShopGemsSection::Refresh() {
    PopulateItems();
    ItemsScrollView().SetPosition({0, 0});
}

void ShopGemsSection::PopulateItems() {
    RecycleItems();
    const auto add = [this](const char* tile) -> Engine::SceneObject& {
        return Instantiate(Engine::Template::Require(tile), &ItemsParent());
    };
    const auto packs = GetGemPacks();
    for (const GameConfigs::LibShopItem* pack : packs) add("screens/Shop/GemPack").Require<ShopItemView>().Init(*pack);
    // The packs are added first to an emptied parent, so child 0 is the first pack. A tile added
    // before them would break this.
    const Engine::RectTransform* firstPack =
        packs.empty() ? nullptr : &ItemsParent().Children().at(0)->GetRectTransform();
    const Engine::RectTransform* offerwall = nullptr;
    hasStoreGems_ = HasStoreGems();
    hasOfferwall_ = OfferwallManager::Instance().IsOfferwallAvailable();
    if (hasOfferwall_) {
        Engine::SceneObject& tile = add("screens/Shop/Offerwall");
        tile.Part<Engine::Button>("Open").Clicked.Add(this, [] { OfferwallManager::Instance().ShowOfferwall(); });
        offerwall = &tile.GetRectTransform();
    }
    // A null stands for a group that has no tile.
    SetGroups({firstPack, offerwall});
}

// The tiles must be gone at once, otherwise an old one would still be child 0 when PopulateItems
// looks for the first pack.
void ShopGemsSection::RecycleItems() { Brimwick::Extensions::DestroyChildrenImmediate(ItemsParent()); }

void ShopGemsSection::Redraw() {
    BadgeChanged();
    if (Object().IsActive()) PopulateItems();
}

// The store and the partners can answer late.
void ShopGemsSection::CheckAvailability() {
    // The flags change only in PopulateItems. While the page is hidden a difference therefore
    // remains, and Redraw updates just the badge.
    const bool isSame =
        hasStoreGems_ == HasStoreGems() && hasOfferwall_ == OfferwallManager::Instance().IsOfferwallAvailable();
    if (!isSame) Redraw();
}

}  // namespace Qarn

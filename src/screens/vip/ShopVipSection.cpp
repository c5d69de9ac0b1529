/*
 * Builds a row for each VIP level above 0 and a bar with the player's points. Refresh rebuilds
 * everything and then scrolls to the player's level, while an update of the VIP data rebuilds only
 * a visible section and leaves its scroll position to the player. The rows are destroyed and
 * created anew each time, never reused.
 */
#include "screens/vip/ShopVipSection.h"

#include <algorithm>

#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/EngineExtensions.h"
#include "screens/vip/VipItemView.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "shop/VipManager.h"
#include "shop/purchases/GemPacks.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/tooltips/TooltipManager.h"
#include "ui/vip/VipBenefits.h"

namespace Qarn {

ENGINE_COMPONENT(ShopVipSection);

void ShopVipSection::OnCreate() {
    MenuSection::OnCreate();
    Part<Engine::Button>("Info").Clicked.Add(this, &ShopVipSection::OpenVipInfoTooltip);
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(VipUpdatedEvent::Name, {this, [this](const auto&) {
                                                     BadgeChanged();
                                                     // A hidden section can skip this, because Refresh
                                                     // builds the rows from current data.
                                                     if (Object().IsActive()) PopulateItems();
                                                 }});
}

// Gem packs promise VIP points, and some slots wait for a VIP level: players can look up what that is before they pay.
bool ShopVipSection::IsAvailable() const { return VipManager::VipPoints() > 0 || SellsForMoney(); }

void ShopVipSection::Refresh() {
    PopulateItems();
    // Needs the new rows, as it looks for one among the children.
    FocusCurrentVip();
}

void ShopVipSection::PopulateItems() {
    RecycleItems();
    DrawPoints();
    const Engine::Template prefab = Engine::Template::Require("screens/VIP/Level");
    const auto levels = static_cast<std::int32_t>(Configuration().VipData().Vips().size());
    VipBenefitCategorizer categorizer;
    // The entry at 0 is the state without VIP and gets no row: five entries give the rows 1 to 4.
    // The order has to rise, because the rows share the categorizer.
    for (std::int32_t level = 1; level < levels; ++level) {
        Instantiate(prefab, &ItemsParent()).Require<VipItemView>().Init(level, VipManager::VipLevel(), categorizer);
    }
}

void ShopVipSection::DrawPoints() {
    const std::int32_t points = VipManager::VipPoints();
    const std::int32_t next = VipManager::GetVipPointsOfLevel(VipManager::VipLevel() + 1);
    Part<Engine::Label>("Points/Number").SetKey({"UI_QUOTA_%d_%d"}, {points, next});
    // 150 of 600 points give 0.25. If next isn't positive, the bar counts as full, which also
    // avoids a division by zero.
    const float part = next > 0 ? static_cast<float>(points) / static_cast<float>(next) : 1;
    // The limits keep a little of the bar filled at 0 points and a little empty at the end.
    Part<Engine::Image>("Points/Fill").SetFillAmount(std::clamp(part, 0.05f, 0.95f));
}

void ShopVipSection::FocusCurrentVip() {
    const std::int32_t level = VipManager::VipLevel();
    // Rows start at level 1, so level 3 is the child at 2, and level 0 has no row to focus.
    if (level > 0) FocusOn(ItemsParent().Children().at(level - 1)->GetRectTransform(), true, false);
}

// The old rows have to be gone on return, or the indices in FocusCurrentVip would hit them.
void ShopVipSection::RecycleItems() { Brimwick::Extensions::DestroyChildrenImmediate(ItemsParent()); }

void ShopVipSection::OpenVipInfoTooltip() {
    UI::TooltipManager::Instance()->OpenTooltipLayout(
        UI::TextMessageConfig{{"UI_MENUTOPBAR_VIP_TITLE"}, {"UI_VIP_HELP_TEXT"}}, Part("Info").GetRectTransform());
}

}  // namespace Qarn

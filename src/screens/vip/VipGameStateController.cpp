/*
 * Fills the list of levels after the base class has shown the menu, and empties it before the base
 * class hides it.
 */
#include "screens/vip/VipGameStateController.h"

#include "screens/vip/ShopVipSection.h"

namespace Qarn {

ENGINE_COMPONENT(VipGameStateController);

void VipGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    Part<ShopVipSection>("Levels").Refresh();
}

void VipGameStateController::HideMenu() {
    Part<ShopVipSection>("Levels").RecycleItems();
    MenuGameStateController::HideMenu();
}

}  // namespace Qarn

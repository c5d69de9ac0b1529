#pragma once

#include "cards/MaterialDescriptor.h"
#include "screens/MenuGameStateController.h"

namespace Qarn {

// The player's materials and items, a page for each of their categories.
class InventoryGameStateController final : public MenuGameStateController {
public:
    void ShowMenu() override;
    void HideMenu() override;
    void OnCreate() override;

private:
    void GenerateMaterialByCategory(MaterialCategory category);
};

}  // namespace Qarn

#pragma once

#include "screens/MenuGameStateController.h"

namespace Qarn {

// Lists what the chests that are sold for gems may hold, with the chance of each.
class ChestsProbabilityGameStateController final : public MenuGameStateController {
public:
    void ShowMenu() override;
    void HideMenu() override;

private:
    void Clear();
};

}  // namespace Qarn

#pragma once

#include "screens/MenuGameStateController.h"

namespace Qarn {

// The VIP programme. The player gets here from the bars beside their portrait.
class VipGameStateController final : public MenuGameStateController {
public:
    void ShowMenu() override;
    void HideMenu() override;
};

}  // namespace Qarn

#pragma once

#include "screens/clans/ClanPanel.h"

namespace Qarn {

// Panel on which the player founds a clan. It keeps what was entered until the screen is destroyed.
class CreateClanPanel final : public ClanPanel {
public:
    void OnCreate() override;
    void OnEnable() override;

private:
    void CbBtnCreate() const;
};

}  // namespace Qarn

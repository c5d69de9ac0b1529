#pragma once

#include "screens/clans/ClanPanel.h"

namespace Qarn {

// Panel on which players choose the name that clans know them by.
class ClanCreatePlayer final : public ClanPanel {
public:
    void OnCreate() override;

private:
    void CbCreate() const;
};

}  // namespace Qarn

#pragma once

#include "screens/clans/ClanPanel.h"

namespace Qarn {

// Panel that says what became of an application or a membership.
class ClanJoinRequestSent final : public ClanPanel {
public:
    void OnCreate() override;
    void OnEnable() override;

private:
    void CbBtnOk() const;
};

}  // namespace Qarn

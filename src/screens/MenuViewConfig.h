#pragma once

#include <cstdint>

#include "engine/base/Enum.h"
#include "ui/panels/TopPanel.h"

namespace Qarn {

// The panels that frame a screen: a row at the top, and buttons to other screens at the bottom.
struct MenuViewConfig {
    TopPanelConfig topPanel{};
    bool hasBottomButtonsPanel = false;
};

// Templates name one of these.
ENGINE_ENUM(MenuViewPreset, std::int32_t, CommonLobby, CommonWithBottomButtons, Dashboard, OnlyBackButton)

inline MenuViewConfig ConfigOf(MenuViewPreset preset) {
    switch (preset) {
        case MenuViewPreset::CommonWithBottomButtons:
            return {.hasBottomButtonsPanel = true};
        case MenuViewPreset::Dashboard:
            return {.topPanel = {.hasBackButton = false,
                                 .hasSettingsButton = true,
                                 .hasAttendanceRewardsButton = true,
                                 .hasInboxButton = true,
                                 .hasPlayerBars = true},
                    .hasBottomButtonsPanel = true};
        case MenuViewPreset::OnlyBackButton:
            return {.topPanel = {.hasResourceBars = false}};
        default:
            return {};
    }
}

}  // namespace Qarn

#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The panels that frame a screen: a row at the top, and buttons to other screens at the bottom.
struct MenuViewConfig {
    bool hasBackButton = true, hasSettingsButton = true, hasAttendanceRewardsButton = true, hasInboxButton = true;
    bool hasBackground = true, hasResourceBars = true;
    bool hasBottomButtonsPanel = false;
};

// Templates name one of these.
ENGINE_ENUM(MenuViewPreset, std::int32_t, CommonLobby, CommonBattle, Dashboard, CommonWithBottomButtons,
            NoBackButtonWorldMap, OnlyBackButton, Login)

constexpr MenuViewConfig ConfigOf(MenuViewPreset preset) {
    switch (preset) {
        case MenuViewPreset::CommonBattle:
            return {.hasSettingsButton = false, .hasAttendanceRewardsButton = false, .hasInboxButton = false};
        case MenuViewPreset::Dashboard:
        case MenuViewPreset::NoBackButtonWorldMap:
            return {.hasBackButton = false, .hasBottomButtonsPanel = true};
        case MenuViewPreset::CommonWithBottomButtons:
            return {.hasBottomButtonsPanel = true};
        case MenuViewPreset::OnlyBackButton:
            return {.hasSettingsButton = false,
                    .hasAttendanceRewardsButton = false,
                    .hasInboxButton = false,
                    .hasBackground = false,
                    .hasResourceBars = false};
        case MenuViewPreset::Login:
            return {.hasSettingsButton = false};
        default:
            return {};
    }
}

}  // namespace Qarn

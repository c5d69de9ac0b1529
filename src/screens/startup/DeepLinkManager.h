#pragma once

#include <optional>

#include "engine/services/Analytics.h"
#include "framework/events/Slot.h"
#include "shell/ScreenEvents.h"

namespace Qarn {

class GameManager;

// Opens a screen of the lobby when the player has tapped a link to the game, such as
// https://example.org/?action=switch_menu&target=shop. A link that led to the start of the game waits until the player
// sees the lobby's first screen. On other screens links do nothing, and so do those that the game doesn't know.
// Beginners, who start on the map, can't use links before the next start.
class DeepLinkManager final : public Engine::WeakTarget {
public:
    static constexpr const char* ACTION_SWITCH_MENU_KEY = "switch_menu";

    explicit DeepLinkManager(GameManager& game);

    void ProcessDeepLink(const Engine::EventData& link);

private:
    void HandleTransitionFinished(const LoadingScreenTransitionFinishedEvent& event);

    GameManager& game_;
    Brimwick::Events::Slot evtSlot_;
    bool hasReachedLobby_ = false;
    std::optional<Engine::EventData> waiting_;  // the latest one
};

}  // namespace Qarn

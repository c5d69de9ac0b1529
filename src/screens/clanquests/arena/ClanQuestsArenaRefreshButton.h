#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "ui/purchases/Purchase.h"

namespace Qarn {

// Component of the buttons with which the player gets new arenas: for free once a shift has begun, otherwise for gems
// or a video, a few times a day.
class ClanQuestsArenaRefreshButton final : public Engine::Component {
public:
    // The player has new arenas.
    Engine::Event<> OnRefresh;

    void UpdateRefreshButton() const;

    void OnCreate() override;
    void OnEnable() override;

private:
    enum class RefreshButtonState { FreeRefresh, MonetizedRefresh, Locked, VIPLocked };

    static RefreshButtonState State();
    // Those that are free are there at once.
    std::optional<Purchase> Refresh();
    static void TellWhyLocked();
    static void WatchVideo();
};

}  // namespace Qarn

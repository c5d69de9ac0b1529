#pragma once

#include <string>
#include <vector>

#include "engine/async/Routine.h"
#include "engine/base/Ref.h"
#include "framework/events/Slot.h"
#include "shell/ScreenEvents.h"

namespace Qarn {

class GameManager;
namespace GameConfigs {
struct LibGemsAnnuity;
}

// Subscriptions for gems: after the purchase they pay each day, for some days. What is due comes to the inbox while the
// player is in the lobby.
class AnnuitiesManager final : public Engine::WeakTarget {
public:
    static constexpr double CHECK_TIMER_INTERVAL_SECONDS = 60;

    explicit AnnuitiesManager(GameManager& game);

    // Begins a subscription today, or prolongs the one that the player has.
    static void ActivateGemsAnnuity(const GameConfigs::LibGemsAnnuity& annuity);
    // Pays what is due. When the last day is paid, a GemsAnnuityEndedEvent follows as soon as it can be bought again.
    void CheckAnnuities();
    bool IsShopItemForGemsAnnuityAvailable(const GameConfigs::LibGemsAnnuity& annuity) const;

private:
    void HandleSceneLoaded(const GameStateSceneLoadedEvent& event);
    Engine::Routine CheckForever();
    void OfferRenewals();

    GameManager& game_;
    Brimwick::Events::Slot slot_;
    Engine::Ref<Engine::RoutineRun> timer_;
    std::vector<const GameConfigs::LibGemsAnnuity*> ended_;  // not yet offered again
};

}  // namespace Qarn

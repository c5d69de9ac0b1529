#pragma once

#include "engine/base/Ref.h"
#include "framework/events/Slot.h"
#include "network/NetworkRequestType.h"
#include "shell/ResourceEvents.h"

namespace Qarn {

class GameManager;
struct NetworkRequestFailure;
struct Rewardable;

// Reports events of the game that don't belong to a single screen. The connection to the server must exist.
class AnalyticsReports final : public Engine::WeakTarget {
public:
    explicit AnalyticsReports(GameManager& game);

private:
    // Says for how long the player has come back, and their VIP level.
    void ReportProgress(NetworkRequestType succeeded);
    void ReportAvatarLevel(const AvatarLevelUpEvent& event);
    void ReportFailure(const NetworkRequestFailure& failure);
    void ReportPurchase(const Rewardable& product);

    GameManager& game_;
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn

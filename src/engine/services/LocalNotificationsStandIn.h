#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/services/LocalNotifications.h"
#include "engine/services/StandIn.h"

namespace Engine {

// A stand-in that shows nothing. It writes what is planned to services/Notifications.txt in the player's folder. Asked
// by the device, the player always agrees.
class LocalNotificationsStandIn final : public LocalNotifications, public StandIn {
public:
    const std::vector<Notification>& Planned() const { return planned_; }

    void SetChannel(Channel) override {}
    void Plan(std::vector<Notification> notifications) override;
    Permission GetPermission() const override;
    Promise<Permission> RequestPermission() override;

private:
    std::vector<Notification> planned_;
};

}  // namespace Engine

#pragma once

#include <string>
#include <vector>

#include "engine/async/Promise.h"
#include "engine/base/TimeSpan.h"
#include "engine/services/Service.h"

namespace Engine {

// Messages that the device shows at a later time, while the app isn't open.
class LocalNotifications : public Service<LocalNotifications> {
public:
    struct Notification {
        TimeSpan delay;  // from now on
        std::string text;

        friend bool operator==(const Notification&, const Notification&) = default;
    };
    // Where players find the app's notifications among the settings of their device.
    struct Channel {
        std::string id, name, description;
    };
    enum class Permission { NotRequested, Allowed, Denied };

    virtual void SetChannel(Channel channel) = 0;
    // Replaces what was planned before, also by earlier runs of the app.
    virtual void Plan(std::vector<Notification> notifications) = 0;

    virtual Permission GetPermission() const = 0;
    // Lets the device ask the player, which it does only once. Resolves with the answer.
    virtual Promise<Permission> RequestPermission() = 0;
};

}  // namespace Engine

/*
 * Keeps the plan in memory and as text in the player's files, and the answer to the permission
 * request in a second file, from which GetPermission reads it each time.
 */
#include "engine/services/LocalNotificationsStandIn.h"

#include "engine/base/DateTime.h"
#include "engine/files/PlayerFiles.h"

namespace Engine {

constexpr const char* PlanFile = "services/Notifications.txt";
constexpr const char* PermissionFile = "services/NotificationPermission.txt";

void LocalNotificationsStandIn::Plan(std::vector<Notification> notifications) {
    planned_ = std::move(notifications);
    std::string lines;
    const DateTime now = DateTime::UtcNow();
    for (const Notification& each : planned_) lines += (now + each.delay).ToLocal().ToText() + ' ' + each.text + '\n';
    // The lines hold points in time instead of delays, so the same plan made later can differ and
    // be written again. A missing file counts as an empty plan.
    if (lines != PlayerFiles::Read(PlanFile).value_or("")) PlayerFiles::Write(PlanFile, lines);
}

LocalNotifications::Permission LocalNotificationsStandIn::GetPermission() const {
    const auto answer = PlayerFiles::Read(PermissionFile);
    if (!answer) return Permission::NotRequested;
    // Any text but exactly "allowed" counts as a refusal.
    return *answer == "allowed" ? Permission::Allowed : Permission::Denied;
}

Promise<LocalNotifications::Permission> LocalNotificationsStandIn::RequestPermission() {
    return Answer([] {
        PlayerFiles::Write(PermissionFile, "allowed");
        return Permission::Allowed;
    });
}

}  // namespace Engine

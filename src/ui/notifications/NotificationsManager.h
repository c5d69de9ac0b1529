#pragma once

#include <deque>

#include "engine/async/Routine.h"
#include "engine/templates/Template.h"
#include "framework/SceneSingleton.h"
#include "framework/events/Slot.h"
#include "ui/notifications/Notification.h"

namespace Qarn {

class ClanResourceDonationsEvent;
class QuestCompletedEvent;

// Shows banners over all screens, one after another: for completed quests, and for materials that clan members send.
class NotificationsManager final : public Brimwick::SceneSingleton<NotificationsManager> {
public:
    // How long a banner stays, whether or not the battle is paused.
    static constexpr double ShownSeconds = 2.5;

    void Notify(NotificationConfig config);

    void Fields(Engine::FieldReader& f) override;

private:
    void OnRegister() override;
    void OnUnregister() override { evtSlot_.Dispose(); }
    void HandleQuestCompleted(const QuestCompletedEvent& event);
    void HandleClanResourceDonations(const ClanResourceDonationsEvent& event);
    Engine::Routine ShowAll();

    Engine::TemplateOf<Notification> prefab_;
    std::deque<NotificationConfig> queue_;
    bool isShowing_ = false;
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn

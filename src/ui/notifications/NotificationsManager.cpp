/*
 * Turns game events into banners and shows them one at a time. The handlers build the texts and
 * pass them to Notify, which queues them and starts ShowAll if it isn't running. ShowAll works
 * through the queue, including what is added while it waits, and isShowing_ tells Notify whether
 * it still does.
 */
#include "ui/notifications/NotificationsManager.h"

#include <utility>

#include "cards/FindMaterial.h"
#include "cards/MaterialDescriptor.h"
#include "clans/ClanEvents.h"
#include "clans/ClanRecords.h"
#include "engine/templates/FieldReader.h"
#include "localization/LocalizationManager.h"
#include "quests/Quest.h"
#include "quests/QuestEvents.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

ENGINE_COMPONENT(NotificationsManager);

void NotificationsManager::OnRegister() {
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(this, &NotificationsManager::HandleQuestCompleted);
    evtSlot_.SubscribeOn(this, &NotificationsManager::HandleClanResourceDonations);
}

void NotificationsManager::Notify(NotificationConfig config) {
    queue_.push_back(std::move(config));
    // Sets the flag and looks at its former value: the first call finds false and starts the
    // routine, a second one finds true and only queues. Two routines at once would show banners
    // over each other.
    if (!std::exchange(isShowing_, true)) StartRoutine(ShowAll());
}

Engine::Routine NotificationsManager::ShowAll() {
    while (!queue_.empty()) {
        Notification& banner = Instantiate(prefab_, &Object());
        banner.Open(queue_.front());
        queue_.pop_front();
        co_await Engine::RealSeconds(ShownSeconds);
        // Turns the event into something that the routine can wait for. The handler is added
        // before Close, so that even an animation that ends at once isn't missed.
        const Engine::Promise<> closed;
        banner.OnClosed.Add(this, [closed] { closed.Resolve(); });
        banner.Close();
        co_await closed;
        Destroy(banner.Object());
    }
    // Nothing is awaited between the last look at the queue and this line, so no entry can slip in
    // and be left without a routine.
    isShowing_ = false;
}

void NotificationsManager::HandleQuestCompleted(const QuestCompletedEvent& event) {
    Notify({.title = {"UI_NOTIFICATIONDISPLAYLAYER_QUEST_COMPLETE"},
            .message = event.CompletedQuest().Title(),
            .look = {.picture = "ui/scroll"}});
}

void NotificationsManager::HandleClanResourceDonations(const ClanResourceDonationsEvent& event) {
    // Without a request there is no material to name, so no banner is shown; the same goes for a
    // key that FindMaterial doesn't know.
    if (!event.ClanResourceRequest()) return;
    const MaterialDescriptor* material = FindMaterial(event.ClanResourceRequest()->materialKey);
    if (!material) return;
    const Engine::Markup title = LocalizationManager::Instance().Translate(material->title);
    // Each donation gets its own banner: three of them take at least 7.5 seconds.
    for (const ClanResourceDonation* donation : event.ClanResourceDonations()) {
        Notify({.title = {"UI_NOTIFICATIONDISPLAYLAYER_MATERIAL_GIFT_RECEIVED_TITLE"},
                .message = {"UI_NOTIFICATIONDISPLAYLAYER_MATERIAL_GIFT_RECEIVED_TEXT",
                            {donation->playerName, donation->count, title}},
                .look = LookOf({.type = RewardItemType::MATERIAL, .id = material->materialId})});
    }
}

void NotificationsManager::Fields(Engine::FieldReader& f) { f("prefab", prefab_); }

}  // namespace Qarn

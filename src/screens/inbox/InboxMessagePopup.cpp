/*
 * Shows one inbox message in full. The popup keeps only the message's id and looks the message up
 * in the player's save each time it draws, so no pointer into the inbox outlives a draw. The
 * buttons act on the inbox and not on the popup: it draws again when InboxMessagesModifiedEvent
 * arrives, and closes once the id finds nothing.
 */
#include "screens/inbox/InboxMessagePopup.h"

#include <utility>

#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "network/AccountEvents.h"
#include "save/PlayerSaveData.h"
#include "screens/inbox/InboxMessageView.h"
#include "screens/inbox/InboxPopup.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "ui/PopupManager.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Button, Engine::Label, Engine::SceneObject;

ENGINE_COMPONENT(InboxMessagePopup);

static InboxSaveData& Inbox() { return PlayerSave().GetInboxSaveData(); }

void InboxMessagePopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(InboxMessagesModifiedEvent::Name, {this, &InboxMessagePopup::Draw});
    Part<Button>("Claim").Clicked.Add(this, [this] { ClaimMessages({messageId_}); });
    Part<Button>("Delete").Clicked.Add(this, [this] { Inbox().RemoveMessages({messageId_}); });
}

void InboxMessagePopup::Init(std::string messageId) {
    messageId_ = std::move(messageId);
    Draw();
}

void InboxMessagePopup::Draw() {
    const InboxMessage* message = Inbox().GetMessage(messageId_);
    // Draw also runs on the event, when the message may just have been deleted by the button here.
    // Nothing below may run with a null message.
    if (!message) return Close();
    DrawHeading(*message, Part("Picture"), Part("Subject"));
    Part<Label>("Message").SetKey({message->parameters.message});
    SceneObject& rewards = Part("Rewards");
    // Each draw builds the rewards anew, so the old cells have to go first, or a second draw would
    // show them twice.
    Brimwick::Extensions::DestroyChildrenImmediate(rewards);
    for (const RewardItem& reward : message->Gift()) {
        Instantiate(Engine::Template::Require("ui/LootCell"), &rewards)
            .Find("Item")
            ->Require<ResourceItemView>()
            .Init(reward, {.isShowAmount = true,
                           .enableRedBadge = true,
                           .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
    }
    Part("Claim").SetActive(message->IsClaimable());
    Part("Claimed").SetActive(message->isClaimed);
    // "Claim" and "Unknown" can't show together, since one needs IsClaimable() and the other its
    // opposite.
    Part("Unknown").SetActive(message->HasGift() && !message->IsClaimable());
    Part("Delete").SetActive(message->IsDeletable());
}

void OpenInboxMessagePopup(const std::string& messageId) {
    // Checked before the popup is made, so that an outdated id doesn't open one that would close
    // at once.
    if (!Inbox().GetMessage(messageId)) return;
    UI::OpenPopup<InboxMessagePopup>(messageId);
    Inbox().MarkMessageAsRead(messageId);
}

}  // namespace Qarn

/*
 * Holds the inbox messages and converts them from and to the JSON of the save. Load() sorts them
 * into those that can be shown and those that can't; the latter are kept as raw JSON, and Save()
 * writes both back. Methods that change messages end by calling the save's hook and then sending
 * the event, but Load() does neither.
 */
#include "inbox/InboxSaveData.h"

#include <exception>
#include <limits>

#include "data/json/JSONObjectUtils.h"
#include "data/json/JsonText.h"
#include "engine/base/Chance.h"
#include "framework/Logging.h"
#include "network/AccountEvents.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

// Throws if this version knows only a part of a gift. It waits for the next one.
static void CheckNames(const Json& reward) {
    RewardItem item;
    item.Load(reward);
    // Saving the loaded reward again shows what was understood: a parameter that was dropped or
    // altered on the way prints differently from its source.
    const Json known = item.Save();
    for (const std::string& key : reward["Params"].Keys()) {
        if (PrintJson(reward["Params"][key]) != PrintJson(known["Params"][key])) throw JsonError("the gift is unknown");
    }
}

void InboxSaveData::AddMessage(InboxMessage message) {
    do {
        // Draws again until the id is free. The unread messages count too, because Save() puts
        // both kinds into one object under their ids.
        message.messageId = std::to_string(Engine::Chance::Range(0, std::numeric_limits<std::int32_t>::max()));
    } while (messages_.Contains(message.messageId) || unread_.Has(message.messageId));
    // A copy, because the message is moved away in the call that needs the id as its key.
    const std::string id = message.messageId;
    messages_.Add(id, std::move(message));
    TriggerInboxMessagesModified();
}

void InboxSaveData::MarkMessageAsRead(std::string_view id) {
    InboxMessage* message = messages_.Find(id);
    // exchange() sets the flag and returns the old one, so a message that was already read
    // triggers no event.
    if (!message || std::exchange(message->isRead, true)) return;
    TriggerInboxMessagesModified();
}

void InboxSaveData::MarkMessageAsClaimed(std::string_view id) {
    InboxMessage* message = messages_.Find(id);
    if (!message) return;
    if (message->DeleteOnClaim()) {
        messages_.Remove(id);
    } else {
        // Here a letter remains. It counts as read as well, so with its gift gone it becomes
        // deletable.
        message->isClaimed = message->isRead = true;
    }
    TriggerInboxMessagesModified();
}

void InboxSaveData::RemoveMessages(const std::vector<std::string>& ids) {
    for (const std::string& id : ids) messages_.Remove(id);
    if (!ids.empty()) TriggerInboxMessagesModified();
}

void InboxSaveData::TriggerInboxMessagesModified() {
    modified_();
    GlobalNotifier::Instance().TriggerAndReport(InboxMessagesModifiedEvent());
}

void InboxSaveData::Load(const Json& json) {
    messages_.Clear();
    unread_ = Json::Object();
    const Json& messages = json["Messages"];
    // A save without messages leaves the inbox empty.
    if (messages.GetKind() != Json::Kind::Object) return;
    for (std::size_t i = 0; i < messages.Keys().size(); ++i) {
        const std::string& id = messages.Keys()[i];
        const Json& source = messages.Values()[i];
        try {
            InboxMessage message;
            message.Load(source);
            for (const Json& reward : source["RewardItemList"]["RewardItems"].Values()) CheckNames(reward);
            const bool isOld =
                message.type == InboxMessageType::GetSocial || message.type == InboxMessageType::ReferralReward;
            // Thrown only to reach the handler below, which keeps the message in the save without
            // showing it.
            if (isOld || message.type == InboxMessageType::Undefined) throw JsonError("the game doesn't show its type");
            message.messageId = id;
            messages_.Add(id, std::move(message));
        } catch (const std::exception& error) {
            Brimwick::Logging::LogWarningFormat("The message {0} isn't shown: {1}", id, error.what());
            // Stores the source and not the half-loaded message, so that Save() loses nothing.
            unread_.Set(id, source.Clone());
        }
    }
}

Json InboxSaveData::Save() const {
    Json messages = JSONObjectUtils::SaveDictionary(messages_);
    for (std::size_t i = 0; i < unread_.Keys().size(); ++i) {
        messages.Add(unread_.Keys()[i], unread_.Values()[i].Clone());
    }
    return Json::Object("Messages", std::move(messages));
}

}  // namespace Qarn

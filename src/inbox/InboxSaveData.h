#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "data/json/Json.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "inbox/InboxMessage.h"
#include "save/ModifiedHook.h"

namespace Qarn {

// The player's messages. Each change ends with an InboxMessagesModifiedEvent.
class InboxSaveData final : public JsonRecord {
public:
    using Messages = Engine::OrderedMap<std::string, InboxMessage>;

    explicit InboxSaveData(ModifiedHook modified) : modified_(std::move(modified)) {}

    // By id, in the order in which they arrived.
    const Messages& InboxMessages() const { return messages_; }
    // Returns null if there is no such message.
    const InboxMessage* GetMessage(std::string_view id) const { return messages_.Find(id); }

    // Gives the message an id.
    void AddMessage(InboxMessage message);
    void MarkMessageAsRead(std::string_view id);
    // Deletes the message if nothing is left to read.
    void MarkMessageAsClaimed(std::string_view id);
    void RemoveMessages(const std::vector<std::string>& ids);

    // Messages that this version of the game can't read stay in the save.
    void Load(const Json& json) override;
    Json Save() const override;

private:
    void Fields(JsonFields&) override {}
    void TriggerInboxMessagesModified();

    ModifiedHook modified_;
    Messages messages_;
    Json unread_ = Json::Object();
};

}  // namespace Qarn

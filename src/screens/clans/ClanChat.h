#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/Event.h"
#include "screens/clans/ClanChatItem.h"
#include "screens/clans/ClanPanel.h"

namespace Qarn {

// Panel with what the clan talks about: messages, news, and the materials that members ask for.
class ClanChat final : public ClanPanel {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate(float dt) override;

private:
    // What the chat has, in the order of time. One of the pointers is set, or none for the marker of new messages.
    struct Entry {
        std::int64_t nanostamp;
        std::string identifier;
        const ClanMessage* message = nullptr;
        const ClanResourceRequest* request = nullptr;
    };

    std::vector<Entry> ListEntries();
    void UpdateMessages();
    // Creates the newest missing items first, some in each frame. Returns whether all are there.
    bool CreateItems(int count);
    ClanChatItem* CreateItem(const Entry& entry);
    void MarkAsSeen();

    void CbNewChatLine(const std::string& written);
    void ClearDeliveredLine();
    void CbRequest() const;
    void CbDonate(std::int64_t request);
    void UpdateRequestButton() const;
    void CbClanQuest() const;
    void UpdateClanQuestWaitingTimer() const;
    void DrawBadges() const;
    void EachSecond();

    std::vector<Entry> entries_;
    std::unordered_map<std::string, Engine::Ref<ClanChatItem>> items_;
    std::string clan_;                    // whose items these are
    std::optional<std::int64_t> marker_;  // what is newer is new
    // The stamp of the message before the line that the player has sent, until the chat has it.
    std::optional<std::int64_t> newestBeforeLine_;
    bool hasRefreshed_ = false, hasScrolledToNewMessages_ = false, isComplete_ = false;
};

}  // namespace Qarn

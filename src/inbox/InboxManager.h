#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "cards/rewards/RewardItem.h"
#include "engine/async/Promise.h"
#include "inbox/InboxMessage.h"
#include "shop/purchases/Rewardable.h"

namespace Qarn {

// Brings messages into the player's inbox, and gives the player what is in them. All needs the player's save.
class InboxManager {
public:
    // Above this, the lobby gives the player the oldest daily gems. Other messages stay, however many there are.
    static constexpr std::size_t MESSAGE_LIMIT = 100;
    static constexpr std::int32_t FINAL_FRIEND_GOLD_GIFT_AMOUNT = 5000;

    // Called when a player has logged in.
    static void Initialize();
    // Adds the news that the player hasn't got yet.
    static Engine::Promise<> QueryInboxMessagesFromServer();
    // The same with an answer of the server.
    static void AddNews(const Json& answer);
    // Deletes what has expired. Called every second.
    static void CheckMessages();

    // --- Gifts from the game itself
    static void AddMessage(InboxMessageType type, RewardItemList rewards);
    // With a title of its own, which is a text key.
    static void AddMessage(std::string title, RewardItemList rewards);
    // Gems of a subscription, for some days at once. The subscription lasts `length` days, and can be prolonged.
    struct GemsDelivery {
        std::int32_t days = 1, daysLeft = 0;  // that are paid now, and that remain
        std::int32_t totalDays = 1;           // of the subscription with all its prolongations
        std::int32_t length = 1;
    };
    static void AddMessage(const GemsDelivery& delivery, RewardItemList rewards);

    static std::int32_t UnreadMessageCount();
    static bool HasUnreadImportantMessage();

    // What the player has been given.
    struct Gifts {
        RewardItemList rewards;
        std::vector<Rewardable> products;
    };
    // Gives the player the gifts of these messages, and marks them as claimed, in one step. Leaves out what is claimed
    // already, or what this version of the game can't give.
    static Gifts ClaimRewards(const std::vector<std::string>& messageIds);
    static std::vector<std::string> ClaimableMessages();
    static std::vector<std::string> DeletableMessages();
};

}  // namespace Qarn

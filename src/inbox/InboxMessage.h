#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "cards/rewards/RewardItem.h"
#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "inbox/AdminCommandType.h"

namespace Qarn {

// GetSocial and ReferralReward only occur in old saves.
ENGINE_ENUM(InboxMessageType, std::int32_t, Undefined, DailyGems, DailyVip, AdminCommand, GetSocial, Dev,
            ReferralReward, Offerwall)

ENGINE_ENUM(InboxMessageImportance, std::int32_t, None, Low, High)

// A message in the player's inbox. It can have a gift, which the player gets when they claim it.
struct InboxMessage final : JsonRecord {
    // What only some types have.
    struct Parameters final : JsonRecord {
        std::vector<std::string> descriptionArgs;  // DailyGems, Offerwall
        std::string forceClaimMessage;             // DailyGems: text key for when the inbox is full
        std::optional<Engine::DateTime> expiry;    // DailyVip, Offerwall
        AdminCommandType adminCommandType = AdminCommandType::GIVE_REWARD_ITEM_LIST;
        std::string productId;  // AdminCommand: the gift is this product of the shop
        std::string message;    // Dev: text key of the letter, or the text itself

    private:
        void Fields(JsonFields& f) override;
    };

    InboxMessage() = default;
    // Sets the importance, the date and the expiry of a new message.
    explicit InboxMessage(InboxMessageType type);

    std::string messageId;
    Engine::DateTime createdDate;
    std::string description;  // text key of the title, or the text itself
    InboxMessageType type = InboxMessageType::Undefined;
    InboxMessageImportance importance = InboxMessageImportance::None;
    bool isClaimed = false;
    bool isRead = false;
    std::optional<RewardItemList> rewardList;
    Parameters parameters;

    bool HasGift() const { return !isClaimed && (rewardList || !parameters.productId.empty()); }
    // What the player can still get. Empty for a product that the game doesn't know.
    RewardItemList Gift() const;
    // Whether the game knows the gift. A newer version may have sold the product.
    bool IsClaimable() const;
    bool IsDeletable() const { return !HasGift() && isRead; }
    // Whether nothing is left to read once the gift is claimed.
    bool DeleteOnClaim() const { return type != InboxMessageType::Dev || parameters.message.empty(); }
    bool IsExpired(Engine::DateTime now) const { return parameters.expiry && *parameters.expiry < now; }

private:
    void Fields(JsonFields& f) override;
};

}  // namespace Qarn

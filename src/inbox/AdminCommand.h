#pragma once

#include <cstdint>
#include <string>

#include "cards/CurrencyType.h"
#include "cards/rewards/RewardItem.h"
#include "data/json/JsonRecord.h"
#include "inbox/AdminCommandType.h"

namespace Qarn {

// A gift that whoever runs the server sends to one player, or to all of them.
struct AdminCommand final : JsonRecord {
    AdminCommandType type = AdminCommandType::GIVE_REWARD_ITEM_LIST;
    std::int32_t sequenceNumber = 0;  // from the server. Those for all players are counted apart from those for one.
    bool isGlobal = false;
    std::string productIdentifier;                   // GIVE_IAP
    RewardItemList rewardItemList;                   // GIVE_REWARD_ITEM_LIST
    CurrencyType currencyType = CurrencyType::Gold;  // GIVE_CURRENCY
    std::int32_t count = 0;                          // GIVE_CURRENCY, GIVE_VIP
    std::string customAttribute;                     // "WalletLinked" for the gift to those who have linked a wallet

    // What the server sent, if this version of the game can't read it. Otherwise empty.
    std::string unreadable;

    // Reads a command of the server. Newer versions of the game may know more kinds of gifts.
    static AdminCommand Read(const Json& json);

    // What the player gets, unless it is a product. Empty for currencies that can't be given.
    RewardItemList Rewards() const;

private:
    void Fields(JsonFields& f) override;
};

}  // namespace Qarn

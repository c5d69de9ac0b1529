#include "inbox/AdminCommand.h"

#include "data/json/JsonFields.h"
#include "framework/Logging.h"

namespace Qarn {

RewardItemList AdminCommand::Rewards() const {
    if (type == AdminCommandType::GIVE_REWARD_ITEM_LIST) return rewardItemList;
    if (type == AdminCommandType::GIVE_VIP) return {{RewardItemType::VIP, count, {}}};
    if (type == AdminCommandType::GIVE_IAP) return {};
    switch (currencyType) {
        case CurrencyType::Gold:
            return {{RewardItemType::GOLD, count, {}}};
        case CurrencyType::Gems:
            return {{RewardItemType::GEMS, count, {}}};
        case CurrencyType::Energy:
            return {{RewardItemType::ENERGY, count, {}}};
        case CurrencyType::ClanQuestsCredits:
            return {{RewardItemType::CLAN_QUESTS_CREDITS, count, {}}};
        case CurrencyType::BattleTicket:
        case CurrencyType::FriendGold:
            break;
    }
    Brimwick::Logging::LogErrorFormat("Not supported currency type {0} for admin command type {1}.", currencyType,
                                      type);
    return {};
}

void AdminCommand::Fields(JsonFields& f) {
    f("Type", type)("SequenceNumber", sequenceNumber).OmitEmpty("ProductIdentifier", productIdentifier);
    f.OmitEmpty("RewardItemList", rewardItemList)("CurrencyType", currencyType)("Count", count);
    f("IsGlobal", isGlobal).OmitEmpty("CustomAttribute", customAttribute);
}

}  // namespace Qarn

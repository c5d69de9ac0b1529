/*
 * Reads a gift command from JSON and works out its rewards. Read() doesn't pass on exceptions from
 * loading: it keeps the whole JSON as text in the command, so that it can be parsed again later.
 * Rewards() goes by the type first, and looks at the currency only for what is left.
 */
#include "inbox/AdminCommand.h"

#include <exception>

#include "data/json/JsonFields.h"
#include "data/json/JsonText.h"
#include "framework/Logging.h"

namespace Qarn {

AdminCommand AdminCommand::Read(const Json& json) {
    AdminCommand command;
    try {
        command.Load(json);
    } catch (const std::exception& error) {
        Brimwick::Logging::LogErrorFormat("A command of the server can't be read: {0}", error.what());
        // Fields that were loaded before the exception keep their values, so the caller can still
        // tell which number the command has.
        command.unreadable = PrintJson(json);
    }
    return command;
}

RewardItemList AdminCommand::Rewards() const {
    if (type == AdminCommandType::GIVE_REWARD_ITEM_LIST) return rewardItemList;
    if (type == AdminCommandType::GIVE_VIP) return {{RewardItemType::VIP, count, {}}};
    // The gift is named by productIdentifier, so there is no list to give.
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
        // These leave the switch and end in the log with an empty list, as does a value outside
        // the enum.
        case CurrencyType::BattleTicket:
        case CurrencyType::FriendGold:
            break;
    }
    Brimwick::Logging::LogErrorFormat("Not supported currency type {0} for admin command type {1}.", currencyType,
                                      type);
    return {};
}

void AdminCommand::Fields(JsonFields& f) {
    f("SequenceNumber", sequenceNumber)("IsGlobal", isGlobal);  // first, because Read() needs them in any case
    f("Type", type).OmitEmpty("ProductIdentifier", productIdentifier);
    f.OmitEmpty("RewardItemList", rewardItemList)("CurrencyType", currencyType)("Count", count);
    f.OmitEmpty("CustomAttribute", customAttribute);
}

}  // namespace Qarn

#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "cards/CurrencyType.h"
#include "cards/rewards/RewardItem.h"
#include "data/rowformat/RowReader.h"
#include "engine/base/Random.h"

namespace Qarn {

class PlayerSaveData;

// What rewards of a type have in common. To add a type, add its row to the table in RewardKind.cpp.
struct RewardKind {
    static const RewardKind& Of(RewardItemType type);
    // Returns null if there is none.
    static const RewardKind* FindByKeyword(std::string_view keyword);

    RewardItemType type;
    std::string_view keyword = {};  // in row files; empty if these can't have it
    std::string_view nameKey = {};  // text key, if all such rewards have the same name

    // A currency, and how the player's log calls this source of it.
    std::optional<CurrencyType> currency = {};
    std::string_view logContext = {};

    // The type of the ids, with the value for a missing one, and their key in JSON.
    RewardItem::Id id = {};
    std::string_view idKey = {};

    // Reads what follows the keyword. Logs an error and returns false if there is no such reward.
    bool (*read)(RewardItem& reward, RowReader& row) = [](RewardItem& reward, RowReader& row) {
        reward.count = row.Int();
        return true;
    };
    // The text key of a reward's name, if it depends on the id.
    std::string (*nameKeyOf)(const RewardItem& reward) = nullptr;
    // Draws what the player gets, if that is left to chance.
    std::optional<RewardItem> (*draw)(const RewardItem& reward, Engine::Random& random) = nullptr;
    // Gives it to the player, if it isn't a currency.
    void (*give)(const RewardItem& reward, PlayerSaveData& save) = nullptr;
};

}  // namespace Qarn

#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "cards/ChestId.h"
#include "cards/FuseEvolveCardIdent.h"
#include "cards/MaterialId.h"
#include "cards/RewardItemType.h"
#include "cards/rewards/RewardIds.h"
#include "data/rowformat/IZothgridRowParser.h"

namespace Qarn {

class Json;

// Something that a player gets, such as for a level, a quest or a purchase.
struct RewardItem {
    // The card, chest, material or prize. Currencies have no id.
    using Id = std::variant<std::monostate, FuseEvolveCardIdent, ChestId, MaterialId, NestPrizeId, SetPrizeId,
                            MaterialMissingTableId>;

    RewardItemType type = RewardItemType::GOLD;
    std::int32_t count = 1;
    Id id;

    // Returns the text key of its name. Prizes, which are left to chance, have an empty one.
    std::string NameKey() const;
    // Gives it to the player. What is left to chance must be drawn first: RewardsGiver does both.
    void AddToPlayerSave() const;
    // How many of this currency or material the player has.
    std::int32_t OwnedCount() const;
    // Takes this currency or material from the player, who has paid with it.
    void SubtractFromPlayerSave(std::string_view logContext) const;

    // {"Type": "CARD", "Count": 2, "Params": {"Base": "TOWER_ARCHER", "Rarity": "RARE"}}
    void Load(const Json& json);
    Json Save() const;

    friend bool operator==(const RewardItem&, const RewardItem&) = default;
};

// Rewards in the order in which the player gets them.
struct RewardItemList : std::vector<RewardItem> {
    using vector::vector;

    // Adds to the count of the same reward, if the list has it.
    void Add(const RewardItem& reward);

    // {"RewardItems": [{"Type": "GOLD", "Count": 250}]}. Loading adds to the list.
    void Load(const Json& json);
    Json Save() const;
};

// Reads the rest of a row, such as "gold 250 gems 2 card 10100 0 chest 10000 material amber_1 3 nest replay_1000 1". A
// card has the values of its CardBaseId and its CardRarity; 0 stands for a random rarity. Logs and skips unknown
// rewards.
RewardItemList ReadRewards(RowReader& row);

}  // namespace Qarn

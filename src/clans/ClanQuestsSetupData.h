#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "cards/affinity/AffinityFactors.h"
#include "cards/rewards/RewardItem.h"
#include "clans/ClanQuestsHeader.h"
#include "clans/ClanQuestsSetupQuest.h"
#include "engine/text/Markup.h"
#include "levels/waves/ArenaLevelData.h"
#include "shell/utils/WeightList.h"

namespace Qarn {

// What a clan plays for: a board of tasks in rows. Each task, each row and the whole board have a reward for every
// member. What these records point to belongs to ClanQuestsSetupData, which lives as long as the app.
struct ClanQuestsSetupSlot {
    const ClanQuestsSetupQuest* quest = nullptr;  // never null on a board
    const RewardItem* reward = nullptr;           // null for none
};
struct ClanQuestsSetupRow {
    std::vector<ClanQuestsSetupSlot> slots;
    const RewardItem* reward = nullptr;  // null for none
};
struct ClanQuestsSetupBoard {
    std::vector<ClanQuestsSetupRow> rows;
    RewardItemList rewards;  // for the whole board

    // Calls `action(slot, rowIndex, slotIndex)` for all slots, row by row.
    template <class Action>
    void Iterate(Action action) const {
        for (std::size_t row = 0; row < rows.size(); ++row) {
            for (std::size_t slot = 0; slot < rows[row].slots.size(); ++slot) {
                action(rows[row].slots[slot], row, slot);
            }
        }
    }
    // Returns null if there is none.
    const ClanQuestsSetupSlot* GetSlot(std::size_t row, std::size_t slot) const {
        return row < rows.size() && slot < rows[row].slots.size() ? &rows[row].slots[slot] : nullptr;
    }
};

// A reward that grows with the length of a battle.
struct ClanQuestsSetupLevelReward {
    std::int32_t levelBase = 0, levelCap = 0;  // the factor of its count
    float levelPerSecond = 0;
    RewardItem rewardItem;
};

// An arena in which the clan's members fight.
struct ClanQuestsSetupLevel {
    std::string fileKey;                            // of the level
    const BandSetupLevelData* bandSetup = nullptr;  // who attacks; null for the level's own bands
    AffinityFactors affinityFactors;
    const ClanQuestsSetupLevelReward* reward = nullptr;  // null for none

    // Returns what a battle of so many seconds brings, or none.
    std::optional<RewardItem> GetReward(float battleTime) const;
};

// The board and the arenas of a player, and what battles there bring.
struct ClanQuestsSetup {
    ClanQuestsSetupBoard board;
    std::vector<ClanQuestsSetupLevel> levels;
    ClanQuestsAddress address;
    std::int32_t shift = 0, refreshes = 0;
    // What a battle brings at once, how much more it can bring, and how much of that for each second.
    std::int32_t goldBase = 0, goldVar = 0;
    float goldPerSecond = 0;
    std::int32_t avatarXpBase = 0, avatarXpVar = 0;
    float avatarXpPerSecond = 0;

    // The clan credits for a battle.
    static std::int32_t GetCredits(std::int32_t avatarLevel);
};

// Something that the clan's shop sells. Each one that the player buys makes the next dearer.
struct ClanQuestsSetupSeasonExchangeItem {
    ClanQuestsExchangeItemIdent ident;
    RewardItemList rewards;
    std::int32_t cost = 0, costIncrement = 0;  // clan credits
    std::int32_t stockCount = 0;               // how many a player can buy; 0 for any number
};

// The tasks, rewards and arenas of clan quests, from "clanQuests/clan_quests". A season has a configuration, which says
// which board each league plays. With each stage the clan rises to the next league, up to the last.
//
// The file only lists what can be in a slot or an arena. The choice follows from the address of the board, so that all
// members and the server come to the same one.
class ClanQuestsSetupData final : public IZothgridRowParser {
public:
    static constexpr const char* FILE_PATH = "clanQuests/clan_quests";

    ClanQuestsSetupData() = default;
    ClanQuestsSetupData(const ClanQuestsSetupData&) = delete;

    void Parse(RowParams row) override;

    // Whether there is such a board. For other addresses, the functions below return nothing.
    bool IsAddressSupported(const ClanQuestsAddress& address) const;
    // The league of the board, from 1.
    std::int32_t GetLeagueForAddress(const ClanQuestsAddress& address) const;
    std::optional<ClanQuestsSetupBoard> GetBoardByAddress(const ClanQuestsAddress& address) const;
    // With the arenas of a player. They change with the shift, and when the player refreshes them.
    std::optional<ClanQuestsSetup> GetClanQuestsSetup(const ClanQuestsAddress& address, std::int32_t arenas,
                                                      std::int32_t shift, std::int32_t refreshes) const;
    // What the shop sells: first what belongs to the board, then what is there for the whole season.
    std::vector<ClanQuestsSetupSeasonExchangeItem> GetExchangeItems(const ClanQuestsAddress& address) const;
    Engine::Markup GetSeasonNameForAddress(const ClanQuestsAddress& address) const;
    // What each league pays for a whole board.
    std::vector<RewardItemList> GetAllLeagueRewards() const;

    // The number of configurations that seasons can have. They count from 1.
    std::int32_t ConfigurationCount() const;

private:
    using ExchangeItem = ClanQuestsSetupSeasonExchangeItem;

    // --- What the file has
    struct SetupConfiguration {
        std::string seasonNameKey;
        std::vector<std::int32_t> boardIndices;  // by league, again and again
        std::vector<ExchangeItem> exchangeItems;

        // Which of the league's boards the season plays.
        std::size_t GetBoardIndex(std::int32_t league) const;
    };
    struct SetupSlot {
        std::vector<ClanQuestsSetupQuest> quests;  // one of them
    };
    struct SetupRow {
        std::vector<SetupSlot> slots;
        std::optional<RewardItem> reward;
    };
    struct SetupBoard {
        std::vector<SetupRow> rows;
        WeightList<std::string> levels;
        std::vector<BandSetupLevelData> bandSetups;
        std::vector<ExchangeItem> exchangeItems;
    };
    struct SetupLeague {
        std::vector<SetupBoard> boards;
        WeightList<ClanQuestsSetupLevelReward> levelRewards;
        WeightList<RewardItem> slotRewards;
        RewardItemList leagueRewards;
        std::int32_t goldBase = 0, goldCap = 0;
        float goldPerSecond = 0;
        std::int32_t avatarXpBase = 0, avatarXpCap = 0;
        float avatarXpPerSecond = 0;
    };
    // These read a row into what the rows before it have opened. They return false if that isn't there, or can't have
    // such a row.
    bool ParseConfiguration(RowReader& row);
    bool ParseLeague(RowReader& row);
    bool ParseExchangeItem(RowReader& row);

    const SetupConfiguration& GetSetupConfiguration(const ClanQuestsAddress& address) const;
    const SetupLeague& GetSetupLeague(const ClanQuestsAddress& address) const;
    const SetupBoard& GetSetupBoard(const ClanQuestsAddress& address) const;
    static std::vector<ClanQuestsSetupLevel> GetSetupLevels(const SetupLeague& league, const SetupBoard& board,
                                                            std::uint32_t seed, std::int32_t arenas);

    std::vector<SetupConfiguration> setupConfigurations_;  // the first one is never played
    std::size_t targetConfigurationIndex_ = 0;             // to which configuration rows belong
    std::vector<SetupLeague> setupLeagues_;
};

}  // namespace Qarn

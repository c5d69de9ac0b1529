/*
 * Reads the clan quest setup row by row and derives boards, arenas, shop items and rewards from
 * it. The rows form a tree without explicit ends: a row belongs to the element opened last, so
 * parents must come before their children. Afterwards an address selects the content: its stage
 * gives the league, its configuration picks one of the league's boards, and a seed made from
 * season and stage chooses the tasks. Since the choices come from seeds, the same address gives
 * the same board each time, and nothing about it has to be stored. Results point into the parsed
 * data, so they must not outlive it.
 */
#include "clans/ClanQuestsSetupData.h"

#include <algorithm>
#include <array>
#include <iterator>

#include "data/rowformat/RowKeywords.h"
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "framework/Logging.h"
#include "localization/LocalizationManager.h"

namespace Qarn {

using Brimwick::Logging;

// --- The file

namespace {

RewardItemList ReadRewardsOf(RowReader& row) {
    RewardItemList rewards = ReadRewards(row);
    // Logs the problem but still returns the empty list; readers of a single reward check for it
    // and skip the entry.
    if (rewards.empty()) Logging::LogErrorFormat("Invalid empty battle_reward is found for key {0}", row.Row()[0]);
    return rewards;
}

// For rows that should have exactly one reward. Of several, a task keeps the first, and the others keep the last.
RewardItemList ReadRewardOf(RowReader& row) {
    RewardItemList rewards = ReadRewardsOf(row);
    if (rewards.size() > 1) Logging::LogErrorFormat("Invalid reward count with key {0}", row.Row()[0]);
    return rewards;
}

template <class T>
T* Last(std::vector<T>& list) {
    // The pointer is good until the list grows, so it is fetched again for each row.
    return list.empty() ? nullptr : &list.back();
}

}  // namespace

void ClanQuestsSetupData::Parse(RowParams params) {
    RowReader row(params, 0);
    // The parsers run until one accepts the row. The error is logged when all three have refused
    // it.
    if (!ParseExchangeItem(row) && !ParseConfiguration(row) && !ParseLeague(row)) {
        Logging::LogErrorFormat("Unexpected key {0}", params[0]);
    }
}

bool ClanQuestsSetupData::ParseConfiguration(RowReader& row) {
    static const RowKeywords<SetupConfiguration> keywords = {
        {"name_key", &SetupConfiguration::seasonNameKey},
        {"board_indexes", &SetupConfiguration::boardIndices},
    };
    if (row.Row()[0] != "configuration") {
        // Keys other than "configuration" belong to the one opened last, if there is one.
        const bool isOpen = targetConfigurationIndex_ < setupConfigurations_.size();
        return isOpen && keywords.Read(setupConfigurations_[targetConfigurationIndex_], row);
    }
    constexpr std::int32_t MostConfigurations = 1000;
    row.Word();
    // The number in the file is the index itself. It is limited before the resize, so that a wrong
    // number can't demand a huge list.
    targetConfigurationIndex_ = static_cast<std::size_t>(std::clamp(row.Int(), 0, MostConfigurations));
    // Gaps are filled with empty entries: if 3 comes first, the list gets the entries 0 to 3. A
    // number that was seen before opens its entry again.
    if (targetConfigurationIndex_ >= setupConfigurations_.size()) {
        setupConfigurations_.resize(targetConfigurationIndex_ + 1);
    }
    return true;
}

bool ClanQuestsSetupData::ParseLeague(RowReader& row) {
    static const RowKeywords<SetupLeague> leagueKeywords = {
        {"gold", &SetupLeague::goldBase, &SetupLeague::goldCap, &SetupLeague::goldPerSecond},
        {"avatar_xp", &SetupLeague::avatarXpBase, &SetupLeague::avatarXpCap, &SetupLeague::avatarXpPerSecond},
        {"credits"},  // has no effect: the credits for a battle depend on the player's level
        {"league_reward", [](SetupLeague& league, RowReader& r) { league.leagueRewards = ReadRewardsOf(r); }},
        {"slot_reward",
         [](SetupLeague& league, RowReader& r) {
             // Read before the reward, because the reader hands out the cells from left to right.
             // The same holds for the other weighted rows.
             const std::int32_t weight = r.Int();
             const RewardItemList rewards = ReadRewardOf(r);
             if (!rewards.empty()) league.slotRewards.list.push_back({weight, rewards.front()});
         }},
        {"level_reward",
         [](SetupLeague& league, RowReader& r) {
             // Declarators are evaluated one after the other, so the cells are taken in the order
             // weight, base, cap.
             const std::int32_t weight = r.Int(), base = r.Int(), cap = r.Int();
             const float perSecond = r.Float();
             const RewardItemList rewards = ReadRewardOf(r);
             if (!rewards.empty()) league.levelRewards.list.push_back({weight, {base, cap, perSecond, rewards.back()}});
         }},
        {"board", [](SetupLeague& league, RowReader&) { league.boards.emplace_back(); }},
    };
    static const RowKeywords<SetupBoard> boardKeywords = {
        {"level",
         [](SetupBoard& board, RowReader& r) {
             const std::int32_t weight = r.Int();
             board.levels.list.push_back({weight, r.Text()});
         }},
        {"bandsetup", [](SetupBoard& board, RowReader& r) { ReadValue(r, board.bandSetups.emplace_back()); }},
        {"row", [](SetupBoard& board, RowReader&) { board.rows.emplace_back(); }},
    };
    static const RowKeywords<SetupRow> rowKeywords = {
        {"row_reward",
         [](SetupRow& setupRow, RowReader& r) {
             const RewardItemList rewards = ReadRewardOf(r);
             if (!rewards.empty()) setupRow.reward = rewards.back();
         }},
        {"slot", [](SetupRow& setupRow, RowReader&) { setupRow.slots.emplace_back(); }},
    };
    if (row.Row()[0] == "league") {
        setupLeagues_.emplace_back();
        return true;
    }
    SetupLeague* league = Last(setupLeagues_);
    // Tries the levels from the outside in. The returned pointer serves as the answer: null means
    // that no parent is open and the row is refused, anything else that the keyword was read. A
    // key known to an outer level doesn't reach the inner ones, so keys must differ between
    // levels.
    if (!league || leagueKeywords.Read(*league, row)) return league;
    SetupBoard* board = Last(league->boards);
    if (!board || boardKeywords.Read(*board, row)) return board;
    SetupRow* setupRow = Last(board->rows);
    if (!setupRow || rowKeywords.Read(*setupRow, row)) return setupRow;
    SetupSlot* slot = Last(setupRow->slots);
    // The innermost level has no keyword table, since "quest" is its one key.
    if (!slot || row.Row()[0] != "quest") return false;
    slot->quests.emplace_back(row.Row());
    return true;
}

// Before the first league, items are for a whole season, and then for the stages with a board.
bool ClanQuestsSetupData::ParseExchangeItem(RowReader& row) {
    if (row.Row()[0] != "exchange_item") return false;
    std::vector<ExchangeItem>* items = nullptr;
    // Once there is a league, items go to its last board and no longer to a configuration. A
    // league that has no board yet leaves items null, and the row is refused.
    if (!setupLeagues_.empty()) {
        if (SetupBoard* board = Last(setupLeagues_.back().boards)) items = &board->exchangeItems;
    } else if (targetConfigurationIndex_ < setupConfigurations_.size()) {
        items = &setupConfigurations_[targetConfigurationIndex_].exchangeItems;
    }
    if (!items) return false;
    row.Word();
    ExchangeItem item;
    // The position in its own list, counted from 0. Reordering the rows in the file would
    // therefore give the items other idents.
    item.ident.index = static_cast<std::uint32_t>(items->size());
    item.cost = row.Int();
    item.costIncrement = row.Int();
    item.stockCount = row.Int();
    item.rewards = ReadRewardsOf(row);
    Logging::AssertFormat(item.cost > 0, "Invalid {0}", row.Row()[0]);
    items->push_back(std::move(item));
    return true;
}

// --- Addresses

bool ClanQuestsSetupData::IsAddressSupported(const ClanQuestsAddress& address) const {
    // The check that the lookups below rely on: GetSetupLeague needs a league and a stage of at
    // least 1, and GetSetupConfiguration an index within the list.
    return !setupLeagues_.empty() && address.IsValid() && address.configuration <= ConfigurationCount();
}

std::int32_t ClanQuestsSetupData::ConfigurationCount() const {
    // Addresses count configurations from 1, so entry 0 is left out. The maximum covers an empty
    // list.
    return std::max(static_cast<std::int32_t>(setupConfigurations_.size()) - 1, 0);
}

std::int32_t ClanQuestsSetupData::GetLeagueForAddress(const ClanQuestsAddress& address) const {
    // Stages beyond the last league stay in it: with 5 leagues, stage 3 gives 3 and stage 9 gives
    // 5. Leagues count from 1.
    return static_cast<std::int32_t>(std::min<std::int64_t>(std::ssize(setupLeagues_), address.stage));
}

const ClanQuestsSetupData::SetupConfiguration& ClanQuestsSetupData::GetSetupConfiguration(
    const ClanQuestsAddress& address) const {
    return setupConfigurations_[static_cast<std::size_t>(address.configuration)];
}

const ClanQuestsSetupData::SetupLeague& ClanQuestsSetupData::GetSetupLeague(const ClanQuestsAddress& address) const {
    return setupLeagues_[static_cast<std::size_t>(GetLeagueForAddress(address)) - 1];
}

std::size_t ClanQuestsSetupData::SetupConfiguration::GetBoardIndex(std::int32_t league) const {
    if (boardIndices.empty()) return 0;
    // The list repeats when there are more leagues than entries. With the indices 2, 0, 1, league
    // 5 takes entry (5 - 1) % 3 = 1, which is board 0.
    return static_cast<std::size_t>(boardIndices[(static_cast<std::size_t>(league) - 1) % boardIndices.size()]);
}

const ClanQuestsSetupData::SetupBoard& ClanQuestsSetupData::GetSetupBoard(const ClanQuestsAddress& address) const {
    const std::vector<SetupBoard>& boards = GetSetupLeague(address).boards;
    // The index wraps around as well: index 4 in a league with 3 boards gives board 1.
    return boards[GetSetupConfiguration(address).GetBoardIndex(GetLeagueForAddress(address)) % boards.size()];
}

// --- Boards and arenas. The order of the draws matters: another one would give other boards to players of older games.

std::optional<ClanQuestsSetupBoard> ClanQuestsSetupData::GetBoardByAddress(const ClanQuestsAddress& address) const {
    if (!IsAddressSupported(address)) return std::nullopt;
    // Static, because the returned slots keep a pointer to it. It stands in for a slot without
    // tasks.
    static const ClanQuestsSetupQuest blank;
    const SetupLeague& league = GetSetupLeague(address);
    const bool hasSlotRewards = league.slotRewards.TotalWeight() > 0;
    Engine::Random random(address.GetSeed());
    ClanQuestsSetupBoard board{.rows = {}, .rewards = league.leagueRewards};
    for (const SetupRow& setupRow : GetSetupBoard(address).rows) {
        ClanQuestsSetupRow& row = board.rows.emplace_back();
        row.reward = setupRow.reward ? &*setupRow.reward : nullptr;
        // Bound by reference, so that the pointers taken below lead into the setup and not to a
        // copy that ends with the loop.
        for (const auto& [quests] : setupRow.slots) {
            ClanQuestsSetupSlot& slot = row.slots.emplace_back(&blank);
            // Skips both draws, so an empty slot doesn't shift the random numbers for those after
            // it. It gets no reward either.
            if (quests.empty()) continue;
            // The task is drawn first and then its reward, both from the board's one generator.
            slot.quest = &quests[static_cast<std::size_t>(random.Next(static_cast<std::int32_t>(quests.size())))];
            if (hasSlotRewards) slot.reward = &league.slotRewards.Select(random);
        }
    }
    return board;
}

// All seeds of a season, its shifts and refreshes are different. Overflow is fine.
static std::uint32_t GetSetupSeed(std::int32_t seed, std::int32_t shift, std::int32_t refreshes) {
    constexpr std::uint32_t MAX_SHIFTS = 2411, MAX_REFRESHES = 23, MAX_ARENAS = 5;
    const auto bits = [](std::int32_t number) { return static_cast<std::uint32_t>(number); };
    // Works like a number with mixed digits, which leaves room for 5 arenas at the end. Seed 65,
    // shift 4 and refresh 1 give ((65 * 2411 + 4) * 23 + 1) * 5 = 18022690, and the next refresh
    // is 5 higher. Calculated unsigned, because overflow of signed numbers is undefined.
    return ((bits(seed) * MAX_SHIFTS + bits(shift)) * MAX_REFRESHES + bits(refreshes)) * MAX_ARENAS;
}

static const BandSetupLevelData* SelectBandSetup(const std::vector<BandSetupLevelData>& setups, std::uint32_t seed) {
    std::int32_t total = 0;
    for (const BandSetupLevelData& setup : setups) total += setup.weight;
    // A weighted choice: with weights 2, 3 and 5 and a random 0.4, left starts at 4. The first
    // setup brings it to 2 and the second to -1, so the second is chosen.
    float left = static_cast<float>(total) * Engine::Random(static_cast<std::int32_t>(seed)).Float();
    for (const BandSetupLevelData& setup : setups) {
        left -= static_cast<float>(setup.weight);
        if (left <= 0) return &setup;
    }
    // Rounding of the floats can leave a small rest after the last setup, which is then taken. An
    // empty list gives null.
    return setups.empty() ? nullptr : &setups.back();
}

std::vector<ClanQuestsSetupLevel> ClanQuestsSetupData::GetSetupLevels(const SetupLeague& league,
                                                                      const SetupBoard& board, std::uint32_t seed,
                                                                      std::int32_t arenas) {
    static const std::array<AffinityFactors, 3> affinityFactors = {
        AffinityFactors{1, 1.3f, 0.7f, 1}, {1, 1, 1.3f, 0.7f}, {1, 0.7f, 1, 1.3f}};
    // Shared by all arenas, in the order affinity, level, reward. Asking for more arenas adds to
    // the end and leaves the first ones as they were.
    Engine::Random random(static_cast<std::int32_t>(seed));
    std::vector<ClanQuestsSetupLevel> levels;
    for (std::int32_t i = 0; i < arenas; ++i) {
        ClanQuestsSetupLevel& level = levels.emplace_back();
        level.affinityFactors =
            affinityFactors[static_cast<std::size_t>(random.Next(static_cast<std::int32_t>(affinityFactors.size())))];
        level.fileKey = board.levels.Select(random);
        if (!league.levelRewards.list.empty()) level.reward = &league.levelRewards.Select(random);
        // Has its own generator for each arena, seeded with one of the 5 numbers that GetSetupSeed
        // keeps free. So the number of band setups doesn't affect the other draws.
        level.bandSetup = SelectBandSetup(board.bandSetups, seed + static_cast<std::uint32_t>(i));
    }
    return levels;
}

std::optional<ClanQuestsSetup> ClanQuestsSetupData::GetClanQuestsSetup(const ClanQuestsAddress& address,
                                                                       std::int32_t arenas, std::int32_t shift,
                                                                       std::int32_t refreshes) const {
    // Depends on the address alone. Shift and refreshes change just the arenas, so the tasks stay
    // the same for the whole stage.
    auto board = GetBoardByAddress(address);
    if (!board) return std::nullopt;
    const SetupLeague& league = GetSetupLeague(address);
    // The Var fields hold the range above the base and not the cap: a base of 100 and a cap of 250
    // give 150.
    return ClanQuestsSetup{
        .board = std::move(*board),
        .levels =
            GetSetupLevels(league, GetSetupBoard(address), GetSetupSeed(address.GetSeed(), shift, refreshes), arenas),
        .address = address,
        .shift = shift,
        .refreshes = refreshes,
        .goldBase = league.goldBase,
        .goldVar = league.goldCap - league.goldBase,
        .goldPerSecond = league.goldPerSecond,
        .avatarXpBase = league.avatarXpBase,
        .avatarXpVar = league.avatarXpCap - league.avatarXpBase,
        .avatarXpPerSecond = league.avatarXpPerSecond,
    };
}

// --- Rewards

std::optional<RewardItem> ClanQuestsSetupLevel::GetReward(float battleTime) const {
    if (!reward) return std::nullopt;
    // The factor grows with the length of the battle. With base 2, cap 10 and 0.05 per second, 60
    // seconds give 5 and 300 seconds the cap, so a count of 20 becomes 100 or 200. std::clamp
    // requires that the base isn't above the cap.
    const float factor = std::clamp(static_cast<float>(reward->levelBase) + reward->levelPerSecond * battleTime,
                                    static_cast<float>(reward->levelBase), static_cast<float>(reward->levelCap));
    RewardItem item = reward->rewardItem;
    item.count = Engine::ToInt(static_cast<float>(item.count) * factor);
    return item;
}

std::int32_t ClanQuestsSetup::GetCredits(std::int32_t avatarLevel) {
    // The highest avatar levels that get 1, 2, 3 ... credits.
    constexpr std::int32_t LastLevels[] = {10, 15, 20, 25, 30, 35, 40, 45, 50, 55, 58, 60, 63, 65, 68,
                                           70, 73, 75, 78, 80, 83, 85, 88, 90, 93, 95, 98, 99, 100};
    // Finds the first entry that isn't below the level, so the list must stay sorted. Level 10
    // gets 1 credit, level 11 gets 2 and level 100 gets 29. Anything above runs past the end and
    // gets 30.
    return static_cast<std::int32_t>(std::ranges::lower_bound(LastLevels, avatarLevel) - std::begin(LastLevels)) + 1;
}

std::vector<ClanQuestsSetupSeasonExchangeItem> ClanQuestsSetupData::GetExchangeItems(
    const ClanQuestsAddress& address) const {
    std::vector<ExchangeItem> items;
    if (!IsAddressSupported(address)) return items;
    const auto add = [&](const std::vector<ExchangeItem>& sold, std::int64_t stage) {
        // Copied on purpose: the address is filled in for the caller, while the setup's own items
        // stay without one.
        for (ExchangeItem item : sold) {
            item.ident.address = {address.configuration, address.season, stage};
            items.push_back(std::move(item));
        }
    };
    // The ident carries the number of the league, not the stage of the address. With 5 leagues,
    // stages 5 and 9 both give items with stage 5.
    add(GetSetupBoard(address).exchangeItems, GetLeagueForAddress(address));
    // Stage 0 marks items for the whole season, and keeps them apart from board items with the
    // same index.
    add(GetSetupConfiguration(address).exchangeItems, 0);
    return items;
}

std::vector<RewardItemList> ClanQuestsSetupData::GetAllLeagueRewards() const {
    std::vector<RewardItemList> rewards;
    // In the order of the file, so entry 0 belongs to league 1.
    for (const SetupLeague& league : setupLeagues_) rewards.push_back(league.leagueRewards);
    return rewards;
}

Engine::Markup ClanQuestsSetupData::GetSeasonNameForAddress(const ClanQuestsAddress& address) const {
    // The stage isn't checked, since the name depends on the configuration alone. This also works
    // for an address of which just the season is known.
    if (!address.IsValidSeason() || address.configuration > ConfigurationCount()) {
        Logging::LogError("Trying to get season name when the address is not supported");
        return {};
    }
    return LocalizationManager::Instance().Translate(GetSetupConfiguration(address).seasonNameKey);
}

}  // namespace Qarn

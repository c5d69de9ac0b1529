/*
 * Stores what the player has done in the clan quests: claimed rewards, purchases in the clan's
 * shop, and battle progress that waits for the server. Claims form a tree of stages, rows and
 * slots that grows when something is claimed, while questions about it go through the Find methods
 * and leave it as it is. For the save, each stage is packed into a short string of base 64 digits,
 * whose place in the list is the stage number. Claims carry no season, so the caller must reset
 * them when the season changes.
 */
#include "save/ClanQuestSaveData.h"

#include <algorithm>
#include <optional>

#include "clans/ClanEvents.h"
#include "data/json/JsonFields.h"
#include "framework/Logging.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

namespace {

// The place of a character is its value: ':' is 10, 'A' is 12 and 'z' is 63. Saved rewards depend
// on this order, so it mustn't change.
constexpr std::string_view DIGITS = "0123456789:;ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
constexpr std::size_t REWARDS_FORMAT_VERSION = 1;
constexpr std::size_t MAX_ROWS_AND_SLOTS = 63;  // the largest digit
// Six flags make 64 combinations, as many as there are digits.
constexpr std::size_t SLOTS_PER_DIGIT = 6;

// Reads digits up to the first that is wrong.
class DigitReader {
public:
    explicit DigitReader(std::string_view text) : text_(text) {}

    // Gives nothing at the end of the text, for a character that isn't a digit, and for a digit
    // above max. The first two yield npos, which fails the same comparison.
    std::optional<std::size_t> Next(std::size_t max = MAX_ROWS_AND_SLOTS) {
        const std::size_t digit = position_ < text_.size() ? DIGITS.find(text_[position_++]) : DIGITS.npos;
        return digit <= max ? std::optional(digit) : std::nullopt;
    }

private:
    std::string_view text_;
    std::size_t position_ = 0;
};

struct ExchangeItem final : JsonRecord {
    ClanQuestsExchangeItemIdent ident;
    std::uint32_t count = 0;

private:
    void Fields(JsonFields& f) override {
        f("season", ident.address.season)("stage", ident.address.stage)("index", ident.index)("count", count);
    }
};

// A row or slot must stay below 63, so that the number of them, one higher than the last index,
// still fits into one digit.
bool CanBe(std::int32_t rowOrSlot) {
    const bool canBe = rowOrSlot >= 0 && static_cast<std::size_t>(rowOrSlot) < MAX_ROWS_AND_SLOTS;
    Brimwick::Logging::AssertFormat(canBe, "There is no row or slot {0} in the clan quests", rowOrSlot);
    return canBe;
}

}  // namespace

// Writes the version, the stage's flag and the number of rows, then for each row its flag, the
// number of slots and the slots, six to a digit with the first in the lowest bit. A claimed stage
// with one unclaimed row, whose first and third of three slots are claimed, becomes 111035: the
// last digit is 1 + 4.
std::string ClanQuestRewardsStage::Encode() const {
    std::string text{DIGITS[REWARDS_FORMAT_VERSION], DIGITS[isRewardClaimed], DIGITS[rows.size()]};
    for (const Row& row : rows) {
        text += DIGITS[row.isRewardClaimed];
        text += DIGITS[row.slots.size()];
        for (std::size_t first = 0; first < row.slots.size(); first += SLOTS_PER_DIGIT) {
            std::size_t bits = 0;
            for (std::size_t i = first; i < std::min(first + SLOTS_PER_DIGIT, row.slots.size()); ++i) {
                bits |= static_cast<std::size_t>(row.slots[i]) << (i - first);
            }
            text += DIGITS[bits];
        }
    }
    return text;
}

ClanQuestRewardsStage ClanQuestRewardsStage::Decode(std::string_view text) {
    ClanQuestRewardsStage stage;
    DigitReader digits(text);
    // An empty text has no first digit and fails this test just like another version does. Both
    // give a stage without claims.
    if (digits.Next() != REWARDS_FORMAT_VERSION) return stage;
    const auto isClaimed = digits.Next(1);
    if (!isClaimed) return stage;
    stage.isRewardClaimed = *isClaimed;
    const std::size_t rowCount = digits.Next().value_or(0);
    while (stage.rows.size() < rowCount) {
        // The row is added before its flag is read, so a text that breaks off here leaves an
        // unclaimed row.
        Row& row = stage.rows.emplace_back();
        const auto isRowClaimed = digits.Next(1);
        if (!isRowClaimed) return stage;
        row.isRewardClaimed = *isRowClaimed;
        const auto slotCount = digits.Next();
        if (!slotCount) return stage;
        while (row.slots.size() < *slotCount) {
            const auto bits = digits.Next();
            if (!bits) return stage;
            // The last digit of a row can hold fewer than six slots. Without the second test, 3
            // slots would come back as 6.
            for (std::size_t i = 0; i < SLOTS_PER_DIGIT && row.slots.size() < *slotCount; ++i) {
                row.slots.push_back(*bits >> i & 1);
            }
        }
    }
    return stage;
}

void ClanQuestsProgress::Fields(JsonFields& f) {
    f("id", id)("clan", clan)("increment", increment);
    f("configuration", address.configuration)("season", address.season)("stage", address.stage);
}

void ClanQuestSaveData::Fields(JsonFields& f) {
    RewardsFields(f);
    f("active_configuration", activeConfiguration_)("active_season", activeSeason_);
    f("participant_stage", participantStage_)("shift", shift_)("arena_mask", arenaMask_)("refreshes", refreshes_);
    f("badge_configuration", badgeAddress.configuration)("badge_season", badgeAddress.season);
    f("badge_stage", badgeAddress.stage);
    if (f.IsLoading()) {
        lastSeenShopStage_ = badgeAddress.stage;
        f("badge_shop_stage", lastSeenShopStage_);
    }
    ExchangeItemsFields(f);
    f.OmitEmpty("unsent_progress", unsentProgress_);
}

void ClanQuestSaveData::RewardsFields(JsonFields& f) {
    std::vector<std::string> texts;
    if (!f.IsLoading()) {
        // Stages without claims are written too, as 100, since a stage is found again by its place
        // in the list.
        for (const Stage& stage : stages_) texts.push_back(stage.Encode());
    }
    f.OmitEmpty("rewards", texts);
    if (!f.IsLoading()) return;
    stages_.clear();
    for (const std::string& text : texts) stages_.push_back(Stage::Decode(text));
}

// The map has a compound key, so it goes through a list of flat records that carry parts of the
// key beside the count.
void ClanQuestSaveData::ExchangeItemsFields(JsonFields& f) {
    std::vector<ExchangeItem> items;
    if (!f.IsLoading()) {
        for (const auto& [ident, count] : exchangeItems_) {
            ExchangeItem& item = items.emplace_back();
            item.ident = ident;
            item.count = count;
        }
    }
    f.OmitEmpty("exchange_items", items);
    if (!f.IsLoading()) return;
    exchangeItems_.Clear();
    for (const ExchangeItem& item : items) exchangeItems_.Set(item.ident, item.count);
}

void ClanQuestSaveData::SetLastSeenShopStage(std::int64_t stage) {
    lastSeenShopStage_ = stage;
    GlobalNotifier::Instance().TriggerAndReport(ClanQuestShopCountChangedEvent());
}

// --- Rewards

ClanQuestSaveData::Stage* ClanQuestSaveData::GetOrAddStage(std::int64_t stage) {
    if (stage < 0 || stage > ClanQuestsAddress::MAX_STAGES_PER_SEASON) {
        Brimwick::Logging::LogErrorFormat("There is no stage {0} in the clan quests", stage);
        return nullptr;
    }
    const auto index = static_cast<std::size_t>(stage);
    // The stage number is the index itself: claiming stage 3 in an empty list makes four entries.
    // Growing can move the stages, so a pointer from an earlier call may no longer hold.
    if (index >= stages_.size()) stages_.resize(index + 1);
    return &stages_[index];
}

ClanQuestSaveData::Stage::Row* ClanQuestSaveData::GetOrAddRow(std::int64_t stage, std::int32_t row) {
    // The row is tested first, so that a wrong one doesn't add a stage.
    Stage* parent = CanBe(row) ? GetOrAddStage(stage) : nullptr;
    if (!parent) return nullptr;
    const auto index = static_cast<std::size_t>(row);
    if (index >= parent->rows.size()) parent->rows.resize(index + 1);
    return &parent->rows[index];
}

void ClanQuestSaveData::ClaimStage(std::int64_t stage) {
    if (Stage* found = GetOrAddStage(stage)) Set(found->isRewardClaimed, true);
}

void ClanQuestSaveData::ClaimStage(std::int64_t stage, std::int32_t row) {
    if (Stage::Row* found = GetOrAddRow(stage, row)) Set(found->isRewardClaimed, true);
}

void ClanQuestSaveData::ClaimStage(std::int64_t stage, std::int32_t row, std::int32_t slot) {
    Stage::Row* found = CanBe(slot) ? GetOrAddRow(stage, row) : nullptr;
    if (!found) return;
    const auto index = static_cast<std::size_t>(slot);
    if (index >= found->slots.size()) found->slots.resize(index + 1);
    // A vector of bools can't give a reference to a bool, so Set can't take this one and the hook
    // is called by hand.
    found->slots[index] = true;
    modified_();
}

const ClanQuestSaveData::Stage* ClanQuestSaveData::FindStage(std::int64_t stage) const {
    return stage >= 0 && stage < std::ssize(stages_) ? &stages_[static_cast<std::size_t>(stage)] : nullptr;
}

const ClanQuestSaveData::Stage::Row* ClanQuestSaveData::FindRow(std::int64_t stage, std::int32_t row) const {
    const Stage* parent = FindStage(stage);
    const bool isThere = parent && row >= 0 && row < std::ssize(parent->rows);
    return isThere ? &parent->rows[static_cast<std::size_t>(row)] : nullptr;
}

bool ClanQuestSaveData::HasClaimedStage(std::int64_t stage) const {
    const Stage* found = FindStage(stage);
    return found && found->isRewardClaimed;
}

bool ClanQuestSaveData::HasClaimedStage(std::int64_t stage, std::int32_t row) const {
    const Stage::Row* found = FindRow(stage, row);
    return found && found->isRewardClaimed;
}

bool ClanQuestSaveData::HasClaimedStage(std::int64_t stage, std::int32_t row, std::int32_t slot) const {
    const Stage::Row* found = FindRow(stage, row);
    return found && slot >= 0 && slot < std::ssize(found->slots) && found->slots[static_cast<std::size_t>(slot)];
}

void ClanQuestSaveData::ResetRewardStages() {
    stages_.clear();
    modified_();
}

// --- The clan's shop

std::uint32_t ClanQuestSaveData::GetExchangeItemsCount(const ClanQuestsExchangeItemIdent& item) const {
    const std::uint32_t* count = exchangeItems_.Find(item);
    return count ? *count : 0;
}

void ClanQuestSaveData::IncreaseExchangeItemCount(const ClanQuestsExchangeItemIdent& item) {
    ++exchangeItems_.GetOrAdd(item);
    modified_();
}

void ClanQuestSaveData::ResetExchangeItems() {
    exchangeItems_.Clear();
    modified_();
}

// --- Battles

void ClanQuestSaveData::AddProgress(ClanQuestsProgress progress) {
    unsentProgress_.push_back(std::move(progress));
    modified_();
}

void ClanQuestSaveData::RemoveProgress(const std::string& id) {
    // Drops each entry with this id and keeps the order of the rest, as UnsentProgress promises
    // the oldest first.
    std::erase_if(unsentProgress_, [&](const ClanQuestsProgress& progress) { return progress.id == id; });
    modified_();
}

}  // namespace Qarn

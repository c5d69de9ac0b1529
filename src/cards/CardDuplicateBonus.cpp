/*
 * Reads the bonuses that a card gets for duplicates from the words of a configuration row,
 * computes their values and finds the text that shows them. The constructor hands the row to a
 * keyword table, whose handlers share one BonusRow. A "target", "score" or "score_x" word selects
 * where the "cap", "linear" and "power" words after it are stored, so the order of words matters.
 * Evaluate later turns a number of duplicates into a value, and the utility class turns a stat's
 * name and a value into translated markup.
 */
#include "cards/CardDuplicateBonus.h"

#include <algorithm>
#include <cmath>

#include "cards/attributes/AttributeUtils.h"
#include "data/rowformat/RowKeywords.h"
#include "engine/base/Format.h"
#include "framework/Logging.h"
#include "localization/LocalizationManager.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// The state of reading a row. Each curve belongs to the target before it.
struct BonusRow {
    CardDuplicateBonus& bonus;
    CardDuplicateBonusTarget* target = nullptr;
    CardDuplicateBonusTarget unused;  // takes curves that come before any target

    CardDuplicateBonusTarget& Target() { return target ? *target : unused; }
};

void ReadTarget(BonusRow& bonus, RowReader& row) {
    // Clearing the selection first means that, if the name is missing, later curves land in
    // `unused` instead of changing the previous target.
    bonus.target = nullptr;
    if (!row.HasMore()) return Logging::LogError("Invalid rowParams to parse card duplicate bonus target");
    // Points into the map. Only this function adds targets, and it replaces the pointer each time,
    // so no insertion happens while an older pointer is still in use.
    bonus.target = &bonus.bonus.targets.Set(row.Word(), {});
}

// Writes only the curve's own fields, so "cap" may stand before or after "linear" within a target.
void ReadLinear(BonusRow& bonus, RowReader& row) {
    bonus.Target().curveType = CardDuplicateBonusTargetCurveType::LINEAR;
    bonus.Target().linearA = row.Float();
}

// The exponent comes first, then the factor: "power 0.5 3" sets powerX to 0.5 and powerA to 3.
void ReadPower(BonusRow& bonus, RowReader& row) {
    bonus.Target().curveType = CardDuplicateBonusTargetCurveType::POWER;
    bonus.Target().powerX = row.Float();
    bonus.Target().powerA = row.Float();
}

const RowKeywords<BonusRow>& Keywords() {
    // Built once and shared by all rows, so handlers must keep their state in the BonusRow.
    // "score" and "score_x" take no words themselves; emplace() starts them with default values,
    // even when the row repeats them.
    static const RowKeywords<BonusRow> keywords = {
        {"icon", [](BonusRow& bonus, RowReader& row) { bonus.bonus.iconFrame = row.Text(); }},
        {"title", [](BonusRow& bonus, RowReader& row) { bonus.bonus.titleKey = row.Text(); }},
        {"text", [](BonusRow& bonus, RowReader& row) { bonus.bonus.textKey = row.Text(); }},
        {"target", ReadTarget},
        {"score", [](BonusRow& bonus, RowReader&) { bonus.target = &bonus.bonus.scoreTarget.emplace(); }},
        {"score_x", [](BonusRow& bonus, RowReader&) { bonus.target = &bonus.bonus.scoreXTarget.emplace(); }},
        {"cap", [](BonusRow& bonus, RowReader& row) { bonus.Target().cap = row.Int(); }},
        {"linear", ReadLinear},
        {"power", ReadPower},
    };
    return keywords;
}

}  // namespace

// With cap 10 and linearA 5, 12 duplicates count as 10 and give 50. With no cap, powerX 0.5 and
// powerA 3, 4 duplicates give 2 * 3 = 6.
float CardDuplicateBonusTarget::Evaluate(std::int32_t duplicates) const {
    // Without the test for 0, std::min would reduce the count to 0 for targets that have no limit.
    const auto count = static_cast<float>(cap != 0 ? std::min(cap, duplicates) : duplicates);
    switch (curveType) {
        case CardDuplicateBonusTargetCurveType::LINEAR:
            return linearA * count;
        case CardDuplicateBonusTargetCurveType::POWER:
            return std::pow(count, powerX) * powerA;
    }
    return 0;
}

CardDuplicateBonus::CardDuplicateBonus(RowParams row) {
    // Skips "dup_bonus" and the name of the bonus, which the caller has already used.
    constexpr int START_INDEX = 2;
    BonusRow bonus{*this, nullptr, {}};
    RowReader words(row, START_INDEX);
    while (words.HasMore()) {
        // Word() in the log call also takes a word from the row, so the log has a part in how the
        // loop advances.
        if (!Keywords().Read(bonus, words)) Logging::LogErrorFormat("Failed to parse key {0}", words.Word());
    }
}

// The result points to string literals, so it stays valid however long the caller keeps it.
std::string_view CardDuplicateBonusUtils::GetCardDuplicateBonusTargetValueTextKey(std::string_view target) {
    // Some keys end like printf formats. These endings are part of the keys.
    static const Engine::OrderedMap<std::string, std::string_view> keys{
        {"damage_x", "CARD_DUP_BONUS_TARGET_VALUE_DAMAGE_GENERIC"},
        {"health", "CARD_DUP_BONUS_TARGET_VALUE_HEALTH"},
        {"health_x", "CARD_DUP_BONUS_TARGET_VALUE_HEALTH_X"},
        {"pierce_0", "CARD_DUP_BONUS_TARGET_VALUE_PIERCE_0"},
        {"pierce_1", "CARD_DUP_BONUS_TARGET_VALUE_PIERCE_1"},
        {"pierce_2", "CARD_DUP_BONUS_TARGET_VALUE_PIERCE_2"},
        {"multipliers_all", "CARD_DUP_BONUS_TARGET_VALUE_MULTIPLIERS_ALL"},
        {"multipliers_mino", "CARD_DUP_BONUS_TARGET_VALUE_MULTIPLIERS_MINO"},
        {"multipliers_undead", "CARD_DUP_BONUS_TARGET_VALUE_MULTIPLIERS_UNDEAD"},
        {"multipliers_bird", "CARD_DUP_BONUS_TARGET_VALUE_MULTIPLIERS_BIRD"},
        {"multipliers_iron", "CARD_DUP_BONUS_TARGET_VALUE_MULTIPLIERS_IRON"},
        {"duration", "CARD_DUP_BONUS_TARGET_VALUE_DURATION+.1f"},
        {"duration_x", "CARD_DUP_BONUS_TARGET_VALUE_DURATION_X_%+.1f"},
        {"distance", "CARD_DUP_BONUS_TARGET_VALUE_DISTANCE+.1f"},
        {"distance_x", "CARD_DUP_BONUS_TARGET_VALUE_DISTANCE_X_%+.1f"},
        {"mana", "CARD_DUP_BONUS_TARGET_VALUE_MANA_%+.1f"},
        {"mana_x", "CARD_DUP_BONUS_TARGET_VALUE_MANA_X_%+.1f"},
    };
    const std::string_view* key = keys.Find(target);
    return key ? *key : "";
}

Engine::Markup CardDuplicateBonusUtils::GetCardDuplicateBonusTargetValueText(std::string_view target, float value) {
    const std::string_view key = GetCardDuplicateBonusTargetValueTextKey(target);
    // An unknown stat gives empty markup without an error in the log.
    if (key.empty()) return {};
    // Bonuses against a faction are factors, but players read percentages.
    const Engine::FormatArgument shownValue(target.starts_with("multipliers_") ? value * 100 : value);
    return LocalizationManager::Instance().Translate(key,
                                                     {shownValue.ToText(AttributeUtils::FLOATING_POINT_STRING_FORMAT)});
}

}  // namespace Qarn

/*
 * Maps the keywords of a level's file to the members they set. Parse gets one row at a time, drops
 * it if it is meant for another difficulty, and looks its keyword up in one of two tables,
 * depending on whether the row names a difficulty. Rows take effect at once, which makes their
 * order matter: a group joins the last wave read and uses the graph, the power level and the group
 * factors known by then, so those rows have to come before it. PostprocessParse completes what
 * needs the whole file.
 */
#include <algorithm>

#include "combat/units/UnitType.h"
#include "data/rowformat/RowKeywords.h"
#include "data/rowformat/ZothgridFileLoader.h"
#include "engine/base/Color.h"
#include "framework/Logging.h"
#include "levels/LevelData.h"
#include "levels/ReadSeconds.h"
#include "shell/utils/StringToEnumMapUtils.h"

// What the rows of a level's file set.
namespace Qarn {

using Brimwick::Logging;

namespace {

// Splits a keyword that only counts at one difficulty: "hearts_hard" into "hearts" and Hard.
std::pair<std::string_view, std::optional<LevelDifficulty>> SplitDifficulty(std::string_view keyword) {
    static const auto difficulties = StringToEnumMapUtils::MembersInLowerCase<LevelDifficulty>();
    const auto underscore = keyword.rfind('_');
    if (underscore == std::string_view::npos) return {keyword, std::nullopt};
    const LevelDifficulty* difficulty = difficulties.Find(keyword.substr(underscore + 1));
    // In "power_level" the part after the last underscore is no difficulty, so the keyword stays
    // whole.
    if (!difficulty) return {keyword, std::nullopt};
    return {keyword.substr(0, underscore), *difficulty};
}

void ReadLives(std::int32_t& lives, RowReader& row) {
    const std::int32_t number = row.Int();
    // An invalid number leaves the earlier value in place.
    if (number < 1) return Logging::LogErrorFormat("A player can't have {0} lives", number);
    lives = number;
}

RewardItemList ReadRewardForEachStar(RowReader& row) {
    RewardItemList rewards = ReadRewards(row);
    if (rewards.size() != Constants::Stars::THREE) {
        Logging::LogErrorFormat("A level needs a reward for each of three stars, not {0}", rewards.size());
    }
    return rewards;
}

void ReadCardPool(std::vector<FuseEvolveCardIdent>& cards, RowReader& row) {
    while (row.Left() >= 2) {
        // Braces evaluate their values from left to right, so the id is read before the rarity,
        // which the arguments of a function call wouldn't guarantee.
        const FuseEvolveCardIdent card{static_cast<CardBaseId>(row.Int()), static_cast<CardRarity>(row.Int())};
        if (Engine::Enum::Has(card.baseId) && Engine::Enum::Has(card.rarity)) {
            cards.push_back(card);
        } else {
            Logging::LogErrorFormat("There is no card {0}", card.GetLoggingString());
        }
    }
}

// Gives a level the map and the look of another one, but not its enemies, script and rewards.
void ReadMapOf(const std::string& name, LevelData& level) {
    struct MapRows final : IZothgridRowParser {
        explicit MapRows(LevelData& level) : level(level) {}
        void Parse(RowParams row) override {
            constexpr std::string_view Keywords[] = {
                "title",         "sheet",        "music",      "time",         "tone",          "rain",
                "road",          "background",   "night",      "scale",        "unit_z",        "item",
                "subitem",       "graph",        "path",       "wallgraph",    "collision_map", "shadow",
                "night_factors", "avatar_nodes", "avatar_tag", "path_footmark"};
            // Accepted rows act as if they stood in place of `map_of`. Names have to match
            // exactly, so rows with a difficulty suffix are dropped, and as `map_of` isn't listed,
            // the other file can't pull in a third.
            if (std::ranges::find(Keywords, row[0]) != std::end(Keywords)) level.Parse(row);
        }
        LevelData& level;
    } rows(level);
    ZothgridFileLoader::ParseFromResources("level/" + name, rows);
}

}  // namespace

const RowKeywords<LevelData>& LevelData::DifficultyKeywords() {
    using L = LevelData;
    // Rows such as "mana_hard" find their setter here. Except for "group", these keywords are
    // missing from Keywords(), so "mana" without a difficulty is logged as unsupported.
    static const RowKeywords<L> keywords = {
        {"level_id", &L::levelId_},
        {"difficulty_rating", &L::difficultyRating_},
        {"power_level", &L::powerLevel_},
        {"hearts", [](L& level, RowReader& row) { ReadLives(level.hearts_, row); }},
        {"mana", &L::mana_},
        {"reward", [](L& level, RowReader& row) { level.reward_ = ReadRewardForEachStar(row); }},
        {"reward_gold", &L::rewardGold_},
        {"avatar_xp", &L::avatarXp_},
        {"affinity_factors",
         [](L& level, RowReader& row) { level.autoPickInfo_.affinityFactors = Qarn::AffinityFactors(row.Row()); }},
        {"card_pool", [](L& level, RowReader& row) { ReadCardPool(level.cardPool_, row); }},
        {"group_factors", &L::groupFactors_},
        {"group", &L::ReadGroup},
    };
    return keywords;
}

const RowKeywords<LevelData>& LevelData::Keywords() {
    using L = LevelData;
    // Accepts a row without reading it, so that Parse doesn't log its keyword as unsupported.
    constexpr auto Ignore = [](L&, RowReader&) {};
    static const RowKeywords<L> keywords = {
        // Enemies
        {"wave", [](L& level, RowReader& row) { level.waves_.emplace_back().Parse(row); }},
        {"group", &L::ReadGroup},
        {"group_harder",
         [](L& level, RowReader& row) {
             // Adds the group at every difficulty except Normal, whereas a suffix such as "_hard"
             // picks just one.
             if (level.difficulty_ != LevelDifficulty::Normal) level.ReadGroup(row);
         }},
        {"show_new_unit_info", [](L& level, RowReader& row) { level.showNewUnitInfo_ = row.Int() != 0; }},
        {"arena", &L::arena_},
        {"arena_wave_seconds", [](L& level, RowReader& row) { level.arena_.waveSeconds = ReadSeconds(row); }},
        {"bandsetup", &L::ReadBandSetup},
        {"arena_wave_indicators", &L::arenaWaveIndicators_},
        {"arena_defend_indicators", &L::arenaDefendIndicators_},

        // Cards
        {"prohibit_units", [](L& level, RowReader&) { level.autoPickInfo_.prohibitUnits = true; }},
        {"prohibit_towers", [](L& level, RowReader&) { level.autoPickInfo_.prohibitTowers = true; }},
        {"prohibit_spells", [](L& level, RowReader&) { level.autoPickInfo_.prohibitSpells = true; }},
        {"prohibit_scouts", &L::prohibitScouts_},

        // Map
        {"scale", [](L& level, RowReader& row) { level.scale_ = std::max(row.Float(), 0.1f); }},
        {"unit_z", &L::unitZ_},
        {"item", [](L& level, RowReader& row) { level.items_.ParseLevelItem(row); }},
        {"subitem", [](L& level, RowReader& row) { level.items_.ParseLevelItem(row); }},
        {"map_of", [](L& level, RowReader& row) { ReadMapOf(row.Text(), level); }},
        {"graph", &L::graph_},
        {"path", [](L& level, RowReader& row) { level.GetPathway(row.Word()); }},
        {"wallgraph", &L::wallgraph_},
        {"collision_map", &L::collisionMap_},
        {"avatar_nodes", &L::avatarNodes_},
        {"avatar_tag", &L::avatarTag_},

        // Script
        {"action",
         [](L& level, RowReader& row) {
             if (auto action = BattleAction::Create(row.Row())) level.actions_.push_back(std::move(action));
         }},
        {"trigger",
         [](L& level, RowReader& row) {
             // Parsed in place and removed again on failure, so `triggers_` keeps only triggers
             // that could be read.
             if (!level.triggers_.emplace_back().Parse(row)) level.triggers_.pop_back();
         }},
        {"cutscene", &L::cutScene_},

        // Look and sound
        {"title", &L::titleKey_},
        {"sheet", [](L& level, RowReader& row) { level.sheets_.push_back(row.FileName()); }},
        {"music", &L::musicId_},
        {"time", &L::time_},
        {"tone", &L::tone_},
        {"rain", &L::rain_},
        {"road", &L::road_},
        {"background", &L::background_},
        {"night", &L::night_},
        {"night_factors", &L::nightFactor_},
        {"shadow", &L::shadow_},
        {"path_footmark", [](L& level, RowReader& row) { level.pathFootmark_ = row.ByteColor(); }},

        {"luck", &L::luck_},

        // Have no effect
        {"domain_damage_factors", Ignore},
        {"fadein", Ignore},
        {"help_chatter", Ignore},
        {"noise", Ignore},
        {"recommended_cards", Ignore},
        {"thunder", Ignore},
        {"tutorial", Ignore},
        {"wind", Ignore},
    };
    return keywords;
}

void LevelData::Parse(RowParams row) {
    const auto [keyword, difficulty] = SplitDifficulty(row[0]);
    // Rows for other difficulties are skipped before the lookup, so a wrong keyword in them is
    // only logged when their own difficulty is loaded.
    if (difficulty && difficulty != difficulty_) return;
    // The reader starts at word 0 because the tables take the keyword from it, so the suffix has
    // to be gone by then: "group_hard" is found as "group".
    row[0] = keyword;
    RowReader words(row, 0);
    if (!(difficulty ? DifficultyKeywords() : Keywords()).Read(*this, words)) {
        Logging::LogErrorFormat("Not supported key {0}", keyword);
    }
}

void LevelData::ReadGroup(RowReader& row) {
    if (waves_.empty()) return Logging::LogErrorFormat("A group has no wave before it");
    GroupLevelData group;
    group.Parse(row.Row());
    if (!UnitType::HasBestiaryUnitType(group.bestiaryUnitTypeKey)) return;
    const UnitType& type = *UnitType::GetBestiaryUnitType(group.bestiaryUnitTypeKey);
    // Counts the number in the file, before ApplyFactor changes it.
    if (group.allegiance == Allegiance::ENEMY) autoPickInfo_.unitsInfo.AddUnitType(type, group.number);

    if (difficulty_ != LevelDifficulty::Normal && !groupFactors_.empty()) {
        // With the factors 1.5 and 2, the third group gets 1.5 again. A boss also uses up a turn,
        // though its group isn't enlarged.
        const float factor = groupFactors_[nextGroupFactor_++ % groupFactors_.size()];
        const bool costsManyLives = type.wards > 2;
        // ApplyFactor divides by the factor, so 0 is replaced by 1. Even a factor of 1 has an
        // effect: it puts a group without delay into a single row.
        if (!type.boss) group.ApplyFactor(factor == 0 || costsManyLives ? 1 : factor);
    }

    const Pathway* path = GetPathway(group.pathKey);
    if (!path) return;
    // The groups share one generator, so moving or adding a row can change the random values of
    // the groups after it.
    const auto spawns = SpawnUnitData::CreateFromGroup(group, type, powerLevel_, *path, 0, random_);
    // Appended in the order of the rows; PostprocessParse sorts them by time.
    waves_.back().spawns.insert(waves_.back().spawns.end(), spawns.begin(), spawns.end());
}

void LevelData::ReadBandSetup(RowReader& row) {
    // Read into a local first, so that a setup without files never enters `bandSetups_`, from
    // which PostprocessParse fetches the bands.
    BandSetupLevelData setup;
    ReadValue(row, setup);
    if (setup.bandFileNames.empty()) return Logging::LogErrorFormat("A band setup needs a file of bands");
    bandSetups_.push_back(std::move(setup));
}

}  // namespace Qarn

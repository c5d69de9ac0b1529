#include "server/ClanQuestsService.h"

#include <algorithm>
#include <optional>
#include <stdexcept>
#include <utility>

#include "engine/base/DateTime.h"

namespace Qarn {

namespace {

constexpr std::int64_t Hour = 3600 * std::int64_t{1'000'000'000}, Day = 24 * Hour;
constexpr std::int64_t SeasonLength = 28 * Day, ShortestStage = 36 * Hour;
constexpr std::int64_t WaitAfterLeaving = Day;
// Games can report a battle so long after its season, or after the player has left the clan.
constexpr std::int64_t Grace = Day;
constexpr std::int64_t KeptSeasons = 3;
constexpr std::int64_t MostParticipants = 50;  // everybody in a clan

constexpr const char* Tables = R"(
CREATE TABLE IF NOT EXISTS clan_quests (
    clan TEXT PRIMARY KEY, season INTEGER, stage INTEGER, begin INTEGER, is_complete INTEGER, version INTEGER);
CREATE TABLE IF NOT EXISTS clan_quest_boards (
    clan TEXT, season INTEGER, stage INTEGER, player TEXT, player_name TEXT, avatar TEXT, board TEXT,
    PRIMARY KEY (clan, season, stage, player)) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS quest_boards_of_player ON clan_quest_boards (player);
CREATE INDEX IF NOT EXISTS quest_boards_of_season ON clan_quest_boards (season);
CREATE TABLE IF NOT EXISTS clan_quest_battles (
    player TEXT, battle TEXT, season INTEGER, increment TEXT, PRIMARY KEY (player, battle)) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS clan_quest_leavers (player TEXT PRIMARY KEY, stamp INTEGER) WITHOUT ROWID;
-- With this as a column of the other table, older versions of the game couldn't add rows to it any more.
CREATE TABLE IF NOT EXISTS clan_quest_last_clans (player TEXT PRIMARY KEY, clan TEXT) WITHOUT ROWID;
)";

ClanQuestsBoard Decode(const ClanQuestsSetupBoard& setup, const std::string& text) {
    try {
        return ClanQuestsBoard::DecodeBoard(setup, text);
    } catch (const std::invalid_argument&) {
        throw ClanFailure{ClanResult::FailureUnknown};  // so that the game doesn't send it again
    }
}

}  // namespace

ClanQuestsService::ClanQuestsService(Database& db, std::shared_ptr<const ClanQuestsSetupData> setup)
    : db_(db), setup_(std::move(setup)) {
    db_.CreateTables(Tables);
}

// --- Which board a clan plays

ClanQuestsAddress ClanQuestsService::AddressOf(std::int64_t season, std::int64_t stage) const {
    const std::int32_t configurations = setup_->ConfigurationCount();
    return configurations == 0 ? ClanQuestsAddress() : ClanQuestsAddress{season % configurations + 1, season, stage};
}

ClanQuestsService::Stage ClanQuestsService::GetStage(const std::string& clan, std::int64_t now) {
    const std::int64_t season = now / SeasonLength;
    // Usually there is no board yet. But the clock may have been wrong for a while.
    const std::int64_t lastStage =
        db_("SELECT max(stage) FROM clan_quest_boards WHERE clan = ? AND season = ?", clan, season).Int(0);
    Stage stage{.address = AddressOf(season, std::max<std::int64_t>(lastStage, 1)), .begin = now};
    if (auto row = db_("SELECT season, stage, begin, is_complete, version FROM clan_quests WHERE clan = ?", clan)) {
        stage.version = row.Int(4);
        if (row.Int(0) == season) {
            const bool isOver = row.Int(3) != 0 && now >= row.Int(2) + ShortestStage &&
                                row.Int(1) < ClanQuestsAddress::MAX_STAGES_PER_SEASON;
            stage.address.stage = row.Int(1) + isOver;
            if (!isOver) {
                stage.begin = row.Int(2);
                stage.isComplete = row.Int(3) != 0;
                return stage;
            }
        }
    }
    ++stage.version;
    const bool isFirstOfSeason = !db_("SELECT 1 FROM clan_quests WHERE season = ?", season);
    db_("INSERT OR REPLACE INTO clan_quests VALUES (?, ?, ?, ?, 0, ?)", clan, season, stage.address.stage, stage.begin,
        stage.version);
    db_("DELETE FROM clan_quest_boards WHERE clan = ? AND season < ?", clan, season - KeptSeasons);
    // The rewards of a clan that has ended may still wait for its former members. To look for such boards takes long if
    // there are many of clans in which nobody plays any more.
    if (isFirstOfSeason) {
        db_("DELETE FROM clan_quest_boards WHERE season < ? AND clan NOT IN (SELECT id FROM clans)",
            season - KeptSeasons);
    }
    return stage;
}

void ClanQuestsService::AddHeader(Json& summary, const std::string& clan, std::int64_t now) {
    const Stage stage = GetStage(clan, now);
    const std::int64_t season = now / SeasonLength;
    const std::pair<const char*, std::int64_t> members[] = {
        {"Configuration", stage.address.configuration},
        {"Season", stage.address.season},
        {"Stage", stage.address.stage},
        {"SeasonBeginNanostamp", season * SeasonLength},
        {"SeasonEndNanostamp", (season + 1) * SeasonLength},
        {"StageBeginNanostamp", stage.begin},
        {"StageEarliestEndNanostamp", stage.begin + ShortestStage},
    };
    for (const auto& [key, value] : members) summary.Add(std::string("ClanQuestsActive") + key, value);
    summary.Add("ClanQuestsActiveStageCompleted", stage.isComplete);
    summary.Add("ClanQuestsVersion", stage.version);
}

Json ClanQuestsService::GetSetup(std::int64_t now) const {
    const std::int64_t season = now / SeasonLength;
    const auto date = [](std::int64_t stamp) {
        return Engine::DateTime::FromUnixSeconds(stamp / 1'000'000'000).ToText();
    };
    return Json::Object("Configuration", AddressOf(season, 1).configuration, "Season", season, "StartDate",
                        date(season * SeasonLength), "EndDate", date((season + 1) * SeasonLength));
}

// --- Boards

// A board that the clan has never played is empty. What former members have done stays, but they don't take the places
// of new ones. Who has no clan any more sees the board of the last one, whose rewards may still wait.
Json ClanQuestsService::GetBoard(const ServerCall& call, const Player& me) const {
    const std::int64_t season = call.Number("season"), stage = call.Number("stage");
    std::string clan = me.clan;
    if (clan.empty()) {
        auto last =
            db_("SELECT clan FROM clan_quest_boards WHERE player = ?1 AND season = ?2 AND stage = ?3 "
                "ORDER BY clan = (SELECT clan FROM clan_quest_last_clans WHERE player = ?1) DESC",
                me.name, season, stage);
        if (last) clan = last.Text(0);
    }
    const std::int64_t formerMembers =
        db_("SELECT count(*) FROM clan_quest_boards WHERE clan = ?1 AND season = ?2 AND stage = ?3 "
            "AND player NOT IN (SELECT name FROM clan_players WHERE clan = ?1)",
            clan, season, stage)
            .Int(0);
    Json players = Json::Array();
    for (auto row = db_("SELECT player, player_name, avatar, board FROM clan_quest_boards WHERE clan = ? AND season = "
                        "? AND stage = ?",
                        clan, season, stage);
         row; row.Next()) {
        players.Append(Json::Object("PlayerUserId", row.Text(0), "PlayerName", row.Text(1), "Avatar", row.Text(2),
                                    "Board", row.Text(3)));
    }
    return Json::Object("ClanIdentifier", clan, "MaxParticipants", MostParticipants + formerMembers, "ClanQuestPlayers",
                        std::move(players));
}

ClanQuestsBoard ClanQuestsService::GetSum(const std::string& clan, const ClanQuestsAddress& address,
                                          const ClanQuestsSetupBoard& setup) const {
    ClanQuestsBoard sum;
    for (auto row = db_("SELECT board FROM clan_quest_boards WHERE clan = ? AND season = ? AND stage = ?", clan,
                        address.season, address.stage);
         row; row.Next()) {
        sum += Decode(setup, row.Text(0));
    }
    return sum;
}

bool ClanQuestsService::TakesPart(const Player& player, const std::string& clan,
                                  const ClanQuestsAddress& address) const {
    return static_cast<bool>(
        db_("SELECT 1 FROM clan_quest_boards WHERE clan = ? AND season = ? AND stage = ? AND player = ?", clan,
            address.season, address.stage, player.name));
}

void ClanQuestsService::CheckAccess(const Player& me, const std::string& clan, const ClanQuestsAddress& address,
                                    std::int64_t now) {
    if (now >= (address.season + 1) * SeasonLength + Grace) throw ClanFailure{ClanResult::FailureQuestsInvalidAddress};
    const bool isMember = !clan.empty() && me.clan == clan;
    if (TakesPart(me, clan, address)) {
        if (!isMember && now >= CanJoinFrom(me.name) - WaitAfterLeaving + Grace) {
            throw ClanFailure{ClanResult::InvalidPlayerState};
        }
        return;
    }
    if (!isMember) throw ClanFailure{ClanResult::InvalidPlayerState};
    if (now < CanJoinFrom(me.name)) throw ClanFailure{ClanResult::FailureQuestsWaitingPeriod};
    if (GetStage(clan, now).address != address) throw ClanFailure{ClanResult::FailureQuestsInvalidAddress};
}

Json ClanQuestsService::SendProgress(const ServerCall& call, const Player& me, std::int64_t now) {
    const std::string &clan = call.Field("clan"), &battle = call.Field("battle");
    constexpr std::size_t LongestBattle = 100, LongestAvatar = 1000;  // bytes
    if (battle.size() > LongestBattle || call.Field("avatar").size() > LongestAvatar) {
        throw ClanFailure{ClanResult::FailureUnknown};
    }
    const ClanQuestsAddress address = AddressOf(call.Number("season"), call.Number("stage"));
    // After the clock was ahead, there are boards of a season that is still to come.
    const bool hasBegun = address.season <= now / SeasonLength || TakesPart(me, clan, address);
    const bool canExist = hasBegun && address.stage <= ClanQuestsAddress::MAX_STAGES_PER_SEASON;
    const auto setup = canExist ? setup_->GetBoardByAddress(address) : std::nullopt;
    if (!setup) throw ClanFailure{ClanResult::FailureQuestsInvalidAddress};
    if (auto counted =
            db_("SELECT increment FROM clan_quest_battles WHERE player = ? AND battle = ?", me.name, battle)) {
        return Json::Object("Increment", counted.Text(0));
    }
    CheckAccess(me, clan, address, now);

    ClanQuestsBoard sum = GetSum(clan, address, *setup), increment;
    const ClanQuestsBoard sent = Decode(*setup, call.Field("increment"));
    bool isComplete = true;
    setup->Iterate([&](const ClanQuestsSetupSlot& slot, std::size_t row, std::size_t index) {
        const std::int64_t toDo = std::max<std::int64_t>(slot.quest->total - sum.GetValueForRow(row, index), 0);
        const std::int64_t done = std::clamp<std::int64_t>(sent.GetValueForRow(row, index), 0, toDo);
        increment.GetOrCreateSlot(row, index) = done;
        isComplete = isComplete && done == toDo;
    });
    const std::string counted = increment.Encode(*setup);
    const bool hasCounted = !increment.IsEmpty();
    if (auto mine =
            db_("SELECT board FROM clan_quest_boards WHERE clan = ? AND season = ? AND stage = ? AND player = ?", clan,
                address.season, address.stage, me.name)) {
        increment += Decode(*setup, mine.Text(0));
    }
    db_("INSERT OR REPLACE INTO clan_quest_boards VALUES (?, ?, ?, ?, ?, ?, ?)", clan, address.season, address.stage,
        me.name, me.displayName, call.Field("avatar"), increment.Encode(*setup));
    db_("UPDATE clan_quests SET version = version + 1, is_complete = is_complete OR (? AND season = ? AND stage = ?) "
        "WHERE clan = ?",
        std::int64_t{isComplete}, address.season, address.stage, clan);
    if (!battle.empty() && hasCounted) {  // anybody could invent thousands of others
        db_("DELETE FROM clan_quest_battles WHERE player = ? AND season < ?", me.name, address.season - 1);
        db_("INSERT INTO clan_quest_battles VALUES (?, ?, ?, ?)", me.name, battle, address.season, counted);
    }
    return Json::Object("Increment", counted);
}

// --- Players who leave

std::int64_t ClanQuestsService::CanJoinFrom(const std::string& player) const {
    auto row = db_("SELECT stamp FROM clan_quest_leavers WHERE player = ?", player);
    return row ? row.Int(0) + WaitAfterLeaving : 0;
}

void ClanQuestsService::HandleLeft(const std::string& player, const std::string& clan, std::int64_t now) {
    db_("INSERT OR REPLACE INTO clan_quest_leavers (player, stamp) VALUES (?, ?)", player, now);
    db_("INSERT OR REPLACE INTO clan_quest_last_clans VALUES (?, ?)", player, clan);
}

void ClanQuestsService::HandleDisbanded(const std::string& clan) {
    db_("DELETE FROM clan_quests WHERE clan = ?", clan);
}

void ClanQuestsService::RemovePlayer(const std::string& player) {
    db_("UPDATE clan_quest_boards SET player = hex(randomblob(8)), player_name = '', avatar = '' WHERE player = ?",
        player);
    db_("DELETE FROM clan_quest_battles WHERE player = ?", player);
    db_("DELETE FROM clan_quest_leavers WHERE player = ?", player);
    db_("DELETE FROM clan_quest_last_clans WHERE player = ?", player);
}

}  // namespace Qarn

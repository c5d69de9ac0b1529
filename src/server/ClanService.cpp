/*
 * Answers the games' requests about clans: founding and finding them, membership and ranks, the
 * chat, and the giving of materials. AddRoutes wraps each request in the same steps: it takes a
 * new stamp, loads the caller's row and runs the handler, whose answer gets a result code. A
 * handler checks first, changes its copy of the player, writes it with StorePlayer, and tells the
 * clan through Post and the version counters that Summary reports. A thrown Failure ends the
 * request and undoes its changes in the database. stamp_ is the time of the current request, while
 * lastStamp_ rises across all of them and keeps stamps unique. Requests about quests are passed on
 * to quests_, which also hears who leaves and which clans end.
 */
#include "server/ClanService.h"

#include <fmt/format.h>
#include <unicode/normalizer2.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <limits>
#include <utility>

#include "config/ClanConfig.h"
#include "data/json/JsonText.h"
#include "engine/base/Hash.h"
#include "engine/base/Text.h"
#include "shell/utils/StringExtensions.h"

namespace Qarn {

using Engine::DateTime;

namespace {

// All stamps in the tables are nanoseconds since 1970. The constants are 64 bits wide, so that
// products such as 14 * Day don't overflow.
constexpr std::int64_t NanosecondsPerSecond = 1'000'000'000, Minute = 60 * NanosecondsPerSecond,
                       Day = 86400 * NanosecondsPerSecond;
constexpr std::int64_t MostMembers = 50;
constexpr std::size_t LongestName = 24, LongestText = 200;  // characters
constexpr std::size_t LongestCode = 1000;                   // bytes of an emblem, or of what an avatar wears
constexpr std::size_t LongestLocale = 20;
constexpr int MostMessages = 100, MostClans = 50;
constexpr std::int64_t MostMessagesInAMinute = 20;  // of one kind, from one player
constexpr std::int32_t HighestRequestedTier = 3;
constexpr std::int64_t MostPieces = 1000;  // of a material in a request
// Players see what was given in the last eight days.
constexpr std::int64_t KeptDonations = 14 * Day;
// TokensOfDay deletes a donor's old donations in steps of this size, so that a single request
// never has to clear a long history.
constexpr int MostForgottenDays = 3;  // at once

// Runs at each start, so every statement has to accept that its table or index exists already.
// StorePlayer fills clan_players by position and depends on the order of the columns.
// AUTOINCREMENT keeps the number of a deleted request from being used again: its donations stay in
// clan_donations and would otherwise count for a new request. The unique normalized_name may be
// NULL, which Create needs for the moment before the settings are written.
constexpr const char* Tables = R"(
CREATE TABLE IF NOT EXISTS clans (
    id TEXT PRIMARY KEY, name TEXT, normalized_name TEXT UNIQUE, text TEXT, join_policy INTEGER, locale TEXT,
    required_level INTEGER, emblem TEXT, version INTEGER DEFAULT 0, player_version INTEGER DEFAULT 0,
    resource_version INTEGER DEFAULT 0, message_count INTEGER DEFAULT 0, message_stamp INTEGER DEFAULT 0);
CREATE TABLE IF NOT EXISTS clan_players (
    name TEXT PRIMARY KEY, display_name TEXT, clan TEXT, equipment TEXT, rank INTEGER, state INTEGER,
    avatar_level INTEGER, deck_score INTEGER, version INTEGER, request_id INTEGER, request_stamp INTEGER,
    joined_stamp INTEGER, last_seen_stamp INTEGER);
CREATE INDEX IF NOT EXISTS players_of_clan ON clan_players (clan);
-- The normalized names of players. With them as a column of the other table, older versions of the game couldn't add
-- rows to it any more.
CREATE TABLE IF NOT EXISTS clan_player_names (player TEXT PRIMARY KEY, name TEXT) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS players_by_normalized_name ON clan_player_names (name);
CREATE TABLE IF NOT EXISTS clan_messages (stamp INTEGER PRIMARY KEY, clan TEXT, message TEXT);
CREATE INDEX IF NOT EXISTS messages_of_clan ON clan_messages (clan, stamp);
CREATE INDEX IF NOT EXISTS messages_of_sender ON clan_messages (message ->> 'SenderUserId', stamp);
CREATE INDEX IF NOT EXISTS messages_about_player ON clan_messages (message ->> 'PlayerUserId');
CREATE TABLE IF NOT EXISTS clan_requests (
    id INTEGER PRIMARY KEY AUTOINCREMENT, clan TEXT, sender TEXT, material TEXT, max INTEGER, stamp INTEGER);
CREATE INDEX IF NOT EXISTS requests_of_clan ON clan_requests (clan);
CREATE TABLE IF NOT EXISTS clan_donations (
    request INTEGER, donor TEXT, clan TEXT, count INTEGER, tokens INTEGER, stamp INTEGER,
    PRIMARY KEY (request, donor));
CREATE INDEX IF NOT EXISTS donations_of_donor ON clan_donations (donor, stamp);
CREATE INDEX IF NOT EXISTS donations_of_clan ON clan_donations (clan, stamp);
CREATE TABLE IF NOT EXISTS clan_gifts (
    player TEXT, stamp INTEGER, request INTEGER, material TEXT, count INTEGER, is_given INTEGER, other TEXT,
    other_name TEXT, PRIMARY KEY (player, stamp)) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS gifts_of_other ON clan_gifts (other);
)";

// The number that stands for a member of an enumeration in the database.
constexpr std::int64_t ValueOf(auto member) { return static_cast<std::int64_t>(member); }

// Returns the same for names that players can't tell apart: those that only differ in upper case, in any alphabet, in
// invisible characters or in the form of a letter.
std::string Normalized(std::string_view name) {
    // Case folding with NFKC turns a full-width "Ａｎｎａ" and "ANNA" both into "anna" and drops
    // characters such as the zero-width space. Trimming comes last, because a no-break space only
    // becomes an ordinary space here.
    std::string normalized;
    UErrorCode error = U_ZERO_ERROR;
    icu::Normalizer2::getNFKCCasefoldInstance(error)
        ->normalize(icu::UnicodeString::fromUTF8(name), error)
        .toUTF8String(normalized);
    return std::string(Engine::Trim(normalized));
}
// Games don't show the emoji in the names of clans.
std::string NormalizedClan(std::string_view name) { return Normalized(StringExtensions::RemoveUTF16(name)); }

// Returns the stamp of midnight on the last Monday.
std::int64_t WeekStart(std::int64_t stamp) {
    // Example: day 4 was Monday, 5 January 1970, and (4 + 3) % 7 is 0, so it is its own start. For
    // the Sunday after it, day 10, (10 + 3) % 7 is 6, which leads back to day 4. Weeks change at
    // midnight in UTC for all players.
    const std::int64_t day = stamp / NanosecondsPerSecond / 86400;  // the first day, 0, was a Thursday
    return (day - (day + 3) % 7) * 86400 * NanosecondsPerSecond;
}

// Returns a text without line breaks, which the game's text fields don't have either, and without the spaces around it.
std::string OneLine(std::string text) {
    // The bytes of letters beyond ASCII are negative where char is signed. Without the check for c
    // >= 0 they would count as less than a space, and every such letter would be destroyed.
    std::ranges::replace_if(text, [](char c) { return (c >= 0 && c < ' ') || c == 0x7F; }, ' ');
    return std::string(Engine::Trim(text));
}

// The same, but returns an empty text if it is too long, or if nothing of it can be seen.
std::string CheckedText(const std::string& text, std::size_t longest) {
    // The line is measured after trimming, so spaces at the ends don't use up the limit. Callers
    // can't tell a text that is too long from an empty one, and refuse both with the same failure.
    std::string line = OneLine(text);
    return Engine::Utf16Length(line) > longest || !StringExtensions::IsVisible(line) ? "" : line;
}

}  // namespace

// quests_ gets its setup from the member, because the parameter has been moved from by then. This
// needs setup_ to be declared before quests_ in the class, as members are initialized in that
// order.
ClanService::ClanService(Database& db, ClanServiceSetup setup)
    : db_(db), setup_(std::move(setup)), quests_(db, setup_.quests) {
    db_.CreateTables(Tables);
    // New stamps continue above the stored ones, even if the clock has gone back while the server
    // was off. Messages raise message_stamp and visits raise last_seen_stamp, so the higher of the
    // two maxima is taken.
    lastStamp_ = db_("SELECT max(stamp) FROM (SELECT max(message_stamp) AS stamp FROM clans UNION ALL "
                     "SELECT max(last_seen_stamp) FROM clan_players)")
                     .Int(0);
}

void ClanService::AddRoutes(const ApiServerConfig& paths, const std::function<void(const std::string&, Handler)>& add) {
    using Request = Json (ClanService::*)(const ServerCall&, Player&);
    using enum NetworkRequestType;
    // All handlers have the same signature, so that one wrapper can serve them. Accepting and
    // rejecting share a handler, which goes by the "response" field and not by the path.
    const std::pair<const std::string&, Request> routes[] = {
        {paths[ClanSummary], &ClanService::Summary},
        {paths[ClanCreate], &ClanService::Create},
        {paths[ClanUpdate], &ClanService::Update},
        {paths[ClanFind], &ClanService::Find},
        {paths[ClanPlayerUpdate], &ClanService::UpdatePlayer},
        {paths[ClanJoin], &ClanService::Join},
        {paths[ClanLeave], &ClanService::Leave},
        {paths[ClanPollPlayers], &ClanService::PollPlayers},
        {paths[ClanPollSettings], &ClanService::PollSettings},
        {paths[ClanKickPlayer], &ClanService::Kick},
        {paths[ClanAcceptPlayer], &ClanService::AcceptOrReject},
        {paths[ClanRejectPlayer], &ClanService::AcceptOrReject},
        {paths[ClanPlayerAcknowledge], &ClanService::Acknowledge},
        {paths[ClanPromoteOrDemote], &ClanService::ChangeRank},
        {paths[ClanSendMessage], &ClanService::SendMessage},
        {paths[ClanPollMessages], &ClanService::PollMessages},
        {paths[ClanRequestResource], &ClanService::RequestResource},
        {paths[ClanDonateResource], &ClanService::DonateResource},
        {paths[ClanPollResourceRequests], &ClanService::PollResourceRequests},
        {paths[ClanPollResourceDonationsOfWeek], &ClanService::PollDonationsOfWeek},
        {paths[ClanQuestsGetSetup], &ClanService::GetQuestsSetup},
        {paths[ClanQuests], &ClanService::GetQuests},
        {paths[ClanQuestsSend], &ClanService::SendQuestsProgress},
    };
    for (const auto& [path, request] : routes) {
        // The handler keeps a pointer to this service, which therefore has to outlive the server's
        // routes.
        add(path, [this, request](const ServerCall& call) {
            // One stamp serves as the present for the whole request, so that everything the
            // request stores and compares agrees. Only Post takes further ones.
            stamp_ = NewStamp(call.now);
            // Players who are new to clans get an empty Player here. They have no row until a
            // handler stores them.
            Player me = LoadPlayer(call.user.username);
            try {
                Json answer = (this->*request)(call, me);
                answer.Add("Result", static_cast<std::int32_t>(ClanResult::Success));
                return Respond(answer);
            } catch (const Failure& failure) {
                // The game expects a refusal as an ordinary answer with status 200 and a code. It
                // is thrown and not returned, because returning would keep what the handler has
                // written so far. lastStamp_ isn't set back, which only leaves a gap in the
                // numbers.
                const Json answer = Json::Object("Result", static_cast<std::int32_t>(failure.result));
                throw ServerRefusal(200, PrintJson(answer));  // undoes what the request has changed
            }
        });
    }
}

// Brings the stored normalized names in line with what Normalized returns now. Both parts first
// collect what differs and write afterwards, so that no query is read while its table changes.
void ClanService::NormalizeNames() {
    std::vector<std::pair<std::string, std::string>> clans, players;
    for (auto row = db_("SELECT id, name, normalized_name FROM clans ORDER BY rowid"); row; row.Next()) {
        std::string name = NormalizedClan(row.Text(1));
        // The stored name is compared without the spaces that the loop below may have added.
        // Otherwise a clan stored as "wolves " would be changed again at each run.
        if (name != Engine::Trim(row.Text(2))) clans.emplace_back(row.Text(0), std::move(name));
    }
    // Clans come in the order of their rows. If two become "wolves", the first gets that name, and
    // the second "wolves ", as the column has to be unique.
    for (auto& [clan, name] : clans) {
        // If there are two now, the space keeps them apart, and players find both.
        while (db_("SELECT 1 FROM clans WHERE normalized_name = ? AND id <> ?", name, clan)) name += ' ';
        db_("UPDATE clans SET normalized_name = ? WHERE id = ?", name, clan);
    }
    // The LEFT JOIN also returns players who have no row in clan_player_names yet. Those without a
    // display name are left out, since there is nothing to compare others with.
    for (auto row = db_("SELECT clan_players.name, display_name, clan_player_names.name FROM clan_players LEFT JOIN "
                        "clan_player_names ON player = clan_players.name WHERE display_name <> ''");
         row; row.Next()) {
        std::string name = Normalized(row.Text(1));
        if (name != row.Text(2)) players.emplace_back(row.Text(0), std::move(name));
    }
    // The index on these names isn't unique, so players who now have the same name both keep it.
    // UpdatePlayer looks for duplicates only when a name changes.
    for (const auto& [player, name] : players) {
        db_("INSERT OR REPLACE INTO clan_player_names VALUES (?, ?)", player, name);
    }
    // Of players whom an older version has deleted.
    db_("DELETE FROM clan_player_names WHERE player NOT IN (SELECT name FROM clan_players)");
}

// Returns the present, or one more than the last stamp if that isn't behind the present. Example:
// if the last stamp is 5'000'000'007 and the clock says 5 seconds, the next is 5'000'000'008; at 6
// seconds it is 6'000'000'000. So each stamp is higher than the one before, even within a second
// or with a clock that was set back.
std::int64_t ClanService::NewStamp(DateTime now) {
    return lastStamp_ = std::max(lastStamp_ + 1, now.UnixSeconds() * NanosecondsPerSecond);
}

// Moves stamps back that lie in the future because the clock was ahead. Example: at 1000 s, with a
// last stamp of 1500 s, the lead is 500 s. A stamp of 1500 s becomes 1000 s and one of 1200 s
// becomes 700 s, while one of 900 s stays. Left alone, they would lengthen waiting times and keep
// new stamps in the future.
void ClanService::CorrectStamps(DateTime now) {
    const std::int64_t present = now.UnixSeconds() * NanosecondsPerSecond, lead = lastStamp_ - present;
    // The server's clock waits for up to a minute if the device's clock is set back, and stamps can be ahead of it.
    constexpr std::int64_t LongestLead = 120 * NanosecondsPerSecond;
    if (lead < LongestLead) return;
    // The stamp is also inside the message's JSON, where games read it. This has to run before the
    // loop, because it calculates from the column that the loop changes.
    db_("UPDATE clan_messages SET message = json_set(message, '$.Nanostamp', stamp - ?) WHERE stamp > ?", lead,
        present);
    const std::pair<const char*, const char*> columns[] = {
        {"clans", "message_stamp"},          {"clan_players", "request_stamp"}, {"clan_players", "joined_stamp"},
        {"clan_players", "last_seen_stamp"}, {"clan_messages", "stamp"},        {"clan_requests", "stamp"},
        {"clan_donations", "stamp"},         {"clan_quests", "begin"},          {"clan_quest_leavers", "stamp"}};
    // Names of tables and columns can't be bound as parameters, so they are put into the
    // statement. They come only from the list above. A new column with stamps that are compared
    // with the present belongs in it too.
    for (const auto& [table, column] : columns) {
        // A message that gets the stamp of an older one replaces it.
        db_(fmt::format("UPDATE OR REPLACE {0} SET {1} = {1} - ? WHERE {1} > ?", table, column), lead, present);
    }
    // What had the old last stamp has the present one now, so counting goes on from there.
    lastStamp_ = present;
}

// --- Players

std::optional<ClanService::Player> ClanService::FindPlayer(const std::string& username) {
    // The numbers of the columns below follow the order of this SELECT, so both have to be changed
    // together.
    auto row =
        db_("SELECT display_name, clan, equipment, rank, state, avatar_level, deck_score, version, request_id, "
            "request_stamp, joined_stamp, last_seen_stamp FROM clan_players WHERE name = ?",
            username);
    if (!row) return std::nullopt;
    return Player{.name = username,
                  .displayName = row.Text(0),
                  .clan = row.Text(1),
                  .equipment = row.Text(2),
                  .rank = static_cast<ClanPlayerRank>(row.Int(3)),
                  .state = static_cast<ClanPlayerState>(row.Int(4)),
                  .avatarLevel = row.Int(5),
                  .deckScore = row.Int(6),
                  .version = row.Int(7),
                  .requestId = row.Int(8),
                  .requestStamp = row.Int(9),
                  .joinedStamp = row.Int(10),
                  .lastSeenStamp = row.Int(11)};
}

// For a name without a row, returns a player with no clan and no display name. Nothing is stored,
// so reading about unknown players leaves no trace.
ClanService::Player ClanService::LoadPlayer(const std::string& username) {
    return FindPlayer(username).value_or(Player{.name = username, .displayName = {}, .clan = {}, .equipment = {}});
}

// Replaces the whole row, so a copy that was loaded before another change would undo that change.
// Load a player just before changing them, and don't hold two copies of one. The version rises
// only in the database: a player loaded with 4 is stored with 5, and storing the same copy again
// writes 5 once more.
void ClanService::StorePlayer(const Player& player) {
    db_("INSERT OR REPLACE INTO clan_players VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)", player.name,
        player.displayName, player.clan, player.equipment, ValueOf(player.rank), ValueOf(player.state),
        player.avatarLevel, player.deckScore, player.version + 1, player.requestId, player.requestStamp,
        player.joinedStamp, player.lastSeenStamp);
}

// Finds the player that a request is aimed at, who has to belong to the caller's clan. The check
// for an empty clan is needed because two players without one would otherwise seem to share it.
// Applicants have the clan's identifier as well, so callers that need a member have to check the
// state.
ClanService::Player ClanService::Target(const ServerCall& call, const Player& me) {
    std::optional<Player> target = FindPlayer(call.Field("target_user_id"));
    if (!target || me.clan.empty() || target->clan != me.clan) throw Failure{ClanResult::FailureInvalidTargetPlayer};
    return std::move(*target);
}

// Both stamps of a resource request are filled from the one that is stored. It outlasts the
// request itself, so games can work out the waiting time from it.
Json ClanService::PlayerJson(const Player& player) const {
    return Json::Object(
        "UserId", player.name, "Rank", static_cast<std::int32_t>(player.rank), "ClanIdentifier", player.clan, "Name",
        player.displayName, "AvatarLevel", player.avatarLevel, "State", static_cast<std::int32_t>(player.state),
        "ResourceRequestIdentifier", player.requestId, "ResourceRequestNanostamp", player.requestStamp,
        "LastResourceRequestNanostamp", player.requestStamp, "JoinedNanostamp", player.joinedStamp, "LastSeenNanostamp",
        player.lastSeenStamp, "Version", player.version, "DeckScore", player.deckScore, "CanJoinQuestsNanostamp",
        quests_.CanJoinFrom(player.name), "AvatarEquipment", player.equipment);
}

// Returns the tokens that the player has given in the current day, which isn't a calendar day: it
// begins with the first donation at least 24 hours after the last beginning. Example: with 10
// tokens at hour 0, 5 at hour 20 and 3 at hour 25, the third begins a new day. At hour 30 the
// result is 3, and from hour 49 on it is 0.
std::int64_t ClanService::TokensOfDay(const std::string& username) {
    std::int64_t start = 0, tokens = 0, firstKept = 0;
    int earlierDays = 0;
    const auto beginDayAt = [&](std::int64_t stamp) {
        if (stamp < start + Day) return;
        start = stamp;
        tokens = 0;
        // Each old day moves firstKept to its own beginning, so the days before it go and it stays
        // itself. The first old day deletes nothing, and the fourth deletes the three before it.
        // Later ones wait for the next call.
        if (stamp < stamp_ - KeptDonations && earlierDays++ <= MostForgottenDays) firstKept = stamp;
    };
    // Donations count whichever clan they went to, so a change of clan doesn't renew the daily
    // limit.
    for (auto row = db_("SELECT stamp, tokens FROM clan_donations WHERE donor = ? ORDER BY stamp", username); row;
         row.Next()) {
        beginDayAt(row.Int(0));
        tokens += row.Int(1);
    }
    // The present may belong to a new day in which nothing was given yet. Then this sets the sum
    // to 0.
    beginDayAt(stamp_);
    // Only whole days, because each begins after the one before.
    if (firstKept > 0) db_("DELETE FROM clan_donations WHERE donor = ? AND stamp < ?", username, firstKept);
    return tokens;
}

std::int32_t ClanService::VipBonus(const std::string& username) {
    auto row = db_("SELECT vip_level FROM accounts WHERE name = ?", username);
    if (!row || setup_.vipBonuses.empty()) return 0;
    // Levels outside the table get the nearest entry: with four entries, level 9 uses the last and
    // level -1 the first. An empty table has to be caught before, since std::clamp must not get an
    // upper bound below the lower one.
    const std::int64_t highest = static_cast<std::int64_t>(setup_.vipBonuses.size()) - 1;
    return setup_.vipBonuses[std::clamp<std::int64_t>(row.Int(0), 0, highest)];
}

// --- Gifts

// The stamps only number the gifts of a player. So they go up even if the clock was wrong.
void ClanService::AddGift(const std::string& player, const Gift& gift) {
    // An aggregate without GROUP BY returns one row even if the player has no gifts, so the first
    // gift is inserted as well. Example: if stamp_ is 100 and the highest stored stamp is 100 too,
    // the gift gets 101. Without this, two gifts of one request would clash in the primary key.
    db_("INSERT INTO clan_gifts SELECT ?1, max(?2, coalesce(max(stamp), 0) + 1), ?3, ?4, ?5, ?6, ?7, ?8 FROM "
        "clan_gifts WHERE player = ?1",
        player, stamp_, gift.request, gift.material, gift.count, std::int64_t{gift.isGiven}, gift.other,
        gift.otherName);
}

// The game reports the highest stamp it has stored, and only then are the gifts up to it deleted.
// Example: 101 removes the gifts 100 and 101 and leaves an empty row at 101, so the next gift gets
// at least 102. Without that row, a new gift could get a number the game already considers stored.
// Reporting the same stamp again changes nothing.
void ClanService::ForgetGifts(const std::string& player, std::int64_t storedStamp) {
    // Nobody has such a stamp, and the next one would have to be higher.
    if (storedStamp <= 0 || storedStamp > std::numeric_limits<std::int64_t>::max() / 2) return;
    db_("DELETE FROM clan_gifts WHERE player = ? AND stamp <= ?", player, storedStamp);
    // This empty one keeps the number.
    db_("INSERT INTO clan_gifts (player, stamp, count) VALUES (?, ?, 0)", player, storedStamp);
}

Json ClanService::GiftsJson(const std::string& player) {
    Json gifts = Json::Array();
    // Gifts are sent again with each summary until the game confirms them, so a lost answer loses
    // none. The condition on count skips the empty row of ForgetGifts.
    for (auto row = db_("SELECT stamp, request, material, count, is_given, other, other_name FROM clan_gifts WHERE "
                        "player = ? AND count > 0 ORDER BY stamp",
                        player);
         row; row.Next()) {
        gifts.Append(Json::Object("Nanostamp", row.Int(0), "Request", row.Int(1), "MaterialKey", row.Text(2), "Count",
                                  row.Int(3), "IsGiven", row.Int(4) != 0, "PlayerUserId", row.Text(5), "PlayerName",
                                  row.Text(6)));
    }
    return gifts;
}

// --- Clans

std::int64_t ClanService::CountMembers(const std::string& clan) {
    // Accepted players haven't seen the answer to their application yet, but already take a place.
    // Applicants who are still pending don't.
    return db_("SELECT count(*) FROM clan_players WHERE clan = ? AND state IN (?, ?)", clan,
               ValueOf(ClanPlayerState::Accepted), ValueOf(ClanPlayerState::Member))
        .Int(0);
}

Json ClanService::ClanJson(const std::string& clan) {
    auto row =
        db_("SELECT name, text, join_policy, locale, required_level, emblem, version FROM clans WHERE id = ?", clan);
    // Also reached by players without a clan, as no clan has an empty identifier.
    if (!row) throw Failure{ClanResult::FailureInvalidClan};
    return Json::Object("Identifier", clan, "Name", row.Text(0), "Text", row.Text(1), "OriginalMaybeBadName",
                        row.Text(0), "OriginalMaybeBadDescription", row.Text(1), "JoinPolicy", row.Int(2), "Locale",
                        row.Text(3), "RequiredAvatarLevel", row.Int(4), "Emblem", row.Text(5), "PlayerCount",
                        CountMembers(clan), "PlayerMaxCount", MostMembers, "Version", row.Int(6));
}

// Checks and writes the settings for both Create and Update. The clan's row has to exist, because
// the end of this method updates it. All checks come before that, so a failure leaves the old
// settings as they were.
void ClanService::ReadSettings(const ServerCall& call, const Player& me, const std::string& clan) {
    const std::string name = CheckedText(call.Field("name"), LongestName);
    // Games leave out emoji. They say for this failure that the name is missing, and for the next that it is taken.
    if (!StringExtensions::IsVisible(StringExtensions::RemoveUTF16(name))) {
        throw Failure{ClanResult::FailureInvalidClan};
    }
    auto current = db_("SELECT name, normalized_name FROM clans WHERE id = ?", clan);
    // An unchanged name keeps its stored normalized form, including a space that NormalizeNames
    // may have added. So clans whose names became equal can still change their other settings.
    const bool isSame = current.Text(0) == name;  // another clan from before this rule may have the same
    const std::string normalized = isSame ? current.Text(1) : NormalizedClan(name);
    if (!isSame && db_("SELECT 1 FROM clans WHERE normalized_name = ? AND id <> ?", normalized, clan)) {
        throw Failure{ClanResult::FailureInvalidName};
    }
    const std::int64_t policy = call.Number("join_policy"), level = call.Number("required_avatar_level");
    if (!Engine::Enum::Has(static_cast<ClanJoinPolicy>(policy)) || policy == 0)
        throw Failure{ClanResult::FailureInvalidClan};
    // Players can't ask more of others than they have reached themselves. The level is the one
    // from their last UpdatePlayer, not one from this request.
    if (level < 0 || level > me.avatarLevel) throw Failure{ClanResult::FailureInvalidAvatarLevel};
    // Unlike the name, the text may be empty. So it doesn't go through CheckedText, which couldn't
    // tell an empty text from one that is too long.
    const std::string text = OneLine(call.Field("text"));
    if (Engine::Utf16Length(text) > LongestText || call.Field("locale").size() > LongestLocale ||
        call.Field("emblem").size() > LongestCode) {
        throw Failure{ClanResult::FailureInvalidText};
    }
    // Summary reports the version, by which games can tell that the settings have changed.
    db_("UPDATE clans SET name = ?, normalized_name = ?, text = ?, join_policy = ?, locale = ?, required_level = ?, "
        "emblem = ?, version = version + 1 WHERE id = ?",
        name, normalized, text, policy, call.Field("locale"), level, call.Field("emblem"), clan);
}

// Has to follow every change to who is in the clan or to what the list shows of them. Summary
// reports the counter as PlayerListVersion. An empty or deleted clan matches no row, so callers
// needn't check for it.
void ClanService::PlayersChanged(const std::string& clan) {
    db_("UPDATE clans SET player_version = player_version + 1 WHERE id = ?", clan);
}
void ClanService::ResourcesChanged(const std::string& clan) {
    db_("UPDATE clans SET resource_version = resource_version + 1 WHERE id = ?", clan);
}

// Adds a message to the chat of the sender's clan and deletes what no longer fits. Sender and
// details are copied into the message, so later changes of name or rank don't affect it. The
// sender's clan has to be set still, so players post before LeaveClan clears it.
void ClanService::Post(const Player& sender, ClanMessageTypeText type, Json details) {
    // Who comes and goes again and again, even without being let in, would push everything else out of the chat. So
    // only the last time is told.
    using enum ClanMessageTypeText;
    if (type == MemberJoined || type == MemberLeft || type == NewApplicant) {
        db_("DELETE FROM clan_messages WHERE clan = ? AND message ->> 'SenderUserId' = ? AND message ->> 'Type' = ?",
            sender.clan, sender.name, ValueOf(type));
    }
    // Takes a stamp of its own instead of stamp_, because one request can post twice, as when an
    // owner leaves and another follows. The stamp is the primary key across the chats of all
    // clans.
    const std::int64_t stamp = ++lastStamp_;
    Json message = Json::Object("ClanIdentifier", sender.clan, "Type", static_cast<std::int32_t>(type), "SenderRank",
                                static_cast<std::int32_t>(sender.rank), "SenderUserId", sender.name, "SenderName",
                                sender.displayName, "SenderSeqNr", 1, "Nanostamp", stamp);
    const auto add = [&](const char* key, Json fallback) {
        message.Add(key, details.Has(key) ? details[key].Clone() : std::move(fallback));
    };
    // Each message gets the full set of keys, whatever its type. Details only have to name those
    // that matter, and the others become empty or 0.
    for (const char* key : {"Text", "PlayerUserId", "PlayerName"}) add(key, "");
    for (const char* key : {"PlayerRank", "BragCardBase", "BragCardRarity", "ChestType", "ChestCounter"}) add(key, 0);
    db_("INSERT INTO clan_messages VALUES (?, ?, ?)", stamp, sender.clan, PrintJson(message));
    // Many may want to join a popular clan. So half of the chat is for what members say.
    if (type != Text && type != CardAdvertisement) {
        // OFFSET 50 finds the 51st newest announcement, and it goes together with all older ones.
        // With 50 or fewer the inner query returns NULL, the comparison isn't true, and nothing is
        // deleted. The next statement does the same for all types with 100.
        db_("DELETE FROM clan_messages WHERE clan = ?1 AND message ->> 'Type' NOT IN (?2, ?3) AND stamp <= (SELECT "
            "stamp FROM clan_messages WHERE clan = ?1 AND message ->> 'Type' NOT IN (?2, ?3) ORDER BY stamp DESC LIMIT "
            "1 OFFSET ?4)",
            sender.clan, ValueOf(Text), ValueOf(CardAdvertisement), std::int64_t{MostMessages / 2});
    }
    // Nobody can read older ones. Those of the last minute stay, because the limit for each member counts them.
    db_("DELETE FROM clan_messages WHERE clan = ?1 AND stamp < ?3 AND stamp <= (SELECT stamp FROM clan_messages WHERE "
        "clan = ?1 ORDER BY stamp DESC LIMIT 1 OFFSET ?2)",
        sender.clan, std::int64_t{MostMessages}, stamp - Minute);
    // The count only goes up and isn't reduced when messages are deleted. It tells how many were
    // posted, not how many can be read.
    db_("UPDATE clans SET message_count = message_count + 1, message_stamp = ? WHERE id = ?", stamp, sender.clan);
}

// Uses the keys that Post copies for the player a message is about.
static Json About(const std::string& userId, const std::string& name, ClanPlayerRank rank) {
    return Json::Object("PlayerUserId", userId, "PlayerName", name, "PlayerRank", static_cast<std::int32_t>(rank));
}

// Ends a membership or an application, and stores the reason in the player's state. It clears rank
// and clan in the caller's copy, so news that needs them has to be posted before.
void ClanService::LeaveClan(Player& player, ClanPlayerState state) {
    const std::string clan = std::exchange(player.clan, "");
    const bool wasOwner = player.rank == ClanPlayerRank::Owner;
    // Has to come before the state changes, as IsMember depends on it. Those who only applied
    // never took part, so the quests don't hear of them.
    if (player.IsMember()) quests_.HandleLeft(player.name, clan, stamp_);
    player.rank = ClanPlayerRank::Undefined;
    player.state = state;
    // The player is stored without a clan before an heir is looked for. Otherwise the search could
    // find the very owner who is leaving. Donations stay, because the daily limit and the lists of
    // donors still need them.
    StorePlayer(player);
    db_("DELETE FROM clan_requests WHERE sender = ?", player.name);
    ResourcesChanged(clan);
    PlayersChanged(clan);

    // The highest member who has been in the clan for longest becomes the owner. A clan without members ends.
    if (!wasOwner) return;
    // A comparison is 1 or 0 in SQLite, so officers come first, then elders, then all others, each
    // group by the time of joining. Ranks are compared by name, so the order of their numbers
    // doesn't matter here.
    auto heir =
        db_("SELECT name FROM clan_players WHERE clan = ? AND state IN (?, ?) ORDER BY rank = ? DESC, "
            "rank = ? DESC, joined_stamp LIMIT 1",
            clan, ValueOf(ClanPlayerState::Accepted), ValueOf(ClanPlayerState::Member),
            ValueOf(ClanPlayerRank::Officer), ValueOf(ClanPlayerRank::Elder));
    if (heir) {
        Player owner = LoadPlayer(heir.Text(0));
        owner.rank = ClanPlayerRank::Owner;
        StorePlayer(owner);
        // Nobody has chosen them, so the news has no sender.
        Post({.name = {}, .displayName = {}, .clan = clan, .equipment = {}}, ClanMessageTypeText::MemberPromoted,
             About(owner.name, owner.displayName, owner.rank));
        return;
    }
    // Only players who aren't members can be left now, such as applicants. They get a state that
    // tells them why their application came to nothing, until they acknowledge it.
    db_("UPDATE clan_players SET clan = '', rank = 0, state = ? WHERE clan = ?", ValueOf(ClanPlayerState::Disbanded),
        clan);
    db_("DELETE FROM clan_messages WHERE clan = ?", clan);
    db_("DELETE FROM clans WHERE id = ?", clan);
    quests_.HandleDisbanded(clan);
}

// Isn't called through the routes, so it has to set stamp_ itself before LeaveClan uses it. An
// owner's clan passes to an heir or ends, just as if they had left. Donations and messages stay;
// ErasePlayer removes the messages.
void ClanService::RemovePlayer(const std::string& username, DateTime now) {
    stamp_ = NewStamp(now);
    std::optional<Player> player = FindPlayer(username);
    if (!player) return;
    if (!player->clan.empty()) LeaveClan(*player, ClanPlayerState::Left);
    db_("DELETE FROM clan_players WHERE name = ?", username);
    db_("DELETE FROM clan_player_names WHERE player = ?", username);
    db_("DELETE FROM clan_gifts WHERE player = ?", username);
    quests_.RemovePlayer(username);
}

// Removes traces that others can still see: messages the player sent, messages about them, and the
// display name in other players' gifts, where the account's name takes its place. It works by the
// name alone, so it doesn't need the player's row.
void ClanService::ErasePlayer(const std::string& username) {
    db_("DELETE FROM clan_messages WHERE message ->> 'SenderUserId' = ?", username);
    db_("DELETE FROM clan_messages WHERE message ->> 'PlayerUserId' = ?", username);
    db_("UPDATE clan_gifts SET other_name = other WHERE other = ?", username);
}

// --- Requests

Json ClanService::Summary(const ServerCall& call, Player& me) {
    // Open screens ask every few seconds, but players only see the minute of the last visit.
    const std::int64_t deckScore = call.Number("deck_score");
    if (deckScore != me.deckScore || stamp_ >= me.lastSeenStamp + Minute) {
        me.deckScore = deckScore;
        me.lastSeenStamp = stamp_;
        StorePlayer(me);
    }
    // Older games don't send this field.
    const bool knowsGifts = std::ranges::find(call.form, "stored_gifts", &Engine::HttpField::name) != call.form.end();
    // Has to come before GiftsJson, so that the answer leaves out what the game has just
    // confirmed.
    if (knowsGifts) ForgetGifts(me.name, call.Number("stored_gifts"));
    Json answer = Json::Object("ClanPlayer", PlayerJson(me), "Gifts", GiftsJson(me.name));
    auto row =
        db_("SELECT message_stamp, message_count, version, player_version, resource_version FROM clans WHERE "
            "id = ?",
            me.clan);
    // Applicants have a clan but may not see its counters yet, so they get null like players
    // without one.
    if (!row || !me.IsMember()) {
        answer.Add("ClanSummery", nullptr);
        return answer;
    }
    const std::int64_t applicants = db_("SELECT count(*) FROM clan_players WHERE clan = ? AND state = ?", me.clan,
                                        ValueOf(ClanPlayerState::Pending))
                                        .Int(0);
    Json summary = Json::Object("MessagesNanostamp", row.Int(0), "MessageCount", row.Int(1), "SettingsVersion",
                                row.Int(2), "PlayerListVersion", row.Int(3), "ApplicantsCount", applicants,
                                "ActionsSeqNr", 0, "ResourceRequestsVersion", row.Int(4));
    quests_.AddHeader(summary, me.clan, stamp_);
    answer.Add("ClanSummery", std::move(summary));
    return answer;
}

Json ClanService::GetQuestsSetup(const ServerCall&, Player&) { return quests_.GetSetup(stamp_); }
Json ClanService::GetQuests(const ServerCall& call, Player& me) { return quests_.GetBoard(call, me.InQuests()); }
Json ClanService::SendQuestsProgress(const ServerCall& call, Player& me) {
    return quests_.SendProgress(call, me.InQuests(), stamp_);
}

// Founds a clan with the caller as its owner. The row is inserted first with nothing but its
// identifier, because ReadSettings updates an existing one. If the settings are refused, the
// failure takes the row away again.
Json ClanService::Create(const ServerCall& call, Player& me) {
    if (me.displayName.empty()) throw Failure{ClanResult::FailureInvalidPlayer};
    if (!me.clan.empty()) throw Failure{ClanResult::FailureAlreadyMember};
    const std::string clan = Engine::RandomToken(8);
    db_("INSERT INTO clans (id) VALUES (?)", clan);
    ReadSettings(call, me, clan);
    me.clan = clan;
    me.rank = ClanPlayerRank::Owner;
    me.state = ClanPlayerState::Member;
    me.joinedStamp = stamp_;
    StorePlayer(me);
    PlayersChanged(clan);
    // Comes after the clan and the rank are set, since Post takes both from the sender.
    Post(me, ClanMessageTypeText::ClanCreated, Json::Object());
    return Json::Object("Clan", ClanJson(clan));
}

Json ClanService::Update(const ServerCall& call, Player& me) {
    if (!CanEditClanSettings(me.rank)) throw Failure{ClanResult::FailureInvalidPermissions};
    ReadSettings(call, me, me.clan);
    return Json::Object("Clan", ClanJson(me.clan));
}

Json ClanService::Find(const ServerCall& call, Player&) {
    // The search text goes through the same steps as the stored names, so case and emoji make no
    // difference. instr finds an empty text in every name, so a search without one returns clans
    // of all names, up to the limit.
    const std::string name = NormalizedClan(call.Field("clan_name"));
    std::vector<std::string> ids;
    // Without a name, clans that the player could join come first, then those with the player's language.
    for (auto row = db_("SELECT id FROM clans WHERE instr(normalized_name, ?1) ORDER BY normalized_name = ?1 DESC, "
                        "required_level <= ?2 DESC, join_policy, locale = ?3 DESC, message_stamp DESC LIMIT ?4",
                        name, call.Number("avatar_level"), call.Field("locale"), std::int64_t{MostClans});
         row; row.Next()) {
        ids.push_back(row.Text(0));
    }
    Json clans = Json::Array();
    for (const std::string& id : ids) clans.Append(ClanJson(id));
    return Json::Object("Clans", std::move(clans));
}

// Without a name in the request the player keeps the old one. Changes are made to the copy as the
// checks go on, which does no harm, as a failure leaves before StorePlayer.
Json ClanService::UpdatePlayer(const ServerCall& call, Player& me) {
    if (!call.Field("name").empty()) {
        const std::string name = CheckedText(call.Field("name"), LongestName);
        if (name.empty()) throw Failure{ClanResult::FailureInvalidName};
        // Two players from before this rule may have the same.
        if (name != me.displayName) {
            const std::string normalized = Normalized(name);
            // Players may change their name to another form of it, such as other capitals, because
            // their own row doesn't count.
            if (db_("SELECT 1 FROM clan_player_names WHERE name = ? AND player <> ?", normalized, me.name)) {
                throw Failure{ClanResult::FailureInvalidPlayer};
            }
            db_("INSERT OR REPLACE INTO clan_player_names VALUES (?, ?)", me.name, normalized);
            me.displayName = name;
        }
    }
    // Later requests rely on this range, as they convert the level to 32 bits for the quotas.
    me.avatarLevel = call.Number("avatar_level");
    // Other players' games can't read a member with a higher level.
    if (me.avatarLevel < 0 || me.avatarLevel > std::numeric_limits<std::int32_t>::max()) {
        throw Failure{ClanResult::FailureInvalidAvatarLevel};
    }
    me.equipment = call.Field("avatar_equipment");
    if (me.equipment.size() > LongestCode) throw Failure{ClanResult::FailureInvalidPlayer};
    // The first name turns an unknown player into one who is known but has no clan. Other states
    // stay, so an update can't end a membership or hide a rejection.
    if (me.state == ClanPlayerState::Undefined && !me.displayName.empty()) me.state = ClanPlayerState::Dissociated;
    StorePlayer(me);
    if (!me.clan.empty()) PlayersChanged(me.clan);
    return Json::Object("Player", PlayerJson(me));
}

Json ClanService::Join(const ServerCall& call, Player& me) {
    const std::string& clan = call.Field("clan_identifier");
    // A repeated request succeeds without a second announcement, also for those who have only
    // applied.
    if (me.clan == clan && !clan.empty()) return Json::Object();  // the same request again
    if (me.displayName.empty()) throw Failure{ClanResult::FailureInvalidPlayer};
    if (!me.clan.empty()) throw Failure{ClanResult::FailureAlreadyMember};
    auto row = db_("SELECT join_policy, required_level FROM clans WHERE id = ?", clan);
    if (!row) throw Failure{ClanResult::FailureInvalidClan};
    if (row.Int(1) > me.avatarLevel) throw Failure{ClanResult::FailureInvalidAvatarLevel};
    if (CountMembers(clan) >= MostMembers) throw Failure{ClanResult::FailureClanFull};

    // Only an open clan lets players in at once. Otherwise they wait as applicants, who don't take
    // a place, so more can apply than there are places left. AcceptOrReject checks for room again.
    const bool isOpen = row.Int(0) == ValueOf(ClanJoinPolicy::Open);
    me.clan = clan;
    me.rank = isOpen ? ClanPlayerRank::Initiate : ClanPlayerRank::Applicant;
    me.state = isOpen ? ClanPlayerState::Member : ClanPlayerState::Pending;
    me.joinedStamp = stamp_;
    StorePlayer(me);
    PlayersChanged(clan);
    Post(me, isOpen ? ClanMessageTypeText::MemberJoined : ClanMessageTypeText::NewApplicant,
         About(me.name, me.displayName, me.rank));
    return Json::Object();
}

Json ClanService::Leave(const ServerCall&, Player& me) {
    // Leaving without a clan succeeds, so a request whose answer was lost can be sent again.
    if (me.clan.empty()) return Json::Object();
    // Withdrawing an application isn't announced, as the player was never a member.
    if (me.IsMember()) Post(me, ClanMessageTypeText::MemberLeft, About(me.name, me.displayName, me.rank));
    LeaveClan(me, ClanPlayerState::Dissociated);
    return Json::Object();
}

Json ClanService::PollPlayers(const ServerCall&, Player& me) {
    if (!me.IsMember()) throw Failure{ClanResult::InvalidPlayerState};
    std::vector<std::string> names;
    // The list includes applicants, whom admins need to see. Their state tells them apart from
    // members.
    for (auto row = db_("SELECT name FROM clan_players WHERE clan = ? ORDER BY joined_stamp", me.clan); row;
         row.Next()) {
        names.push_back(row.Text(0));
    }
    Json players = Json::Array();
    for (const std::string& name : names) players.Append(PlayerJson(LoadPlayer(name)));
    return Json::Object("Version", db_("SELECT player_version FROM clans WHERE id = ?", me.clan).Int(0), "ClanPlayers",
                        std::move(players));
}

Json ClanService::PollSettings(const ServerCall&, Player& me) { return Json::Object("Clan", ClanJson(me.clan)); }

Json ClanService::Kick(const ServerCall& call, Player& me) {
    Player target = Target(call, me);
    if (!IsAdmin(me.rank) || !IsHigherThan(me.rank, target.rank)) throw Failure{ClanResult::FailureInvalidPermissions};
    // Comes before LeaveClan, which clears the rank that the message shows.
    Post(me, ClanMessageTypeText::MemberKicked, About(target.name, target.displayName, target.rank));
    LeaveClan(target, ClanPlayerState::Kicked);
    return Json::Object();
}

Json ClanService::AcceptOrReject(const ServerCall& call, Player& me) {
    constexpr std::int64_t Accept = 1;
    if (!IsAdmin(me.rank)) throw Failure{ClanResult::FailureInvalidPermissions};
    Player target = Target(call, me);
    // Any response other than 1 rejects the player, whichever of the two paths was called.
    const bool isAccepted = call.Number("response") == Accept;
    if (isAccepted && target.IsMember()) return Json::Object();  // the answer was lost, or another admin was faster
    if (target.state != ClanPlayerState::Pending) throw Failure{ClanResult::FailureInvalidTargetPlayer};
    if (!isAccepted) {
        Post(me, ClanMessageTypeText::MemberRejected, About(target.name, target.displayName, target.rank));
        LeaveClan(target, ClanPlayerState::Rejected);
        return Json::Object();
    }
    // The clan may have filled up since the player applied.
    if (CountMembers(me.clan) >= MostMembers) throw Failure{ClanResult::FailureClanFull};
    target.rank = ClanPlayerRank::Initiate;
    // The player counts as a member from now on, and becomes a full one when Acknowledge follows.
    // The time of joining is set anew, because it was that of the application, and LeaveClan
    // chooses heirs by it.
    target.state = ClanPlayerState::Accepted;
    target.joinedStamp = stamp_;
    StorePlayer(target);
    PlayersChanged(me.clan);
    Post(me, ClanMessageTypeText::MemberApproved, About(target.name, target.displayName, target.rank));
    return Json::Object();
}

// The player has seen what became of the application or the membership.
Json ClanService::Acknowledge(const ServerCall&, Player& me) {
    using enum ClanPlayerState;
    // The comparison with Left and Disbanded relies on the order of the enumeration: each state
    // between them has to be one that ends a membership or an application. In other states nothing
    // changes but the version, so repeating the request does no harm.
    if (me.state == Accepted) {
        me.state = Member;
    } else if (me.state == Cancelled || me.state == Rejected || (me.state >= Left && me.state <= Disbanded)) {
        me.state = Dissociated;
    }
    StorePlayer(me);
    return Json::Object();
}

Json ClanService::ChangeRank(const ServerCall& call, Player& me) {
    Player target = Target(call, me);
    const auto rank = static_cast<ClanPlayerRank>(call.Number("target_rank"));
    const bool isPromotion = call.Field("action") == "promote";
    // All of this has to hold. The target must be a member below the caller, the new rank must be
    // above that of applicants, and it must move in the direction the action names. Only owners
    // may give their own rank: an officer who wants to make somebody an officer is refused, since
    // that isn't below their own. Nobody is above themselves, so me and target are different
    // players, and storing one can't overwrite the other.
    const bool isAllowed = IsAdmin(me.rank) && IsHigherThan(me.rank, target.rank) && target.IsMember() &&
                           Engine::Enum::Has(rank) && IsHigherThan(rank, ClanPlayerRank::Applicant) &&
                           (isPromotion ? IsHigherThan(rank, target.rank) : IsLowerThan(rank, target.rank)) &&
                           (IsHigherThan(me.rank, rank) || me.rank == ClanPlayerRank::Owner);
    if (!isAllowed) throw Failure{ClanResult::FailureInvalidPermissions};
    // The old owner steps down in the same request, as LeaveClan looks for an heir only when an
    // owner leaves and expects no second one.
    if (rank == ClanPlayerRank::Owner) {  // a clan has one owner, who hands it over
        me.rank = ClanPlayerRank::Officer;
        StorePlayer(me);
    }
    target.rank = rank;
    StorePlayer(target);
    PlayersChanged(me.clan);
    Post(me, isPromotion ? ClanMessageTypeText::MemberPromoted : ClanMessageTypeText::MemberDemoted,
         About(target.name, target.displayName, rank));
    return Json::Object();
}

Json ClanService::SendMessage(const ServerCall& call, Player& me) {
    if (!me.IsMember()) throw Failure{ClanResult::InvalidPlayerState};
    const auto type = static_cast<ClanMessageTypeText>(call.Number("message_type"));
    // Chests can bring so many rare cards at once that their owner couldn't write any more.
    const std::int64_t recent =
        db_("SELECT count(*) FROM clan_messages WHERE stamp > ? AND message ->> 'SenderUserId' = ? AND "
            "message ->> 'Type' = ?",
            stamp_ - Minute, me.name, ValueOf(type))
            .Int(0);
    if (recent >= MostMessagesInAMinute) throw Failure{ClanResult::FailureBusy};
    if (type == ClanMessageTypeText::CardAdvertisement) {
        Post(me, type,
             Json::Object("BragCardBase", call.Number("brag_base"), "BragCardRarity", call.Number("brag_rarity"),
                          "ChestType", call.Number("chest_type"), "ChestCounter", call.Number("chest_counter")));
        return Json::Object();
    }
    const std::string text = CheckedText(call.Field("text"), LongestText);
    // Players can send only texts and card advertisements. The other types report what has
    // happened, and the server posts them itself.
    if (type != ClanMessageTypeText::Text || text.empty()) throw Failure{ClanResult::FailureInvalidText};
    Post(me, type, Json::Object("Text", text));
    return Json::Object();
}

Json ClanService::PollMessages(const ServerCall& call, Player& me) {
    if (!me.IsMember()) throw Failure{ClanResult::InvalidPlayerState};
    Json messages = Json::Array();
    // The inner query takes the newest 100 messages after the last one that the game knows, and
    // the outer one puts them back in order. With a single ascending query, a game that was away
    // for long would get the oldest ones.
    for (auto row = db_("SELECT message FROM (SELECT stamp, message FROM clan_messages WHERE clan = ? AND stamp > ? "
                        "ORDER BY stamp DESC LIMIT ?) ORDER BY stamp",
                        me.clan, call.Number("last_nanostamp"), std::int64_t{MostMessages});
         row; row.Next()) {
        messages.Append(ParseJson(row.Text(0)));
    }
    return Json::Object("ClanMessages", std::move(messages));
}

Json ClanService::RequestResource(const ServerCall& call, Player& me) {
    if (!me.IsMember()) throw Failure{ClanResult::InvalidPlayerState};
    const auto tier = setup_.materialTiers.find(call.Field("material_key"));
    const std::int64_t count = call.Number("max");
    // Materials that the setup doesn't know are refused, as are those above the highest tier. The
    // limit on the count also keeps the product with the tokens per piece small.
    if (tier == setup_.materialTiers.end() || tier->second > HighestRequestedTier || count < 1 || count > MostPieces) {
        throw Failure{ClanResult::FailureInvalidMaterialRequest};
    }
    const auto level = static_cast<std::int32_t>(me.avatarLevel);
    // The quota is in tokens, so pieces of different tiers weigh differently. For example, 10
    // pieces at 5 tokens each need a quota of at least 50.
    if (count * ClanConfig::MaterialTierToClanTokenRatio(tier->second) >
        ClanConfig::ClanMaterialGiftRequestTokenQuota(level, VipBonus(me.name))) {
        throw Failure{ClanResult::FailureInvalidMaterialRequest};
    }
    constexpr std::int64_t Waiting = ClanConfig::ClanMaterialRequestWaitingPeriod * NanosecondsPerSecond;
    // A stamp of 0 means that the player has never asked. LeaveClan deletes the request but not
    // this stamp, so changing clans doesn't shorten the wait.
    if (me.requestStamp > 0 && stamp_ < me.requestStamp + Waiting) {
        // If the answer was lost, the player asks for the same again.
        if (db_("SELECT 1 FROM clan_requests WHERE id = ? AND clan = ? AND material = ? AND max = ?", me.requestId,
                me.clan, call.Field("material_key"), count)) {
            return Json::Object();
        }
        throw Failure{ClanResult::FailureMaterialRequestDenied};
    }
    // A player has at most one request at a time. What was given for the old one stays in
    // clan_donations under its number.
    db_("DELETE FROM clan_requests WHERE sender = ?", me.name);
    db_("INSERT INTO clan_requests (clan, sender, material, max, stamp) VALUES (?, ?, ?, ?, ?)", me.clan, me.name,
        call.Field("material_key"), count, stamp_);
    // Has to be read before StorePlayer, whose insertion would replace this number with that of
    // the player's row.
    me.requestId = db_("SELECT last_insert_rowid()").Int(0);
    me.requestStamp = stamp_;
    StorePlayer(me);
    ResourcesChanged(me.clan);
    return Json::Object();
}

Json ClanService::DonateResource(const ServerCall& call, Player& me) {
    if (!me.IsMember()) throw Failure{ClanResult::InvalidPlayerState};
    const std::int64_t id = call.Number("ident"), count = call.Number("count");
    // Looking for the clan as well keeps members from giving to requests of other clans.
    auto request = db_("SELECT sender, material, max FROM clan_requests WHERE id = ? AND clan = ?", id, me.clan);
    if (!request) throw Failure{ClanResult::FailureInvalidTargetMessage};
    if (request.Text(0) == me.name || count < 1) throw Failure{ClanResult::FailureInvalidMaterialRequest};
    // One donor can give only once to each request, which the primary key of clan_donations
    // demands too. Checking it here gives the game a proper answer instead of an error of the
    // database.
    if (db_("SELECT 1 FROM clan_donations WHERE request = ? AND donor = ?", id, me.name)) {
        throw Failure{ClanResult::FailureAlreadyDonated};
    }
    // Example: if 10 pieces were asked for and 7 are given, 3 are still accepted and 4 are refused
    // as a whole. Donations are never cut to what is left.
    const std::int64_t given = db_("SELECT sum(count) FROM clan_donations WHERE request = ?", id).Int(0);
    // Games tell for this failure that another member was faster.
    if (count > request.Int(2) - given) throw Failure{ClanResult::FailureInvalidMaterialRequest};

    const auto tier = setup_.materialTiers.find(request.Text(1));
    const std::int64_t tokens =
        count * ClanConfig::MaterialTierToClanTokenRatio(tier == setup_.materialTiers.end() ? 0 : tier->second);
    const auto level = static_cast<std::int32_t>(me.avatarLevel);
    const std::int32_t bonus = VipBonus(me.name);
    // One limit holds for a single gift and the other for the day. The tokens of this gift are
    // added to those already given, so reaching the daily limit exactly is allowed.
    if (tokens > ClanConfig::ClanMaterialGiftSendTokenQuota(level, bonus) ||
        TokensOfDay(me.name) + tokens > ClanConfig::ClanMaterialGiftDailyTokenQuota(level, bonus)) {
        throw Failure{ClanResult::FailureMaterialRequestDenied};
    }
    // The tokens are stored with the donation, so a later change of the ratio or of the material's
    // tier doesn't alter what the day's sum says.
    db_("INSERT INTO clan_donations VALUES (?, ?, ?, ?, ?, ?)", id, me.name, me.clan, count, tokens, stamp_);
    const std::string receiver = request.Text(0), material = request.Text(1);
    // Both sides get an entry, which their games fetch with the next summary. The names are
    // copied, so the entries can still be shown if the other account is gone. Both may have the
    // same stamp, as gifts are numbered for each player.
    AddGift(receiver, {id, material, count, false, me.name, me.displayName});
    AddGift(me.name, {id, material, count, true, receiver, LoadPlayer(receiver).displayName});
    ResourcesChanged(me.clan);
    return Json::Object();
}

Json ClanService::PollResourceRequests(const ServerCall& call, Player& me) {
    if (!me.IsMember()) throw Failure{ClanResult::InvalidPlayerState};
    const std::int64_t id = call.Number("ident");
    Json list = Json::Array();
    // The field decides between two answers: 0 asks for the clan's open requests, and any other
    // number for those who gave to that request.
    if (id == 0) {
        // Games remember for as long what they have given, and would offer to give again.
        constexpr std::int64_t Longest = ClanConfig::ClanMaterialRequestExpirationPeriod * NanosecondsPerSecond;
        // Requests past the period are only hidden here. Their rows stay until the sender asks
        // again or leaves the clan. The inner sum is 0 for a request that nobody has given to yet.
        for (auto row = db_("SELECT id, sender, display_name, material, max, stamp, (SELECT coalesce(sum(count), 0) "
                            "FROM clan_donations WHERE request = id) FROM clan_requests JOIN clan_players ON name = "
                            "sender WHERE clan_requests.clan = ? AND stamp > ? ORDER BY stamp",
                            me.clan, stamp_ - Longest);
             row; row.Next()) {
            list.Append(Json::Object("SenderUserId", row.Text(1), "SenderName", row.Text(2), "Identifier", row.Int(0),
                                     "MaterialKey", row.Text(3), "Max", row.Int(4), "Count", row.Int(6), "Nanostamp",
                                     row.Int(5)));
        }
        return Json::Object("ClanResourceRequests", std::move(list));
    }
    // Some donors may have deleted their accounts since.
    for (auto row = db_("SELECT donor, coalesce(display_name, ''), count, stamp FROM clan_donations LEFT JOIN "
                        "clan_players ON name = donor WHERE request = ? AND clan_donations.clan = ? ORDER BY stamp",
                        id, me.clan);
         row; row.Next()) {
        list.Append(Json::Object("PlayerUserId", row.Text(0), "PlayerName", row.Text(1), "Count", row.Int(2),
                                 "Nanostamp", row.Int(3)));
    }
    return Json::Object("ClanResourceDonations", std::move(list));
}

Json ClanService::PollDonationsOfWeek(const ServerCall&, Player& me) {
    if (!me.IsMember()) throw Failure{ClanResult::InvalidPlayerState};
    // The caller's own entry stays null if they have given nothing this week.
    Json donations = Json::Array(), own(nullptr);
    std::int64_t rank = 0;
    // Those who have left aren't shown, and would take the places of others.
    for (auto row = db_("SELECT donor, sum(count) AS total FROM clan_donations WHERE clan = ?1 AND stamp >= ?2 AND "
                        "donor IN (SELECT name FROM clan_players WHERE clan = ?1) GROUP BY donor ORDER BY total DESC, "
                        "max(stamp)",
                        me.clan, WeekStart(stamp_));
         row; row.Next()) {
        // Ranks are the positions in the list, so members with equal totals still get different
        // ones. The one whose last donation was earlier comes first. Totals count pieces, not
        // tokens.
        Json donation = Json::Object("Rank", ++rank, "PlayerUserId", row.Text(0), "Count", row.Int(1));
        if (row.Text(0) == me.name) own = donation.Clone();
        donations.Append(std::move(donation));
    }
    return Json::Object("ClanPlayerDonations", std::move(donations), "ClanPlayerDonationOwn", std::move(own));
}

}  // namespace Qarn

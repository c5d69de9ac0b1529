/*
 * Turns calls about clans into signed form posts, and their JSON answers into records. Most calls
 * go through ClanFlow, which has ClanRequest build the post, checks the Result of the answer and
 * then lets the caller's function read the rest. The setup and the progress of clan quests go
 * around it, because they treat Result differently. Where an answer changes what the clan manager
 * knows, Followed passes it on to the manager first. Required records fail the whole request if
 * they are missing, while lists just lose their bad items.
 */
#include <fmt/format.h>

#include <exception>
#include <optional>
#include <string>
#include <utility>

#include "clans/ClanManager.h"
#include "clans/ClanQuestsManager.h"
#include "config/ClanConfig.h"
#include "data/json/JSONObjectUtils.h"
#include "data/json/JsonText.h"
#include "engine/base/DateTime.h"
#include "framework/Logging.h"
#include "network/DefaultApiServer.h"
#include "save/ClanQuestSaveData.h"
#include "shell/GameManager.h"

// The requests of DefaultApiServer to the clan server.
namespace Qarn {

using Engine::HttpForm, Engine::HttpRequest, Engine::HttpResponse, Engine::Promise;

namespace {

// The body of requests without a form.
constexpr const char* Filler = "dummy_data_by_qarn_android";

// Throws unless IsOk accepts the result, so code that runs after this can read the other fields of
// an accepted answer. A missing Result counts as Undefined and isn't read as a number.
void CheckResult(const Json& answer) {
    if (!answer.Has("Result")) throw ClanException(ClanResult::Undefined, "Bad clanresult, no Result field!");
    const auto result = static_cast<ClanResult>(answer["Result"].AsInt());
    if (IsOk(result)) return;
    throw ClanException(result, fmt::format("Bad clanresult status {}!", Engine::Enum::Describe(result)));
}

// For records without which the answer is useless: a missing key throws, and so the request fails.
// Errors inside the record aren't caught here either, unlike in TryRead.
template <class Record>
Record LoadRecord(const Json& answer, const char* key) {
    if (!answer.Has(key)) {
        throw ClanException(ClanResult::FailureUnknown, fmt::format("Bad clanresult no {} member!", key));
    }
    Record record;
    record.Load(answer[key]);
    return record;
}

// Takes only the JSON of the record itself, so that its address can be given to ReadList and
// TryRead as their `read`.
template <class Record>
Record LoadItem(const Json& json) {
    Record record;
    record.Load(json);
    return record;
}

// Returns none for a record with errors.
template <class Read>
auto TryRead(const Json& json, const char* key, Read read) -> std::optional<std::invoke_result_t<Read&, const Json&>> {
    // One broken record must not cost the player the rest of the answer, so the error ends here in
    // the log. The key serves only to name the place in that message.
    try {
        return read(json);
    } catch (const std::exception& error) {
        Brimwick::Logging::LogErrorFormat("Caught exception in loading {0}, please report, ignoring: {1}", key,
                                          error.what());
        return std::nullopt;
    }
}

// Leaves out records with errors.
template <class Read>
auto ReadList(const Json& answer, const char* key, Read read) {
    std::vector<std::invoke_result_t<Read&, const Json&>> records;
    // Anything but an array counts as an empty list and not as an error. Callers therefore can't
    // tell a list without items from one that the server left out.
    if (answer[key].GetKind() != Json::Kind::Array) return records;
    for (const Json& item : answer[key].Values()) {
        // Of three items whose second one throws, the first and the third remain, in their order.
        if (auto record = TryRead(item, key, read)) records.push_back(std::move(*record));
    }
    return records;
}
// The usual case of ReadList, for records that need nothing but their own JSON. Players of clan
// quests also need the setup, so they use ReadList directly.
template <class Record>
std::vector<Record> LoadList(const Json& answer, const char* key) {
    return ReadList(answer, key, &LoadItem<Record>);
}

void Ignore(const Json&) {}
Clan LoadClan(const Json& answer) { return LoadRecord<Clan>(answer, "Clan"); }

// Also takes scoped enums, which std::to_string wouldn't accept. They are sent as their numbers,
// so renumbering such an enum changes what the server gets.
template <class Number>
std::string Text(Number number) {
    return std::to_string(static_cast<std::int64_t>(number));
}

// Lets the clan manager follow an answer, before the caller gets it. After another login it came for somebody else, and
// is dropped.
template <class T, class Change>
Promise<T> Followed(const Promise<T>& answer, Change change) {
    // Without a game or a clan manager there is nobody to tell, and the caller gets the plain
    // answer.
    const GameManager* game = GameManager::Instance();
    ClanManager* clans = game ? game->ClanManager() : nullptr;
    if (!clans) return answer;
    // An answer without a value gives `change` only the manager. Otherwise `change` also gets the
    // result, which then goes on to the caller.
    if constexpr (std::is_void_v<T>) {
        return answer.Then(&clans->Login(), [clans, change] { change(*clans); });
    } else {
        return answer.Then(&clans->Login(), [clans, change](T result) {
            change(*clans, result);
            return result;
        });
    }
}

// Creating and updating a clan send the same fields, so an update has to carry all of them,
// including those that stay as they are.
HttpForm FormOf(const ClanCreateInfo& info) {
    return {{"name", info.name},
            {"text", info.description},
            {"required_avatar_level", Text(info.requiredAvatarLevel)},
            {"join_policy", Text(info.joinPolicy)},
            {"locale", info.locale},
            {"emblem", info.emblem}};
}

}  // namespace

// The signature covers the exact text of the body. Whoever changes the body after this call makes
// the two disagree.
HttpRequest DefaultApiServer::ClanRequest(NetworkRequestType type, std::string body) const {
    HttpRequest request{.method = Engine::HttpMethod::Post, .url = urls_.ClansRootUrl() + config_[type]};
    request.headers = {{"X-APP-ID", keys_.appId},
                       {"X-USER-ID", RequireUser().username},
                       {"X-PROTOCOL", std::to_string(ClanConfig::ProtocolVersion)},
                       {"X-SIGNATURE", CalculateClansSignature(body, RequireUser(), keys_)}};
    // The body may be moved only now, because the signature above still had to read it.
    request.body = std::move(body);
    request.contentType = "application/x-www-form-urlencoded";
    return request;
}

// `read` gets the parsed answer only after CheckResult has accepted it, so it needn't look at
// Result itself. What it returns becomes the value of the promise.
template <class Read>
auto DefaultApiServer::ClanFlow(NetworkRequestType type, HttpForm form, Screen screen, Read read)
    -> Promise<std::invoke_result_t<Read&, const Json&>> {
    // A form without fields is sent as Filler, so the signed body is never empty here.
    HttpRequest request = ClanRequest(type, form.empty() ? Filler : UrlEncoded(form));
    const auto readAnswer = [read](HttpResponse& response) {
        const Json answer = ParseJson(response.body);
        CheckResult(answer);
        return read(answer);
    };
    // The screen decides only which of the two flows sends the request. The request and the
    // reading of its answer are the same in both.
    co_return co_await (screen == Screen::Blocked ? BlockingFlow(type, std::move(request), readAnswer)
                                                  : Flow(type, std::move(request), readAnswer));
}

Promise<DefaultApiServer::Membership> DefaultApiServer::ClanSummary(std::int64_t deckScore, std::int64_t storedGifts) {
    return ClanFlow(NetworkRequestType::ClanSummary,
                    {{"deck_score", Text(deckScore)}, {"stored_gifts", Text(storedGifts)}}, Screen::Free,
                    [](const Json& answer) {
                        // The player is required, and the request fails without them. Gifts may be
                        // missing, which gives an empty list.
                        Membership membership{.summary = {},
                                              .player = LoadRecord<Qarn::ClanPlayer>(answer, "ClanPlayer"),
                                              .gifts = LoadList<ClanGift>(answer, "Gifts")};
                        const Json& summary = answer["ClanSummery"];
                        // The summary stays empty if the answer has no object here, and the
                        // request succeeds all the same. If there is one, errors in it aren't
                        // caught, so a broken summary fails the request.
                        if (summary.GetKind() == Json::Kind::Object) membership.summary.emplace().Load(summary);
                        return membership;
                    });
}

// ClanFlow would send Filler as the body and then reject the answer for its missing Result, so
// this uses Flow directly.
Promise<ClanQuestsHeader> DefaultApiServer::ClanQuestsGetSetup() {
    // This request has no body, and its answer no result.
    co_return co_await Flow(NetworkRequestType::ClanQuestsGetSetup,
                            ClanRequest(NetworkRequestType::ClanQuestsGetSetup, ""), [](HttpResponse& response) {
                                const Json answer = ParseJson(response.body);
                                // Turns a date into nanoseconds since 1970: 1,700,000,000 seconds
                                // become 1,700,000,000,000,000,000, which still fits into 64
                                // signed bits.
                                const auto stamp = [&](const char* key) {
                                    Engine::DateTime date;
                                    JSONObjectUtils::LoadValue(answer[key], date);
                                    return date.UnixSeconds() * 1'000'000'000;
                                };
                                ClanQuestsHeader header;
                                // The answer tells the configuration and the season. The last part
                                // isn't read from it but set to -1.
                                header.address = {answer["Configuration"].AsInt64(), answer["Season"].AsInt64(), -1};
                                header.seasonSchedule = {stamp("StartDate"), stamp("EndDate")};
                                return header;
                            });
}

Promise<std::shared_ptr<const ClanQuests>> DefaultApiServer::ClanQuests(const ClanQuestsAddress& address,
                                                                        const ClanQuestsSetupBoard& setup) {
    // The setup may be gone when the answer comes.
    return ClanFlow(NetworkRequestType::ClanQuests, {{"season", Text(address.season)}, {"stage", Text(address.stage)}},
                    Screen::Free, [address, setup, me = RequireUser().username](const Json& answer) {
                        auto quests = std::make_shared<Qarn::ClanQuests>();
                        quests->clan = answer["ClanIdentifier"].AsText();
                        // The address comes from the question and not from the answer. The form
                        // sends only its season and stage, so its configuration never reaches the
                        // server.
                        quests->address = address;
                        quests->playersCap = answer["MaxParticipants"].AsInt();
                        quests->players = ReadList(answer, "ClanQuestPlayers", [&](const Json& json) {
                            ClanQuestsPlayer player = ClanQuestsPlayer::FromJson(json, setup);
                            // Compares with the user who sent the request, whose name was copied
                            // then. A change of account before the answer comes doesn't mark
                            // somebody else.
                            player.playerIsSelf = player.userId == me;
                            return player;
                        });
                        return std::shared_ptr<const Qarn::ClanQuests>(std::move(quests));
                    });
}
// Doesn't use ClanFlow, because a refusal is a normal answer here: the caller gets its result as a
// value, where CheckResult would throw. Only a missing Result still throws.
Promise<ClanQuestsAnswer> DefaultApiServer::ClanQuestsSendProgress(const ClanQuestsProgress& progress,
                                                                   const ClanQuestsSetupBoard& setup,
                                                                   const std::string& avatar) {
    const std::string body = Engine::UrlEncoded({{"avatar", avatar},
                                                 {"season", Text(progress.address.season)},
                                                 {"stage", Text(progress.address.stage)},
                                                 {"increment", progress.increment},
                                                 {"clan", progress.clan},
                                                 {"battle", progress.id}});
    return Flow(NetworkRequestType::ClanQuestsSend, ClanRequest(NetworkRequestType::ClanQuestsSend, body),
                [setup](HttpResponse& response) {
                    const Json answer = ParseJson(response.body);
                    if (!answer.Has("Result")) {
                        throw ClanException(ClanResult::Undefined, "Bad clanresult, no Result field!");
                    }
                    const auto result = static_cast<ClanResult>(answer["Result"].AsInt());
                    // Only Success brings an increment to decode. With another result, the board
                    // in the answer stays empty, so callers must look at the result first.
                    if (result != ClanResult::Success) return ClanQuestsAnswer{result, {}};
                    // Decoding needs the setup, which the lambda holds as its own copy until the
                    // answer is there.
                    return ClanQuestsAnswer{result, ClanQuestsBoard::DecodeBoard(setup, answer["Increment"].AsText())};
                });
}

Promise<Clan> DefaultApiServer::ClanCreate(const ClanCreateInfo& info) {
    // The manager gets the clan as the server returns it, not as the player typed it in.
    return Followed(ClanFlow(NetworkRequestType::ClanCreate, FormOf(info), Screen::Blocked, &LoadClan),
                    [](ClanManager& clans, const Clan& clan) { clans.HandleCreated(clan); });
}
Promise<Clan> DefaultApiServer::ClanUpdate(const ClanCreateInfo& info) {
    return Followed(ClanFlow(NetworkRequestType::ClanUpdate, FormOf(info), Screen::Blocked, &LoadClan),
                    [](ClanManager& clans, const Clan& clan) { clans.FancyUpdateClan(clan); });
}
// Finding clans changes nothing for the player, so the manager isn't told. No hits give an empty
// list.
Promise<std::vector<Clan>> DefaultApiServer::ClanFind(const ClanFindInfo& info) {
    return ClanFlow(NetworkRequestType::ClanFind,
                    {{"clan_name", info.clanName}, {"avatar_level", Text(info.avatarLevel)}, {"locale", info.locale}},
                    Screen::Blocked, [](const Json& answer) { return LoadList<Clan>(answer, "Clans"); });
}
// An empty name marks an update that the game sends by itself, which therefore doesn't block the
// screen. With a name, it is a change by the player, and the screen is blocked until it is done.
Promise<ClanPlayer> DefaultApiServer::ClanPlayerUpdate(const ClanPlayerUpdateInfo& info) {
    return Followed(
        ClanFlow(
            NetworkRequestType::ClanPlayerUpdate,
            {{"name", info.name}, {"avatar_level", Text(info.avatarLevel)}, {"avatar_equipment", info.avatarEquipment}},
            info.name.empty() ? Screen::Free : Screen::Blocked,
            [](const Json& answer) { return LoadRecord<Qarn::ClanPlayer>(answer, "Player"); }),
        [isNamed = !info.name.empty()](ClanManager& clans, const Qarn::ClanPlayer& player) {
            // The game sends new levels by itself. Its answer can be older than the clan that the player has just
            // joined.
            const bool isLate = !isNamed && clans.ClanPlayer() && clans.ClanPlayer()->state != player.state;
            // An answer to a change of name is always taken, and so is the first one while the
            // manager has no player. An update without a name is dropped if its state differs from
            // the known one, since it would undo a join or a leave.
            if (!isLate) clans.SetClanPlayer(player);
            if (isNamed) clans.AskForOwnChange();
        });
}
Promise<> DefaultApiServer::ClanJoin(const Clan& clan) {
    // The answer is ignored apart from its result, so the manager gets a copy of the clan that the
    // caller asked to join.
    return Followed(
        ClanFlow(NetworkRequestType::ClanJoin, {{"clan_identifier", clan.identifier}}, Screen::Blocked, &Ignore),
        [clan](ClanManager& clans) { clans.HandleJoined(clan); });
}
Promise<> DefaultApiServer::ClanLeave() {
    // The manager forgets nothing before the server has agreed: if the request fails, HandleLeft
    // isn't called.
    return Followed(ClanFlow(NetworkRequestType::ClanLeave, {}, Screen::Blocked, &Ignore),
                    [](ClanManager& clans) { clans.HandleLeft(); });
}
Promise<DefaultApiServer::PlayerList> DefaultApiServer::ClanPollPlayers() {
    return ClanFlow(NetworkRequestType::ClanPollPlayers, {}, Screen::Free, [](const Json& answer) {
        // The list is of use only together with its version, so a missing version fails the
        // request. A missing list of players would merely be empty.
        if (!answer.Has("Version")) throw JsonError("HandleClanPollPlayersResponse: no Version field!");
        return PlayerList{answer["Version"].AsInt(), LoadList<Qarn::ClanPlayer>(answer, "ClanPlayers")};
    });
}
// Unlike after ClanUpdate, the manager isn't told of this clan here. The caller has to use the
// result.
Promise<Clan> DefaultApiServer::ClanPollSettings() {
    return ClanFlow(NetworkRequestType::ClanPollSettings, {}, Screen::Free, &LoadClan);
}
Promise<> DefaultApiServer::ClanKickPlayer(const std::string& userId) {
    return ClanFlow(NetworkRequestType::ClanKickPlayer, {{"target_user_id", userId}}, Screen::Blocked, &Ignore);
}
// Differs from ClanRejectPlayer in the request type and in the response, which is 1 here and 2
// there. Both must fit together.
Promise<> DefaultApiServer::ClanAcceptPlayer(const std::string& userId) {
    return ClanFlow(NetworkRequestType::ClanAcceptPlayer, {{"target_user_id", userId}, {"response", "1"}},
                    Screen::Blocked, &Ignore);
}
Promise<> DefaultApiServer::ClanRejectPlayer(const std::string& userId) {
    return ClanFlow(NetworkRequestType::ClanRejectPlayer, {{"target_user_id", userId}, {"response", "2"}},
                    Screen::Blocked, &Ignore);
}
Promise<> DefaultApiServer::ClanPlayerAcknowledge() {
    return ClanFlow(NetworkRequestType::ClanPlayerAcknowledge, {}, Screen::Blocked, &Ignore);
}
// The action goes out as a word, but the rank as a number. The target rank is sent as given and
// isn't compared with the action here.
Promise<> DefaultApiServer::ClanPromoteOrDemote(ClanRankAction action, const std::string& userId, ClanPlayerRank rank) {
    return ClanFlow(NetworkRequestType::ClanPromoteOrDemote,
                    {{"action", action == ClanRankAction::Promote ? "promote" : "demote"},
                     {"target_user_id", userId},
                     {"target_rank", Text(rank)}},
                    Screen::Blocked, &Ignore);
}

Promise<> DefaultApiServer::ClanSendMessage(const std::string& text) {
    // The manager updates its clan info only after the server has taken the message. A failed
    // message causes no update.
    return Followed(
        ClanFlow(NetworkRequestType::ClanSendMessage,
                 {{"message_type", Text(ClanMessageTypeText::Text)}, {"text", text}, {"sender_seq_nr", "1"}},
                 Screen::Free, &Ignore),
        [](ClanManager& clans) { clans.ForceUpdateOfClanInfo(); });
}
// Goes out as a message like the text of ClanSendMessage, but with another type and with numbers
// in place of the text. The manager isn't asked to update afterwards.
Promise<> DefaultApiServer::ClanSendCardBrag(CardBaseId base, CardRarity rarity, ChestId chest,
                                             std::int32_t chestCounter) {
    return ClanFlow(NetworkRequestType::ClanSendCardBrag,
                    {{"message_type", Text(ClanMessageTypeText::CardAdvertisement)},
                     {"brag_base", Text(base)},
                     {"brag_rarity", Text(rarity)},
                     {"chest_type", Text(chest)},
                     {"chest_counter", Text(chestCounter)},
                     {"sender_seq_nr", "1"}},
                    Screen::Free, &Ignore);
}
// The caller keeps the stamp of the last message and passes it in here, as nothing is remembered
// between two polls. Messages with errors are left out of the result.
Promise<std::vector<ClanMessage>> DefaultApiServer::ClanPollMessages(std::int64_t lastNanostamp) {
    return ClanFlow(NetworkRequestType::ClanPollMessages, {{"last_nanostamp", Text(lastNanostamp)}}, Screen::Free,
                    [](const Json& answer) { return LoadList<ClanMessage>(answer, "ClanMessages"); });
}

Promise<> DefaultApiServer::ClanRequestResource(const std::string& materialKey, std::int32_t count) {
    return ClanFlow(
        NetworkRequestType::ClanRequestResource,
        {{"action_type", Text(ClanActionType::MaterialRequest)}, {"material_key", materialKey}, {"max", Text(count)}},
        Screen::Blocked, &Ignore);
}
// The identifier is that of the request to which the player gives, not of the gift. Unlike asking
// for material, giving doesn't block the screen.
Promise<> DefaultApiServer::ClanDonateResource(std::int64_t requestIdentifier, std::int32_t count) {
    return ClanFlow(NetworkRequestType::ClanDonateResource,
                    {{"action_type", Text(ClanActionType::MaterialGift)},
                     {"ident", Text(requestIdentifier)},
                     {"count", Text(count)}},
                    Screen::Free, &Ignore);
}
// Always sends 0 as the identifier, whereas polling the donations for one request sends the
// identifier of that request.
Promise<std::vector<ClanResourceRequest>> DefaultApiServer::ClanPollResourceRequests() {
    return ClanFlow(NetworkRequestType::ClanPollResourceRequests, {{"ident", "0"}}, Screen::Free,
                    [](const Json& answer) { return LoadList<ClanResourceRequest>(answer, "ClanResourceRequests"); });
}
Promise<std::vector<ClanResourceDonation>> DefaultApiServer::ClanPollResourceDonationsForRequest(
    std::int64_t identifier) {
    return ClanFlow(NetworkRequestType::ClanPollResourceDonationsForRequest, {{"ident", Text(identifier)}},
                    Screen::Free,
                    [](const Json& answer) { return LoadList<ClanResourceDonation>(answer, "ClanResourceDonations"); });
}
Promise<DefaultApiServer::DonationsOfWeek> DefaultApiServer::ClanPollResourceDonationsOfWeek() {
    return ClanFlow(NetworkRequestType::ClanPollResourceDonationsOfWeek, {}, Screen::Free, [](const Json& answer) {
        DonationsOfWeek week{LoadList<ClanPlayerDonation>(answer, "ClanPlayerDonations"), std::nullopt};
        const Json& own = answer["ClanPlayerDonationOwn"];
        // The player's own entry is optional. It stays empty without a log entry if there is no
        // object, and with one if the object can't be read. The list of the others is returned in
        // both cases.
        if (own.GetKind() == Json::Kind::Object) {
            week.own = TryRead(own, "ClanPlayerDonationOwn", &LoadItem<ClanPlayerDonation>);
        }
        return week;
    });
}

}  // namespace Qarn

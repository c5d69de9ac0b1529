/*
 * Numbers the requests to the game server, maps each to the configuration key of its path, and
 * numbers the ways a request can fail. PathKeyOf uses a request's number directly as an index into
 * its table, so the enum and the table have to keep the same order, and a new request needs an
 * entry at the same place in both. Four pairs of requests share a key, such as Save and Load, so a
 * key alone doesn't tell which request was meant.
 */
#pragma once

#include <cstddef>
#include <cstdint>

#include "engine/base/Enum.h"
#include "engine/base/EnumRows.h"

namespace Qarn {

// The values count up from 0 without gaps, which the lookup in PathKeyOf depends on: CreateUser is
// 0, Save is 8, Load is 9. An explicit value here would break that.
ENGINE_ENUM(NetworkRequestType, std::int32_t, CreateUser, DeleteUser, LoginUser, GetNonFirebaseAuthEntity,
            RegisterNonFirebaseAuthEntity, ValidateSiwa, Ping, ForcePing, Save, Load, SendReceipt, ClanSummary,
            ClanQuests, ClanQuestsSend, ClanQuestsGetSetup, ClanCreate, ClanUpdate, ClanFind, ClanPlayerUpdate,
            ClanJoin, ClanLeave, ClanPollPlayers, ClanPollSettings, ClanKickPlayer, ClanAcceptPlayer, ClanRejectPlayer,
            ClanPlayerAcknowledge, ClanSendMessage, ClanSendCardBrag, ClanPollMessages, ClanRequestResource,
            ClanDonateResource, ClanPollResourceRequests, ClanPollResourceDonationsForRequest,
            ClanPollResourceDonationsOfWeek, ClanPromoteOrDemote, AndroidIdentifiers, IOSIdentifiers, CheckGdpr,
            CheckChina, GetInvasions, GetAssaults, GetSchedules, ConvertCocosData,
            ReportConvertedCocosDataDeserializationOutcome, LoginUserWithLocalData, GetOfferwallPlacement, ReportChest,
            GetInboxMessages)

// Returns the key of the request's path in content/server/ApiServerConfig.json. Some requests share a path.
inline const char* PathKeyOf(NetworkRequestType request) {
    // The request stands beside its key so that the order of the rows can be checked against the
    // enum. The lookup itself reads the key alone.
    struct Row {
        NetworkRequestType request;
        const char* key;
    };
    using enum NetworkRequestType;
    static constexpr Row ROWS[] = {
        {CreateUser, "CreateUserEndpoint"},
        {DeleteUser, "DeleteUserEndpoint"},
        {LoginUser, "LoginUserEndpoint"},
        {GetNonFirebaseAuthEntity, "GetNonFirebaseAuthEntityEndpoint"},
        {RegisterNonFirebaseAuthEntity, "RegisterNonFirebaseAuthEntityEndpoint"},
        {ValidateSiwa, "SiwaValidation"},
        {Ping, "PingEndpoint"},
        {ForcePing, "PingEndpoint"},
        {Save, "GamestateFileEndpoint"},
        {Load, "GamestateFileEndpoint"},
        {SendReceipt, "PaymentValidationEndPoint"},
        {ClanSummary, "ClansSummaryEndpoint"},
        {ClanQuests, "ClansQuestsEndpoint"},
        {ClanQuestsSend, "ClansQuestsSendEndpoint"},
        {ClanQuestsGetSetup, "ClansQuestsGetSetupEndpoint"},
        {ClanCreate, "ClansCreateEndpoint"},
        {ClanUpdate, "ClansUpdateEndpoint"},
        {ClanFind, "ClansFindEndpoint"},
        {ClanPlayerUpdate, "ClansPlayerUpdateEndpoint"},
        {ClanJoin, "ClansJoinEndpoint"},
        {ClanLeave, "ClansLeaveEndpoint"},
        {ClanPollPlayers, "ClansPollPlayersEndpoint"},
        {ClanPollSettings, "ClansPollSettingsEndpoint"},
        {ClanKickPlayer, "ClansKickPlayerEndpoint"},
        {ClanAcceptPlayer, "ClansAcceptPlayerEndpoint"},
        {ClanRejectPlayer, "ClansRejectPlayerEndpoint"},
        {ClanPlayerAcknowledge, "ClansAcknowledgePlayerEndpoint"},
        {ClanSendMessage, "ClansSendMessageEndpoint"},
        {ClanSendCardBrag, "ClansSendMessageEndpoint"},
        {ClanPollMessages, "ClansPollMessagesEndpoint"},
        {ClanRequestResource, "ClansRequestResourceEndpoint"},
        {ClanDonateResource, "ClansDonateResourceEndpoint"},
        {ClanPollResourceRequests, "ClansPollResourceRequestsEndpoint"},
        {ClanPollResourceDonationsForRequest, "ClansPollResourceRequestsEndpoint"},
        {ClanPollResourceDonationsOfWeek, "ClansDonatorOfWeekEndpoint"},
        {ClanPromoteOrDemote, "ClansPromoteOrDemoteEndpoint"},
        {AndroidIdentifiers, "AndroidIdentifiersEndPoint"},
        {IOSIdentifiers, "IOSIdentifiersEndPoint"},
        {CheckGdpr, "GdprEndpoint"},
        {CheckChina, "CheckChinaEndpoint"},
        {GetInvasions, "InvasionEndpoint"},
        {GetAssaults, "AssaultEndpoint"},
        {GetSchedules, "ScheduleEndpoint"},
        {ConvertCocosData, "ConverterConvertUserEndpoint"},
        {ReportConvertedCocosDataDeserializationOutcome, "ConverterReportDeserializationOutcome"},
        {LoginUserWithLocalData, "LoginUserWithLocalDataEndpoint"},
        {GetOfferwallPlacement, "GetOfferwallPlacementEndpoint"},
        {ReportChest, "ReportChestsEndpoint"},
        {GetInboxMessages, "InboxMessagesEndpoint"},
    };
    // Without the row of DeleteUser, for example, that request (1) would get LoginUserEndpoint,
    // and the later ones would be off by one as well. The build fails instead.
    static_assert(Engine::Enum::HasRowForEach(ROWS, &Row::request));
    // For Save, this reads ROWS[8] and returns GamestateFileEndpoint. The index isn't checked at
    // run time, so the request has to be one of the enum's named values.
    return ROWS[static_cast<std::size_t>(request)].key;
}

// Names without a value go on from the one before: GenericNetworkFailure is 1, OldSession 101,
// OldClient 102 and ClientTooNew 103.
ENGINE_ENUM(NetworkFailureCode, std::int32_t, NoError, GenericNetworkFailure, GenericServerFailure = 100, OldSession,
            OldClient, ClientTooNew, DeletedUser = 205)

}  // namespace Qarn

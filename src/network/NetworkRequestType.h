#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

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

ENGINE_ENUM(NetworkFailureCode, std::int32_t, NoError, GenericNetworkFailure, GenericServerFailure = 100, OldSession,
            OldClient, ClientTooNew, DeletedUser = 205)

}  // namespace Qarn

#include "network/ApiServerConfig.h"

#include "data/json/JsonFields.h"
#include "data/json/JsonText.h"
#include "engine/files/Assets.h"

namespace Qarn {

ApiServerConfig ApiServerConfig::Require() {
    ApiServerConfig config;
    config.Load(ParseJson(Engine::Assets::RequireText("server/ApiServerConfig")));
    return config;
}

void ApiServerConfig::Fields(JsonFields& f) {
    f("ServerProtocol", serverProtocol)("CreateUserEndpoint", createUserEndpoint)(
        "DeleteUserEndpoint", deleteUserEndpoint)("LoginUserEndpoint", loginUserEndpoint)(
        "LoginUserWithLocalDataEndpoint", loginUserWithLocalDataEndpoint)(
        "GetNonFirebaseAuthEntityEndpoint", getNonFirebaseAuthEntityEndpoint)("RegisterNonFirebaseAuthEntityEndpoint",
                                                                              registerNonFirebaseAuthEntityEndpoint)(
        "SiwaValidation", siwaValidation)("SignInEndpoint", signInEndpoint)(
        "GamestateFileEndpoint", gamestateFileEndpoint)("PlayerDetailsEndpoint", playerDetailsEndpoint)(
        "GetUserMonthlyXpEndpoint", getUserMonthlyXpEndpoint)("PingEndpoint", pingEndpoint)(
        "PaymentValidationEndPoint", paymentValidationEndPoint)("GdprEndpoint", gdprEndpoint)(
        "CheckChinaEndpoint", checkChinaEndpoint)("AndroidIdentifiersEndPoint", androidIdentifiersEndPoint)(
        "IOSIdentifiersEndPoint", iOSIdentifiersEndPoint)("InvasionEndpoint", invasionEndpoint)(
        "AssaultEndpoint", assaultEndpoint)("ScheduleEndpoint", scheduleEndpoint)(
        "InboxMessagesEndpoint", inboxMessagesEndpoint)("GetOfferwallPlacementEndpoint", getOfferwallPlacementEndpoint)(
        "ReportChestsEndpoint", reportChestsEndpoint)("ConverterConvertUserEndpoint", converterConvertUserEndpoint)(
        "ConverterReportDeserializationOutcome", converterReportDeserializationOutcome)(
        "ClansSummaryEndpoint", clansSummaryEndpoint)("ClansQuestsEndpoint", clansQuestsEndpoint)(
        "ClansQuestsSendEndpoint", clansQuestsSendEndpoint)("ClansQuestsGetSetupEndpoint", clansQuestsGetSetupEndpoint)(
        "ClansCreateEndpoint", clansCreateEndpoint)("ClansUpdateEndpoint", clansUpdateEndpoint)(
        "ClansFindEndpoint", clansFindEndpoint)("ClansPlayerUpdateEndpoint", clansPlayerUpdateEndpoint)(
        "ClansJoinEndpoint", clansJoinEndpoint)("ClansLeaveEndpoint", clansLeaveEndpoint)(
        "ClansPollPlayersEndpoint", clansPollPlayersEndpoint)("ClansPollSettingsEndpoint", clansPollSettingsEndpoint)(
        "ClansKickPlayerEndpoint", clansKickPlayerEndpoint)("ClansAcceptPlayerEndpoint", clansAcceptPlayerEndpoint)(
        "ClansRejectPlayerEndpoint", clansRejectPlayerEndpoint)(
        "ClansAcknowledgePlayerEndpoint", clansAcknowledgePlayerEndpoint)("ClansPromoteOrDemoteEndpoint",
                                                                          clansPromoteOrDemoteEndpoint)(
        "ClansSendMessageEndpoint", clansSendMessageEndpoint)("ClansPollMessagesEndpoint", clansPollMessagesEndpoint)(
        "ClansRequestResourceEndpoint", clansRequestResourceEndpoint)("ClansDonateResourceEndpoint",
                                                                      clansDonateResourceEndpoint)(
        "ClansPollResourceRequestsEndpoint", clansPollResourceRequestsEndpoint)("ClansDonatorOfWeekEndpoint",
                                                                                clansDonatorOfWeekEndpoint);
}

}  // namespace Qarn

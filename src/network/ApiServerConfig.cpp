#include "network/ApiServerConfig.h"

#include "data/json/JsonFields.h"
#include "data/json/JsonText.h"

namespace Qarn {

ApiServerConfig ApiServerConfig::Require() {
    ApiServerConfig config;
    config.Load(RequireJson("server/ApiServerConfig"));
    return config;
}

void ApiServerConfig::Fields(JsonFields& f) {
    f("ServerProtocol", serverProtocol);
    f("CreateUserEndpoint", createUserEndpoint);
    f("DeleteUserEndpoint", deleteUserEndpoint);
    f("LoginUserEndpoint", loginUserEndpoint);
    f("LoginUserWithLocalDataEndpoint", loginUserWithLocalDataEndpoint);
    f("GetNonFirebaseAuthEntityEndpoint", getNonFirebaseAuthEntityEndpoint);
    f("RegisterNonFirebaseAuthEntityEndpoint", registerNonFirebaseAuthEntityEndpoint);
    f("SiwaValidation", siwaValidation);
    f("SignInEndpoint", signInEndpoint);
    f("GamestateFileEndpoint", gamestateFileEndpoint);
    f("PlayerDetailsEndpoint", playerDetailsEndpoint);
    f("GetUserMonthlyXpEndpoint", getUserMonthlyXpEndpoint);
    f("PingEndpoint", pingEndpoint);
    f("PaymentValidationEndPoint", paymentValidationEndPoint);
    f("GdprEndpoint", gdprEndpoint);
    f("CheckChinaEndpoint", checkChinaEndpoint);
    f("AndroidIdentifiersEndPoint", androidIdentifiersEndPoint);
    f("IOSIdentifiersEndPoint", iOSIdentifiersEndPoint);
    f("InvasionEndpoint", invasionEndpoint);
    f("AssaultEndpoint", assaultEndpoint);
    f("ScheduleEndpoint", scheduleEndpoint);
    f("InboxMessagesEndpoint", inboxMessagesEndpoint);
    f("GetOfferwallPlacementEndpoint", getOfferwallPlacementEndpoint);
    f("ReportChestsEndpoint", reportChestsEndpoint);
    f("ConverterConvertUserEndpoint", converterConvertUserEndpoint);
    f("ConverterReportDeserializationOutcome", converterReportDeserializationOutcome);
    f("ClansSummaryEndpoint", clansSummaryEndpoint);
    f("ClansQuestsEndpoint", clansQuestsEndpoint);
    f("ClansQuestsSendEndpoint", clansQuestsSendEndpoint);
    f("ClansQuestsGetSetupEndpoint", clansQuestsGetSetupEndpoint);
    f("ClansCreateEndpoint", clansCreateEndpoint);
    f("ClansUpdateEndpoint", clansUpdateEndpoint);
    f("ClansFindEndpoint", clansFindEndpoint);
    f("ClansPlayerUpdateEndpoint", clansPlayerUpdateEndpoint);
    f("ClansJoinEndpoint", clansJoinEndpoint);
    f("ClansLeaveEndpoint", clansLeaveEndpoint);
    f("ClansPollPlayersEndpoint", clansPollPlayersEndpoint);
    f("ClansPollSettingsEndpoint", clansPollSettingsEndpoint);
    f("ClansKickPlayerEndpoint", clansKickPlayerEndpoint);
    f("ClansAcceptPlayerEndpoint", clansAcceptPlayerEndpoint);
    f("ClansRejectPlayerEndpoint", clansRejectPlayerEndpoint);
    f("ClansAcknowledgePlayerEndpoint", clansAcknowledgePlayerEndpoint);
    f("ClansPromoteOrDemoteEndpoint", clansPromoteOrDemoteEndpoint);
    f("ClansSendMessageEndpoint", clansSendMessageEndpoint);
    f("ClansPollMessagesEndpoint", clansPollMessagesEndpoint);
    f("ClansRequestResourceEndpoint", clansRequestResourceEndpoint);
    f("ClansDonateResourceEndpoint", clansDonateResourceEndpoint);
    f("ClansPollResourceRequestsEndpoint", clansPollResourceRequestsEndpoint);
    f("ClansDonatorOfWeekEndpoint", clansDonatorOfWeekEndpoint);
}

}  // namespace Qarn

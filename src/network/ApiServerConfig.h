#pragma once

#include <string>

#include "data/json/JsonRecord.h"

namespace Qarn {

// The paths of all requests, which the client and the game's own server share. Each begins with a slash.
struct ApiServerConfig final : JsonRecord {
    // Reads content/server/ApiServerConfig.json.
    static ApiServerConfig Require();

    std::string serverProtocol;

    // --- Accounts
    std::string createUserEndpoint, deleteUserEndpoint, loginUserEndpoint, loginUserWithLocalDataEndpoint;
    std::string getNonFirebaseAuthEntityEndpoint, registerNonFirebaseAuthEntityEndpoint, siwaValidation;
    std::string signInEndpoint;  // of the stand-in for a provider of sign-ins
    std::string gamestateFileEndpoint, playerDetailsEndpoint, getUserMonthlyXpEndpoint;

    // --- Feeds, devices and reports
    std::string pingEndpoint, paymentValidationEndPoint, gdprEndpoint, checkChinaEndpoint;
    std::string androidIdentifiersEndPoint, iOSIdentifiersEndPoint;
    std::string invasionEndpoint, assaultEndpoint, scheduleEndpoint, inboxMessagesEndpoint;
    std::string getOfferwallPlacementEndpoint, reportChestsEndpoint;
    std::string converterConvertUserEndpoint, converterReportDeserializationOutcome;

    // --- Clans
    std::string clansSummaryEndpoint, clansQuestsEndpoint, clansQuestsSendEndpoint, clansQuestsGetSetupEndpoint;
    std::string clansCreateEndpoint, clansUpdateEndpoint, clansFindEndpoint, clansPlayerUpdateEndpoint;
    std::string clansJoinEndpoint, clansLeaveEndpoint, clansPollPlayersEndpoint, clansPollSettingsEndpoint;
    std::string clansKickPlayerEndpoint, clansAcceptPlayerEndpoint, clansRejectPlayerEndpoint;
    std::string clansAcknowledgePlayerEndpoint, clansPromoteOrDemoteEndpoint;
    std::string clansSendMessageEndpoint, clansPollMessagesEndpoint;
    std::string clansRequestResourceEndpoint, clansDonateResourceEndpoint, clansPollResourceRequestsEndpoint,
        clansDonatorOfWeekEndpoint;

private:
    void Fields(JsonFields& f) override;
};

}  // namespace Qarn

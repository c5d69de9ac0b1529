/*
 * Chooses the text for a failed clan request. The result alone doesn't decide it, since the server
 * uses the same one for different troubles, so some cases also look at which request was made.
 */
#include "clans/ClanError.h"

namespace Qarn {

const char* ClanError::ConvertErrorToKeyString(ClanResult result, NetworkRequestType request) {
    switch (result) {
        case ClanResult::FailureInvalidPlayer:
            return "UI_CLANLAYER_PLAYERNAME_COLLISION";
        case ClanResult::FailureInvalidClan:
            // When a clan is created or changed, its name is at fault; for other requests, the
            // clan doesn't exist.
            return request == NetworkRequestType::ClanCreate || request == NetworkRequestType::ClanUpdate
                       ? "UI_CLANLAYER_INVALID_CLAN_NAME"
                       : "UI_CLANLAYER_NO_SUCH_CLAN";
        case ClanResult::FailureInvalidName:
            if (request == NetworkRequestType::ClanFind) return "UI_CLANLAYER_INVALID_CLAN_NAME";
            // A player update carries the player's own name. Otherwise it is about the name of a
            // clan, which counts as taken.
            return request == NetworkRequestType::ClanPlayerUpdate ? "UI_CLANLAYER_INVALID_NAME_TEXT"
                                                                   : "UI_CLANLAYER_CLANNAME_COLLISION";
        case ClanResult::FailureInvalidAvatarLevel:
            return "UI_CLANLAYER_INSUFFICIENT_AVATAR_LEVEL";
        case ClanResult::FailureAlreadyMember:
            return "UI_CLANLAYER_ALREADY_PART_OF_CLAN";
        case ClanResult::FailureClanFull:
            return "UI_CLANLAYER_CLAN_FULL";
        case ClanResult::FailureInvalidMaterialRequest:
            return request == NetworkRequestType::ClanDonateResource ? "UI_CLANLAYER_GIVEN_ALREADY"
                                                                     : "APP_UI_CLAN_ERROR_TEXT";
        default:
            // A general text, so a result without a case still shows something.
            return "APP_UI_CLAN_ERROR_TEXT";
    }
}

}  // namespace Qarn

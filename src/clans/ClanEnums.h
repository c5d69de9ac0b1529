/*
 * Defines the ranks, states, message types and results that clan code shares with the clan server,
 * and answers common questions about them. Where a number is given, counting goes on from there,
 * so a value put in the middle would shift those behind it and change their meaning for the
 * server. The helpers on ranks build on a single order in IsLowerThan, and ToLocalizationKey gives
 * a rank its name.
 */
#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The clan server knows these by their numbers.
ENGINE_ENUM(ClanPlayerRank, std::int32_t, Undefined, Owner, Initiate, Applicant, Elder = 10, Officer = 20)
ENGINE_ENUM(ClanPlayerState, std::int32_t, Undefined, Dissociated, Pending, Cancelled, Rejected, Accepted, Member, Left,
            Kicked, Disbanded, Banned, Error = 999)
ENGINE_ENUM(ClanJoinPolicy, std::int32_t, Undefined, Open, Closed)
ENGINE_ENUM(ClanMessageTypeText, std::int32_t, Undefined, Text, MemberJoined, MemberApproved, MemberLeft, MemberKicked,
            ClanCreated, CardAdvertisement, MaterialRequest = 10, MaterialGift, Brag = 20, NewApplicant = 30,
            MemberRejected, MemberPromoted, MemberDemoted)
ENGINE_ENUM(ClanActionType, std::int32_t, Undefined, MaterialRequest, MaterialGift)
ENGINE_ENUM(ClanRankAction, std::int32_t, Promote, Demote)

ENGINE_ENUM(ClanResult, std::int32_t, Undefined, SuccessCached = 2000, InvalidPlayerState = 2500, ClientOutdated,
            ServerOutdated, FailureBusy, TestOperationFailure = 2900, Success = 3000, SuccessPending, SuccessPartial,
            FailureInvalidPlayer = 4000, FailureInvalidClan, FailureInvalidPermissions, FailureInvalidName,
            FailureInvalidAvatarLevel, FailureInvalidTargetSeq, FailureInvalidTargetPlayer, FailureInvalidTargetClan,
            FailureInvalidTargetMessage, FailureAlreadyMember = 4011, FailureClanFull, FailureMaterialRequestDenied,
            FailureInvalidMaterialRequest, FailureAlreadyDonated, FailureInvalidText, FailureQuestsInvalidAddress,
            FailureQuestsWaitingPeriod, FailureQuestsFull, FailureCongestion, FailureDatastore, FailureUnknown = 4999,
            FailureInternal = 9999)

constexpr bool IsOk(ClanResult result) {
    // SuccessCached is 2000 and Success 3000, but failures such as InvalidPlayerState with 2500
    // lie between them. One range over both would let these pass, so the cached case is asked for
    // by itself.
    return result == ClanResult::SuccessCached ||
           (result >= ClanResult::Success && result <= ClanResult::SuccessPartial);
}

// --- Ranks: Owner, Officer, Elder, Initiate, Applicant

constexpr bool IsLowerThan(ClanPlayerRank a, ClanPlayerRank b) {
    // The server's numbers don't follow the order of power: Owner is 1, while Officer is 20 and
    // Elder 10. This gives each rank a place that can be compared.
    const auto order = [](ClanPlayerRank rank) {
        switch (rank) {
            case ClanPlayerRank::Owner:
                return 5;
            case ClanPlayerRank::Officer:
                return 4;
            case ClanPlayerRank::Elder:
                return 3;
            case ClanPlayerRank::Initiate:
                return 2;
            case ClanPlayerRank::Applicant:
                return 1;
            default:
                // Undefined, and a number that has no name here, rank below an applicant.
                return 0;
        }
    };
    // Equal ranks give false, which the functions below rely on.
    return order(a) < order(b);
}
constexpr bool IsHigherThan(ClanPlayerRank a, ClanPlayerRank b) { return IsLowerThan(b, a); }
// True for equal ranks, as neither is lower than the other. For Elder and Officer, it asks whether
// 4 is less than 3 and returns true.
constexpr bool IsLowerThanOrSame(ClanPlayerRank a, ClanPlayerRank b) { return !IsLowerThan(b, a); }
constexpr bool IsHigherThanOrSame(ClanPlayerRank a, ClanPlayerRank b) { return !IsLowerThan(a, b); }
// An Elder stands above an Initiate but isn't an admin.
constexpr bool IsAdmin(ClanPlayerRank rank) { return rank == ClanPlayerRank::Owner || rank == ClanPlayerRank::Officer; }
constexpr bool CanEditClanSettings(ClanPlayerRank rank) { return rank == ClanPlayerRank::Owner; }
constexpr bool IsApplying(ClanPlayerRank rank) { return rank == ClanPlayerRank::Applicant; }

// The key of a rank's name. Empty for Undefined.
constexpr const char* ToLocalizationKey(ClanPlayerRank rank) {
    switch (rank) {
        case ClanPlayerRank::Owner:
            // The texts call an Owner leader and an Initiate member, so the keys differ from the
            // names in the code.
            return "APP_UI_CLAN_ROLE_LEADER";
        case ClanPlayerRank::Initiate:
            return "APP_UI_CLAN_ROLE_MEMBER";
        case ClanPlayerRank::Applicant:
            return "APP_UI_CLAN_ROLE_APPLICANT";
        case ClanPlayerRank::Elder:
            return "APP_UI_CLAN_ROLE_ELDER";
        case ClanPlayerRank::Officer:
            return "APP_UI_CLAN_ROLE_OFFICER";
        default:
            return "";
    }
}

}  // namespace Qarn

/*
 * Declares the events that tell the rest of the game about changes in clans. Three carry no data
 * and have listeners look up the counts themselves; the fourth brings the request and the
 * donations along.
 */
#pragma once

#include <utility>
#include <vector>

#include "framework/events/Event.h"

namespace Qarn {

using Brimwick::Events::NamedEvent;

class ClanResourceDonation;
class ClanResourceRequest;

using ClanCountChangedEvent = NamedEvent<"ClanCountChangedEvent">;
using ClanQuestCountChangedEvent = NamedEvent<"ClanQuestCountChangedEvent">;
using ClanQuestShopCountChangedEvent = NamedEvent<"ClanQuestShopCountChangedEvent">;

// Clan members have answered the player's request for a resource.
class ClanResourceDonationsEvent : public NamedEvent<"ClanResourceDonationsEvent"> {
public:
    // Qarn:: is needed because the method ClanResourceRequest hides the class of the same name in
    // here.
    ClanResourceDonationsEvent(Qarn::ClanResourceRequest* clanResourceRequest,
                               std::vector<ClanResourceDonation*> clanResourceDonations)
        : clanResourceRequest_(clanResourceRequest), clanResourceDonations_(std::move(clanResourceDonations)) {}
    // Null if the player has no request.
    Qarn::ClanResourceRequest* ClanResourceRequest() const { return clanResourceRequest_; }
    const std::vector<ClanResourceDonation*>& ClanResourceDonations() const { return clanResourceDonations_; }

private:
    // Not owned, like the donations below. ClanManager::TellOf passes objects that end when it
    // returns, so a listener must copy what it wants to keep.
    Qarn::ClanResourceRequest* clanResourceRequest_;
    std::vector<ClanResourceDonation*> clanResourceDonations_;
};

}  // namespace Qarn

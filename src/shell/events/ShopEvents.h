/*
 * Declares the notifications about purchases, special offers, attendance rewards, clan donations
 * and the player's consent. Texts, slots and states are stored in the event itself, so it can be
 * read without the sender's data. The attendance month, the clan request and the donations are
 * only referred to, and have to stay alive while listeners use the event. Several events carry
 * nothing but their name, and tell listeners just that it's time to look again.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/events/Event.h"
#include "shop/GdprConsentStatus.h"
#include "shop/SpecialOfferIds.h"

namespace Qarn::GameConfigs {
class LibAttendanceMonth;
}

namespace Qarn {

using Brimwick::Events::NamedEvent;

class ClanResourceDonation;
class ClanResourceRequest;

// With the store's name of the product.
class PurchaseEvent : public Brimwick::Events::Event {
public:
    // Takes the product's name by value and moves it into the member, so a caller that has no more
    // use for its string can hand it over without a copy.
    PurchaseEvent(std::string_view id, std::string productIdentifier)
        : Event(id), productIdentifier_(std::move(productIdentifier)) {}
    const std::string& ProductIdentifier() const { return productIdentifier_; }

private:
    std::string productIdentifier_;
};

struct PurchaseSuccessEvent : NamedEvent<"PurchaseSuccess", PurchaseEvent> {
    using NamedEvent::NamedEvent;
};
struct DisplayClaimedPurchaseCompleteEvent : NamedEvent<"DisplayClaimedPurchaseCompleteEvent", PurchaseEvent> {
    using NamedEvent::NamedEvent;
};

class SpecialOfferRemovedEvent : public NamedEvent<"SpecialOfferRemovedEvent"> {
public:
    explicit SpecialOfferRemovedEvent(SpecialOfferSlot slot) : slot_(slot) {}
    SpecialOfferSlot Slot() const { return slot_; }

private:
    SpecialOfferSlot slot_;
};

struct SpecialGiftClaimedEvent : NamedEvent<"SpecialGiftClaimedEvent"> {};
struct SpecialOffersSaveDataChangedEvent : NamedEvent<"SpecialOffersSaveDataChangedEvent"> {};
// Doesn't name the offer or the product, unlike PurchaseSuccessEvent, which carries the product's
// identifier.
struct SpecialOfferPurchaseSuccessEvent : NamedEvent<"SpecialOfferPurchaseSuccessEvent"> {};
struct StarterKitPurchaseSuccessEvent : NamedEvent<"StarterKitPurchaseSuccessEvent"> {};
struct TimedOfferPurchaseSuccessEvent : NamedEvent<"TimedOfferPurchaseSuccessEvent"> {};
struct AttendanceRewardClaimedEvent : NamedEvent<"AttendanceRewardClaimedEvent"> {};
struct AttendanceRewardDayInTheMonthChangedEvent : NamedEvent<"AttendanceRewardDayInTheMonthChangedEvent"> {};

class AttendanceRewardMonthChangedEvent : public NamedEvent<"AttendanceRewardMonthChangedEvent"> {
public:
    AttendanceRewardMonthChangedEvent(const GameConfigs::LibAttendanceMonth& monthData, std::int32_t dayToShowCount)
        : monthData_(monthData), dayToShowCount_(dayToShowCount) {}
    const GameConfigs::LibAttendanceMonth& MonthData() const { return monthData_; }
    std::int32_t DayToShowCount() const { return dayToShowCount_; }

private:
    // A reference, so the month's data must outlive the event; it also rules out assigning one
    // such event to another.
    const GameConfigs::LibAttendanceMonth& monthData_;
    std::int32_t dayToShowCount_;
};

class ClanResourceDonationsEvent : public NamedEvent<"ClanResourceDonationsEvent"> {
public:
    // The vector becomes the event's own, but its entries are plain pointers: neither the
    // donations nor the request are copied or deleted here.
    ClanResourceDonationsEvent(Qarn::ClanResourceRequest& clanResourceRequest,
                               std::vector<ClanResourceDonation*> clanResourceDonations)
        : clanResourceRequest_(clanResourceRequest), clanResourceDonations_(std::move(clanResourceDonations)) {}
    // The namespace is written out because this getter has the name of its return type and hides
    // it within the class.
    Qarn::ClanResourceRequest& ClanResourceRequest() const { return clanResourceRequest_; }
    // The list can't be changed through this reference, but the donations that it points to can.
    // It may be empty, and its entries aren't checked for null here.
    const std::vector<ClanResourceDonation*>& ClanResourceDonations() const { return clanResourceDonations_; }

private:
    Qarn::ClanResourceRequest& clanResourceRequest_;
    std::vector<ClanResourceDonation*> clanResourceDonations_;
};

class UpdateGooglePlayStoreAccountIdEvent : public NamedEvent<"UpdateGooglePlayStoreAccountIdEvent"> {
public:
    explicit UpdateGooglePlayStoreAccountIdEvent(std::string userId) : userId_(std::move(userId)) {}
    const std::string& UserId() const { return userId_; }

private:
    std::string userId_;
};

class GdprConsentChangedEvent : public NamedEvent<"GdprConsentChanged"> {
public:
    explicit GdprConsentChangedEvent(GdprConsentStatus consentStatus) : consentStatus_(consentStatus) {}
    GdprConsentStatus ConsentStatus() const { return consentStatus_; }

private:
    GdprConsentStatus consentStatus_;
};

}  // namespace Qarn

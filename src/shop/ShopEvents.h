/*
 * Carries news about purchases, VIP levels, special offers, attendance rewards and consent to
 * whoever listens. An event gets its data in the constructor and offers getters but no setters for
 * it. Events without data are plain aliases of NamedEvent; those with data derive from it or, for
 * purchases, share PurchaseEvent as their base. The events about a month and an annuity refer to
 * configuration records instead of copying them.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "framework/events/Event.h"
#include "shop/GdprConsentStatus.h"
#include "shop/SpecialOfferIds.h"

namespace Qarn::GameConfigs {
struct LibAttendanceMonth;
struct LibGemsAnnuity;
}  // namespace Qarn::GameConfigs

namespace Qarn {

using Brimwick::Events::NamedEvent;

// Base class of events about the purchase of a product. The identifier is that of the app store.
class PurchaseEvent : public Brimwick::Events::Event {
public:
    // The id names the event and goes to the base class. The product identifier is taken by value
    // and moved, so a temporary string isn't copied.
    PurchaseEvent(std::string_view id, std::string productIdentifier)
        : Event(id), productIdentifier_(std::move(productIdentifier)) {}
    const std::string& ProductIdentifier() const { return productIdentifier_; }

private:
    std::string productIdentifier_;
};

using PurchaseSuccessEvent = NamedEvent<"PurchaseSuccess", PurchaseEvent>;
using DisplayClaimedPurchaseCompleteEvent = NamedEvent<"DisplayClaimedPurchaseCompleteEvent", PurchaseEvent>;

// The player has reached a higher VIP level. VipUpdatedEvent tells the new points.
class VipLevelUpEvent : public NamedEvent<"VipLevelUp"> {
public:
    // One event covers the whole rise: if a purchase lifts the player from level 2 to 5,
    // VipManager::Change sends it once, with 2 and 5.
    VipLevelUpEvent(std::int32_t oldLevel, std::int32_t newLevel) : oldLevel_(oldLevel), newLevel_(newLevel) {}
    std::int32_t OldLevel() const { return oldLevel_; }
    std::int32_t NewLevel() const { return newLevel_; }

private:
    std::int32_t oldLevel_, newLevel_;
};

class SpecialOfferRemovedEvent : public NamedEvent<"SpecialOfferRemovedEvent"> {
public:
    explicit SpecialOfferRemovedEvent(SpecialOfferSlot slot) : slot_(slot) {}
    SpecialOfferSlot Slot() const { return slot_; }

private:
    SpecialOfferSlot slot_;
};

using SpecialGiftClaimedEvent = NamedEvent<"SpecialGiftClaimedEvent">;
using SpecialOffersSaveDataChangedEvent = NamedEvent<"SpecialOffersSaveDataChangedEvent">;
using SpecialOfferPurchaseSuccessEvent = NamedEvent<"SpecialOfferPurchaseSuccessEvent">;
using StarterKitPurchaseSuccessEvent = NamedEvent<"StarterKitPurchaseSuccessEvent">;
using TimedOfferPurchaseSuccessEvent = NamedEvent<"TimedOfferPurchaseSuccessEvent">;
using GemsAnnuitiesChangedEvent = NamedEvent<"GemsAnnuitiesChangedEvent">;
using ShopOffersBadgeCountChangedEvent = NamedEvent<"ShopOffersBadgeCountChangedEvent">;
using AttendanceRewardClaimedEvent = NamedEvent<"AttendanceRewardClaimedEvent">;
using AttendanceRewardDayInTheMonthChangedEvent = NamedEvent<"AttendanceRewardDayInTheMonthChangedEvent">;

class AttendanceRewardMonthChangedEvent : public NamedEvent<"AttendanceRewardMonthChangedEvent"> {
public:
    // Keeps a reference to the month, so the record must outlive the event and a temporary must
    // not be passed. A listener that needs the data later has to copy it or be sure that the
    // record still exists.
    AttendanceRewardMonthChangedEvent(const GameConfigs::LibAttendanceMonth& monthData, std::int32_t dayToShowCount)
        : monthData_(monthData), dayToShowCount_(dayToShowCount) {}
    const GameConfigs::LibAttendanceMonth& MonthData() const { return monthData_; }
    std::int32_t DayToShowCount() const { return dayToShowCount_; }

private:
    const GameConfigs::LibAttendanceMonth& monthData_;
    std::int32_t dayToShowCount_;
};

// The last day of a subscription for gems is paid, and the player can buy it again.
class GemsAnnuityEndedEvent : public NamedEvent<"GemsAnnuityEnded"> {
public:
    // As with the month above, the annuity is only referred to and has to live at least as long as
    // the event.
    explicit GemsAnnuityEndedEvent(const GameConfigs::LibGemsAnnuity& annuity) : annuity_(annuity) {}
    const GameConfigs::LibGemsAnnuity& Annuity() const { return annuity_; }

private:
    const GameConfigs::LibGemsAnnuity& annuity_;
};

class GdprConsentChangedEvent : public NamedEvent<"GdprConsentChanged"> {
public:
    explicit GdprConsentChangedEvent(GdprConsentStatus consentStatus) : consentStatus_(consentStatus) {}
    GdprConsentStatus ConsentStatus() const { return consentStatus_; }

private:
    GdprConsentStatus consentStatus_;
};

}  // namespace Qarn

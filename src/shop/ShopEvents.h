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
}

namespace Qarn {

using Brimwick::Events::NamedEvent;

// Base class of events about the purchase of a product. The identifier is that of the app store.
class PurchaseEvent : public Brimwick::Events::Event {
public:
    PurchaseEvent(std::string_view id, std::string productIdentifier)
        : Event(id), productIdentifier_(std::move(productIdentifier)) {}
    const std::string& ProductIdentifier() const { return productIdentifier_; }

private:
    std::string productIdentifier_;
};

using PurchaseSuccessEvent = NamedEvent<"PurchaseSuccess", PurchaseEvent>;
using DisplayClaimedPurchaseCompleteEvent = NamedEvent<"DisplayClaimedPurchaseCompleteEvent", PurchaseEvent>;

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
    AttendanceRewardMonthChangedEvent(const GameConfigs::LibAttendanceMonth& monthData, std::int32_t dayToShowCount)
        : monthData_(monthData), dayToShowCount_(dayToShowCount) {}
    const GameConfigs::LibAttendanceMonth& MonthData() const { return monthData_; }
    std::int32_t DayToShowCount() const { return dayToShowCount_; }

private:
    const GameConfigs::LibAttendanceMonth& monthData_;
    std::int32_t dayToShowCount_;
};

class GdprConsentChangedEvent : public NamedEvent<"GdprConsentChanged"> {
public:
    explicit GdprConsentChangedEvent(GdprConsentStatus consentStatus) : consentStatus_(consentStatus) {}
    GdprConsentStatus ConsentStatus() const { return consentStatus_; }

private:
    GdprConsentStatus consentStatus_;
};

}  // namespace Qarn

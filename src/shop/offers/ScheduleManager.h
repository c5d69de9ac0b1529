#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

ENGINE_ENUM(ScheduledType, std::int32_t, TimedOfferSchedule, SpecialGiftSchedule)

// When the shop has a timed offer or a gift, on the server's clock.
struct ScheduledEntity final : JsonRecord {
    std::string id;  // of the offer's package, or of the gift
    Engine::DateTime startDate, endDate;
    ScheduledType type = ScheduledType::TimedOfferSchedule;

    bool IsActive() const;
    // Returns zero after the end.
    Engine::TimeSpan TimeLeft(Engine::DateTime now) const;

private:
    void Fields(JsonFields& f) override;
};

// Knows when timed offers and gifts are there, as the server has scheduled them.
class ScheduleManager {
public:
    // Takes the server's answer, which replaces the last one. Leaves out what can't be read.
    void SetSchedules(const Json& answer);

    // Returns null if the offer or gift isn't there now.
    const ScheduledEntity* FindActive(ScheduledType type, std::string_view id) const;
    // When the next of them begins or ends. Not set if the server has told of none.
    Engine::DateTime NextChange() const;
    // How long to wait after an answer of the server before it is asked again.
    Engine::TimeSpan TimeUntilQuery() const;

private:
    Engine::OrderedMap<ScheduledType, Engine::OrderedMap<std::string, ScheduledEntity>> schedules_;
};

}  // namespace Qarn

#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"

namespace Qarn {

// The game server's answer to the question how much experience a player has gained in a month.
struct MonthlyXpTracker final : JsonRecord {
    static constexpr std::int32_t UNKNOWN_XP_GAIN = -2;

    // Reads no more than the user id if the answer is for another user than the one who is signed in.
    MonthlyXpTracker(const Json& answer, std::string_view signedInUserId);

    std::string userId;
    Engine::DateTime startDate;
    Engine::DateTime finishDate;
    std::int32_t startXp = 0;
    std::int32_t finishXp = 0;
    bool isQualified = false;
    std::int32_t xpGain = UNKNOWN_XP_GAIN;

private:
    void Fields(JsonFields& f) override;
};

}  // namespace Qarn

#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <optional>

namespace Qarn {

// A board of clan quests: a clan plays one after the other. Boards of different configurations count as the same.
struct ClanQuestsAddress {
    static constexpr std::int32_t MAX_STAGES_PER_SEASON = 31;

    std::int64_t configuration = 0;  // 0 for none, like the next two
    std::int64_t season = 0;
    std::int64_t stage = 0;  // -1 if only the season is known

    bool IsValid() const { return IsValidSeason() && stage >= 1; }
    bool IsValidSeason() const { return configuration >= 1 && season >= 1; }
    // The seed for the choice of the board's tasks.
    std::int32_t GetSeed() const {
        return static_cast<std::int32_t>(stage) + static_cast<std::int32_t>(season) * MAX_STAGES_PER_SEASON;
    }

    friend bool operator==(const ClanQuestsAddress& a, const ClanQuestsAddress& b) {
        return a.season == b.season && a.stage == b.stage;
    }
};

// Something that the clan shop sells during a stage.
struct ClanQuestsExchangeItemIdent {
    ClanQuestsAddress address;
    std::uint32_t index = 0;

    friend bool operator==(const ClanQuestsExchangeItemIdent&, const ClanQuestsExchangeItemIdent&) = default;
};

// Times are in nanoseconds since 1970, on the clan server's clock.
struct ClanQuestsSeasonSchedule {
    std::int64_t begin = 0, end = 0;
};
struct ClanQuestsStageSchedule {
    std::int64_t begin = 0, earliestEnd = 0;
};

// The board that a clan is playing.
struct ClanQuestsHeader {
    ClanQuestsAddress address;
    ClanQuestsSeasonSchedule seasonSchedule;
    std::optional<ClanQuestsStageSchedule> stageSchedule;  // none for a player without a clan
    bool completed = false;
};

}  // namespace Qarn

template <>
struct std::hash<Qarn::ClanQuestsAddress> {
    std::size_t operator()(const Qarn::ClanQuestsAddress& address) const noexcept {
        return static_cast<std::size_t>(address.stage + address.season * 100);
    }
};
template <>
struct std::hash<Qarn::ClanQuestsExchangeItemIdent> {
    std::size_t operator()(const Qarn::ClanQuestsExchangeItemIdent& ident) const noexcept {
        return ident.index + std::hash<Qarn::ClanQuestsAddress>()(ident.address) * 10;
    }
};

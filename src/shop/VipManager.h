#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "config/LibVIPData.h"
#include "localization/FormatUtils.h"

namespace Qarn {

class PlayerSaveData;

// The VIP programme: purchases with real money bring points, points bring levels, and levels have benefits. Points and
// level always follow from the player's save, so nothing has to be kept up to date.
class VipManager {
public:
    // The current player's points, level and benefits. Before a save has been loaded, they are those of level 0.
    static std::int32_t VipPoints();
    static std::int32_t VipLevel();
    static const GameConfigs::LibVIP& CurrentVip();
    // The same for any save.
    static std::int32_t PointsOf(PlayerSaveData& save);
    static std::int32_t LevelOf(PlayerSaveData& save) { return VipLevelForPoints(PointsOf(save)); }

    // Puts the daily gift into the player's inbox if their level has one. Called every second.
    static void CheckVipDailyGift();

    // Gives points that don't come from a purchase with real money.
    static void AddCompensationPoints(std::int32_t points);
    // Calls a function that can change the player's points, and tells the game about it: with a VipUpdatedEvent, and
    // with a VipLevelUpEvent if the level has risen.
    static void Change(const std::function<void()>& change);

    static std::int32_t VipLevelForPoints(std::int32_t points);
    // Returns the record of the closest level that exists.
    static const GameConfigs::LibVIP& VipDataForLevel(std::int32_t level);
    static std::int32_t GetVipPointsOfLevel(std::int32_t level) { return VipDataForLevel(level).points; }
    // What a level has more than another.
    static GameConfigs::LibVIP GetVipsDelta(std::int32_t indexOld, std::int32_t indexNew) {
        return VipDataForLevel(indexNew) - VipDataForLevel(indexOld);
    }

    // Returns the first level that has so much of a benefit, or 0 if none has. On a server that sells nothing for real
    // money, it is always 0, because players can't raise their level there:
    //   LevelWith(&LibVIP::merchantSlots, 4), LevelWith(&LibVIP::smartFill)
    template <class T>
    static std::int32_t LevelWith(T GameConfigs::LibVIP::* benefit, T amount = true) {
        return FindLevel([=](const GameConfigs::LibVIP& vip) { return vip.*benefit >= amount; });
    }

    // How offers print their points: "x250".
    static std::string GetVipPointsFormat(std::int32_t points) { return "x" + FormatUtils::FormatNumber(points); }

private:
    static std::int32_t FindLevel(const std::function<bool(const GameConfigs::LibVIP&)>& hasBenefit);
};

}  // namespace Qarn

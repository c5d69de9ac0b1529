/*
 * Works out what the grades of an invasion are worth in gold and how many minutes they take,
 * without playing a battle. CheckInvasions goes through the invasions of 30 days, for new players
 * and for veterans, and asks GainOf about each grade that the avatar level opens.
 */
#include "balance/Invasions.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <utility>

#include "balance/Worth.h"
#include "config/LibInvasionsData.h"
#include "config/LibraryManager.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/InvasionBattleLocation.h"
#include "map/WorldMapData.h"
#include "support/TestBattle.h"

namespace Qarn {

namespace {

struct Gain {
    int battles = 0;
    double worth = 0;  // in gold
};

// All levels with three stars, and all rewards of the map.
Gain GainOf(const GameConfigs::LibInvasion& invasion, const GameConfigs::LibInvasionGrade& grade) {
    Gain gain;
    InvasionBattleLocation location(invasion, grade, 1);
    for (const MapNodeData& node : location.WorldMapData()->MapNodes()) {
        if (node.type != MapNodeType::LEVEL) continue;
        // The level is loaded for the node that the location has, so this comes first.
        location.SetMapNode(node);
        const auto level = LevelDataLoader::LoadLevel(location, LevelDataLoadMode::LevelPreparationPopup);
        gain.worth += level->RewardGold() + ValueOf(level->Reward());
        ++gain.battles;
    }
    for (const auto& milestone : grade.milestones) gain.worth += ValueOf(milestone.rewardItemList);
    gain.worth += ValueOf(grade.rewardPerfect);
    return gain;
}

}  // namespace

bool CheckInvasions() {
    constexpr int Days = 30, Period = 14, Length = 7;
    constexpr double BattleMinutes = 3, BattlesForAVictory = 1.25, MostMinutes = 20;
    // From which day on players have this level, and the same for those who have played for ten weeks.
    constexpr std::pair<int, std::int32_t> Levels[] = {{28, 26}, {14, 17}, {7, 12}, {0, 1}};
    constexpr std::int32_t VeteranLevel = 40;

    const TestBattle battle;  // has the game's configuration
    const GameConfigs::LibInvasion& invasion =
        GameManager::Instance()->LibraryManager()->InvasionsData().GetInvasions().front();
    bool isFine = true;
    for (const bool isVeteran : {false, true}) {
        fmt::print("{}\n", isVeteran ? "30 days of invasions after ten weeks" : "The first 30 days of invasions");
        double worth = 0;
        // Starts on days 7 and 21; the next would be day 35, after the end.
        for (int day = Period - Length; day < Days; day += Period) {
            const std::int32_t level =
                isVeteran ? VeteranLevel
                          : std::ranges::find_if(Levels, [day](const auto& each) { return each.first <= day; })->second;
            for (const auto& grade : invasion.grades) {
                if (level < grade.requiredAvatarLevel) continue;
                const Gain gain = GainOf(invasion, grade);
                // A battle takes 3.75 minutes with its share of defeats. Spread over 7 days, 37
                // battles take 19.8 minutes a day and pass, while 38 take 20.4 and don't.
                const double minutes = gain.battles * BattlesForAVictory * BattleMinutes;
                fmt::print("  day {:2}, avatar level {:2}: {:10}{:3} battles, worth {:.0f} gold, {:.0f} a minute\n",
                           day, level, Engine::Enum::Name(grade.id), gain.battles, gain.worth, gain.worth / minutes);
                worth += gain.worth;
                // Each grade is judged alone; the minutes of several open grades aren't added up.
                isFine &= minutes / Length <= MostMinutes;
            }
        }
        // Spread over all 30 days, also those without an invasion.
        fmt::print("  a day: worth {:.0f} gold\n", worth / Days);
    }
    return isFine;
}

}  // namespace Qarn

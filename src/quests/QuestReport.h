#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "cards/ChestId.h"
#include "combat/Allegiance.h"
#include "map/RaidIds.h"

namespace Qarn {

class Card;
struct UnitType;

enum class QuestEvent {
    None,  // for quests that only occur in old saves
    // In a battle
    Kill,
    Cure,  // the amount is the health that a defender got back
    Mana,  // the amount is what the player has earned
    CardUse,
    TowerUpgrade,
    TrapSpring,
    // Battles and event maps
    BattleWin,
    BattleEnd,     // also a defeat, or a battle that the player has left
    RaidComplete,  // all battles of a grade are won
    RaidPerfect,   // with all stars, perhaps later
    InvasionComplete,
    // Menus
    OpenChests,
    CardObtain,
    CardFuse,
    AttendanceRewardClaimed,
    AccountLink,
};

// Something that the player has done. Quests count what they are about. Each event has only some of the fields.
struct QuestReport {
    QuestEvent event = QuestEvent::None;
    std::int32_t amount = 1;
    const Card* card = nullptr;      // which was used, won or improved, or has killed the unit
    const UnitType* unit = nullptr;  // which was killed
    Allegiance allegiance = Allegiance::ENEMY;
    std::span<const Card* const> usedCards = {};  // all of the battle until now, with this one
    ChestId chestId = ChestId::UNDEFINED;
    std::optional<RaidGradeKey> raidGrade = {};  // no value for a battle that isn't part of a raid
};

}  // namespace Qarn

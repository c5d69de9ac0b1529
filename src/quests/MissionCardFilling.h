#pragma once

#include <vector>

namespace Qarn {

class Card;
namespace GameConfigs {
struct LibMission;
}

// Choose cards for the slots of a mission: one for each slot, or null. `available` are the cards that the player can
// send and that aren't in a slot yet, the strongest first.
class MissionCardFilling {
public:
    using Cards = std::vector<const Card*>;

    // Puts the strongest cards into the empty slots, until the mission is sure to succeed.
    static Cards AutoFill(const GameConfigs::LibMission& mission, Cards slots, Cards available);
    // Chooses cards that are just strong enough, so that the others can go on other missions.
    static Cards SmartFill(const GameConfigs::LibMission& mission, Cards available);
};

}  // namespace Qarn

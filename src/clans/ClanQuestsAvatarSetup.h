#pragma once

#include <memory>
#include <string_view>

#include "cards/Card.h"
#include "cards/EquipmentSlot.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

// What the avatar of another player wears.
class ClanQuestsAvatarSetup {
public:
    using Cards = Engine::OrderedMap<EquipmentSlot, std::unique_ptr<Card>>;

    // Takes a text of AvatarUtils::GetAvatarSetupString from the clan server. Leaves out slots and cards that this
    // version of the game doesn't know. Ranks and levels above the last ones of a card count as the last ones.
    explicit ClanQuestsAvatarSetup(std::string_view text);

    const Cards& GetAvatarSetup() const { return cards_; }

private:
    Cards cards_;
};

}  // namespace Qarn

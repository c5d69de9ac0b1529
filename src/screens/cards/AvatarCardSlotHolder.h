#pragma once

#include "cards/Card.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Qarn {

class CardView;

// A slot for equipment on the avatar's screen.
class AvatarCardSlotHolder final : public Engine::Component {
public:
    Engine::Event<> CardOrSlotClicked;

    // Shows the card that is worn, or null. The count is that of all cards that fit into the slot, whose name is shown
    // as long as there are none.
    void Init(const Card* card, int fittingCards, const char* slotNameKey);
    void SetGlow(bool on);

    void OnCreate() override;

private:
    CardView& Face() const;
};

}  // namespace Qarn

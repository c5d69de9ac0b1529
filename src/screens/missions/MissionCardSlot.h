#pragma once

#include "ui/cards/deck/CardSlot.h"

namespace Engine {
class Image;
}

namespace Qarn {

namespace GameConfigs {
struct LibMissionCardSlot;
}

// Component of screens/Missions/CardSlot: a slot for a card that is sent on a mission. It shows which cards fit.
class MissionCardSlot final : public CardSlot {
public:
    // Null hides the slot: a mission has fewer than there are.
    void Init(const GameConfigs::LibMissionCardSlot* slot);
    bool IsInsertable(const Card& card) const override;
    // Marks the slot as a place for the card that the player holds.
    void SetPulse(bool on) { pulse_->SetActive(on); }

    void Fields(Engine::FieldReader& f) override;

private:
    const GameConfigs::LibMissionCardSlot* slot_ = nullptr;
    Engine::Ref<Engine::Image> cardGroupImage_;
    Engine::Ref<Engine::SceneObject> pulse_;
};

}  // namespace Qarn

#pragma once

#include "engine/async/Routine.h"
#include "engine/scene/Component.h"

namespace Gallery {

// Opens the popups and banners that hand something over, or offer what the player lacks.
class RewardPopups final : public Engine::Component {
public:
    void OnStart() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Routine LoadPlayer();
    void LackEnergy();
    void BuyChests();
    void GainOne();
    void GainSome();
    void GainMany();
    void ReachMilestone();
    void ExchangeDuplicates();
    void ListLoot();
    void ReceiveDonations();
};

}  // namespace Gallery

/*
 * Checks the glow of a tower slot by stepping time and reading its scale: it pulses once a second
 * while the slots are ready, stands still during a pause and vanishes when they are idle.
 */
#include "levels/scene/TowerSlot.h"

#include "support/BattleTest.h"

namespace Qarn {
namespace {

class TowerSlotTest : public BattleTest {};

TEST_F(TowerSlotTest, PulsesWhileThePlayerHoldsATowerCard) {
    StartRows();
    TowerSlotsController& slots = fight->TowerSlotsController();
    const Engine::SceneObject& glow = *slots.TowerSlots().at(1)->Object().Find("Glow");
    EXPECT_FALSE(glow.IsActive());
    slots.SetSlotsReady();
    Step(0.4f);
    const float large = glow.LocalScale().x;
    EXPECT_GT(large, 0.95f);

    fight->PauseBattle();
    Step(0.5f);
    EXPECT_EQ(glow.LocalScale().x, large);
    fight->UnpauseBattle();
    // One second of unpaused time has passed, the small end of the pulse.
    Step(0.6f);
    EXPECT_LT(glow.LocalScale().x, 0.65f);
    Step(0.4f);
    EXPECT_GT(glow.LocalScale().x, 0.95f);

    slots.SetSlotsIdle();
    Step(0.3f);
    EXPECT_FALSE(glow.IsActive());
}

}  // namespace
}  // namespace Qarn

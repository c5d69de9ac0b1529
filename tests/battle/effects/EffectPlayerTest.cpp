/*
 * Tests where effects are placed, how long they last, how they stack, and how the screen flashes.
 * The fixture starts a battle, adds a few effect definitions to the shared effect manager and
 * places one enemy to carry effects. Effects then turn up in one of two places: on the unit's own
 * effects root, read by Attached(), or under the level's effects parent, counted by InLevel().
 * Ended effects disappear in a step, so a check after an ending needs a step first; Attached()
 * makes one itself, InLevel() doesn't.
 */
#include "battle/effects/EffectPlayer.h"

#include <gmock/gmock.h>

#include "battle/effects/FlashController.h"
#include "battle/units/UnitModel.h"
#include "battle/units/views/UnitView.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/ParticleSystem.h"
#include "levels/scene/LevelLocationHolder.h"
#include "shell/GameManager.h"
#include "spells/effects/EffectManager.h"
#include "support/BattleTest.h"
#include "support/Row.h"

namespace Qarn {
namespace {

using Engine::Vec2;
using testing::ElementsAre;
using testing::IsEmpty;

class EffectPlayerTest : public BattleTest {
protected:
    EffectPlayerTest() {
        // The battle has to run before the enemy below can be placed in it.
        StartRows();
        ParseRows(*GameManager::Instance()->EffectManager(), R"(
            halo xspriter effect/ice.scml ice freeze middle frozen ; perpetual replace
            lamp xspriter effect/ice.scml ice freeze middle frozen ; perpetual
            spot spriter effect/ice.scml ice freeze fake_z 10
            ghost spriter effect/ice.scml ice freeze on_dead)");
        unit = &Enemy("mino/grunt", {500, 384});
    }

    // The effects on the unit, by name and sorting order.
    std::vector<std::pair<std::string, int>> Attached() {
        Step();  // removes those that have ended
        std::vector<std::pair<std::string, int>> effects;
        for (const auto& child : unit->View()->EffectsRoot().Children()) {
            const auto& effect = child->Require<IEffect>();
            effects.emplace_back(effect.Data().name, effect.SortingOrder());
        }
        return effects;
    }
    // Counts the effects that lie in the level rather than on the unit.
    std::size_t InLevel() { return fight->LevelLocationHolder().EffectsParent().Children().size(); }

    // Belongs to the battle, not to the fixture.
    UnitModel* unit;
};

TEST_F(EffectPlayerTest, EffectsLieOverEachOtherOrReplaceEachOther) {
    EffectPlayer& player = fight->EffectPlayer();
    player.PlayEffect(*unit, "lamp");
    player.PlayEffect(*unit, "halo");
    // The lamp has no "replace" in its row, so a second one joins the first.
    player.PlayEffect(*unit, "lamp");
    EXPECT_THAT(Attached(), ElementsAre(std::pair("lamp", 3), std::pair("halo", 4), std::pair("lamp", 5)));
    player.PlayEffect(*unit, "halo");
    // The new halo has removed the old one and lies on top with 6, one above the highest; the gap
    // at 4 isn't filled again.
    EXPECT_THAT(Attached(), ElementsAre(std::pair("lamp", 3), std::pair("lamp", 5), std::pair("halo", 6)));
    player.RemoveAttachedEffects(unit->View()->EffectsRoot());
    EXPECT_THAT(Attached(), IsEmpty());
}

TEST_F(EffectPlayerTest, FlamesStayWhenAUnitIsSetOnFireAgainAndAgain) {
    // Starts above any count expected here, so that the first measured step sets it.
    std::size_t fewest = 1000;
    for (int i = 0; i < 100; ++i) {
        // A new flame of one second starts every 5 steps, so about twelve overlap.
        if (i % 5 == 0) fight->EffectPlayer().PlayEffect(*unit, "fire_unit", 1);
        Step();
        std::size_t particles = 0;
        for (const auto* system : Shown<Engine::ParticleSystem>()) particles += system->Count();
        // A second has 60 steps. Measuring after that catches the moments when the earliest flames
        // have ended and later ones must fill in.
        if (i > 60) fewest = std::min(fewest, particles);
    }
    EXPECT_GT(fewest, 5);
    Step(3);
    EXPECT_THAT(Attached(), IsEmpty());
}

TEST_F(EffectPlayerTest, AnEffectWithItsOwnDepthStaysBehind) {
    fight->EffectPlayer().PlayEffect(*unit, "spot");
    // The row of "spot" sets fake_z, which puts the effect into the level instead of onto the
    // unit.
    EXPECT_THAT(Attached(), IsEmpty());
    EXPECT_EQ(InLevel(), 1);
}

TEST_F(EffectPlayerTest, LastsAsLongAsAskedExceptInAPause) {
    fight->EffectPlayer().PlayEffect("lamp", {500, 384}, false, 1);
    fight->EffectPlayer().PlayEffect("impact", {500, 384}, false, 1.1f);
    Step(0.9f);
    fight->PauseBattle();
    // Would outlast both effects if the pause counted.
    Step(5);
    EXPECT_EQ(InLevel(), 2);
    fight->UnpauseBattle();
    // 0.9 and 0.12 make 1.02 seconds, past the lamp's 1 but short of the 1.1 of the impact.
    Step(0.12f);
    EXPECT_EQ(InLevel(), 1) << "the smoke lasts a little longer than the lamp";
    Step(1);
    EXPECT_EQ(InLevel(), 0);
}

TEST_F(EffectPlayerTest, AnEndlessClipLastsUntilItIsEnded) {
    IEffect* target = fight->EffectPlayer().PlayEffect(*unit, "target");
    Step(10);
    ASSERT_THAT(Attached(), ElementsAre(std::pair("target", 3)));
    EXPECT_EQ(target->Alpha(), 1);
    // The clip is perpetual and was given no duration, so after ten seconds it still needs this
    // call to end.
    fight->EffectPlayer().CompleteSpecificAttachedEffect(*target);
    EXPECT_THAT(Attached(), IsEmpty());
}

TEST_F(EffectPlayerTest, DeadUnitsOnlyHaveEffectsOfTheDead) {
    unit->HurtDirect(1e6f, HurtType::UNDEFINED, {});
    // Refused with null, as the row of "lamp" lacks the on_dead that "ghost" has.
    EXPECT_FALSE(fight->EffectPlayer().PlayEffect(*unit, "lamp"));
    EXPECT_TRUE(fight->EffectPlayer().PlayEffect(*unit, "ghost"));
    // An effect at a position doesn't depend on the dead unit, and it is the one that InLevel()
    // counts.
    fight->EffectPlayer().PlayEffect("lamp", {500, 384});
    EXPECT_EQ(InLevel(), 1);
    fight->ResetBattle();
    Step();
    EXPECT_EQ(InLevel(), 0);
}

TEST_F(EffectPlayerTest, TheScreenFlashesAndBecomesClearAgain) {
    const auto& flashes = fight->LevelLocationHolder().FlashesParent().Children();
    fight->FlashController().DoFlash(102, 0, 2);
    float brightest = 0;
    for (int i = 0; i < 20; ++i) {
        Step();
        // The flash may not have appeared yet or may be gone already, so the list is checked
        // before its first entry is read.
        if (!flashes.empty()) brightest = std::max(brightest, GetAlpha(flashes[0]->Require<Engine::MeshRenderer>()));
    }
    // An opacity of 102 out of 255 is 0.4.
    EXPECT_FLOAT_EQ(brightest, 0.4f);
    EXPECT_TRUE(flashes.empty());
}

// More can cause seizures.
TEST_F(EffectPlayerTest, TheScreenFlashesAtMostThreeTimesASecond) {
    const auto& areas = fight->LevelLocationHolder().FlashesParent().Children();
    for (const float speed : {1.0f, 4.0f}) {
        // The limit counts steps on the screen, not battle time: 180 steps are 3 seconds at either
        // speed, which allows 9 flashes.
        fight->HandleFastForwardToggle(true, speed);
        int flashes = 0;
        bool wasBright = false;
        for (int i = 0; i < 180; ++i) {
            // Asks 45 times in 180 steps, far more often than is allowed, and the next line adds 3
            // longer flashes.
            if (i % 4 == 0) fight->FlashController().DoFlash(96);
            if (i % 60 == 0) fight->FlashController().DoFlash(50, 10, 4, 1);
            Step();
            const bool isBright = !areas.empty();
            // Counts the change from dark to bright, so a flash that spans several steps counts
            // once.
            if (isBright && !wasBright) ++flashes;
            wasBright = isBright;
        }
        EXPECT_LE(flashes, 9) << speed;
        // Dropping too many flashes would be wrong as well.
        EXPECT_GE(flashes, 7) << speed;
    }
}

TEST_F(EffectPlayerTest, DefinitionsAddUpTheirAnimations) {
    const auto duration = [](const char* row) { return EffectData(Row(row), nullptr).duration; };
    // The animations last 0.3, 0.1 and 0.5 seconds.
    EXPECT_FLOAT_EQ(duration("ice spriter effect/ice.scml ice freeze"), 0.3f);
    // The middle part is played 3 times: 0.3 + 3 * 0.1 + 0.5 = 1.1.
    EXPECT_FLOAT_EQ(duration("ice xspriter effect/ice.scml ice freeze middle frozen end break times 3 ; z 5"), 1.1f);

    // The unknown word "nonsense" must not keep the words after it from being read.
    const EffectData data(Row("a glow nonsense psys 7 xspriter cmap red effect/ice.scml ice freeze ; tag 12"), nullptr);
    EXPECT_TRUE(data.glow);
    EXPECT_EQ(data.particleSystemIndex, 7);
    EXPECT_EQ(data.characterMapName, "red");
    // The tag takes precedence over the row's own name, "a".
    EXPECT_EQ(data.EffectName(), "12");
    EXPECT_EQ(data.duration, 0);
}

}  // namespace
}  // namespace Qarn

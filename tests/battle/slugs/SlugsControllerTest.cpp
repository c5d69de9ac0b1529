/*
 * Launches projectiles and checks their flight, whom they hit and what they leave where they land.
 * The tests of the flight keep a model to themselves and move it with UpdateTick, which gives
 * exact times. The others hand the model to the controller through Land, and it then lives and
 * lands within the steps of the battle. The types are read from rows, as in the game's data, and
 * must outlive the projectiles that point to them.
 */
#include "battle/slugs/SlugsController.h"

#include "battle/hub/ManaController.h"
#include "battle/slugs/SlugView.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

using Engine::Vec2;

class SlugsTest : public BattleTest {
protected:
    SlugsTest() { StartRows(); }

    // The view's position already includes the height above the ground in its y.
    static Vec2 PositionOf(const SlugModel& slug) { return slug.View().Object().LocalPosition(); }
    // Lets a projectile land in the next step.
    void Land(const SlugType& type, const Vec2& point, SlugSetup setup = {}) {
        setup.type = &type;
        auto slug = std::make_unique<SlugModel>(*fight, setup);
        // Start and end are the same point and the last argument sets the flight time to 0, so
        // nothing is left to fly.
        slug->LaunchFrom(point, 0, point, 0, 0);
        fight->SlugsController().AddSlugModel(std::move(slug));
        Step();
    }
};

TEST_F(SlugsTest, FlyInAnArc) {
    // With a velocity, time is the shortest flight: 60 / 100 takes 0.6 seconds, but 10 / 100 is
    // raised to 0.3. The peak is then height times flight time, 50 * 0.6 = 30 and 50 * 0.3 = 15.
    // With a distance it is scaled by the way, 40 * 100 / 200 = 20. The y of the start includes
    // its height while the target's y doesn't, so the end is at 0 + 30, or at 0 with
    // target_ground.
    struct {
        const char* rows;
        Vec2 from;
        float atHeight;
        Vec2 to;
        float toHeight, time;
        Vec2 middle, end;
    } const cases[] = {
        {"velocity 100\ntime 0.3\nheight 50", {0, 0}, 0, {60, 0}, 0, 0.6f, {30, 30}, {60, 0}},
        {"velocity 100\ntime 0.3\nheight 50", {0, 0}, 0, {-10, 0}, 0, 0.3f, {-5, 15}, {-10, 0}},
        {"velocity 100\nheight 0", {0, 0}, 0, {0, 75}, 0, 1, {0, 37.5f}, {0, 75}},
        {"time 2\nheight 40\ndistance 200", {0, 0}, 0, {100, 0}, 0, 2, {50, 20}, {100, 0}},
        {"time 1\nheight 0", {0, 80}, 80, {100, 0}, 30, 1, {50, 55}, {100, 30}},
        {"time 1\nheight 0\ntarget_ground", {0, 80}, 80, {100, 0}, 30, 1, {50, 40}, {100, 0}},
    };
    for (const auto& [rows, from, atHeight, to, toHeight, time, middle, end] : cases) {
        const auto type = ReadRows<SlugType>(rows);
        SlugModel slug(*fight, {.type = &type});
        slug.LaunchFrom(from, atHeight, to, toHeight);
        EXPECT_FLOAT_EQ(slug.TotalFlightTime(), time) << rows;
        slug.UpdateTick(time / 2);
        EXPECT_LT(glm::distance(PositionOf(slug), middle), 0.01f) << rows;
        // Goes well past the end of the flight; the projectile has to stay at its target.
        slug.UpdateTick(time);
        EXPECT_LT(glm::distance(PositionOf(slug), end), 0.01f) << rows;
    }
}

TEST_F(SlugsTest, PointWhereTheyFlyAndFollowTheirTargets) {
    UnitModel& target = Enemy("wolf/runner", {100, 0});
    const auto type = ReadRows<SlugType>("time 1\nheight 0\nrelative\nrotates");
    SlugModel slug(*fight, {.type = &type, .unit = &target});
    slug.LaunchFrom({0, 0}, 0, target.LevelPosition(), 0);
    slug.UpdateTick(0.5f);
    EXPECT_NEAR(Engine::DegreesOf(slug.View().Object().LocalRotation()), 0, 0.01f);
    // Halfway the projectile is at (50, 0). The target moves straight above that point, so the
    // rest of the flight leads upwards and the angle becomes 90.
    target.SetLevelPosition({50, 100});
    slug.UpdateTick(0.5f);
    EXPECT_EQ(PositionOf(slug), Vec2(50, 100));
    EXPECT_NEAR(Engine::DegreesOf(slug.View().Object().LocalRotation()), 90, 0.01f);
}

TEST_F(SlugsTest, ShareOutTheDamageOfExplosionsAndChains) {
    UnitType type = TypeOf("wolf/runner");
    // Nobody may die, resist or evade here, or the damage would not be exact.
    type.health = type.spawnHealth = 100000;
    type.resist = {};
    type.evasion = 0;
    const std::string chain = "damage 0 1000 0\nchain count 3 distance 100 amplify 0.8";
    // A blast counts vertical distance more, so 40 upwards is outside of 50 while 49 sideways is
    // inside. Attenuation takes a quarter at half the radius. Ten units share the damage of five
    // full hits, 5000 / 10 = 500. A chain leaps three times after the first hit, each with 0.8 of
    // the last: 1000, 800, 640, 512. It ends early at a gap wider than 100, as from 50 to 200.
    struct {
        std::string rows;
        std::vector<Vec2> offsets;  // of the units from where the projectile lands
        std::vector<int> damage;
    } const cases[] = {
        {"damage 0 1000 0\nblast 50", {{25, 0}, {0, 40}, {-49, 0}}, {1000, 0, 1000}},
        {"damage 0 1000 0\nblast 50\nblast_attenuation", {{25, 0}, {0, 0}}, {750, 1000}},
        {"damage 0 1000 0\nblast 50", std::vector<Vec2>(10, {5, 5}), std::vector(10, 500)},
        {chain, {{150, 0}, {0, 0}, {50, 0}, {100, 0}}, {512, 1000, 800, 640}},
        {chain, {{0, 0}, {50, 0}, {200, 0}, {210, 0}}, {1000, 800, 0, 0}},
        {"damage 0 1000 0", {{0, 0}}, {0}},  // without a target nobody is hit
    };
    for (const auto& [rows, offsets, damage] : cases) {
        StartRows();
        const auto slug = ReadRows<SlugType>(rows);
        std::vector<const UnitModel*> units;
        for (const Vec2& offset : offsets) units.push_back(&Enemy(type, Vec2(500, 384) + offset));
        Land(slug, {500, 384});
        std::vector<int> taken;
        for (const UnitModel* unit : units) {
            taken.push_back(static_cast<int>(std::lround(unit->MaxHealth() - unit->CurrentHealth())));
        }
        EXPECT_EQ(taken, damage) << rows;
    }
}

TEST_F(SlugsTest, SpawnUnitsAndGenerateMana) {
    const auto type = ReadRows<SlugType>("spawn_group enemy (null) wolf/runner 2 0 0 0 0 0 0 0 0\ngenerate_mana 7");
    Land(type, {500, 384});
    Step(0.1f);
    ASSERT_EQ(fight->UnitsController().Enemies().size(), 2);
    EXPECT_NEAR(fight->UnitsController().Enemies()[1]->LevelPosition().x, 500, 20);
    // The battle begins with 1000 mana, and 7 are added by the landing.
    EXPECT_EQ(fight->ManaController().CurrentMana(), 1007);
    EXPECT_EQ(fight->SlugsController().Count(), 0);
}

TEST_F(SlugsTest, SpawnUnitsThatTakeAfterTheirSummoner) {
    UnitModel& summoner = Enemy("wolf/runner", {100, 0});
    summoner.tag = 9;
    // Without flags the unit gets the offset 30 and the tag 4 from the row. With 96, which is two
    // bits, 64 + 32, it gets the summoner's tag 9 and the offset 0 instead.
    for (const auto& [flags, tag, offset] : {std::tuple{"0", 4, 30}, {"96", 9, 0}}) {
        const auto type =
            ReadRows<SlugType>("spawn_group enemy (null) wolf/runner 1 0 0 0 0 30 0 4 " + std::string(flags));
        Land(type, {500, 384}, {.source = {.unit = &summoner}});
        Step(0.1f);
        // The newest enemy is the last in the list; the summoner and the one from the first round
        // stand before it.
        const UnitModel& spawned = *fight->UnitsController().Enemies().back();
        EXPECT_EQ(spawned.tag, tag);
        EXPECT_EQ(spawned.Diverg(), offset);
    }
}

}  // namespace
}  // namespace Qarn

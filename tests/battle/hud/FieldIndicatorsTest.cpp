/*
 * Checks the marks drawn on the field: where waves enter and where they must be stopped, the trail
 * between, arrows at the edge of the screen and the range of a tower. The expected positions and
 * counts are derived from the coordinates of the roads in TwoRoads, so a change to its rows
 * changes the numbers below. Marks fade out instead of vanishing at once, which is why some checks
 * wait and one counts old and new marks together.
 */
#include "battle/hud/field/DefendIndicator.h"
#include "battle/hud/field/EdgePointer.h"
#include "battle/hud/field/Footmark.h"
#include "battle/hud/field/RangeCircle.h"
#include "battle/hud/field/RangeCirclesController.h"
#include "battle/hud/field/WaveIndicator.h"
#include "battle/input/BattleCameraController.h"
#include "levels/scene/LevelLocationHolder.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

using Engine::Vec2;

class FieldIndicators : public BattleTest {
protected:
    // A straight road, and a second one that joins it. Both waves are short.
    static constexpr const char* TwoRoads = R"(
graph 0 -40 384 1 0 2 255 1 400 -40 1 0 2 255 2 400 384 1 0 3 255 3 700 384 1 0 4 255 4 1064 384 1 0 255
path 0_4
path 1_4
wave 10 0 0 4 -1 0 -1
group enemy 0_4 wolf/runner 1 0 0 1 0 0 0 0 0
wave 10 0 0 4 -1 0 1 -1
group enemy 0_4 wolf/runner 1 0 0 1 0 0 0 0 0
group enemy 1_4 wolf/runner 1 0 0 1 0 0 0 0 0
)";

    // Keeps the order in which Shown returns the objects, so the comparisons below depend on that
    // order too.
    template <class T>
    std::vector<Vec2> Positions() const {
        std::vector<Vec2> positions;
        for (const T* indicator : Shown<T>()) positions.push_back(indicator->Object().LocalPosition());
        return positions;
    }
};

TEST_F(FieldIndicators, ShowWhereEachWaveComesFromUntilItStarts) {
    StartRows(TwoRoads);
    // The marks stand 84 units inside the ends of the road: -40 + 84 = 44 and 1064 - 84 = 980.
    EXPECT_EQ(Positions<WaveIndicator>(), std::vector({Vec2(44, 384)}));
    EXPECT_EQ(Positions<DefendIndicator>(), std::vector({Vec2(980, 384)}));
    const Engine::SceneObject& mark = *Shown<WaveIndicator>().at(0)->Object().Find("Indicator");
    for (int pulse = 0; pulse < 2; ++pulse) {
        EXPECT_NEAR(mark.LocalScale().x, WaveIndicator::SCALE_MIN, 0.001f);
        // One pulse goes up and down again, so after twice the duration the scale is back at its
        // minimum. The second round shows that it repeats.
        Step(2 * WaveIndicator::SCALE_ANIMATION_DURATION);
    }
    const std::size_t footmarksOfOneRoad = Shown<Footmark>().size();
    // The road runs from -40 to 1064, which makes 1104 units and 46 footmarks at 24 units each.
    EXPECT_NEAR(static_cast<float>(footmarksOfOneRoad), 1104 / 24, 1);

    CallWave();
    Step(0.5f);  // the next wave is announced while the marks of this one still fade
    // One mark of the first wave that still fades and two of the second wave.
    EXPECT_EQ(Shown<WaveIndicator>().size(), 3);
    Step(2);
    EXPECT_EQ(Positions<WaveIndicator>(), std::vector({Vec2(44, 384), Vec2(400, 44)}));
    // Both roads end at the same point and share one mark there.
    EXPECT_EQ(Positions<DefendIndicator>().size(), 1);
    // The second road has its own trail only up to the first one.
    EXPECT_NEAR(static_cast<float>(Shown<Footmark>().size() - footmarksOfOneRoad), 424 / 24, 2);

    StartRows(std::string(TwoRoads) + "scale 0.8");
    EXPECT_EQ(Positions<DefendIndicator>(), std::vector({Vec2(1064, 384)})) << "the field is larger";
}

TEST_F(FieldIndicators, AnArrowPointsAtWhatIsOffTheScreen) {
    StartRows(TwoRoads);
    Step();
    const auto count = [&] {
        // The arrows follow the view and the enemies during a step, so one is made before
        // counting.
        Step();
        return Shown<EdgePointer>().size();
    };
    EXPECT_EQ(count(), 0);
    fight->BattleCameraController().ZoomIn();
    EXPECT_EQ(count(), 2) << "both ends of the road";
    CallWave();
    Step(0.5f);
    EXPECT_EQ(count(), 2) << "the second wave enters at two places";
    UnitModel& enemy = *fight->UnitsController().Enemies().front();
    // The road is 1104 units long, so at most 124 are left here. After 60 more there are at most
    // 64, and the arrow goes.
    enemy.TeleportAhead(980);
    EXPECT_EQ(count(), 3) << "an enemy has nearly arrived";
    UnitModel& later = Walker(Grunt("immobile"));
    later.TeleportAhead(750);
    EXPECT_EQ(count(), 3) << "the player sees another one on the same stretch";
    enemy.TeleportAhead(60);
    EXPECT_EQ(count(), 2) << "nothing can stop it any more";
}

TEST_F(FieldIndicators, ACircleShowsWhatATowerReaches) {
    StartRows();
    const TowerModel& tower = Tower("archer");
    fight->RangeCirclesController().ShowRange(tower.MinRange(), tower.MaxRange(), tower.LevelPosition());
    const RangeCircle& circle = *Shown<RangeCircle>().at(0);
    const Vec2 center = circle.Object().LocalPosition();
    int points = 0;  // on the edge
    for (const Engine::Vertex& vertex : circle.Object().Require<Engine::MeshRenderer>().vertices) {
        // The vertices without any opacity form the outer edge; the others lie inside and say
        // nothing about the range.
        if (vertex.color.a > 0) continue;
        ++points;
        EXPECT_FALSE(tower.IsInRange(center + vertex.position)) << "outside of the edge";
        // One percent nearer to the centre is already in range, so the drawn edge and the range of
        // the tower agree closely.
        EXPECT_TRUE(tower.IsInRange(center + vertex.position * 0.99f));
    }
    EXPECT_GT(points, 0);
}

TEST_F(FieldIndicators, VanishWithTheBattle) {
    StartRows(TwoRoads);
    CallWave();
    Step(0.5f);
    // Resets while marks are still fading. They must go at once and not appear in the battle that
    // follows.
    fight->ResetBattle();
    EXPECT_TRUE(Shown<WaveIndicator>().empty());
    EXPECT_TRUE(Shown<Footmark>().empty());
    EXPECT_TRUE(Shown<DefendIndicator>().empty());
    StartRows(TwoRoads);
    Step(3);
    EXPECT_EQ(Shown<WaveIndicator>().size(), 1);
}

TEST_F(FieldIndicators, LeaveTheNextBattleAlone) {
    Engine::Await(app, Engine::Scenes::Load("Battle").Then([this](const auto&) {
        // The fixture still points at the controller of the old scene, so it has to be replaced
        // before the rows are started.
        fight = FightController::Instance();
        StartRows(TwoRoads);  // the last battle isn't deleted before the end of this frame
    }));
    EXPECT_EQ(Shown<WaveIndicator>().size(), 1);
}

}  // namespace
}  // namespace Qarn

/*
 * Plays battles by touching pixels, from the finger down through its movement to the release, and
 * checks what the touches do to cards, towers, heroes, gems and the camera. Level points and UI
 * objects are turned into pixels by the overloads of At, and gestures are built from Press, MoveTo
 * and Release with a step after each change. A touch belongs to whatever it began on, and the
 * tests check that it doesn't pass to the field or the view when that thing is used up, dies or is
 * paused. Pixels depend on the view, so they have to be computed again once the view has moved.
 */
#include "battle/hub/ManaController.h"
#include "battle/hud/BattleCardController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/hud/BattlePausePanel.h"
#include "battle/hud/HeroIcon.h"
#include "battle/hud/TowerUpgradeBox.h"
#include "battle/hud/TowerUpgradeButton.h"
#include "battle/hud/field/BattlePointersController.h"
#include "battle/input/BattleCameraController.h"
#include "battle/towers/TowerView.h"
#include "combat/BattleEvents.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "levels/scene/LevelLocationHolder.h"
#include "save/PlayerSaveData.h"
#include "shell/GlobalNotifier.h"
#include "spells/SpellType.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

using Engine::Vec2;

// Plays with the fingers of a player, on a screen of 1280 x 720 pixels.
class BattleTouchesTest : public BattleTest {
protected:
    // Points of the level, not pixels. A tower can stand at Slot, while Field is beside the slots
    // and serves as the place for heroes.
    static constexpr Vec2 Slot{300, 450}, Field{500, 384};

    BattleTouchesTest() {
        // Tests start with the tower as card 0 and the unit as card 1, unless they call StartRows
        // or StartLevel again.
        StartRows(Road,
                  {BattleCard(NewCard(CardGroup::TOWER, "archer")), BattleCard(NewCard(CardGroup::UNIT, "templar"))});
        Step();
    }

    const Engine::Camera& Camera() const { return fight->BattleCameraController().Object().Require<Engine::Camera>(); }
    Vec2 ViewPosition() const { return Camera().Object().LocalPosition(); }
    // These return pixels of the screen.
    Vec2 At(const Vec2& levelPoint) const {
        // Goes from the level to the world through the location holder and on to pixels through
        // the battle camera as it stands now. After a move or zoom the same point gives other
        // pixels.
        return Camera().WorldToScreen(fight->LevelLocationHolder().Object().ToWorld({levelPoint, 0}));
    }
    template <class T>
    Vec2 At(std::size_t index) const {
        // The index counts the objects shown at the moment. Their centre is converted with the
        // last camera of the list, not with the battle camera that the other overload uses.
        const Vec2 center = Shown<T>().at(index)->Object().GetRectTransform().WorldBounds().Center();
        return Engine::Camera::All().back()->WorldToScreen(center);
    }
    Vec2 Card(std::size_t index) const { return At<BattleCardController>(index); }

    // Doesn't record the point in position_. A press that is followed by MoveTo has to go through
    // PressAndMove, or the movement would start from an old point.
    void Press(const Vec2& point, int finger = 0) {
        Engine::Touches::Press(finger, point);
        Step();
    }
    // A real finger takes its time.
    void MoveTo(const Vec2& point, int finger = 0, int frames = 12) {
        const Vec2 start = position_[finger];
        for (int i = 1; i <= frames; ++i) {
            // The steps run from 1 to frames, so the last one lands exactly on the target. With 12
            // frames, a way of 120 pixels is covered in moves of 10.
            Engine::Touches::Move(finger, glm::mix(start, point, static_cast<float>(i) / static_cast<float>(frames)));
            Step();
        }
        position_[finger] = point;
    }
    void PressAndMove(const Vec2& from, const Vec2& to, int finger = 0) {
        Press(from, finger);
        // MoveTo starts from here. With equal points the finger simply rests there for 12 frames,
        // which the pinch below makes use of.
        position_[finger] = from;
        MoveTo(to, finger);
    }
    void Release(int finger = 0) {
        Engine::Touches::Release(finger);
        Step();
    }
    void Drag(const Vec2& from, const Vec2& to) {
        PressAndMove(from, to);
        Release();
    }
    // A careless tap: the finger moves by two millimetres.
    void Tap(const Vec2& point) { Drag(point, point + Vec2(12, 16)); }

    std::size_t Towers() const { return fight->TowersController().Towers().size(); }
    const BattleCard* ActiveCard() const { return fight->BattleCardsController().ActiveCard(); }
    UnitModel* ActiveHero() const { return fight->UnitsController().ActiveHero(); }
    // Creates a hero at Field and lets a second pass. Tests can then find it by tapping At(Field).
    UnitModel& Hero() {
        UnitModel& hero = fight->UnitsController().CreateHero(TypeOf("wolf/runner"), Field, false, 0, nullptr);
        Step(1);
        return hero;
    }

private:
    // The last point of fingers 0 to 2, used as the start of the next movement. A higher finger
    // number would index past the end.
    Vec2 position_[3]{};
};

TEST_F(BattleTouchesTest, TapsOnTheFieldReachTheScript) {
    // Markers stand both at Field (500, 384) and at Slot (300, 450), so the two later touches end
    // on a marker as well and still must not raise the luck.
    StartRows(std::string(Road) +
                  "item marker 500 384 0 0 3 50\nitem marker 300 450 0 0 3 50\n"
                  "trigger tap 0 1 3 ; 3 ;\naction luck -2 1 0 0 0 0 1 1",
              {BattleCard(NewCard(CardGroup::TOWER, "archer"))});
    Step();
    Tap(At(Field));
    EXPECT_EQ(fight->LuckFromActions(), 1);
    // Builds the tower that the next tap hits.
    Drag(Card(0), At(Slot));
    EXPECT_EQ(fight->LuckFromActions(), 1) << "the touch was for the card";
    Tap(At(Slot));
    EXPECT_EQ(fight->LuckFromActions(), 1) << "the touch was for the tower";
}

TEST_F(BattleTouchesTest, ADoubleTapOnResumeDoesNotReachTheField) {
    StartRows(std::string(Road) +
              "item marker 500 384 0 0 3 2000\n"
              "trigger tap 0 1 3 ; 3 ;\naction luck -2 1 0 0 0 0 1 1");
    Step();
    Engine::Keys::Press(Engine::Key::Back);
    Step(0.5f);
    const auto& resume = fight->BattleOverlay().PausePanel().Part("Resume").GetRectTransform();
    // Computed once while the panel is open. The later taps go to the same pixel, where the field
    // lies once the panel has gone.
    const Vec2 point = Engine::Camera::All().back()->WorldToScreen(resume.WorldBounds().Center());
    const auto tap = [&] {
        Press(point);
        Release();
    };
    tap();
    // The first tap resumes the battle and the second follows 0.18 seconds later, as in a double
    // tap. It must not count on the field, whereas the third, after another 0.1 seconds, does.
    Step(0.18f);
    tap();
    EXPECT_EQ(fight->LuckFromActions(), 0);
    Step(0.1f);
    EXPECT_FALSE(fight->BattlePaused());
    tap();
    EXPECT_EQ(fight->LuckFromActions(), 1);
}

// A tower is previewed over a slot and built there on release. Letting go beside a slot or between
// the cards cancels the card.
TEST_F(BattleTouchesTest, ACardIsDraggedToASlotOrTappedFirst) {
    PressAndMove(Card(0), At(Field));
    EXPECT_TRUE(Shown<TowerView>().empty()) << "only a cross";
    MoveTo(At(Slot));
    EXPECT_EQ(Shown<TowerView>().size(), 1);
    MoveTo(At(Field));
    Release();
    EXPECT_EQ(Towers(), 0) << "beside a slot";
    PressAndMove(Card(1), At(Field));
    MoveTo((Card(0) + Card(1)) * 0.5f);
    Release();
    EXPECT_TRUE(fight->UnitsController().Heroes().empty()) << "back between the cards";
    EXPECT_FALSE(ActiveCard());

    // The drop is sqrt(40 * 40 + 30 * 30) = 50 units away from the slot, and the tower still
    // stands exactly on it.
    Drag(Card(0), At(Slot + Vec2(40, 30)));
    ASSERT_EQ(Towers(), 1);
    EXPECT_EQ(fight->TowersController().Towers()[0].LevelPosition(), Slot);

    // The other way to play a card: a tap takes it, a second tap puts it back, and with the card
    // taken a tap on a slot builds.
    Tap(Card(0));
    EXPECT_TRUE(ActiveCard());
    Tap(Card(0));
    EXPECT_FALSE(ActiveCard());
    Tap(Card(0));
    Tap(At({700, 450}));
    EXPECT_EQ(Towers(), 2);
    EXPECT_FALSE(fight->PointersController().ActivePointer());
}

TEST_F(BattleTouchesTest, AHeroMayMissTheRoadOfALevelByACell) {
    for (const auto& [distance, isUsed] : {std::pair(12.0f, true), std::pair(44.0f, false)}) {
        // A new level for each distance, so that the card used in the first round doesn't count in
        // the second.
        StartLevel("level/first_steps", {BattleCard(NewCard(CardGroup::UNIT, "templar"))});
        fight->ManaController().AddMana(100);
        Step();
        Vec2 edge = fight->Level().Graph().GetGraphNode(4)->point;
        // Walks up from the road in steps of 1 until a point is no longer valid. The call gets a
        // fresh copy of edge in each round, so a change it makes to the copy can't disturb the
        // walk.
        for (Vec2 point = edge; fight->Level().CollisionMap().MakeValidRange(point, 0); point = edge) ++edge.y;
        Drag(Card(0), At(edge + Vec2(0, distance)));
        // The bool counts as 1 or 0: one used card is expected at a distance of 12 and none at 44.
        EXPECT_EQ(fight->UsedCards().size(), isUsed) << distance;
    }
}

TEST_F(BattleTouchesTest, ACardIsTestedAgainWhenItIsDropped) {
    PressAndMove(Card(0), At(Slot));
    // The card could be paid for when it was picked up. With the mana gone, it takes a check at
    // the release to refuse it.
    fight->ManaController().TrySpendMana(fight->ManaController().CurrentMana());
    Release();
    EXPECT_EQ(Towers(), 0);
    EXPECT_FALSE(ActiveCard());
}

// Calls the fight directly while a finger holds something, as autoplay would. The held card stays
// held as long as it has casts left, and a release never plays it on a place that was filled
// meanwhile.
TEST_F(BattleTouchesTest, AutoplayLeavesThePlayerWhatTheyHold) {
    const auto& cards = fight->BattleCardsController().BattleCards();
    const auto& slots = fight->TowerSlotsController().TowerSlots();
    PressAndMove(Card(0), At(Slot));
    // Fills the very slot below the finger, so the release has nowhere to build and the count
    // stays at 1.
    fight->PlaceTower(cards[0], *slots[0]);
    EXPECT_TRUE(ActiveCard());
    Step();
    Release();
    EXPECT_EQ(Towers(), 1) << "the place is taken";
    PressAndMove(Card(0), At(Slot));
    // Uses up the other card. The one in the hand must not be lost or exchanged when the list
    // changes.
    fight->UseActiveHeroCard(cards[1], Field);
    MoveTo(At({700, 450}));
    Release();
    EXPECT_EQ(Towers(), 2);

    StartRows(Road, {BattleCard(NewCard(CardGroup::UNIT, "templar"))});
    Step();
    const Vec2 view = ViewPosition();
    PressAndMove(Card(0), At(Field));
    // Uses the last cast of the card in the hand. The rest of the movement must neither place a
    // second hero nor start to move the view.
    fight->UseActiveHeroCard(cards[0], {700, 384});
    MoveTo(At({500, 200}));
    Release();
    EXPECT_EQ(fight->UnitsController().Heroes().size(), 1) << "it was the last cast";
    EXPECT_EQ(ViewPosition(), view);
    EXPECT_FALSE(fight->PointersController().ActivePointer());

    TowerModel& tower = Tower("archer");
    Tap(At(Slot));
    Step(0.5f);
    auto& button = *Shown<TowerUpgradeButton>().at(0);
    button.Object().Require<Engine::Button>().Tap();
    // The upgrade comes between the player's two taps. The next tap is then the first one for the
    // following level, so the rank stays at 1.
    fight->TowersController().PerformUpgrade(tower, 0);
    Step();
    EXPECT_EQ(button.Rank(), 1);
    button.Object().Require<Engine::Button>().Tap();
    EXPECT_EQ(tower.GetUpgradeRank(0), 1) << "the player has only read what the first level does";
}

// Finger 1 rests on the field, finger 0 drags a card and finger 2 moves elsewhere. The two free
// fingers must not pan or zoom while the card is held, and the card is still built at the end.
TEST_F(BattleTouchesTest, OtherFingersDontDisturbADrag) {
    PressAndMove(At({900, 300}), At({900, 310}), 1);  // a thumb rests on the field
    const Vec2 view = ViewPosition();
    PressAndMove(Card(0), At({500, 450}));
    PressAndMove(At({100, 300}), At({100, 500}), 2);
    MoveTo(At({900, 200}), 1);
    MoveTo(At(Slot));
    EXPECT_EQ(ViewPosition(), view);
    EXPECT_EQ(Camera().Size(), 384);
    Release(2);
    Release();
    EXPECT_EQ(Towers(), 1);
    Release(1);
    Tap(Card(1));
    EXPECT_TRUE(ActiveCard());
}

TEST_F(BattleTouchesTest, APauseOrTheEndOfTheBattleEndsADrag) {
    // The first round pauses and resumes, the second ends the battle. Either way the card leaves
    // the hand at once, and the finger that is still down does nothing more, even after the battle
    // goes on.
    for (const bool ends : {false, true}) {
        SCOPED_TRACE(ends);
        PressAndMove(Card(0), At(Slot));
        if (ends) {
            fight->SetShouldEndBattleFlag();
        } else {
            fight->PauseBattle();
        }
        const Vec2 view = ViewPosition();
        MoveTo(At({700, 450}));
        EXPECT_FALSE(ActiveCard());
        if (!ends) fight->UnpauseBattle();
        MoveTo(At({700, 250}));
        Release();
        EXPECT_EQ(Towers(), 0);
        EXPECT_EQ(ViewPosition(), view);
    }
    Drag(At(Field), At({500, 200}));
    EXPECT_EQ(ViewPosition(), Vec2(0, 0)) << "after the end";

    // A new battle accepts drags again, so the refusal doesn't outlast the battle that ended.
    StartRows(Road, {BattleCard(NewCard(CardGroup::TOWER, "archer"))});
    Step();
    Drag(Card(0), At(Slot));
    EXPECT_EQ(Towers(), 1);
}

TEST_F(BattleTouchesTest, GemsBringADeadHeroBack) {
    UnitModel& hero = Hero();
    GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(GameConfigs::LibDefaultPlayerSaveData()));
    PlayerSaveData& save = *GameManager::PlayerSave();
    save.AddCurrency(CurrencyType::Gems, 2, "Test");
    // Both rounds end with 1 gem. The first revival is paid for, while the second would cost 2,
    // more than the 1 that is left, so the hero stays dead.
    for (const std::int32_t gemsLeft : {1, 1}) {
        hero.HurtDirect(10000, HurtType::UNDEFINED, {});
        // High enough that the hero doesn't come back by waiting during the few seconds of a
        // round.
        hero.reload = 60;
        Step();
        const std::int32_t gems = save.GetCurrency(CurrencyType::Gems);
        Tap(At<HeroIcon>(0));
        EXPECT_EQ(save.GetCurrency(CurrencyType::Gems), gems) << "the finger wanted to choose the hero";
        // The same tap that was ignored right after the death pays once some time has passed. The
        // drag in between still costs nothing.
        Step(2);
        Drag(At<HeroIcon>(0), At(Field));
        EXPECT_EQ(save.GetCurrency(CurrencyType::Gems), gems) << "the player wants to send the hero, not to pay";
        Tap(At<HeroIcon>(0));
        Step(0.5f);
        EXPECT_EQ(save.GetCurrency(CurrencyType::Gems), gemsLeft) << "the second time costs 2 gems";
    }
    EXPECT_TRUE(hero.Dead());
}

TEST_F(BattleTouchesTest, HeroesAreSelectedAndSent) {
    UnitModel& hero = Hero();
    // Sending a hero also deselects it. It gets 4 seconds to walk, and the tolerance of 30 units
    // covers the drift of a tap, which is 12 and 16 pixels.
    const auto expectSent = [&](const Vec2& point) {
        EXPECT_FALSE(ActiveHero());
        Step(4);
        EXPECT_LT(glm::distance(hero.LevelPosition(), point), 30);
    };
    Tap(At(Field));
    EXPECT_EQ(ActiveHero(), &hero);
    Tap(At(Field));
    EXPECT_FALSE(ActiveHero());
    Tap(At<HeroIcon>(0));
    EXPECT_EQ(ActiveHero(), &hero);
    Tap(At({600, 300}));
    expectSent({610, 312});
    // A hero can be dragged from where it stands, from its icon, or after it was selected by a
    // tap.
    Drag(At(hero.LevelPosition()), At({450, 400}));
    expectSent({450, 400});
    Drag(At<HeroIcon>(0), At({550, 300}));
    expectSent({550, 300});
    Tap(At(hero.LevelPosition()));
    Drag(At(hero.LevelPosition()), At({450, 350}));
    expectSent({450, 350});

    const Vec2 view = ViewPosition();
    PressAndMove(At(hero.LevelPosition()), At({450, 400}));
    // Kills the hero in the middle of the drag. The movement that follows must not turn into one
    // of the view.
    hero.HurtDirect(10000, HurtType::UNDEFINED, {});
    MoveTo(At({450, 200}));
    Release();
    EXPECT_FALSE(ActiveHero()) << "it died under the finger";
    EXPECT_EQ(ViewPosition(), view);
}

TEST_F(BattleTouchesTest, AHeroWhoWalksOffTheFieldCantBeSentOrBroughtBack) {
    UnitModel& hero = Hero();
    GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(GameConfigs::LibDefaultPlayerSaveData()));
    Tap(At<HeroIcon>(0));
    ASSERT_EQ(ActiveHero(), &hero);
    fight->ProcessEndOfPath(hero);
    EXPECT_FALSE(ActiveHero());
    Step();
    EXPECT_FALSE(Shown<HeroIcon>()[0]->Part("Price").IsActive());
}

TEST_F(BattleTouchesTest, AnOpenUpgradeBoxEndsWithItsBattle) {
    Tower("archer");
    Tap(At(Slot));
    // The finger goes down and stays down while the battle ends, so the box is still open at that
    // moment.
    PressAndMove(At(Field), At(Field));
    ASSERT_EQ(Shown<TowerUpgradeBox>().size(), 1);
    fight->SetShouldEndBattleFlag();
    Step();
    StartRows();  // frees the tower
    Step();
    EXPECT_TRUE(Shown<TowerUpgradeBox>().empty());
}

TEST_F(BattleTouchesTest, ATapSelectsATowerAndADragMovesTheView) {
    // Takes the size of the view from 384 to 288, which leaves the view room to move upwards.
    Engine::Touches::TurnWheel(At({512, 384}), 4);
    Tower("archer");
    const auto isOpen = [&] { return !Shown<TowerUpgradeBox>().empty(); };
    Tap(At(Slot));
    EXPECT_TRUE(isOpen());
    Tap((Card(0) + Card(1)) * 0.5f);
    Step(0.5f);
    EXPECT_FALSE(isOpen()) << "a tap between the cards closes it, as one on the field does";
    Tap(At(Slot));
    // Begins on the tower itself: a movement of 50 units counts as a drag of the view and not as a
    // tap, so the box doesn't stay open.
    Drag(At(Slot), At(Slot + Vec2(0, -50)));
    Step(0.5f);
    EXPECT_FALSE(isOpen());
    EXPECT_GT(ViewPosition().y, 30);
    Drag(At(Field), At(Field + Vec2(-200, -300)));
    // The finger covers 300 units, but the view rises by 384 - 288 = 96 and stops. Sideways it
    // doesn't move at this size.
    EXPECT_EQ(ViewPosition(), Vec2(0, 384 - 288)) << "only up to the edge";
    Drag((Card(0) + Card(1)) * 0.5f, {640, 500});
    EXPECT_EQ(ViewPosition(), Vec2(0, 384 - 288)) << "the drag began between the cards";
    Drag({640, 200}, {640, 700});
    // 720 * 0.19 is about 137 pixels, the height below which the cards would cover the field.
    EXPECT_GT(At({512, 20}).y, 720 * 0.19f) << "what is at the lower edge can be seen above the cards";
}

TEST_F(BattleTouchesTest, TwoFingersZoom) {
    // The fingers start at equal distances from the middle and finger 1 alone moves. The gap
    // changes from 2 * from to from + to, and the last half second lets the view settle.
    const auto pinch = [&](float from, float to) {
        PressAndMove(At({512 - from, 384}), At({512 - from, 384}), 0);
        PressAndMove(At({512 + from, 384}), At({512 + from, 384}), 1);
        MoveTo(At({512 + to, 384}), 1);
        Release(1);
        Release(0);
        Step(0.5f);
    };
    // Widens the gap from 100 to 350, which is 3.5 times as much. Dividing 384 by that would give
    // about 110, far below the limit of 250.
    pinch(50, 300);
    EXPECT_LT(Camera().Size(), 250);
    Drag({640, 360}, {340, 360});
    EXPECT_GT(ViewPosition().x, 50);
    pinch(200, 50);
    EXPECT_EQ(Camera().Size(), 288) << "a view that is a little too large returns to the default";
    EXPECT_EQ(ViewPosition().x, 0);
    pinch(300, 10);
    pinch(300, 10);
    EXPECT_EQ(Camera().Size(), 384);
    Drag({640, 300}, {640, 600});
    EXPECT_GT(At({512, 20}).y, 720 * 0.19f) << "also here the lower edge can be moved above the cards";
    int zooms = 0;
    // Subscribes after the pinches, so they aren't counted. It is declared after the counter that
    // its callback changes and is therefore destroyed before it.
    Brimwick::Events::Slot slot(GlobalNotifier::Instance());
    slot.SubscribeOn(BattleCameraZoomedEvent::Name, [&](const auto&) { ++zooms; });
    Engine::Touches::TurnWheel(At({600, 400}), 4);
    Step();
    EXPECT_EQ(Camera().Size(), 288);
    EXPECT_EQ(zooms, 1);
    const Vec2 pointer = At({600, 400});
    Engine::Touches::TurnWheel(pointer, 2);
    Step();
    // Both turns fit 24 units of size per step of the wheel: 384 - 4 * 24 = 288 and 288 - 2 * 24 =
    // 240.
    EXPECT_EQ(Camera().Size(), 240);
    EXPECT_LT(glm::distance(At({600, 400}), pointer), 1) << "what is below the pointer stays there";
}

}  // namespace
}  // namespace Qarn

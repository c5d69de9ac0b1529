/*
 * Runs battles and operates their overlay with keys, taps and card use, then compares the model
 * with what the overlay shows. The helpers follow an input with Step(), so that the game reacts
 * before the next check. Several tests are about timing: an input that comes too soon after
 * another is ignored, and the same input is accepted a moment later. The steps between two inputs
 * are therefore part of what is tested, and changing their length can change the result.
 */
#include "battle/hud/BattleOverlay.h"

#include "battle/hub/LifeController.h"
#include "battle/hub/ManaController.h"
#include "battle/hud/BattleCardBar.h"
#include "battle/hud/BattleCardController.h"
#include "battle/hud/BattlePausePanel.h"
#include "battle/hud/TowerUpgradeBox.h"
#include "battle/hud/TowerUpgradeBoxController.h"
#include "battle/hud/TowerUpgradeButton.h"
#include "engine/Screen.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

using Engine::Key, Engine::Rect, Engine::Vec2;

class BattleOverlayTest : public BattleTest {
protected:
    // Set before a test body starts its level, because touches are given in pixels and the
    // conversion from world to screen depends on this size.
    BattleOverlayTest() { Engine::Screen::Set(1280, 720); }

    void Press(Key key) {
        Engine::Keys::Press(key);
        Step();
    }
    void DoubleTap(const Engine::SceneObject& button) {
        // Read once before the first tap, so the second one lands on the same spot even if the
        // first has moved or hidden the button.
        const Vec2 center = button.GetRectTransform().WorldBounds().Center();
        for (int i = 0; i < 2; ++i) {
            Engine::Touches::Press(0, Engine::Camera::All().back()->WorldToScreen(center));
            Step();
            Engine::Touches::Release(0);
            Step();
        }
    }
    // Returns a reference into the controller's list, so that its address can be compared with
    // ActiveCard().
    const BattleCard& Card(std::size_t index) const { return fight->BattleCardsController().BattleCards().at(index); }
};

TEST_F(BattleOverlayTest, BarsShowLivesWavesAndMana) {
    StartLevel("level/first_steps");
    // Looks the label up and reads it on each call, so the same path gives the new text after a
    // step.
    const auto textOf = [&](const char* path) { return fight->BattleOverlay().Part<Engine::Label>(path).Text(); };
    const std::int32_t mana = fight->ManaController().CurrentMana(), lives = fight->LifeController().CurrentLife();
    EXPECT_EQ(textOf("Hud/Bottom/Hand/Mana/Amount"), std::to_string(mana));
    fight->ManaController().TrySpendMana(30);
    fight->LifeController().TakeDamage(1);
    CallWave();
    // The bars are given over a second to catch up with the three changes before they are read
    // again.
    Step(1.1f);
    EXPECT_EQ(textOf("Hud/Bottom/Hand/Mana/Amount"), std::to_string(mana - 30));
    // Damage lowers the first number alone; the second stays at the life the battle began with.
    EXPECT_EQ(textOf("Hud/TopPanel/Lives/Number"), fmt::format("{} / {}", lives - 1, lives));
    EXPECT_EQ(textOf("Hud/TopPanel/Waves/Number"), fmt::format("1 / {}", fight->Level().Waves().size()));
}

// The first tap leaves the rank at 0 and the second raises it to 1. The box must not move in
// between, or the second tap of a real finger would miss the button.
TEST_F(BattleOverlayTest, TheSecondTapOnAnUpgradeBuysIt) {
    StartRows();
    TowerModel& tower = Tower("archer");
    fight->BattleOverlay().ShowTowerUpgradeBox(tower);
    Step();
    auto& button = *Shown<TowerUpgradeButton>().at(0);
    auto& control = button.Object().Require<Engine::Button>();
    // Both are read before the purchase, as the mana and the next level are different afterwards.
    const std::int32_t mana = fight->ManaController().CurrentMana(), cost = tower.GetNextUpgradeLevel(0)->cost;

    Step(0.5f);  // it opens
    const Vec2 place = button.Object().GetRectTransform().WorldBounds().Center();
    control.Tap();
    EXPECT_EQ(tower.GetUpgradeRank(0), 0);
    Step();
    EXPECT_LT(glm::distance(button.Object().GetRectTransform().WorldBounds().Center(), place), 1)
        << "it stays below the finger";
    control.Tap();
    EXPECT_EQ(tower.GetUpgradeRank(0), 1);
    EXPECT_EQ(fight->ManaController().CurrentMana(), mana - cost);
}

// A tap made without enough mana must not count as the first of the two. After the mana arrives,
// the next tap still buys nothing and the one after it does.
TEST_F(BattleOverlayTest, AnUpgradeThatWasTooExpensiveIsNotBoughtByTheNextTap) {
    StartRows();
    TowerModel& tower = Tower("archer");
    fight->BattleOverlay().ShowTowerUpgradeBox(tower);
    // Spending exactly what is there leaves 0, so the upgrade can't be paid whatever it costs.
    fight->ManaController().TrySpendMana(fight->ManaController().CurrentMana());
    Step();
    auto& control = Shown<TowerUpgradeButton>().at(0)->Object().Require<Engine::Button>();
    control.Tap();
    Step();
    fight->ManaController().AddMana(1000);
    Step();
    control.Tap();
    EXPECT_EQ(tower.GetUpgradeRank(0), 0);
    control.Tap();
    EXPECT_EQ(tower.GetUpgradeRank(0), 1);
}

// Places the box around a tower of 80 x 120 at several spots of a 2000 x 1000 area and checks that
// the buttons stay inside it, clear of the tower and of one another.
TEST_F(BattleOverlayTest, UpgradesAreOnTheScreenAndNotOverTheirTower) {
    StartRows();
    fight->BattleOverlay().ShowTowerUpgradeBox(Tower("archer"));
    Step();
    auto& box = *Shown<TowerUpgradeBox>().at(0);
    const Rect area{{-1000, -500}, {1000, 500}};
    // The first tower sits in a corner of the area, the third touches its right side (920 + 80 =
    // 1000) and the last its upper limit (380 + 120 = 500), so the box has to give way in
    // different directions.
    for (const Vec2& corner : {Vec2(-1000, -500), Vec2(-40, -480), Vec2(920, -200), Vec2(-30, 0), Vec2(900, 380)}) {
        SCOPED_TRACE(testing::Message() << corner.x << ' ' << corner.y);
        // Begins with the tower and grows by a button per round, so a button is compared with the
        // tower and with the buttons before it.
        std::vector<Rect> taken{{corner, corner + Vec2(80, 120)}};
        box.EnsureOnScreenPoint(taken[0], area);
        for (const TowerUpgradeButton* button : Shown<TowerUpgradeButton>()) {
            const auto& rect = button->Object().GetRectTransform();
            // Adds the parent's anchored position to the button's own, which gives a centre in the
            // coordinates of the area.
            const Vec2 centre =
                button->Object().Parent()->GetRectTransform().AnchoredPosition() + rect.AnchoredPosition();
            const Rect shown{centre - rect.Size() / 2.0f, centre + rect.Size() / 2.0f};
            // A rectangle equals its intersection with the area just when it lies wholly inside.
            EXPECT_EQ(shown.Intersection(area), shown);
            for (const Rect& other : taken) {
                const Vec2 overlap = shown.Intersection(other).Size();
                // Rectangles that share an edge pass, since one side of their overlap is then 0.
                EXPECT_EQ(overlap.x * overlap.y, 0);
            }
            taken.push_back(shown);
        }
        // The tower and two buttons. Without this check the loop would also pass if no button were
        // shown.
        EXPECT_EQ(taken.size(), 3);
    }
}

// When the first card is used up, the second keeps its place and its controller, and the gap left
// behind belongs to no card.
TEST_F(BattleOverlayTest, CardsKeepTheirPlacesWhenOneIsUsedUp) {
    StartRows(TestBattle::Road,
              {BattleCard(NewCard(CardGroup::UNIT, "templar")), BattleCard(NewCard(CardGroup::UNIT, "ranger"))});
    Step();
    // Taken before the card is used. Afterwards the test touches bar[1] alone, as the controller
    // of the used card may be gone.
    const auto bar = Shown<BattleCardController>();
    const auto placeOf = [](const BattleCardController& card) {
        return card.Object().GetRectTransform().WorldBounds().Center();
    };
    const Vec2 used = placeOf(*bar.at(0)), other = placeOf(*bar.at(1));
    EXPECT_TRUE(bar[0]->Part("Body/Casts").IsActive()) << "also for a single cast";
    fight->UseActiveHeroCard(Card(0), {500, 384});
    Step(1);
    EXPECT_EQ(placeOf(*bar.at(1)), other);
    EXPECT_EQ(Shown<BattleCardBar>().at(0)->CardAt(other), bar[1]);
    EXPECT_EQ(Shown<BattleCardBar>().at(0)->CardAt(used), nullptr);
}

// The digit keys count from 1 and the cards from 0, so Digit2 takes Card(1). Pressing the digit of
// the active card puts it back.
TEST_F(BattleOverlayTest, KeysTakeCardsCallWavesAndPause) {
    StartLevel("level/first_steps",
               {BattleCard(NewCard(CardGroup::TOWER, "archer")), BattleCard(NewCard(CardGroup::SPELL, "meteor"))});
    Press(Key::Digit2);
    EXPECT_EQ(fight->BattleCardsController().ActiveCard(), &Card(1));
    Press(Key::Digit1);
    EXPECT_EQ(fight->BattleCardsController().ActiveCard(), &Card(0));
    Press(Key::Digit1);
    EXPECT_EQ(fight->BattleCardsController().ActiveCard(), nullptr);
    // No card is active here, so the null after the next press means that a card without enough
    // mana was refused.
    fight->ManaController().TrySpendMana(fight->ManaController().CurrentMana());
    Press(Key::Digit1);
    EXPECT_EQ(fight->BattleCardsController().ActiveCard(), nullptr);

    Press(Key::Space);
    EXPECT_TRUE(fight->BattleStarted());

    // Runs twice to show that the battle can be paused again after it was resumed. The half
    // seconds let the panel finish opening and closing before the next key.
    for (int i = 0; i < 2; ++i) {
        Press(Key::Back);
        EXPECT_TRUE(fight->BattlePaused());
        Step(0.5f);
        Press(Key::Back);
        Step(0.5f);
        EXPECT_FALSE(fight->BattlePaused());
    }
}

TEST_F(BattleOverlayTest, ADoubleTapCallsOnlyOneWave) {
    StartLevel("level/yeti_cave");  // a single enemy comes at first
    Step();
    Press(Key::Space);
    Step(0.1f);
    Press(Key::Space);
    Step();
    // The index has moved on by one call, while the wave it points at still waits. Had the second
    // press counted, that wave would have started.
    EXPECT_EQ(fight->WaveController().CurrentWaveIndex(), 1);
    EXPECT_FALSE(fight->WaveController().CurrentWaveStarted());
    Step(0.5f);
    Press(Key::Space);
    Step();
    EXPECT_TRUE(fight->WaveController().CurrentWaveStarted());
}

TEST_F(BattleOverlayTest, ADoubleTapOnTheWayToBattleDoesNotBeginIt) {
    StartLevel("level/first_steps");
    Step();
    const Engine::SceneObject& button = fight->BattleOverlay().Part("CallWave");
    DoubleTap(button);
    EXPECT_FALSE(fight->BattleStarted()) << "the button of the deck was at the same place";
    // The same double tap works after this wait, so the earlier one was refused for coming too
    // soon and not for where it landed.
    Step(0.3f);
    DoubleTap(button);
    EXPECT_TRUE(fight->BattleStarted());
}

TEST_F(BattleOverlayTest, ARestartIsConfirmedAndClosesThePausePanel) {
    StartLevel("level/first_steps");
    CallWave();
    Step();
    int restarts = 0;
    BattlePausePanel& panel = fight->BattleOverlay().PausePanel();
    panel.RestartClicked.Add([&] { ++restarts; });
    Press(Key::Back);
    const auto tap = [&](std::string_view name) {
        // Searches by name and taps the control directly, without a touch at its position. A
        // missing name is reported as a failure of the test.
        for (Engine::Button* button : panel.Object().GetAllInChildren<Engine::Button>()) {
            if (button->Object().Name() == name) return button->Tap();
        }
        ADD_FAILURE() << "there is no button " << name;
    };
    Step(0.5f);
    // The question appears after the first tap, and the second one falls on the same spot. It must
    // not hit an answer there.
    DoubleTap(panel.Part("Restart"));
    EXPECT_TRUE(panel.Part("Question").IsActive());
    EXPECT_EQ(restarts, 0) << "a double tap asks, and doesn't answer";
    tap("Yes");
    EXPECT_EQ(restarts, 1);
    Step(0.5f);
    EXPECT_FALSE(panel.Object().IsActive());
}

}  // namespace
}  // namespace Qarn

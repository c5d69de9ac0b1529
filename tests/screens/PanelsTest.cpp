/*
 * Takes the top and bottom panels, which the menus borrow from one manager, through screen
 * changes, battles, rewards and a change of account, and checks where they hang and what they
 * show. Small screens written into a temporary art folder supply the different kinds of panels.
 * One shared check compares the panels with the view config of the menu in the scene; it follows
 * the random moves and the loss of a panel. The remaining tests take one rule each, about going
 * back, badges, or bars. For the bars order matters: they are frozen before a reward is added, and
 * need steps after they thaw to count up.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <random>

#include "battle/hud/BattleOverlay.h"
#include "battle/hud/BattlePausePanel.h"
#include "cards/avatar/ExperienceManager.h"
#include "engine/async/Workers.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "network/AccountManager.h"
#include "notifications/BadgeUtils.h"
#include "screens/MenuGameStateController.h"
#include "screens/battle/BattleResultOverlay.h"
#include "shell/input/EscManager.h"
#include "shop/VipManager.h"
#include "support/LobbyTest.h"
#include "support/TemporaryFolder.h"
#include "ui/panels/BottomButtonsPanel.h"
#include "ui/panels/MenuBottomButton.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"
#include "ui/rewards/RewardFlight.h"

namespace Qarn {
namespace {

using Engine::SceneObject;
using enum GameStateId;

// Adds nothing to its base, so a template can name it and set just a title and the kind of panels.
struct PlainMenu final : MenuGameStateController {};
ENGINE_COMPONENT(PlainMenu);

// Screens with each kind of panels, some of which can also be opened over a battle.
Engine::AppOptions OptionsWithScreens(const Engine::TemporaryFolder& folder) {
    for (const auto& entry : std::filesystem::directory_iterator("build/art")) {
        // The target is absolute because a relative link would be resolved from the folder that
        // holds the link, not from the working directory.
        std::filesystem::create_symlink(std::filesystem::absolute(entry.path()),
                                        std::filesystem::path(folder.Path()) / entry.path().filename());
    }
    const auto write = [&](std::string_view screen, std::string_view panels) {
        folder.Write(
            fmt::format("templates/screens/{0}/{0}.xml", screen),
            fmt::format("<template layer='5'><Canvas/><PlainMenu title='UI_SHOP' panels='{}'/></template>", panels));
    };
    write("Chests", "CommonWithBottomButtons");
    write("ChestsProbability", "OnlyBackButton");
    write("Cards", "CommonLobby");
    return {.artFolder = folder.Path()};
}

class PanelsTest : public LobbyTest {
protected:
    // The folder is a default argument because the base class needs its path before the members of
    // this class exist. Moving the pointer into the member afterwards leaves the folder itself
    // where it is.
    explicit PanelsTest(std::unique_ptr<Engine::TemporaryFolder> folder = std::make_unique<Engine::TemporaryFolder>())
        : LobbyTest(OptionsWithScreens(*folder)), folder_(std::move(folder)) {}

    static PanelsManager& Panels() { return *PanelsManager::Instance(); }
    static SceneObject& Top() { return Panels().TopPanel().Object(); }
    static SceneObject& Bottom() { return Panels().BottomButtonsPanel().Object(); }
    static SceneObject& Part(std::string_view name) { return Top().Part(name); }
    template <class T>
    static T& Part(std::string_view name) {
        return Top().Part<T>(name);
    }
    static std::string TextOf(std::string_view name) { return Part<Engine::Label>(name).Text(); }
    static float FillOf(std::string_view name) { return Part<Engine::Image>(name).FillAmount(); }

    // Checks that the panels are where they should be, and show what the player has.
    static void ExpectPanelsFit(const std::string& moves) {
        // A failure then names the moves that led to it. For random moves that includes the seed,
        // so the run can be repeated.
        SCOPED_TRACE(moves);
        const auto* menu = Engine::Scenes::FindComponent<MenuGameStateController>();
        // Without a menu the top panel has to be hidden, and the default config tells whether a
        // bottom panel is expected.
        const MenuViewConfig config = menu ? menu->ViewConfig() : MenuViewConfig{};
        ASSERT_EQ(Top().IsActive(), menu != nullptr);
        ASSERT_EQ(Bottom().IsActive(), config.hasBottomButtonsPanel);
        if (!menu) return;
        // Being active is not enough, since a panel could still hang in the menu that had it
        // before.
        EXPECT_TRUE(Top().IsChildOf(menu->Object()));
        EXPECT_EQ(Top().GetRectTransform().AnchoredPosition().y, 0);
        EXPECT_EQ(Part("Back").IsActive(), config.topPanel.hasBackButton);
        // One of the random moves draws attention to the back button and then leaves the screen.
        // Nothing of that may be left on the next one.
        EXPECT_FALSE(Part("Back/Badge").IsActive());
        EXPECT_EQ(Part("Place").IsActive(), !config.topPanel.title.name.empty());
        EXPECT_EQ(Part("Resources").IsActive(), config.topPanel.hasResourceBars);
        if (config.topPanel.hasResourceBars) {
            // The numbers are shown with separators, so 1234 gold reads 1,234.
            EXPECT_EQ(TextOf("Gold/Number"), Engine::Format("{0:N0}", Save().GetCurrency(CurrencyType::Gold)));
            EXPECT_EQ(TextOf("Gems/Number"), Engine::Format("{0:N0}", Save().GetCurrency(CurrencyType::Gems)));
        }
        if (config.topPanel.hasPlayerBars) {
            const ExperienceManager& avatar = *GameManager::Instance()->ExperienceManager();
            EXPECT_EQ(TextOf("Portrait/Level/Number"), std::to_string(avatar.AvatarLevel()));
            // The bar shows the part of the current level that is done: 750 of 3,000 fill a
            // quarter of it.
            EXPECT_FLOAT_EQ(FillOf("Experience/Fill"), static_cast<float>(avatar.AvatarExperience()) /
                                                           static_cast<float>(avatar.AvatarLevelUpThreshold()));
        }
        if (!config.hasBottomButtonsPanel) return;
        EXPECT_TRUE(Bottom().IsChildOf(menu->Object()));
        // The search includes hidden buttons. Otherwise a button that is missing although its
        // screen can be entered would go unnoticed.
        for (const MenuBottomButton* button : Bottom().GetAllInChildren<MenuBottomButton>(Engine::Search::All)) {
            ASSERT_EQ(button->Object().IsActive(), Manager().CanEnterState(button->Screen()));
            if (!button->Object().IsActive()) continue;
            const std::int32_t count = BadgeUtils::GetBadgeCount(button->Screen());
            const SceneObject& badge = button->Part("Badge");
            ASSERT_EQ(badge.IsActive(), count > 0);
            if (count > 0) EXPECT_EQ(badge.Part<Engine::Label>("Number").Text(), std::to_string(count));
        }
    }

private:
    std::unique_ptr<Engine::TemporaryFolder> folder_;
};

TEST_F(PanelsTest, AHundredRandomMovesLeaveThemRight) {
    int battles = 0;
    Brimwick::Events::Slot slot(GlobalNotifier::Instance());
    // Battles are counted when their loading has finished, over all seeds together. The check at
    // the end then proves that the random moves really went through battles.
    slot.SubscribeOn(LoadingScreenTransitionFinishedEvent::Name,
                     [&](const auto&) { battles += Manager().CurrentGameState().StateId() == Battle; });
    for (unsigned seed = 0; seed < 5; ++seed) {
        // The generator yields the same numbers for a seed on every platform, and remainders are
        // used because the standard distributions may differ between libraries. So a seed stands
        // for one fixed series of moves.
        std::mt19937 random(seed);
        std::string moves = fmt::format("seed {}:", seed);
        for (int i = 0; i < 20; ++i) {
            const auto choice = random() % 10;
            moves += fmt::format(" {}", choice);
            switch (choice) {
                case 0:
                    if (Shown<WorldMapGameStateController>()) ChooseLevel();
                    break;
                case 1:
                    GameManager::Instance()->EscManager()->ProcessEsc();
                    break;
                case 2:
                    Manager().BackUpToState(Campaigns);
                    break;
                case 3:
                    if (!Top().IsActive()) break;
                    // These three settings are left on the panel just before the screen changes,
                    // and none may reach the next screen: the bars must show the current values
                    // again, and the action fails the test if a later move back still calls it.
                    Panels().TopPanel().FreezeResourceBars();
                    Panels().TopPanel().DrawBackButtonAttentionGrabber(true);
                    Panels().TopPanel().OverrideBackButtonAction([] { FAIL() << "this screen is gone"; });
                    Manager().GoTo(WorldMap);
                    break;
                case 4:
                    Save().AddCurrency(CurrencyType::Gold, 1234, "Test");
                    // The first level takes 1,300 experience, so this also lifts a new player to
                    // the next level.
                    GameManager::Instance()->ExperienceManager()->AddAvatarExperience(1500, true);
                    break;
                default:
                    constexpr GameStateId Screens[] = {Chests, ChestsProbability, Cards, WorldMap, Campaigns};
                    // Choices 5 to 9 open a screen, about half of all moves. A 7 gives index 2,
                    // which is Cards.
                    Manager().GoTo(Screens[choice - 5]);
                    break;
            }
            // The pause is between 0 and 0.55 seconds, so moves also come while a transition or a
            // count is still running.
            Step(static_cast<float>(random() % 12) * 0.05f);
            if (random() % 3 == 0) Engine::Workers::Finish();  // otherwise the next move comes while a battle is loaded
        }
        // Steps can start new work for the workers, and finished work may need steps to take
        // effect, so a few rounds of both are needed before everything has settled.
        for (int i = 0; i < 3; ++i) {
            Engine::Workers::Finish();
            Step(2);
        }
        // A failed ASSERT only leaves the function it is in. This also ends the test, at the first
        // seed that goes wrong.
        ASSERT_NO_FATAL_FAILURE(ExpectPanelsFit(moves));
    }
    EXPECT_GT(battles, 4) << "some moves lead into a battle and back";
}

TEST_F(PanelsTest, ButtonsTellWhatThereIsToDo) {
    // Puts all visible signs into one text in the order of the buttons, so a missing, surplus or
    // misplaced sign fails the same comparison.
    const auto signs = [] {
        std::string signs;
        for (const MenuBottomButton* button : Bottom().GetAllInChildren<MenuBottomButton>()) {
            for (const char* sign : {"Badge", "Upgrade"}) {
                if (!button->Part(sign).IsActive()) continue;
                signs += fmt::format("{} {}, ", Engine::Enum::Name(button->Screen()), sign);
            }
        }
        return signs;
    };
    const auto open = [this](GameStateId screen) {
        Manager().GoTo(screen);
        Step(1);
    };
    // The progress is fetched while the world map is still shown, because it is needed after other
    // screens have been opened.
    MapNodeProgress& battle = *Shown<WorldMapGameStateController>()->GetBattleLocation().GetMapNodeProgress();
    // This is exactly what the first level takes, so the player reaches level 2 with nothing left
    // over.
    GameManager::Instance()->ExperienceManager()->AddAvatarExperience(1300, true);
    open(Chests);
    EXPECT_EQ(signs(), "Cards Badge, Quests Badge, ");
    open(GameStateId::Cards);
    open(Chests);
    EXPECT_EQ(signs(), "Cards Upgrade, Quests Badge, ") << "the player has seen the cards";
    battle.SetStarsEarned(1);  // it opens the shop
    // A new player has 200 gold, so nothing is left to pay for the upgrade. No step follows, so
    // the signs have to change as soon as the save does.
    Save().SubtractCurrency(CurrencyType::Gold, 200, "Test");
    EXPECT_EQ(signs(), "Quests Badge, Shop Badge, ") << "an upgrade has to be paid";
    const auto scaleOf = [](GameStateId screen) {
        return Panels().BottomButtonsPanel().ButtonOf(screen)->LocalScale().x;
    };
    float largest = 0;
    // One second of the pulse is sampled in steps of 0.05. That has to be fine enough to meet its
    // peak of 1.05 within 0.01.
    for (int i = 0; i < 20; ++i) {
        Step(0.05f);
        EXPECT_NEAR(scaleOf(Shop), scaleOf(Quests), 0.001f) << "they pulse in step, though one has begun later";
        // Cards has no sign any more, so its button has to keep still.
        EXPECT_EQ(scaleOf(GameStateId::Cards), 1);
        largest = std::max(largest, scaleOf(Shop));
    }
    EXPECT_NEAR(largest, 1.05f, 0.01f);
}

TEST_F(PanelsTest, TheBackKeyDoesWhatTheBackButtonDoes) {
    EscManager& escManager = *GameManager::Instance()->EscManager();
    int closed = 0;
    Manager().Back();  // to the first screen, which is there at once
    for (int i = 0; i < 2; ++i) {
        // The first round uses the key and the second the button, and both have to pass the same
        // checks.
        const auto goBack = [&] { i == 0 ? escManager.ProcessEsc() : Part<Engine::Button>("Back").Tap(); };
        Manager().GoTo(Chests);
        Panels().TopPanel().OverrideBackButtonAction([&] { ++closed; });
        goBack();
        EXPECT_EQ(closed, i + 1);
        EXPECT_EQ(Manager().CurrentGameState().StateId(), Chests);
        // An empty action removes the override, so the same key or button now leaves the screen.
        Panels().TopPanel().OverrideBackButtonAction({});
        goBack();
        EXPECT_EQ(Manager().CurrentGameState().StateId(), Campaigns);
    }
}

TEST_F(PanelsTest, TheBackKeyStaysOnAScreenThatHidesTheButton) {
    Manager().GoTo(Chests);
    Panels().TopPanel().SetBackButtonVisibility(false);
    GameManager::Instance()->EscManager()->ProcessEsc();
    EXPECT_EQ(Manager().CurrentGameState().StateId(), Chests);
}

TEST_F(PanelsTest, ASecondTapOnBackDoesNotLeaveTheScreenBelowAnOverlay) {
    Manager().GoTo(Chests);
    Panels().AddTopPanel(SceneObject::Create("Overlay"), {});
    // The first tap gives the panel back to the menu below, where the same button would leave
    // Chests. The second tap follows without a step in between and must have no effect.
    Panels().TopPanel().OverrideBackButtonAction([] { Panels().ReturnTopPanel(); });
    for (int i = 0; i < 2; ++i) Part<Engine::Button>("Back").Tap();
    EXPECT_EQ(Manager().CurrentGameState().StateId(), Chests);
}

TEST_F(PanelsTest, TheBarsBesideThePortraitLeadVipsToTheirProgramme) {
    Manager().GoTo(Dashboard);
    EXPECT_FALSE(Part("Vip").IsActive());
    // A single point is enough, and the bar appears without a change of screen.
    VipManager::AddCompensationPoints(1);
    EXPECT_TRUE(Part("Vip").IsActive());
    Part<Engine::Button>("Vip").Tap();
    Step(1);
    EXPECT_EQ(Manager().CurrentGameState().StateId(), VIP);
}

TEST_F(PanelsTest, FrozenBarsDoNotShowAReward) {
    Manager().GoTo(Dashboard);
    ExperienceManager& avatar = *GameManager::Instance()->ExperienceManager();
    // The first level takes 1,300, so 100 are left for the second, which takes 1,500. The later
    // 1,400 complete that one, and 700 of 3,000 remain in level 3.
    avatar.AddAvatarExperience(1300 + 100, true);
    Step(0.5f);  // the bar is still filling for the first level
    Panels().TopPanel().FreezeResourceBars();
    avatar.AddAvatarExperience(1400 + 700, true);
    // Four seconds are enough to show everything, as the same time after the thaw proves. While
    // frozen, the bars may finish the first reward but must not start on the second.
    Step(4);
    EXPECT_EQ(TextOf("Portrait/Level/Number"), "2");
    Panels().TopPanel().ThawResourceBars();
    Step(4);
    EXPECT_EQ(TextOf("Portrait/Level/Number"), "3");
    EXPECT_EQ(TextOf("Experience/Number"), "700 / 3,000");
}

TEST_F(PanelsTest, RewardsOnTheirWayDoNotThawTheBarsForTheNextOnes) {
    Manager().GoTo(Chests);
    Panels().TopPanel().FreezeResourceBars();
    // A flight thaws the bars when it arrives, even an empty one. The next freeze comes before
    // that, so it has to outlast this arrival.
    FlyToResourceBars({});
    Panels().TopPanel().FreezeResourceBars();
    Save().AddCurrency(CurrencyType::Gold, 1000, "Test");
    Step(2);
    EXPECT_EQ(TextOf("Gold/Number"), "200");
    // This flight starts after the last freeze, so its arrival does thaw the bars, and 200 + 1,000
    // gold are shown.
    FlyToResourceBars({});
    Step(2);
    EXPECT_EQ(TextOf("Gold/Number"), "1,200");
}

TEST_F(PanelsTest, BarsDoNotCountFromOneAccountToAnother) {
    Save().AddCurrency(CurrencyType::Gold, 1000, "Test");
    Step(2);
    AccountManager& accounts = *GameManager::Instance()->AccountManager();
    Engine::Await(app, accounts.CreateNewUser());
    Engine::Await(app, accounts.LogIn());
    Manager().GoTo(Chests);
    // There has been no step since the screen was opened, so bars that counted down from 1,200
    // would still show another number here.
    EXPECT_EQ(TextOf("Gold/Number"), "200");
}

TEST_F(PanelsTest, APanelThatWasDestroyedWithItsMenuReturnsInTheNextOne) {
    // The object is destroyed directly, as it would be along with a menu that holds it. Afterwards
    // the manager has to supply a panel that can be used, even before a menu borrows it.
    DestroyNow(Top());
    Panels().TopPanel().FreezeResourceBars();
    EXPECT_FALSE(Top().IsActive()) << "nobody has borrowed it";
    Manager().GoTo(Chests);
    Step(1);
    ExpectPanelsFit("Chests");
}

TEST_F(PanelsTest, FrozenBarsCountWhenTheyThaw) {
    Manager().GoTo(Dashboard);
    Panels().TopPanel().FreezeResourceBars();
    Save().AddCurrency(CurrencyType::Gold, 1000, "Test");
    // 1,300 complete the first level and 1,500 the second, which leaves 750 of the 3,000 for the
    // third.
    GameManager::Instance()->ExperienceManager()->AddAvatarExperience(1300 + 1500 + 750, true);  // two levels
    Step(2);
    EXPECT_EQ(TextOf("Gold/Number"), "200");
    EXPECT_EQ(TextOf("Experience/Number"), "0 / 1,300");
    Panels().TopPanel().ThawResourceBars();
    // Just after the thaw the gold has to be somewhere between the old and the new number, which
    // shows that it counts and does not jump.
    Step(0.1f);
    EXPECT_THAT(TextOf("Gold/Number"), testing::Not(testing::AnyOf("200", "1,200")));
    Step(1);
    EXPECT_EQ(TextOf("Gold/Number"), "1,200");
    // The gold has arrived by now, but experience fills one level after the other: 2 is shown
    // first, and 3 needs more time.
    EXPECT_EQ(TextOf("Portrait/Level/Number"), "2");
    Step(2);
    EXPECT_EQ(TextOf("Portrait/Level/Number"), "3");
    EXPECT_EQ(TextOf("Experience/Number"), "750 / 3,000");
}

}  // namespace
}  // namespace Qarn

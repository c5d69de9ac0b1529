/*
 * Plays on the world map with touches, the main button and changes of the screen, and checks which
 * battles and lands open. The fixture starts with battle 1 won. Tests then write progress into the
 * save through World and call ShowAgain, so that the map is entered anew with it. Time passes in
 * steps, so the seconds given to Step and ShowAgain decide how far the map has come with revealing
 * nodes or moving the hero. Screens and panels are looked up through Shown at the moment they are
 * needed, and a panel that isn't open counts as false.
 */
#include <gmock/gmock.h>

#include <cstdlib>
#include <functional>
#include <string>

#include "engine/Screen.h"
#include "engine/async/Workers.h"
#include "engine/draw/Camera.h"
#include "engine/files/PlayerFiles.h"
#include "engine/input/Touches.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "levels/scene/ScmlNode.h"
#include "map/WorldMapData.h"
#include "screens/campaigns/CampaignsGameStateController.h"
#include "screens/worldmap/WorldMapCameraController.h"
#include "screens/worldmap/WorldMapLocationHolder.h"
#include "support/LobbyTest.h"
#include "ui/PopupManager.h"
#include "ui/kit/RedBadge.h"
#include "ui/panels/BottomButtonsPanel.h"
#include "ui/panels/PanelsManager.h"

namespace Qarn {
namespace {

using Engine::Touches, Engine::Vec2;

// Touches on the first map, of which the player has won one battle.
class WorldMapScreenTest : public LobbyTest {
protected:
    WorldMapScreenTest() {
        Engine::Screen::Set(2048, 1536);
        World().GetOrCreateMapNodeProgress(1).SetStarsEarned(1);
        // Three seconds are enough for the node behind battle 1 to be revealed, so that tests can
        // tap on battle 2.
        ShowAgain(3);
    }

    // Follows the land that is shown: after the player has moved to another campaign, the same
    // call changes the progress of that one.
    static WorldProgress& World() { return *Shown<WorldMapGameStateController>()->GetBattleLocation().WorldProgress(); }
    // The result holds for the current position of the camera, so it has to be asked for again
    // whenever the map may have moved.
    static Vec2 PointOf(std::int32_t tag) {
        const auto& location = Shown<WorldMapGameStateController>()->GetBattleLocation();
        return Shown<WorldMapCameraController>()->Object().Require<Engine::Camera>().WorldToScreen(
            location.WorldMapData()->GetMapNode(tag)->pos);
    }
    // Leaves the map for the list of campaigns and comes back. The half second in between lets the
    // first change finish before the next one is asked for.
    void ShowAgain(float seconds) {
        Manager().GoTo(GameStateId::Campaigns);
        Step(0.5f);
        Manager().GoTo(GameStateId::WorldMap);
        Step(seconds);
    }
    // Returns whether the panel of a level opens.
    bool OpensLevel(const std::function<void()>& touch) {
        // The callback only presses or moves fingers. Both are released here, so each case ends
        // like a tap and differs in what has happened before.
        touch();
        Step(0.2f);
        Touches::Release(0);
        Touches::Release(1);
        Step(0.2f);
        return Shown<LevelPreparationPopup>();
    }
};

TEST_F(WorldMapScreenTest, OnlyATapOnAReachedNodeOpensItsLevel) {
    EXPECT_FALSE(OpensLevel([] { Touches::Press(0, PointOf(3)); })) << "it is under the clouds";
    EXPECT_FALSE(OpensLevel([] {
        Touches::Press(0, PointOf(1));
        Touches::Press(1, PointOf(2));
    })) << "two fingers pinch";
    EXPECT_FALSE(OpensLevel([this] {
        Touches::Press(0, PointOf(2));
        Step(0.1f);
        Touches::Move(0, PointOf(2) + 200.0f);
        Step(0.1f);
        // PointOf is asked again after the map has followed the finger. The touch therefore ends
        // right on the node, and only the way in between tells it from a tap.
        Touches::Move(0, PointOf(2));
    })) << "the finger has moved the map";
    EXPECT_FALSE(OpensLevel([this] {
        Touches::Press(0, PointOf(2));
        Step(0.1f);
        // The finger stays down while the screens change, so its release reaches a map on which it
        // was not pressed.
        Manager().GoTo(GameStateId::Campaigns);
        Step(0.1f);
        Manager().GoTo(GameStateId::WorldMap);
    })) << "the map was left meanwhile";
    Step(1);
    // The same node opens at last, which shows that the refusals above came from the kind of touch
    // and not from the node.
    EXPECT_TRUE(OpensLevel([] { Touches::Press(0, PointOf(2)); }));
}

// Not even on the narrowest screen, when the player knows the whole map and has all buttons.
TEST_F(WorldMapScreenTest, NoPanelCoversABattle) {
    // The reference is used after ShowAgain too, so the map's data has to outlive a visit to the
    // screen.
    const WorldMapData& map = *Shown<WorldMapGameStateController>()->GetBattleLocation().WorldMapData();
    Save().GetAvatarSaveData().SetAvatarLevel(10);
    for (const MapNodeData& node : map.MapNodes()) World().GetOrCreateMapNodeProgress(node.tag).SetStarsEarned(1);
    // One battle stays unwon, so the land doesn't count as finished.
    World().GetOrCreateMapNodeProgress(map.MapNodes().back().tag).SetStarsEarned(0);
    ShowAgain(20);  // until everything is revealed
    for (const Engine::IVec2 size : {Engine::IVec2(2048, 1536), Engine::IVec2(1920, 1080), Engine::IVec2(2400, 1080)}) {
        Engine::Screen::Set(size.x, size.y);
        ShowAgain(1);
        int count = 0;
        for (const MapNodeData& node : map.MapNodes()) {
            const Vec2 point = PointOf(node.tag);
            // Nodes beyond the left or right edge can't be touched without scrolling. The count
            // below makes sure that enough of them were left to test.
            if (point.x < 0 || point.x > static_cast<float>(size.x)) continue;
            ++count;
            EXPECT_TRUE(OpensLevel([&] { Touches::Press(0, point); })) << node.tag << " at a width of " << size.x;
            // A panel left open would make the next node seem to open its level, whatever the
            // touch did.
            UI::PopupManager::Instance()->CloseVisiblePopupsInstantly();
            Step(0.5f);  // a touch that follows at once would count as a double tap
        }
        EXPECT_GT(count, 5);
    }
}

TEST_F(WorldMapScreenTest, TheMainButtonOpensTheNextBattle) {
    const Engine::SceneObject& map = Shown<WorldMapGameStateController>()->Object();
    EXPECT_EQ(map.Part("NextBattle").Part<Engine::Label>("Text").Text(), "The Horseshoe");
    ASSERT_TRUE(Tap(map, "NextBattle"));
    Step(0.2f);
    ASSERT_TRUE(Shown<LevelPreparationPopup>());
    EXPECT_EQ(Shown<LevelPreparationPopup>()->Part<Engine::Label>("Title").Text(), "The Horseshoe");
}

TEST_F(WorldMapScreenTest, AfterTheLastBattleTheMainButtonLeadsToTheNewLand) {
    const Engine::SceneObject& map = Shown<WorldMapGameStateController>()->Object();
    const auto text = [&] { return map.Part("NextBattle").Part<Engine::Label>("Text").Text(); };
    const CampaignModeProgress& campaigns = Save().GetCampaignModeProgress();
    // Winning node 12 is enough to finish a land here, although the battles before it are unwon.
    // The button still names battle 2 until avatar level 8 opens the next land.
    World().GetOrCreateMapNodeProgress(12).SetStarsEarned(1);
    ShowAgain(3);
    EXPECT_EQ(text(), "The Horseshoe") << "the next land isn't open yet";
    Save().GetAvatarSaveData().SetAvatarLevel(8);
    ShowAgain(3);
    const struct {
        const char *button, *campaign, *firstBattle;
        CampaignDifficulty difficulty;
    } lands[] = {{"Windy Hills", "hills_normal", "Dry Bridge", CampaignDifficulty::NORMAL},
                 {"Snow Ford", "snow_normal", "Snowball", CampaignDifficulty::NORMAL},
                 {"Hard", "meadow_hard", "First Steps", CampaignDifficulty::HARD}};
    // Each round starts on a finished land and taps the button, which names the next land, then
    // finishes that one through World. The way goes from the hills to the snow, and from there to
    // the first land on the hard difficulty.
    for (const auto& land : lands) {
        EXPECT_EQ(text(), land.button);
        ASSERT_TRUE(Tap(map, "NextBattle"));
        WaitFor(GameStateId::WorldMap);
        EXPECT_EQ(campaigns.lastPlayedCampaignId, land.campaign);
        EXPECT_EQ(campaigns.currentDifficulty, land.difficulty);
        EXPECT_EQ(text(), land.firstBattle);
        World().GetOrCreateMapNodeProgress(12).SetStarsEarned(1);
        ShowAgain(3);
    }
    // A single step back reaches the campaigns even after three lands, so the lands have not piled
    // up as screens to return to.
    Manager().Back();
    Step(0.5f);
    EXPECT_TRUE(Shown<CampaignsGameStateController>()) << "there is one way back for all of them";
}

TEST_F(WorldMapScreenTest, TheHeroOnlyWalksOnRoads) {
    // Returns whether the hero still moves after the first half second. In both cases the hero has
    // to end on the current node; the difference is whether it walks there or stands there from
    // the start.
    const auto walks = [this](std::int32_t lastBattle) {
        Save().GetLocalPlayerSaveData().twinkleMapNodeTag = lastBattle;
        World().GetOrCreateMapNodeProgress(lastBattle).IncrementWonCount();
        ShowAgain(0.5f);
        const auto& hero = Shown<WorldMapLocationHolder>()->MapNodesParent().GetInChildren<ScmlNode>()->Object();
        const Engine::Vec3 before = hero.Position();
        Step(5);
        EXPECT_EQ(Vec2(hero.Position()), Shown<WorldMapGameStateController>()->GetBattleLocation().MapNode()->pos);
        return hero.Position() != before;
    };
    // With battle 2 won the current node is 3, to which a road leads from 2 but not from 1.
    World().GetOrCreateMapNodeProgress(2).SetStarsEarned(1);
    EXPECT_TRUE(walks(2));
    EXPECT_FALSE(walks(1)) << "no road leads there directly";
}

TEST_F(WorldMapScreenTest, SomeBattlesOpenByThemselves) {
    const WorldMapData& map = *Shown<WorldMapGameStateController>()->GetBattleLocation().WorldMapData();
    const auto setFlag = [&](std::int32_t tag) {
        // The map hands out its nodes as const, so the cast is what allows a test to set a flag in
        // the loaded data.
        const_cast<MapNodeData&>(*map.GetMapNode(tag)).flags |=
            static_cast<std::int32_t>(MapNodeFlag::MAPNODE_BIT_IMMEDIATEOPEN);
    };
    const auto opened = [&] {  // the battle, after the map has changed
        World().GetOrCreateMapNodeProgress(1).IncrementWonCount();
        ShowAgain(5);
        const auto* panel = Shown<LevelPreparationPopup>();
        const std::string title = panel ? panel->Part<Engine::Label>("Title").Text() : "";
        // Closes the panel so that the next call can't read the title of an old one.
        UI::PopupManager::Instance()->CloseAllPopupsInstantly();
        return title;
    };
    EXPECT_EQ(opened(), "");
    setFlag(2);
    EXPECT_EQ(opened(), "The Horseshoe");
    EXPECT_EQ(opened(), "The Horseshoe") << "although it isn't new any more";
    // The node is marked as shown as well, because no road from the nodes won so far has revealed
    // it.
    const auto win = [](std::int32_t tag) {
        MapNodeProgress& node = World().GetOrCreateMapNodeProgress(tag);
        node.SetIsShown(true);
        node.SetStarsEarned(1);
    };
    // Battle 2 still has its flag, but the newly revealed battles decide now.
    win(8);
    EXPECT_EQ(opened(), "") << "battles around it were revealed, and have no such flag";
    win(5);
    setFlag(13);
    EXPECT_EQ(opened(), "The Wolf Den");
}

TEST_F(WorldMapScreenTest, CanBeLeftWhileItRevealsANode) {
    World().GetOrCreateMapNodeProgress(2).SetStarsEarned(3);
    // Each call leaves the map at the point that the call before has reached, from the very first
    // frame to 1.6 seconds into the reveal. Node 3 has to stay new all the while, or the next
    // visit wouldn't reveal it.
    for (const float seconds : {0.0f, 0.2f, 1.0f, 1.6f}) ShowAgain(seconds);
    EXPECT_TRUE(World().GetMapNodeProgress(3)->IsNew());
    Step(3);
    EXPECT_TRUE(OpensLevel([] { Touches::Press(0, PointOf(3)); }));
}

// Otherwise the map or the level's panel would stand still while it is drawn.
TEST_F(WorldMapScreenTest, PicturesOfNewLevelsAreDrawnBehindTheLoadingScreen) {
    // SDL reads the variable when the window is created, so it has to be set before that.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const Engine::Window window({.width = 128, .height = 72, .onlyScreenshots = true});
    // Finishing the background work before each frame makes the number of frames needed
    // independent of the machine's speed. Forty of them make two seconds.
    const auto loadAndStep = [this] {
        Engine::Workers::Finish();
        app.Step(0.05f);
    };
    World().GetOrCreateMapNodeProgress(2).SetStarsEarned(3);
    Manager().GoTo(GameStateId::Campaigns);
    Step(0.5f);
    Manager().GoTo(GameStateId::WorldMap);
    for (int frame = 0; frame < 40; ++frame) loadAndStep();
    auto& map = *Shown<WorldMapGameStateController>();
    EXPECT_EQ(map.GetBattleLocation().MapNode()->tag, 3);
    const std::string file = "minimap/" + map.GetBattleLocation().LevelFilePath();
    EXPECT_TRUE(Engine::PlayerFiles::Exists(file + ".png"));

    const auto showsPicture = [] { return Shown<LevelPreparationPopup>()->Part("MiniMap").IsActive(); };
    OpenLevel().CloseInstantly();
    // The text beside the picture tells for which level it was drawn. With another text the
    // picture counts as outdated: the panel hides it until it has been drawn again.
    Engine::PlayerFiles::Write(file + ".txt", "another level");
    app.Step(0.01f);
    OpenLevel();
    EXPECT_FALSE(showsPicture());
    for (int frame = 0; frame < 10; ++frame) loadAndStep();
    EXPECT_TRUE(showsPicture());
}

// They don't see the star chest on the map yet, but can open it in the shop.
TEST_F(WorldMapScreenTest, StarsOfBeginnersGoIntoTheChestAtOnce) {
    StarChestProgress& stars = Save().GetChestsSaveData().GetStarChestProgress();
    stars.AddUnassignedStars(3);
    ShowAgain(0.1f);
    EXPECT_EQ(stars.CurrentStars(), 3);
}

TEST_F(WorldMapScreenTest, TheLastStarAddsTheChestToTheBadgeOfTheShop) {
    World().GetOrCreateMapNodeProgress(3).SetStarsEarned(1);  // players see the star chest from here on
    Save().GetChestsSaveData().GetStarChestProgress().AddUnassignedStars(10);
    ShowAgain(0.1f);
    const auto badge = [] {
        const Engine::SceneObject& shop = *PanelsManager::Instance()->BottomButtonsPanel().ButtonOf(GameStateId::Shop);
        // The search includes inactive objects, since the sign is hidden while there is nothing to
        // count. A hidden sign counts as 0 whatever its text says.
        const auto& sign = shop.GetInChildren<UI::RedBadge>(Engine::Search::All)->Object();
        return sign.IsActive() ? std::stoi(sign.Part<Engine::Label>("Number").Text()) : 0;
    };
    // Read after a tenth of a second, before the stars have reached the chest; the next 15 seconds
    // bring them there.
    const int before = badge();
    Step(15);
    EXPECT_EQ(badge(), before + 1);
}

}  // namespace
}  // namespace Qarn

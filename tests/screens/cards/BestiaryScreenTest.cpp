/*
 * Shows the bestiary screen on its own, without a lobby, and reads what it displays for a chosen
 * set of known enemies. The fixture loads the game, gives it a default player save and builds the
 * screen; Open then adds enemies to that save and shows the menu. HideMenu followed by Open stands
 * for a second visit to the same screen, with the progress of the first one still in the save.
 */
#include <gtest/gtest.h>

#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/PageView.h"
#include "engine/ui/controls/Toggle.h"
#include "save/PlayerSaveData.h"
#include "screens/cards/BestiaryGameStateController.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "ui/attributes/AttributeViewsHolder.h"

namespace Qarn {
namespace {

class BestiaryScreenTest : public testing::Test {
protected:
    // The order matters: the scene comes before the use of the GameManager, the configuration
    // before the default save that is made from its library, and the save before the screen.
    BestiaryScreenTest() {
        Engine::Await(app_, Engine::Scenes::Load("Bootstrap"));
        Engine::Await(app_, GameManager::Instance()->ConfigurationLoaded());
        GameManager::SetPlayerSave(
            std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
        screen_ =
            &Instantiate(Engine::Template::Require("screens/Bestiary/Bestiary")).Require<BestiaryGameStateController>();
    }

    // Known enemies add up in the save: a second call keeps those of the first, and an empty list
    // just shows the menu again.
    void Open(std::initializer_list<const char*> knownEnemies) {
        for (const char* id : knownEnemies) GameManager::PlayerSave()->GetBestiaryProgress().AddKnownEnemy(id);
        screen_->ShowMenu();
    }
    template <class T>
    T& Part(std::string_view name) const {
        return screen_->Part<T>(name);
    }
    std::string Name() const { return Part<Engine::Label>("Name").Key().name; }
    std::vector<std::string> Marks() const {
        std::vector<std::string> names;
        for (const auto& mark : screen_->Part("Factions").Children()) names.push_back(mark->Name());
        return names;
    }

    Engine::App app_;
    Engine::Ref<BestiaryGameStateController> screen_;
};

TEST_F(BestiaryScreenTest, EachFactionHasAMarkAndTheRestShareOne) {
    Open({"wolf/runner", "undead/ghost", "mino/shaman", "future/enemy", "mino/recruit"});
    // Five ids give three marks: both mino enemies share one, and the wolf has the neutral one.
    EXPECT_EQ(Marks(), (std::vector<std::string>{"best_fact_mino", "best_fact_undead", "best_fact_neutral"}));
    EXPECT_EQ(Name(), "BESTIARY_MINO_RECRUIT");
    Part<Engine::PageView>("Enemies").GoTo(1);
    EXPECT_EQ(Name(), "BESTIARY_MINO_SHAMAN");
    Part<Engine::Toggle>("best_fact_neutral").SetOn(true);
    EXPECT_EQ(Name(), "BESTIARY_WOLF_RUNNER");
    // The wolf is the single neutral page, so future/enemy has none, although it is known.
    EXPECT_EQ(Part<Engine::PageView>("Enemies").PageCount(), 1);

    screen_->HideMenu();
    Open({"bee/worker"});
    // The bee brings a mark of its own, 3 + 1 = 4, and the new visit starts at the recruit again,
    // although the neutral mark was chosen last.
    EXPECT_EQ(Marks().size(), 4u);
    EXPECT_EQ(Name(), "BESTIARY_MINO_RECRUIT");
}

TEST_F(BestiaryScreenTest, SaysWhyItIsEmpty) {
    Open({"future/enemy"});
    EXPECT_TRUE(screen_->Part("Empty").IsActive());
    EXPECT_FALSE(screen_->Part("Book").IsActive());
}

TEST_F(BestiaryScreenTest, ABattleGivesItsPowerLevelForOneVisit) {
    const auto health = [this] { return Part<AttributeViewsHolder>("Sheet").Part<Engine::Label>("Number").Text(); };
    // The level 20 holds until the menu is hidden. The second visit gets no data and falls back to
    // 40, so the first one must show more than that.
    screen_->ObtainData(std::make_shared<BestiaryGameStateData>(20));
    Open({"mino/recruit"});
    const std::string inBattle = health();
    screen_->HideMenu();
    Open({});
    EXPECT_EQ(health(), "40");
    EXPECT_GT(std::stoi(inBattle), 40);
}

}  // namespace
}  // namespace Qarn

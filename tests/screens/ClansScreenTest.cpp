#include "clans/ClanManager.h"
#include "engine/ui/controls/TextInput.h"
#include "network/DefaultApiServer.h"
#include "screens/clans/ClansGameStateController.h"
#include "support/LobbyTest.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {
namespace {

class ClansScreenTest : public LobbyTest {
protected:
    ClansScreenTest() {
        Save().SetAvatarLevel(5);
        Manager().GoTo(GameStateId::Clans);
        WaitFor(GameStateId::Clans);
    }

    static ClanManager& Clans() { return *GameManager::Instance()->ClanManager(); }
    // Returns whether the panel appears soon.
    bool Shows(const char* panel) {
        for (int i = 0; i < 200; ++i) {
            if (Screen().Part(panel).IsActive()) return true;
            app.Step(0.05f);
        }
        return false;
    }
    static const Engine::SceneObject& Screen() { return Shown<ClansGameStateController>()->Object(); }
    static void Type(const char* field, const char* text) { Screen().Part<Engine::TextInput>(field).SetText(text); }
};

// Impatient fingers tap everything three times.
TEST_F(ClansScreenTest, APlayerAloneHasAClan) {
    ASSERT_TRUE(Shows("CreatePlayer"));
    Type("CreatePlayer/Name", "Robin");
    Tap(Screen(), "CreatePlayer/Create", 3);
    ASSERT_TRUE(Shows("List"));
    Tap(Screen(), "Found", 3);
    ASSERT_TRUE(Shows("CreateClan"));
    Step(6);  // the server's answers don't lead away
    ASSERT_TRUE(Screen().Part("CreateClan").IsActive());
    Type("Details/Name", "Wild Geese");
    Tap(Screen(), "CreateClan/Create", 3);
    ASSERT_TRUE(Shows("Chat"));
    ASSERT_TRUE(Clans().Clan());
    EXPECT_EQ(Clans().Clan()->Name(), "Wild Geese");

    Manager().Back();
    WaitFor(GameStateId::WorldMap);
    Manager().GoTo(GameStateId::Clans);
    WaitFor(GameStateId::Clans);
    ASSERT_TRUE(Shows("Chat"));
    Tap(Screen(), "Menu/Members", 3);
    ASSERT_TRUE(Shows("Info"));
    Step(1);
    ASSERT_TRUE(Tap(Screen().Part("MemberList"), "Leave"));
    Step(1);
    ASSERT_TRUE(Tap(Shown<UI::YesNoPopup>()->Object(), "Yes", 3));
    ASSERT_TRUE(Shows("List"));
    EXPECT_FALSE(Clans().Clan());
}

}  // namespace
}  // namespace Qarn

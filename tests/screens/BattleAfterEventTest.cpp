/*
 * Checks what happens to a battle when its raid, assault or invasion ends around its beginning.
 * Events describes how to begin and end the three kinds, and both tests run through it. GoToDeck
 * brings the player from the lobby to the choice of cards; then the test ends the event and goes
 * on as a player would. A battle whose first wave hasn't been called must not begin and must cost
 * nothing, while one that has begun may be finished.
 */
#include <array>
#include <functional>
#include <memory>

#include "battle/autoplay/AutoplayController.h"
#include "battle/hub/LifeController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/hud/BattlePausePanel.h"
#include "config/LibAssaultsData.h"
#include "config/LibInvasionsData.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Toggle.h"
#include "levels/locations/AssaultBattleLocation.h"
#include "levels/locations/InvasionBattleLocation.h"
#include "levels/locations/RaidBattleLocation.h"
#include "support/LobbyTest.h"
#include "support/OpenAssault.h"
#include "support/OpenRaids.h"
#include "support/RunningInvasion.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {
namespace {

using Engine::TimeSpan;

// overTitle is the title of the message the player should see. begin opens the event and enters
// its location, and end puts the same event in a closed state.
struct EventCase {
    const char* overTitle;
    std::function<std::shared_ptr<BattleLocation>()> begin;
    std::function<void()> end;
};

// The functions run when a test calls them, not when this array is built, so they find a game that
// has been set up.
const std::array<EventCase, 3> Events = {{
    {"Raid over", [] { return RaidBattleLocation::Enter(SetOpen("generic", true), RaidGradeKey::Easy); },
     [] { SetOpen("generic", false); }},
    {"Day over", [] { return AssaultBattleLocation::Enter(OpenAssault(), AssaultGradeId::Easy); },
     [] { OpenAssault({.left = -TimeSpan::FromMinutes(1)}); }},
    {"Invasion over",
     [] {
         const GameConfigs::LibInvasion& invasion = RunInvasion(7);
         return InvasionBattleLocation::Enter(invasion, invasion.grades.front());
     },
     [] { RunInvasion(7, -TimeSpan::FromMinutes(1)); }},
}};

class BattleAfterEventTest : public LobbyTest {
protected:
    BattleAfterEventTest() { Save().SetAvatarLevel(30); }

    // From the lobby to the choice of cards for the event's next battle.
    void GoToDeck(const EventCase& event) {
        // The previous pass can leave popups or another screen behind, so the way starts from a
        // known state.
        UI::PopupManager::Instance()->CloseAllPopupsInstantly();
        Manager().BackUpToState(GameStateId::Campaigns);
        Step(0.5f);
        // Added on each pass, so that a lack of energy isn't what keeps a battle from beginning.
        Save().AddCurrency(CurrencyType::Energy, 50, "Test");
        auto data = std::make_shared<WorldMapGameStateData>();
        data->battleLocation = event.begin();
        Manager().GoTo(GameStateId::WorldMap, data);
        WaitFor(GameStateId::WorldMap);
        ASSERT_TRUE(Tap(Shown<WorldMapGameStateController>()->Object(), "NextBattle"));
        GoToBattle();
        ASSERT_TRUE(Shown<BattleDeckController>());
    }
    // Empty if no message is open, so a test can both wait for a title and check that none is
    // shown.
    static std::string Message() {
        const auto* popup = Shown<UI::TextMessagePopup>();
        return popup ? popup->Part<Engine::Label>("Title").Text() : "";
    }
    static std::int32_t Energy() { return Save().GetCurrency(CurrencyType::Energy); }
    static std::int32_t Charges() { return Save().GetMaterial(MaterialId::ITEM_AUTOMATON_CHARGE_1); }
    static void CallWave() { Fight().WaveController().CallWaveButtonClicked(); }
};

// Five ways with three events make 15 passes. before leads up to the last moment at which the
// event still runs, and after is what the player does once it is over.
TEST_F(BattleAfterEventTest, NoneBeginsAndThePlayerIsToldOnTheMap) {
    const struct {
        const char* way;
        std::function<void()> before, after;  // the end of the event
    } ways[] = {
        {"the deck", [] {}, [this] { ConfirmDeck(); }},
        {"the first wave", [this] { ConfirmDeck(); }, CallWave},
        {"the automaton", [this] { ConfirmDeck(); },
         [this] {
             Fight().BattleOverlay().Object().Part<Engine::Toggle>("Hud/Speed/Automaton").SetOn(true);
             Step(0.5f);
             Tap(Shown<UI::YesNoPopup>()->Object(), "Yes");
         }},
        {"a restart before the first wave", [this] { ConfirmDeck(); },
         [] { Fight().BattleOverlay().PausePanel().RestartClicked(); }},
        {"another battle after a defeat",
         [this] {
             ConfirmDeck();
             CallWave();
             // The damage and the flag bring on the defeat without playing the waves, and the
             // steps let the result appear with its button for another battle.
             Fight().LifeController().TakeDamage(100);
             Fight().SetShouldEndBattleFlag();
             Step(2);
         },
         [] { Tap(Shown<BattleResultOverlay>()->Part("DefeatButtons"), "Again", 2); }},
    };
    Save().AddMaterial(MaterialId::ITEM_AUTOMATON_CHARGE_1, 3);
    for (const EventCase& event : Events) {
        for (const auto& each : ways) {
            SCOPED_TRACE(std::string(event.overTitle) + ", " + each.way);
            GoToDeck(event);
            each.before();
            // Read after the preparation, so that the energy a battle has already cost isn't held
            // against the step that follows.
            const std::int32_t energy = Energy(), charges = Charges();
            event.end();
            each.after();
            // Waits up to five seconds, as the message may have to wait for the way back to the
            // map.
            for (int i = 0; i < 10 && Message() != event.overTitle; ++i) Step(0.5f);
            EXPECT_EQ(Manager().CurrentGameState().StateId(), GameStateId::WorldMap);
            EXPECT_EQ(Message(), event.overTitle);
            // More is allowed, since energy paid for a battle that didn't begin may come back.
            // Less would mean that the player paid for nothing.
            EXPECT_GE(Energy(), energy);
            EXPECT_EQ(Charges(), charges);
            Tap(Shown<UI::TextMessagePopup>()->Object(), "Close", 2);
            Step(1);
            EXPECT_EQ(Manager().CurrentGameState().StateId(), GameStateId::Campaigns);
            EXPECT_EQ(Message(), "") << "once is enough";
        }
    }
}

// The first wave is called before the event ends, which is what separates these battles from those
// above. A restart would need the event, so it is refused with the message, and the running battle
// must survive it.
TEST_F(BattleAfterEventTest, ARestartDoesntTakeABattleThatWasBegunInTime) {
    for (const EventCase& event : Events) {
        SCOPED_TRACE(event.overTitle);
        GoToDeck(event);
        ConfirmDeck();
        CallWave();
        event.end();
        Fight().BattleOverlay().HandleEscKey();
        Step(0.5f);
        Fight().BattleOverlay().PausePanel().RestartClicked();
        Step(0.5f);
        EXPECT_EQ(Message(), event.overTitle);
        Tap(Shown<UI::TextMessagePopup>()->Object(), "Close");
        Step(0.5f);
        // The first press opened the pause panel; this one closes it, so the battle goes on where
        // it was.
        Fight().BattleOverlay().HandleEscKey();
        Step(0.5f);
        EXPECT_TRUE(Fight().BattleStarted());
        EXPECT_FALSE(Fight().BattlePaused());
        EndBattle();
        // The battle still counts in full on the map, although its event is over.
        EXPECT_EQ(Fight().BattleLocation().GetMapNodeProgress()->StarsEarned(), 3);
        LeaveBattle();
    }
}

}  // namespace
}  // namespace Qarn

#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <atomic>

#include "audio/AudioManager.h"
#include "battle/hub/FightController.h"
#include "battle/waves/WaveController.h"
#include "engine/base/Random.h"
#include "engine/ui/controls/Button.h"
#include "levels/locations/BattleLocation.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "screens/GameStateManager.h"
#include "screens/battle/BattleDeckController.h"
#include "screens/battle/BattleResultOverlay.h"
#include "screens/preparation/LevelPreparationPopup.h"
#include "screens/worldmap/WorldMapGameStateController.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ScreenEvents.h"
#include "shell/input/EscManager.h"
#include "support/Await.h"
#include "support/OwnServer.h"
#include "ui/PopupManager.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {

// Base class of tests with a new player on the first map of the real game.
class LobbyTest : public testing::Test {
protected:
    explicit LobbyTest(Engine::AppOptions options = {}) : app(std::move(options)) {
        Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
        AudioManager& audio = *GameManager::Instance()->AudioManager();
        audio.ToggleMusic(false);
        audio.ToggleSfx(false);
        ConnectToOwnServer(app);
        Engine::Await(app, GameManager::Instance()->LoadPlayer());
        Manager().MimicStateExit(GameStateId::Dashboard);
        Manager().MimicStateExit(GameStateId::Campaigns);
        Manager().GoTo(GameStateId::WorldMap);
        WaitFor(GameStateId::WorldMap);
    }

    static GameStateManager& Manager() { return *GameManager::Instance()->GameStateManager(); }
    static PlayerSaveData& Save() { return *GameManager::PlayerSave(); }
    static FightController& Fight() { return *FightController::Instance(); }
    template <class T>
    static T* Shown() {
        return Engine::Scenes::FindComponent<T>();
    }

    void WaitFor(GameStateId id) {
        bool isThere = false;
        Brimwick::Events::Slot slot(GlobalNotifier::Instance());
        slot.SubscribeOn(TransitionFinishedEvent::Name, [&](const Brimwick::Events::Event& event) {
            isThere |= static_cast<const TransitionFinishedEvent&>(event).State()->StateId() == id;
        });
        Engine::StepWhile(app, [&] { return !isThere; });
    }
    void Step(float seconds) {
        for (float time = 0; time < seconds; time += 0.05f) app.Step(0.05f);
    }
    // Taps a button as often as fingers or a lack of patience may do it. Returns false if it isn't there, or can't be
    // tapped now.
    static bool Tap(const Engine::SceneObject& menu, std::string_view name, int times = 1) {
        const Engine::SceneObject* object = menu.FindPart(name);
        if (!object || !object->Require<Engine::Button>().Reacts()) return false;
        for (int i = 0; i < times; ++i) object->Require<Engine::Button>().Tap();
        return true;
    }
    // Leaves the screen or its popups in one of the ways that players have, once in so many calls as `rarity` says.
    static bool Interrupt(Engine::Random& random, int rarity) {
        GameManager& game = *GameManager::Instance();
        switch (random.Next(rarity)) {
            case 0:
                game.Relogin();
                return true;
            case 1:
                game.ChangeGameState(GameStateId::Campaigns);
                return true;
            case 2:
                game.EscManager()->ProcessEsc();
                return true;
            case 3:
                UI::PopupManager::Instance()->CloseAllPopupsInstantly();
                return true;
            default:
                return false;
        }
    }
    // Stores what the player has, also on the server.
    void Store() { Engine::Await(app, GameManager::Instance()->AccountManager()->StoreAllChanges()); }
    // Calls `act` in each frame, until it has returned for five seconds that there is nothing left to do. A popup with
    // many rewards needs more than two until it can be tapped. It counts the seconds: a test can kill the game at any
    // of them.
    void PlayUntilIdle(std::atomic<int>& seconds, const auto& act) {
        constexpr int FramesASecond = 20;
        for (int frame = 0, idle = 0; idle < 5 * FramesASecond; ++frame) {
            app.Step(1.0f / FramesASecond);
            usleep(2000);  // or the game could end before a busy machine has killed it
            if (frame % FramesASecond == 0) ++seconds;
            const bool isLoggingIn = !AccountManager::CanChangePlayerSave();
            idle = isLoggingIn || act() ? 0 : idle + 1;
        }
    }
    // Until then, a part of the lobby is closed.
    static void WinFirstBattle() {
        Shown<WorldMapGameStateController>()->GetBattleLocation().GetMapNodeProgress()->SetStarsEarned(1);
    }
    // Opens the panel of the campaign's next battle.
    static LevelPreparationPopup& OpenLevel() {
        auto& map = *Shown<WorldMapGameStateController>();
        map.HandleMapNodeSelected(*map.GetBattleLocation().MapNode());
        return *Shown<LevelPreparationPopup>();
    }
    static void ChooseLevel() { OpenLevel().Play(); }
    void StartBattle() {
        ChooseLevel();
        WaitFor(GameStateId::Battle);
        ChooseDeck();
    }
    // Wins the campaign's next level. Returns as soon as the player sees the result.
    void Win() {
        ChooseLevel();
        WaitFor(GameStateId::Battle);
        if (auto* deck = Shown<BattleDeckController>()) deck->AutoPick();
        while (auto* deck = Shown<BattleDeckController>()) {  // it may warn of a difficult level first
            deck->ToBattle();
            Step(0.1f);
        }
        EndBattle();
    }
    // From the panel of a level to its battle. The server is asked first whether an event is still open.
    void GoToBattle() {
        Step(0.5f);
        Shown<LevelPreparationPopup>()->Play();
        WaitFor(GameStateId::Battle);
    }
    // Takes as many cards along as possible, and goes to battle even if the game warns of it.
    void ConfirmDeck() {
        while (auto* deck = Shown<BattleDeckController>()) {
            deck->AutoPick();
            deck->ToBattle();
            Step(0.1f);
            if (auto* question = Shown<UI::YesNoPopup>()) Tap(question->Object(), "Yes");
            Step(0.1f);
        }
    }
    // Wins the next battle of an event's map.
    void WinNext() {
        ASSERT_TRUE(Tap(Shown<WorldMapGameStateController>()->Object(), "NextBattle"));
        GoToBattle();
        ConfirmDeck();
        EndBattle();
    }
    void EndBattle() {
        Fight().WaveController().CallWaveButtonClicked();
        Fight().SetShouldEndBattleFlag();
        while (!Shown<BattleResultOverlay>()) app.Step(0.05f);
    }
    void LeaveBattle() {
        Shown<BattleResultOverlay>()->Leave();
        WaitFor(GameStateId::WorldMap);
    }
    // Goes to battle with as many cards as the player can take along.
    void ChooseDeck() {
        if (auto* deck = Shown<BattleDeckController>()) {
            deck->AutoPick();
            deck->ToBattle();
            Step(0.1f);
        }
        ASSERT_FALSE(Shown<BattleDeckController>());
    }

    Engine::App app;
};

}  // namespace Qarn

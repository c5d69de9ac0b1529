#pragma once

#include <string>
#include <utility>

#include "engine/scene/SceneObject.h"
#include "save/progress/WorldProgress.h"
#include "screens/dashboard/DashboardGameStateController.h"
#include "support/LobbyTest.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/purchases/SpecialOfferPopup.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {

// Plays the easy grade of an event by touches: to its end, then begins it anew and wins the first battle of the other
// map, unless IsDone is overridden. The game can be killed at any time, and opened again.
class EventGame : protected LobbyTest {
public:
    // Returns false if there is nothing to tap now.
    bool Act() {
        if (Tap<RewardsPopup>("Claim") || Tap<UI::YesNoPopup>("Yes")) return true;
        if (Tap<BattleResultOverlay>("Leave") || Tap<UI::TextMessagePopup>("Close")) return true;
        if (Tap<SpecialOfferPopup>("Close")) return true;  // comes before the reward of an event
        if (IsDone()) return false;
        if (auto* deck = Shown<BattleDeckController>()) {
            deck->AutoPick();
            deck->ToBattle();
            return true;
        }
        if (Manager().CurrentGameState().StateId() == GameStateId::Battle) return EndFight();
        if (auto* level = Shown<LevelPreparationPopup>()) {
            if (level->IsOpen() && !std::exchange(hasChosenLevel_, true)) level->Play();
            return true;
        }
        if (World() && !IsRewardClaimed() && HasEarnedReward()) return true;  // the lobby is about to hand it over
        const Engine::SceneObject* grade = FindGrade();
        if (grade && grade->IsActive() && LobbyTest::Tap(*grade, IsRewardClaimed() ? "Reset" : "Start", 3)) return true;
        hasChosenLevel_ = false;
        if (Tap<DashboardGameStateController>(button_)) return true;
        const GameStateId screen = Manager().CurrentGameState().StateId();
        if (screen == GameStateId::Dashboard || screen == screen_) return true;
        if (screen == GameStateId::WorldMap) {
            const auto* map = Shown<WorldMapGameStateController>();
            if (!map || !map->Object().IsActive()) return true;
            const bool isEvent = map->GetBattleLocation().Type() == type_;
            if (isEvent && World() && !IsRewardClaimed() && Tap<WorldMapGameStateController>("NextBattle")) return true;
        }
        Manager().Back();
        return true;
    }

protected:
    // `button` is that of the home screen.
    EventGame(const std::string& folder, GameStateId screen, const char* button, BattleLocationType type)
        : LobbyTest({.playerFolder = folder}), screen_(screen), button_(button), type_(type) {}

    // What the player has done in the grade since the last reset. Null at first.
    virtual const WorldProgress* World() const = 0;
    virtual bool IsDone() const { return Resets() > 0 && World() && World()->GetNumberWonLevels() > 0; }
    virtual int Resets() const = 0;
    virtual bool HasEarnedReward() const = 0;
    virtual bool IsRewardClaimed() const = 0;
    // The grade on the screen of the event. Null if the player is elsewhere.
    virtual const Engine::SceneObject* FindGrade() const = 0;

private:
    template <class Menu>
    static bool Tap(std::string_view name) {
        const Menu* menu = Shown<Menu>();
        return menu && menu->Object().IsActive() && LobbyTest::Tap(menu->Object(), name, 3);
    }

    static bool EndFight() {
        if (!Shown<FightController>() || Fight().BattleEnded() || Shown<BattleResultOverlay>()) return true;
        Fight().WaveController().CallWaveButtonClicked();
        Fight().SetShouldEndBattleFlag();
        return true;
    }
    void TestBody() override {}

    const GameStateId screen_;
    const char* const button_;
    const BattleLocationType type_;
    bool hasChosenLevel_ = false;  // the server is asked whether the event is still open
};

}  // namespace Qarn

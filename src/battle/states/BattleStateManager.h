#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "cards/Card.h"
#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "framework/fsm/FiniteStateMachine.h"
#include "shell/GameState.h"

namespace Qarn {

class BattleLocation;
class FightController;
struct UnitType;

ENGINE_ENUM(BattleStateId, std::int32_t, Startup, LoadLevel, BattleDeck, Fight, BattleRestart, BattleResult,
            BattleCutSceneSkip, BattleCutSceneDone)

// What the player has chosen for a battle.
struct BattleGameStateData : IGameStateData {
    std::shared_ptr<const Qarn::BattleLocation> battleLocation;
    std::vector<Card> cards;                 // without any, the player chooses them before each fight
    std::shared_ptr<const UnitType> avatar;  // the player's own hero; null for none
    bool isAutoplay = false;  // the automaton plays the location's saved deck, until the battle is restarted
    bool isReducedEnemyStrength = false;
    std::int32_t seed = 0;
};

// Leads through the phases of a battle, from the loading of its level to its end, and back if it is restarted.
class BattleStateManager {
public:
    // The player has to choose cards for the fight, which begins with StartFight.
    Engine::Event<> DeckEntered;

    BattleStateManager(FightController& fight, BattleGameStateData data);

    BattleStateId GetCurrentState() const { return phases_.CurrentState(); }
    // Does nothing if the current phase can't be followed by this one.
    void GoTo(BattleStateId state) { phases_.FireEvent(state); }
    // Leaves the phase in which the player chooses cards.
    void StartFight(std::vector<Card> cards, std::shared_ptr<const UnitType> avatar);
    // Leaves the battle from any phase. BattleExitEvent tells the screen that opened the battle.
    void ExitBattle() { GoTo(BattleStateId::Startup); }

private:
    void EnterLoadLevel();
    // Lets the player choose cards, unless the battle needs none or the saved deck is to fight.
    void EnterDeckOrFight(bool takesSavedDeck);
    std::vector<Card> SavedDeck() const;
    void EnterFight();
    void EnterRestart();
    void EnterStartup();

    FightController& fight_;
    BattleGameStateData data_;
    std::vector<Card> chosenCards_;
    Brimwick::FSM::FiniteStateMachine<BattleStateId, BattleStateId> phases_;
    bool startUsingAutoplay_ = false;
};

}  // namespace Qarn

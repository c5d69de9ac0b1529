#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/async/Routine.h"
#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "shell/GameState.h"

namespace Qarn {

ENGINE_ENUM(TransitionFlag, std::int32_t, None = 0, Back = 1)

// Moves the player from screen to screen, and remembers the way back. Moves between screens of the same scene are
// complete when the call returns, or as soon as the pictures of the new one are loaded; others happen behind
// LoadingOverlay. A move that is asked for during another one follows it; of several, only the last does.
class GameStateManager {
public:
    // The owner runs the moves and must live as long as this.
    explicit GameStateManager(Engine::Component& routineHolder);

    // Adds a screen, or replaces one. The battle and the screens with a template are there from the start.
    void AddState(std::unique_ptr<GameState> state);

    // The data is for that screen. If the player sees it already, it is shown anew with the data, and without data
    // nothing happens. Nor does it if they are on their way there, as after a double tap.
    void GoTo(GameStateId id, std::shared_ptr<IGameStateData> data = nullptr);
    // Goes back to the screen from which the player came here, if there is one.
    void Back();
    // The same with data for that screen. Does nothing if it isn't the expected one.
    void BackWithData(std::shared_ptr<IGameStateData> data, GameStateId expectedId);
    // Goes back over several screens. Does nothing if the player hasn't been on that one.
    void BackUpToState(GameStateId id);

    void ClearHistory() { history_.clear(); }
    // Removes the screen to which Back would lead.
    std::optional<GameStateId> PopStateFromHistory();
    // Returns the screen to which Back would lead.
    std::optional<GameStateId> GetPreviousGamestateId() const;

    // These change the way back as if the player had moved. The game can start with a screen deep in the lobby then.
    void MimicGoTo(GameStateId from, GameStateId to, const std::shared_ptr<IGameStateData>& data = nullptr);
    void MimicStateExit(GameStateId from);

    // Whether the player has come far enough to open the screen. Buttons ask this; GoTo doesn't.
    bool CanEnterState(GameStateId id) const;

    // During a move, this is the new screen already.
    GameState& CurrentGameState() const { return *states_.At(current_); }
    // These are about the last move.
    bool HasTransitionFlag(TransitionFlag flag) const { return transitionFlags_ == flag; }
    GameState* TransitionFromState() const { return transitionFromState_; }
    GameState* TransitionToState() const { return transitionToState_; }

private:
    struct Move {
        GameStateId target;
        TransitionFlag flags;
        std::shared_ptr<IGameStateData> data;
    };
    // Decides when the move begins, because the one before it changes the history.
    using Request = std::function<std::optional<Move>()>;

    void ShowAnew(const std::shared_ptr<IGameStateData>& data);
    void Start(Request request);
    std::optional<Move> MoveBackTo(std::optional<GameStateId> id, std::shared_ptr<IGameStateData> data);
    Engine::Routine RunMoves();
    Engine::Routine Run(Move move);
    // A screen without a scene is shown in that of the screen from which the player opened it.
    std::string SceneFor(const GameState& state) const;
    Engine::Routine UnloadScene(Engine::Scene& scene);
    static Engine::Routine LoadScene(std::string name);
    Engine::Routine LoadAssets(std::string sceneName);
    static Engine::Routine WaitUntilSettled(std::vector<Engine::Promise<>> promises);
    static void BlockInput(bool isBlocked);

    bool IsInHistory(GameStateId id) const { return std::ranges::find(history_, id) != history_.end(); }
    void PushToHistory(GameStateId id);
    void PushEscProcessor(GameStateId id);
    void PopEscProcessor(GameStateId id);

    Engine::Component& routineHolder_;
    Engine::OrderedMap<GameStateId, std::unique_ptr<GameState>> states_;
    GameStateId current_ = GameStateId::Bootstrap;
    // The screens on the way back, the last one at the end. Each is there at most once. The back key's stack has the
    // screens of the history and the current one.
    std::vector<GameStateId> history_;

    Request nextMove_;
    bool isMoving_ = false;
    TransitionFlag transitionFlags_ = TransitionFlag::None;
    GameState* transitionFromState_ = nullptr;
    GameState* transitionToState_ = nullptr;
};

}  // namespace Qarn

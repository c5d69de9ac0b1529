/*
 * Moves the player between screens, one move at a time. GoTo, Back and their kin hand Start a
 * function, which RunMoves calls only when the move before has ended, so that it judges by the
 * current_ and history_ of that moment. The function brings history_ and the Esc processors up to
 * date and returns a Move, or nothing if the request no longer makes sense. Run then leaves the
 * old screen, changes the scene if needed and enters the new screen. Whoever changes history_ must
 * keep the Esc processors in step with it.
 */
#include "screens/GameStateManager.h"

#include <algorithm>
#include <exception>
#include <string>
#include <utility>

#include "animation/AtlasAssetEngineSprites.h"
#include "config/ClanConfig.h"
#include "config/LibRaidsData.h"
#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "data/rowformat/ResourcesCache.h"
#include "engine/base/Errors.h"
#include "framework/Logging.h"
#include "map/AssaultManager.h"
#include "map/InvasionManager.h"
#include "map/ScavengeManager.h"
#include "quests/MissionsManager.h"
#include "quests/QuestManager.h"
#include "save/PlayerSaveData.h"
#include "screens/LoadingOverlay.h"
#include "screens/LobbyMenuGameState.h"
#include "screens/battle/BattleGameState.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GameStates.h"
#include "shell/GlobalNotifier.h"
#include "shell/ScreenEvents.h"
#include "shell/input/EscManager.h"
#include "shell/input/TouchBlockingManager.h"
#include "shop/VipManager.h"
#include "ui/PopupManager.h"
#include "ui/panels/PanelsManager.h"

namespace Qarn {

using Engine::CatchAndReport, Engine::Routine, Engine::Scene, Engine::Scenes;

GameStateManager::GameStateManager(Engine::Component& routineHolder) : routineHolder_(routineHolder) {
    AddState(std::make_unique<GameState>(GameStateId::Bootstrap));
    AddState(std::make_unique<GameState>(GameStateId::Reload));
    AddState(std::make_unique<BattleGameState>());
    for (const GameStateConfig& config : Constants::GameStates::Configs) {
        if (LobbyMenuGameState::Exists(config.stateId)) AddState(std::make_unique<LobbyMenuGameState>(config.stateId));
    }
}

void GameStateManager::AddState(std::unique_ptr<GameState> state) {
    // The id is read first, because the pointer is null once it has been moved into the map.
    const GameStateId id = state->StateId();
    states_.Set(id, std::move(state));
}

void GameStateManager::GoTo(GameStateId id, std::shared_ptr<IGameStateData> data) {
    // During a move the request waits instead. If the player is on that screen by then, it is
    // dropped along with its data.
    if (id == current_ && !isMoving_) return ShowAnew(data);
    Start([this, id, data = std::move(data)]() -> std::optional<Move> {
        if (id == current_ || id == GameStateId::Bootstrap || !states_.Contains(id)) return std::nullopt;
        // The way back leads through each screen once: through its last visit, which may have shown something else.
        if (std::erase(history_, id) > 0) PopEscProcessor(id);
        // Run hasn't changed current_ yet, so this is the screen being left. With WorldMap and
        // Shop in the history and Inventory on show, going to Shop leaves WorldMap and Inventory.
        // Shop's Esc processor was popped above because Run pushes it again, on top.
        PushToHistory(current_);
        return Move{id, TransitionFlag::None, data};
    });
}

// What lies over the screen closes, because the player wants to see what they have asked for.
void GameStateManager::ShowAnew(const std::shared_ptr<IGameStateData>& data) {
    if (!data) return;
    UI::PopupManager::Instance()->CloseVisiblePopupsInstantly();
    if (current_ == GameStateId::WorldMap) {  // another land has to be loaded first
        return Start([this, data] {
            // Run pushes the processor again after a move that doesn't go back, so without this it
            // would be there twice.
            PopEscProcessor(current_);
            return Move{current_, TransitionFlag::None, data};
        });
    }
    // The other screens are refreshed in place, without a transition or its events, and their Esc
    // processor stays where it is. Each step is guarded on its own, so that a failing Exit doesn't
    // keep the new data from being shown.
    GameState& state = CurrentGameState();
    CatchAndReport([&] { state.Exit(); });
    CatchAndReport([&] { state.ObtainData(data); });
    CatchAndReport([&] {
        state.Enter();
        state.Restore();
    });
}

void GameStateManager::Back() {
    // The previous screen is looked up when the move begins, not when it is asked for: a running
    // move may still change it.
    Start([this] { return MoveBackTo(GetPreviousGamestateId(), nullptr); });
}

void GameStateManager::BackWithData(std::shared_ptr<IGameStateData> data, GameStateId expectedId) {
    Start([this, data = std::move(data), expectedId]() -> std::optional<Move> {
        // If another screen has become the previous one, the move is dropped, so that the data
        // can't reach a screen it wasn't meant for.
        if (GetPreviousGamestateId() != expectedId) return std::nullopt;
        return MoveBackTo(expectedId, data);
    });
}

void GameStateManager::BackUpToState(GameStateId id) {
    Start([this, id] { return MoveBackTo(id, nullptr); });
}

std::optional<GameStateManager::Move> GameStateManager::MoveBackTo(std::optional<GameStateId> id,
                                                                   std::shared_ptr<IGameStateData> data) {
    if (!id || id == current_ || !IsInHistory(*id)) return std::nullopt;
    // Processors are popped from the newest to the oldest. Going back to WorldMap from Inventory,
    // with WorldMap, Shop and Cards in the history, pops those of Inventory, Cards and Shop. The
    // check above makes sure that the loop finds its end.
    PopEscProcessor(current_);
    while (history_.back() != *id) PopStateFromHistory();
    // The target leaves the history but keeps its Esc processor, so PopStateFromHistory would be
    // wrong here: Run doesn't push a processor after a move back.
    history_.pop_back();
    return Move{*id, TransitionFlag::Back, std::move(data)};
}

// The player can be on a screen that is on the way back, too: from the lobby to the shop, to the lobby and to the shop.
std::optional<GameStateId> GameStateManager::GetPreviousGamestateId() const {
    const auto previous =
        std::find_if(history_.rbegin(), history_.rend(), [this](GameStateId id) { return id != current_; });
    return previous == history_.rend() ? std::nullopt : std::optional(*previous);
}

std::optional<GameStateId> GameStateManager::PopStateFromHistory() {
    if (history_.empty()) return std::nullopt;
    const GameStateId id = history_.back();
    history_.pop_back();
    PopEscProcessor(id);
    return id;
}

void GameStateManager::PushToHistory(GameStateId id) {
    // These two are never remembered, so no way back leads to them.
    if (id == GameStateId::Bootstrap || id == GameStateId::Reload) return;
    // A screen that is already in the history keeps its older place. Each id therefore occurs at
    // most once.
    if (!IsInHistory(id)) history_.push_back(id);
}

// Records a move without making it: no scene is loaded, no screen is entered and current_ stays as
// it is. On an empty history, MimicGoTo from WorldMap to Shop and then MimicStateExit from Shop
// leave WorldMap and Shop to go back to. Shop's processor is pushed here because a later move back
// to it won't do so.
void GameStateManager::MimicGoTo(GameStateId from, GameStateId to, const std::shared_ptr<IGameStateData>& data) {
    PushToHistory(from);
    PushEscProcessor(to);
    if (data) states_.At(to)->ObtainData(data);
}

void GameStateManager::MimicStateExit(GameStateId from) { PushToHistory(from); }

void GameStateManager::Start(Request request) {
    // Only the latest request is kept: one that still waits is replaced. A running RunMoves picks
    // it up by itself, and a second routine would let two moves overlap.
    nextMove_ = std::move(request);
    if (!isMoving_) routineHolder_.StartRoutine(RunMoves());
}

Routine GameStateManager::RunMoves() {
    isMoving_ = true;
    while (nextMove_) {
        // The request is taken out before it is called, so that the loop can end and a request
        // made during the move is kept for the next round.
        std::optional<Move> move = std::exchange(nextMove_, nullptr)();
        if (!move) continue;
        try {
            co_await Run(std::move(*move));
        } catch (...) {  // the scene can't be loaded
            Engine::ReportError(std::current_exception());
            // A catch block can't use co_await, so the retreat becomes the next move, in place of
            // any request made meanwhile. current_ is already the screen that failed, and the way
            // back starts from there.
            nextMove_ = [this] { return MoveBackTo(GetPreviousGamestateId(), nullptr); };
        }
    }
    isMoving_ = false;
}

// A screen that throws doesn't stop the move: the player could do nothing any more.
Routine GameStateManager::Run(Move move) {
    GameState& from = CurrentGameState();
    GameState& to = *states_.At(move.target);
    transitionFlags_ = move.flags;
    transitionFromState_ = &from;
    transitionToState_ = &to;
    // Set before the first wait, so whoever asks during the transition already gets the new
    // screen.
    current_ = move.target;
    GlobalNotifier::Instance().TriggerAndReport(TransitionStartedEvent(&to));
    CatchAndReport([&] { from.Disappear(); });
    BlockInput(true);

    const std::string scene = SceneFor(to);
    // Screens can share a scene. If the one needed is loaded already, nothing is unloaded and only
    // the screens change.
    const bool changesScene = !Scenes::Find(scene);
    const bool isCovered = changesScene || move.target == GameStateId::WorldMap;
    if (isCovered) {
        GlobalNotifier::Instance().TriggerAndReport(LoadingScreenTransitionStartedEvent(&from, &to));
        // The picture of the start is there already.
        co_await LoadingOverlay::Instance()->Show(from.StateId() != GameStateId::Bootstrap);
    } else {
        co_await WaitUntilSettled({to.LoadPictures()});  // the player still sees the old screen
    }
    if (changesScene && (move.target == GameStateId::Battle || move.target == GameStateId::Reload)) {
        UI::PopupManager::Instance()->CloseAllPopupsInstantly();
    }
    // By now the overlay covers the old screen or the new pictures are loaded, so the player sees
    // no gap.
    CatchAndReport([&] { from.Exit(); });
    if (changesScene) {
        PanelsManager::Instance()->ReturnAllPanelsImmediate();
        co_await UnloadScene(Scenes::Active());
        co_await LoadScene(scene);
    }
    // The data comes after the new scene but before the assets and Prepare, so both can depend on
    // what will be shown.
    if (move.data) CatchAndReport([&] { to.ObtainData(move.data); });
    if (changesScene) co_await LoadAssets(scene);
    if (isCovered) co_await WaitUntilSettled({to.Prepare()});

    // After a move back the processor is still there from the earlier visit, and a second push
    // would leave one behind.
    if (move.flags != TransitionFlag::Back) PushEscProcessor(move.target);
    CatchAndReport([&] {
        to.Enter();
        to.Restore();
    });
    if (isCovered) co_await LoadingOverlay::Instance()->Hide();
    // Input returns only when the overlay is gone and the screen has been entered.
    BlockInput(false);
    GlobalNotifier::Instance().TriggerAndReport(TransitionFinishedEvent(&to));
    Brimwick::Logging::ProductionLogFormat("[Transition] From: {0}, To: {1}", Engine::Enum::Name(from.StateId()),
                                           Engine::Enum::Name(to.StateId()));
    CatchAndReport([&] { to.Appear(); });
    if (isCovered) GlobalNotifier::Instance().TriggerAndReport(LoadingScreenTransitionFinishedEvent(&from, &to));
}

std::string GameStateManager::SceneFor(const GameState& state) const {
    if (state.SceneName()) return std::string(*state.SceneName());
    // A screen without a scene of its own uses that of the latest screen in the history that has
    // one. The request has already updated the history, so after GoTo the search normally begins
    // with the screen just left.
    for (auto id = history_.rbegin(); id != history_.rend(); ++id) {
        if (const auto& scene = states_.At(*id)->SceneName()) return std::string(*scene);
    }
    return Scenes::Active().Name();
}

Routine GameStateManager::UnloadScene(Scene& scene) {
    // The scene of the start stays loaded for good.
    if (scene.Name() == Constants::SceneNames::BOOTSTRAP) co_return;
    if (const auto* ids = Constants::GameStates::DependantStateIds().Find(scene.Name())) {
        for (const GameStateId id : *ids) {
            if (const auto* state = states_.Find(id)) CatchAndReport([&] { (*state)->UnloadAssets(); });
        }
    }
    // There is no way back into a battle that doesn't exist any more.
    if (const auto battle = std::ranges::find(history_, GameStateId::Battle);
        scene.Name() == Constants::SceneNames::BATTLE && battle != history_.end()) {
        history_.erase(battle);
        PopEscProcessor(GameStateId::Battle);
    }
    // The engine frees what only the old scene has used before it loads the new one.
    ResourcesCache::ResetSkeletonDataAsset();
    AtlasAssetEngineSprites::ClearSharedMaterials();
    co_await Scenes::Unload(scene);
}

// The name is taken by value because the routine still needs it after waiting, when a caller's
// string might be gone.
Routine GameStateManager::LoadScene(std::string name) {
    const Engine::Ref<Scene> scene = co_await Scenes::Load(name, Engine::LoadMode::Additive);
    // The new scene is loaded beside those that remain, so it must be made the active one: Run
    // unloads the active scene at the next change, and SceneFor falls back to it.
    Scenes::SetActive(*scene);
    GlobalNotifier::Instance().TriggerAndReport(GameStateSceneLoadedEvent(name));
}

Routine GameStateManager::LoadAssets(std::string sceneName) {
    std::vector<Engine::Promise<>> loading;
    // Loads for all screens that depend on the scene, not just the one being entered. Moves
    // between them can then do without loading again, until UnloadScene releases the assets.
    for (const GameStateId id : Constants::GameStates::DependantStateIds().At(sceneName)) {
        const auto* state = states_.Find(id);
        if (!state) continue;
        CatchAndReport([&] {
            (*state)->LoadAssets();
            // The promises are collected first and awaited together below, so one screen's loading
            // doesn't hold up the start of the next.
            loading.push_back((*state)->LoadAssetsAsync());
        });
    }
    co_await WaitUntilSettled(std::move(loading));
}

Routine GameStateManager::WaitUntilSettled(std::vector<Engine::Promise<>> promises) {
    for (const Engine::Promise<>& promise : promises) {
        co_await promise.WhenSettled();
        // An error is reported and the loop goes on, so a missing picture can't stop the move.
        if (auto error = promise.TakeError()) Engine::ReportError(std::move(error));
    }
}

void GameStateManager::BlockInput(bool isBlocked) {
    const GameManager& game = *GameManager::Instance();
    if (isBlocked) {
        game.EscManager()->SetEscBlock(EscBlockId::GameStateTransition);
        game.TouchBlockingManager()->BlockTouch();
    } else {
        game.EscManager()->ResetEscBlock(EscBlockId::GameStateTransition);
        game.TouchBlockingManager()->UnblockTouch();
    }
}

void GameStateManager::PushEscProcessor(GameStateId id) {
    const auto* state = states_.Find(id);
    // Screens that don't handle Esc are passed over, here and in PopEscProcessor, so both can be
    // called for any id.
    if (auto* processor = state ? dynamic_cast<IEscProcessor*>(state->get()) : nullptr) {
        GameManager::Instance()->EscManager()->PushProcessor(*processor);
    }
}

void GameStateManager::PopEscProcessor(GameStateId id) {
    const auto* state = states_.Find(id);
    if (auto* processor = state ? dynamic_cast<IEscProcessor*>(state->get()) : nullptr) {
        GameManager::Instance()->EscManager()->PopProcessor(*processor);
    }
}

// Tells whether a screen is open to the player yet. GoTo doesn't ask, so callers have to check
// first. Screens without a condition of their own are open as soon as they are registered.
bool GameStateManager::CanEnterState(GameStateId id) const {
    if (!states_.Contains(id)) return false;
    PlayerSaveData& save = PlayerSave();
    const GameManager& game = *GameManager::Instance();
    const std::int32_t level = save.GetAvatarSaveData().GetAvatarLevel();
    const bool hasBeatenFirstBoss =
        save.GetTutorialSaveData().HasCompletedTutorialSection(TutorialSectionId::MORE_CAMPAIGNS);
    switch (id) {
        case GameStateId::Cards:
            return level > 1;
        case GameStateId::Scavenge:
            // Either condition is enough, so an unlocked level opens the screen even before that
            // tutorial section is completed.
            return hasBeatenFirstBoss || ScavengeManager::IsAnyLevelUnlocked();
        case GameStateId::Inventory:
        case GameStateId::Shop:
            return save.GetCampaignModeProgress().GetCampaignTotalStars() > 0;
        case GameStateId::Quests:
            return game.QuestManager()->AreQuestsEnabled();
        case GameStateId::Missions:
            return game.MissionsManager()->AreMissionsEnabled();
        case GameStateId::Clans:
        case GameStateId::ClanQuests:
            return hasBeatenFirstBoss && level >= ClanConfig::ClanFeatureOpensUpAtAvatarLevel;
        case GameStateId::Merchant:
            return level >= game.LibraryManager()->MerchantData().RequiredAvatarLevel();
        case GameStateId::VIP:
            return VipManager::VipPoints() > 0;
        case GameStateId::Raid:
            // The level for the easy generic grade is enough; harder grades have their own
            // requirements.
            return level >=
                   game.LibraryManager()->RaidsData().GetRequiredAvatarLevel(RaidDifficulty::Easy, RaidTier::Generic);
        case GameStateId::Invasion:
            return game.InvasionManager()->IsInvasionEnabled();
        case GameStateId::Assault:
            return game.AssaultManager()->IsAssaultEnabled();
        default:
            return true;
    }
}

}  // namespace Qarn

/*
 * Runs one battle from showing its level to its result. InitAndRenderLevel clears the last fight,
 * shows the level and leaves it paused, StartFight sets up cards, script and waves, and
 * StartFirstWave lets the waves come. In between, OnUpdate hands each step to BattleLoop, which
 * calls ProcessEndBattle once the end flag is set. The controllers are built once in OnCreate and
 * reused, so whatever a fight changes in them has to be undone in ResetBattle. Pause, fast forward
 * and slow motion all work through the engine's one time scale.
 */
#include "battle/hub/FightController.h"

#include <algorithm>
#include <utility>

#include "audio/AudioManager.h"
#include "audio/MusicUtils.h"
#include "battle/BattlePrefabContainer.h"
#include "battle/autoplay/AutoplayController.h"
#include "battle/deck/BattleCardsController.h"
#include "battle/effects/EffectPlayer.h"
#include "battle/effects/FlashController.h"
#include "battle/effects/FullScreenEffectOverlaysController.h"
#include "battle/effects/LightningController.h"
#include "battle/effects/RainController.h"
#include "battle/hub/BattleLoop.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/LifeController.h"
#include "battle/hub/ManaController.h"
#include "battle/hub/QuakeController.h"
#include "battle/hub/SpawnItemsController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/hud/field/BattlePointersController.h"
#include "battle/hud/field/FieldIndicators.h"
#include "battle/hud/field/RangeCirclesController.h"
#include "battle/hud/hints/HintBarController.h"
#include "battle/hud/scenes/ChatBubblesController.h"
#include "battle/input/BattleCameraController.h"
#include "battle/input/BattleTouchHandler.h"
#include "battle/scripting/BattleActionsController.h"
#include "battle/scripting/BattleTriggersController.h"
#include "battle/scripting/CutSceneController.h"
#include "battle/slugs/SlugsController.h"
#include "battle/spells/PlacedSpells.h"
#include "battle/towers/TowerSlotsController.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitModsController.h"
#include "battle/units/UnitsController.h"
#include "combat/BattleEvents.h"
#include "config/LibBackgroundTextureData.h"
#include "config/LibraryManager.h"
#include "engine/Time.h"
#include "engine/platform/Window.h"
#include "engine/templates/FieldReader.h"
#include "engine/tween/Tween.h"
#include "framework/Logging.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/LevelAssetContainer.h"
#include "levels/SpriteObjectsData.h"
#include "levels/locations/BattleLocation.h"
#include "levels/scene/LevelBorder.h"
#include "levels/scene/LevelBuilder.h"
#include "levels/scene/LevelLocationHolder.h"
#include "levels/scene/NightLighting.h"
#include "save/progress/WorldProgress.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

ENGINE_COMPONENT(FightController);

// Length of a step in seconds. It is set for the whole engine while the battle exists, and
// OnDestroy puts it back to 0.
static constexpr float StepLength = 1 / 60.0f;

// Beginners who try a level again have more luck, above all after defeats.
static float LuckFromReplay(const BattleLocation& location) {
    constexpr std::int32_t LUCK_FROM_REPLAY_MAX_AVATAR_LEVEL = 7, Most = 5;
    const MapNodeProgress* node = location.GetMapNodeProgress();
    if (!node || location.AvatarLevel() >= LUCK_FROM_REPLAY_MAX_AVATAR_LEVEL) return 0;
    // Plays that were neither won nor lost. The lower bound keeps counts that don't add up from
    // taking luck away.
    const std::int32_t left = std::max(node->PlayCount() - node->WonCount() - node->LostCount(), 0);
    // A single win gives 2, a single play without a result 3 and a single defeat 4. One win and
    // one defeat would give 6, which is cut to 5.
    return static_cast<float>(std::min(2 * node->WonCount() + 4 * node->LostCount() + 3 * left, Most));
}

FightController::FightController() = default;
FightController::~FightController() = default;

void FightController::OnCreate() {
    instance_ = this;
    Engine::Time::SetStep(StepLength);
    RevealCirclesController.Build();
    BattleTimer.Build();
    ManaController.Build(*this);
    TrapsController.Build();
    TotemsController.Build();
    // The comma fold builds the controllers from left to right. A constructor can therefore reach
    // only those built before it, as the pointers of the later ones are still null.
    const auto build = [this](auto&... controllers) { (controllers.Build(*this), ...); };
    build(UnitsController, TowerSlotsController, TowersController, SlugsController, ModsController, LifeController,
          WaveController, SpawnItemsController, EffectPlayer, FlashController, LightningController, RainController,
          QuakeController, BattleCardsController, AutoplayController, BattleActionsController, BattleTriggersController,
          CutSceneController, RangeCirclesController, PointersController, FieldIndicators, BattleTouchHandler);
    battleLoop_ = std::make_unique<BattleLoop>(*this);
    BattleCardsController().ActiveCardChanged.Add(this, &FightController::HandleActiveCardChanged);
    // Comes last, so that the overlay finds all controllers built. A battle that nobody plays has
    // no overlay.
    if (battleOverlay_) battleOverlay_->Init(*this);
}

void FightController::OnUpdate(float dt) { battleLoop_->UpdateTick(dt); }

void FightController::OnDestroy() {
    nightLighting_.reset();  // the next battle may already have its own when this object is deleted
    // Step, scale and the screen lock belong to the whole engine, not to this object, so they
    // would outlast the battle.
    Engine::Time::SetStep(0);
    Engine::Time::SetScale(1);
    Engine::Window::KeepScreenOn(false);
}

IFightHintBarController* FightController::HintBarController() const { return hintBarController_.Get(); }

// --- The level

void FightController::InitAndRenderLevel(std::unique_ptr<LevelData> level,
                                         std::shared_ptr<const Qarn::BattleLocation> location, std::int32_t seed,
                                         std::int32_t enemyStrengthPercentage) {
    // Clears the old fight while its level still exists, since level_ is replaced just below.
    ResetBattle();
    // The copy has to be taken before the fight can change the level. Every restart begins from
    // it.
    untouchedLevel_ = level->FightClone();
    level_ = std::move(level);
    battleLocation_ = std::move(location);
    seed_ = seed;
    random_ = Engine::Random(seed);
    enemyStrengthPercentage_ = enemyStrengthPercentage;
    ManaController().Init(level_->Mana());
    LifeController().Init(level_->Hearts());
    UnitsController().Init(level_->PowerLevel(), enemyStrengthPercentage);
    // ResetBattle has set the other parts of the luck to 0 but left the sum as it was. This makes
    // it the level's own luck until StartFight adds that from replays.
    UpdateLuck();
    ShowLevel();
    battleLoop_->Init();
    PauseBattle();
}

void FightController::ShowLevel() {
    // Loaded with the first level and kept for the later ones. SpawnScmlNode relies on both being
    // there.
    if (!spriteObjects_) {
        spriteObjects_ = std::make_unique<SpriteObjectsData>();
        backgrounds_ = std::make_unique<GameConfigs::LibBackgroundTextureData>();
        using GameConfigs::LibraryManager;
        const LibraryManager library;
        library.LoadConfigFromJson(*backgrounds_,
                                   library.GetConfigFilePath(LibraryManager::BACKGROUND_TEXTURE_DATA_FILE));
    }
    const LevelAssetContainer& assets = *GameManager::Instance()->LevelAssetContainer();
    const bool isNight = level_->Night().activated;
    // Also needed when a day level follows a night level: UpdateLighting, AddFlare and LightRamp
    // take any lighting that exists as a sign of night.
    nightLighting_.reset();
    levelController_ = std::make_unique<Qarn::LevelController>(*levelLocationHolder_, assets, isNight);
    TowerSlotsController().Init(LevelBuilder(assets, *spriteObjects_, *backgrounds_)
                                    .RenderLevel(*level_, *levelLocationHolder_, *levelController_));
    if (isNight) nightLighting_ = std::make_unique<NightLighting>(*level_, *levelLocationHolder_, assets);
    // Has to come after the lighting is made, because AddFlare drops a flare while there is none.
    UnitsController().PlaceUnits(*level_);  // some of them shine
    levelBorder_->Show(level_->Sheets());
}

void FightController::UpdateLighting(float dt) {
    if (!nightLighting_) return;
    nightLighting_->Update(dt);
    // Passed on in each step, so that the rain follows a running LightRamp too. By day the rain
    // keeps the light it got from InitDrops.
    RainController().SetAmbientLight(nightLighting_->AmbientLight());
}

void FightController::AddFlare(std::shared_ptr<FlareData> flare) {
    if (nightLighting_) nightLighting_->AddFlare(std::move(flare));
}

void FightController::LightRamp(float light, float seconds) {
    if (nightLighting_) nightLighting_->RampAmbientLight(std::clamp(light, 0.0f, 1.0f), seconds);
}

ScmlNode& FightController::SpawnScmlNode(const LevelItemHierarchical& item) const {
    const LevelAssetContainer& assets = *GameManager::Instance()->LevelAssetContainer();
    return LevelBuilder(assets, *spriteObjects_, *backgrounds_).SpawnScmlNode(item, *levelController_);
}

SpriteNode* FightController::SpawnSpriteNode(const std::string& spriteName) {
    const auto sprite = Engine::Sprite::Find("battle/" + spriteName);
    // Returns before anything is instantiated, so a missing sprite leaves no empty node in the
    // scene.
    if (!sprite) return nullptr;
    SpriteNode& node = Engine::Instantiate(GameManager::Instance()->LevelAssetContainer()->SpriteNodePrefab());
    node.Renderer().SetSprite(sprite);
    return &node;
}

SpriteNode* FightController::SpawnShadowNode(const std::string& spriteName) {
    const auto sprite = Engine::Sprite::Find("battle/" + spriteName);
    if (!sprite) return nullptr;
    const LevelAssetContainer& assets = *GameManager::Instance()->LevelAssetContainer();
    SpriteNode& shadow = Engine::Instantiate(assets.ShadowSpriteNodePrefab());
    shadow.Renderer().SetSprite(sprite);
    shadow.Renderer().SetColor(level_->ShadowColor());
    shadow.SetMaterial(assets.ShadowSpriteMaterial());
    return &shadow;
}

// --- Life cycle

void FightController::StartFight(std::vector<BattleCard> cards, const UnitType* avatar, bool startUsingAutoplay) {
    UnpauseBattle();
    // Added only now, since ResetBattle sets it to 0 whenever a level is shown. Also requires that
    // InitAndRenderLevel has set the location.
    luckFromReplay_ = LuckFromReplay(*battleLocation_);
    UpdateLuck();
    if (const auto& nodes = level_->AvatarNodes(); avatar && !nodes.empty()) {
        UnitsController().CreateHero(*avatar, level_->Graph().GetGraphNode(nodes[0])->point, false, level_->AvatarTag(),
                                     nullptr);
    }
    BattleCardsController().Init(std::move(cards));
    TowersController().CalculateCardCooldownSpeedBonus();
    battleInitialized_ = true;
    BattleTriggersController().Init();
    // The script may choose other music and weather.
    BattleMusic();
    RainController().Init();
    BattleActionsController().RunActions(Constants::WaveIndex::WAVE_INIT);
    WaveController().Init(level_->Waves());
    AutoplayController().Logic().Init(seed_);
    if (battleCameraController_) battleCameraController_->Init(level_->Scale(), levelLocationHolder_->Object());
    FightStarted();
    // Comes last, when cards, waves and the autoplay logic are initialized and the listeners of
    // FightStarted have run.
    if (startUsingAutoplay) ProcessStartUsingAutoplay();
}

void FightController::ProcessStartUsingAutoplay() {
    // Without a charge the fight simply goes on without autoplay.
    if (!Qarn::AutoplayController::HasCharge()) {
        return Brimwick::Logging::LogError("Trying to start using autoplay with not enough automaton charges");
    }
    AutoplayController().ChargeAndEnableAutoplay();
    if (!battleOverlay_) return;
    battleOverlay_->SetAutomatonOn();
    battleOverlay_->SetFastForwardOn();
}

void FightController::StartFirstWave() {
    // Set before all else: BattleMusic reads it to leave the music of the preparations, and
    // BattleLoop updates the waves only while it is true.
    battleStarted_ = true;
    BattleTimer().RecordBattleStartTime();
    GlobalNotifier::Instance().Trigger(BattleStartEvent());
    BattleMusic();
    // Cards can be in the list before the first wave. Their reports go out now, in the order of
    // the list.
    for (std::size_t i = 0; i < usedCards_.size(); ++i) ReportUsedCard(i);
    TowersController().ReportEarlyUpgrades();
}

void FightController::BattleMusic() const {
    AudioManager& audio = Audio();
    if (!battleStarted_) return audio.FadePlayMusic(MusicUtils::BATTLE_PREPARE_MUSIC);
    // Tested before the bosses, so a level that asks for silence stays silent even with a boss on
    // the field.
    if (level_->MusicId() == MusicUtils::STOP_MUSIC_ID) return audio.FadeStopMusic();
    // Dead bosses don't count, even while they are still in the list. A call after the last one
    // has died brings back the level's own music.
    const auto isBoss = [](const UnitModel* enemy) { return enemy->Type().boss && !enemy->Dead(); };
    const bool hasBoss = std::ranges::any_of(UnitsController().Enemies(), isBoss);
    audio.FadePlayMusic(hasBoss ? "boss01" : MusicUtils::GetMusicByMusicId(level_->MusicId()));
}

void FightController::ProcessEndBattle() {
    BattleTouchHandler().CancelTouch();
    // From the next step on, BattleLoop no longer decides anything and doesn't come here again.
    // Projectiles, quakes, unit mods and lighting still get their updates.
    battleEnded_ = true;
    // Ends fast forward and slow motion. A call that SlowDown has left waiting sees battleEnded_
    // and changes nothing.
    SetTimescale(1);
    Engine::Window::KeepScreenOn(false);
    UnitsController().StopFighting();
    BattleActionsController().DropWaitingActions();
    hintBarController_->ResetBattle();
    // The scene of such a level fills the screen until the battle is left.
    if (level_->CutScene()) return CutSceneLevelEnded();
    // A level with a cut scene has returned above, so it runs no result actions and triggers no
    // BattleEndEvent.
    CutSceneController().EndScene();
    RunResultBattleActions();
    GlobalNotifier::Instance().Trigger(BattleEndEvent());
}

void FightController::RunResultBattleActions() {
    const std::int32_t stars = LifeController().GetStarsEarned();
    if (stars == Constants::Stars::ZERO) {
        return BattleActionsController().RunActions(Constants::WaveIndex::WAVE_DEFEAT);
    }
    BattleActionsController().RunActions(Constants::WaveIndex::WAVE_VICTORY);
    // The indices go down as the stars go up: 1 star gives WAVE_1_STAR itself, 2 stars the index
    // one below and 3 stars the one two below. These actions run in addition to those for victory.
    BattleActionsController().RunActions(Constants::WaveIndex::WAVE_1_STAR + 1 - stars);
}

// Leaves the fight without a result: unlike ProcessEndBattle it runs no script and triggers no
// event.
void FightController::HandleFightStateExit() {
    battleEnded_ = true;
    battleInitialized_ = false;
    SetTimescale(1);
}

void FightController::ResetLevelForBattleRestart() {
    // Works on a new copy, because InitAndRenderLevel takes the level over and replaces
    // untouchedLevel_.
    auto level = untouchedLevel_->FightClone();
    // Must come before InitAndRenderLevel, so that its untouched copy has these waves as well.
    level->GenerateArenaWaves(*battleLocation_, LevelDataLoadMode::Battle);
    // With the old seed random_ starts over from the same state.
    InitAndRenderLevel(std::move(level), battleLocation_, seed_, enemyStrengthPercentage_);
}

// Clears the fight but keeps level_, the location and the seed. It also runs before the first
// level is shown, when level_ is still null, so nothing here may read the level.
void FightController::ResetBattle() {
    BattleTouchHandler().CancelTouch();
    battleInitialized_ = battleStarted_ = battleEnded_ = shouldEndBattle_ = false;
    luckFromReplay_ = luckFromLives_ = luckFromActions_ = 0;
    totalEnemyHitPoints_ = 0;
    usedCards_.clear();
    // Has to be reset along with the scale itself, or the next UnpauseBattle would bring back the
    // fast forward of the last fight.
    fightTimescale_ = 1;
    SetTimescale(1);
    // Drops calls that still wait, such as the one from SlowDown, which could otherwise change the
    // speed of the next fight.
    Engine::Tween::KillAll(*this);
    AutoplayController().ResetBattle();
    BattleActionsController().ResetBattle();
    BattleTriggersController().ResetBattle();
    CutSceneController().ResetBattle();
    SpawnItemsController().ResetBattle();
    UnitsController().ResetBattle();
    TowerSlotsController().ResetBattle();
    TowersController().ResetBattle();
    SlugsController().ResetBattle();
    TrapsController().ResetBattle();
    TotemsController().ResetBattle();
    Brimwick::Extensions::DestroyChildren(levelLocationHolder_->TrapsParent());
    if (screenOverlays_) screenOverlays_->ResetBattle();
    ModsController().ResetBattle();
    BattleCardsController().ResetBattle();  // its cards have the types of the units, towers and projectiles
    BattleTimer().ResetBattle();
    EffectPlayer().ResetBattle();
    FlashController().ResetBattle();
    LightningController().ResetBattle();
    RainController().ResetBattle();
    QuakeController().ResetBattle();
    hintBarController_->ResetBattle();
    if (chatBubblesController_) chatBubblesController_->ResetBattle();  // its bubbles follow units
    RevealCirclesController().ResetBattle();
    RangeCirclesController().ResetBattle();
    PointersController().ResetBattle();
    FieldIndicators().ResetBattle();
    // Without a start frame UpdateTick returns at once, so no controller is updated until the next
    // level is shown.
    battleLoop_->ResetBattle();
}

// --- Pause and speed

bool FightController::BattlePaused() const { return Engine::Time::Scale() == 0; }

void FightController::PauseBattle() {
    BattleTouchHandler().CancelTouch();
    // The pause is nothing but this scale of 0. fightTimescale_ stays as it is, so UnpauseBattle
    // returns to the speed chosen before.
    SetTimescale(0);
    Engine::Window::KeepScreenOn(false);
}

void FightController::UnpauseBattle() {
    SetTimescale(fightTimescale_);
    Engine::Window::KeepScreenOn(true);
}

void FightController::SetTimescale(float scale) {
    Engine::Time::SetScale(scale);
    const float speed = scale > 0 ? scale : 1;
    // Going from 1 to 0 reports nothing, as both count as 1. A pause at double speed is reported
    // as a change from 2 to 1, and its end as one from 1 to 2.
    if (std::exchange(speed_, speed) != speed) GlobalNotifier::Instance().TriggerAndReport(TimescaleChangedEvent());
}

void FightController::HandleFastForwardToggle(bool isFastForward, float timescale) {
    fightTimescale_ = isFastForward ? timescale : 1;
    // During a pause the new speed is only stored, and UnpauseBattle applies it later.
    if (!BattlePaused()) UnpauseBattle();
}

void FightController::SlowDown(float seconds) {
    constexpr float SlowMotion = 0.25f;
    if (BattlePaused()) return;
    // Goes past SetTimescale on purpose of the bookkeeping: speed_ stays as it is, and no
    // TimescaleChangedEvent is triggered.
    Engine::Time::SetScale(SlowMotion);
    Engine::Tween::Call(seconds, this, [this] {
        // Reads the speed when the time is up, so a fast forward toggled meanwhile counts. A pause
        // that has begun stays a pause.
        if (!BattlePaused() && !battleEnded_) Engine::Time::SetScale(fightTimescale_);
    }).SetRealTime();
}

// --- Numbers

void FightController::SetLuckFromLives(float luck) {
    luckFromLives_ = luck;
    UpdateLuck();
}

void FightController::SetLuckFromActions(float luck) {
    luckFromActions_ = luck;
    UpdateLuck();
}

// The sum is stored, so each change to one of its parts has to be followed by this call. The parts
// are kept apart so that setting one leaves the others alone.
void FightController::UpdateLuck() { luck_ = level_->Luck() + luckFromReplay_ + luckFromLives_ + luckFromActions_; }

// The strings are the keys under which the reader finds these references, so they have to match
// the data if a member is renamed.
void FightController::Fields(Engine::FieldReader& f) {
    f("battlePrefabContainer", battlePrefabContainer_)("levelLocationHolder", levelLocationHolder_);
    f("levelBorder", levelBorder_)("hintBarController", hintBarController_);
    f("chatBubblesController", chatBubblesController_)("screenOverlays", screenOverlays_);
    f("battleOverlay", battleOverlay_)("battleCameraController", battleCameraController_);
}

}  // namespace Qarn

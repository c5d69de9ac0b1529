#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/DamageSource.h"
#include "battle/deck/BattleCard.h"
#include "battle/units/UnitModel.h"
#include "battle/waves/WaveController.h"
#include "cards/Card.h"
#include "combat/HurtType.h"
#include "combat/units/UnitType.h"
#include "engine/base/Event.h"
#include "engine/base/Random.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"
#include "levels/GroupLevelData.h"
#include "levels/LevelData.h"
#include "levels/geometry/Pathway.h"
#include "quests/QuestReport.h"

namespace Qarn {

namespace GameConfigs {
class LibBackgroundTextureData;
}
class AutoplayController;
class BattleActionsController;
class BattleCameraController;
class BattleCardsController;
class BattleLocation;
class BattleLoop;
class BattleOverlay;
class BattlePointersController;
class BattlePrefabContainer;
class BattleTimer;
class BattleTouchHandler;
class BattleTriggersController;
class ChatBubblesController;
class CutSceneController;
class EffectPlayer;
class FieldIndicators;
class FlareData;
class FlashController;
class FullScreenEffectOverlaysController;
class HintBarController;
class IFightHintBarController;
class LevelBorder;
class LevelController;
class LevelLocationHolder;
class LifeController;
class LightningController;
class ManaController;
class NightLighting;
class QuakeController;
class RainController;
class RangeCirclesController;
class RevealCirclesController;
class ScmlNode;
class SlugModel;
class SlugsController;
class SpawnItemsController;
class SpriteNode;
class SpriteObjectsData;
class TowersController;
class TowerSlot;
class TowerSlotsController;
class UnitModsController;
class UnitsController;
struct LevelItemHierarchical;
struct SpawnUnitData;
class TotemModel;
class TrapModel;
template <class Model>
class PlacedSpells;

// A battle: it owns the controllers, starts, pauses and ends the fight, and is told what happens in it.
//
// A battle is its level, its seed, and the calls that are made in each step. It plays the same at every frame rate and
// speed, so what decides the fight draws from Random(), in the order of BattleLoop, and what only shows uses Chance.
class FightController final : public Engine::Component {
public:
    // A controller, which is read like a property: fight.UnitsController(). All exist from OnCreate on.
    template <class T>
    class Controller {
    public:
        T& operator()() const { return *static_cast<T*>(controller_.get()); }

    private:
        friend FightController;
        template <class... Arguments>
        void Build(Arguments&&... arguments) {
            controller_ = std::make_shared<T>(std::forward<Arguments>(arguments)...);
        }
        std::shared_ptr<void> controller_;  // compiles much faster than a type for each controller
    };

    FightController();
    ~FightController() override;

    // Returns null if there is no battle.
    static FightController* Instance() { return instance_.Get(); }

    Controller<Qarn::EffectPlayer> EffectPlayer;
    Controller<Qarn::FlashController> FlashController;
    Controller<Qarn::LightningController> LightningController;
    Controller<Qarn::RainController> RainController;
    Controller<Qarn::QuakeController> QuakeController;
    Controller<Qarn::RevealCirclesController> RevealCirclesController;
    Controller<Qarn::UnitsController> UnitsController;
    Controller<Qarn::UnitModsController> ModsController;
    Controller<Qarn::TowerSlotsController> TowerSlotsController;
    Controller<Qarn::TowersController> TowersController;
    Controller<Qarn::SlugsController> SlugsController;
    Controller<PlacedSpells<TrapModel>> TrapsController;
    Controller<PlacedSpells<TotemModel>> TotemsController;
    Controller<Qarn::ManaController> ManaController;
    Controller<Qarn::LifeController> LifeController;
    Controller<Qarn::WaveController> WaveController;
    Controller<Qarn::SpawnItemsController> SpawnItemsController;
    Controller<Qarn::BattleTimer> BattleTimer;
    Controller<Qarn::BattleCardsController> BattleCardsController;
    Controller<Qarn::AutoplayController> AutoplayController;
    // The level's script
    Controller<Qarn::BattleActionsController> BattleActionsController;
    Controller<Qarn::BattleTriggersController> BattleTriggersController;
    Controller<Qarn::CutSceneController> CutSceneController;
    // What shows the player things on the field. The fight doesn't need it.
    Controller<Qarn::RangeCirclesController> RangeCirclesController;
    Controller<Qarn::BattlePointersController> PointersController;
    Controller<Qarn::FieldIndicators> FieldIndicators;
    Controller<Qarn::BattleTouchHandler> BattleTouchHandler;
    // These are only for the player. A battle that nobody plays has none of them.
    Qarn::BattleOverlay& BattleOverlay() const { return *battleOverlay_; }
    Qarn::BattleCameraController& BattleCameraController() const { return *battleCameraController_; }
    Qarn::ChatBubblesController& ChatBubblesController() const { return *chatBubblesController_; }

    // Asked before the player pays for the battle. If it returns false, the first wave doesn't come. Without it, the
    // battle can always begin.
    Engine::Delegate<bool()> BeginCheck;

    Engine::Event<> FightStarted;
    // A unit of any side has died violently.
    Engine::Event<const UnitModel&> UnitKilled;
    // The player has done something that quests count.
    Engine::Event<const QuestReport&> Reported;
    // No enemy is left that the player has to kill, and no more will come.
    Engine::Event<const UnitModel&> LastEnemyKilled;
    // The player gets mana for an enemy.
    Engine::Event<const UnitModel&, std::int32_t> EnemyRewarded;
    // What was open or selected has to be closed.
    Engine::Event<> ContextClosed;
    // A level that the player only watches is over, or was skipped. Who opened the battle decides what follows.
    Engine::Event<> CutSceneLevelEnded;

    const Qarn::BattlePrefabContainer& BattlePrefabContainer() const { return *battlePrefabContainer_; }
    Qarn::LevelLocationHolder& LevelLocationHolder() const { return *levelLocationHolder_; }
    FullScreenEffectOverlaysController& ScreenOverlays() const { return *screenOverlays_; }
    IFightHintBarController* HintBarController() const;

    // --- The level, from InitAndRenderLevel on
    LevelData& Level() const { return *level_; }
    const Qarn::BattleLocation& BattleLocation() const { return *battleLocation_; }
    Qarn::LevelController& LevelController() const { return *levelController_; }
    Engine::Random& Random() { return random_; }
    std::int32_t Seed() const { return seed_; }
    // These change the light of a night level. By day they do nothing.
    void AddFlare(std::shared_ptr<FlareData> flare);
    // The light goes to a value from 0 to 1 within a time.
    void LightRamp(float light, float seconds);
    // Adds a figure that isn't in the level's file.
    ScmlNode& SpawnScmlNode(const LevelItemHierarchical& item) const;
    // These return a sprite that belongs to no object yet, or null if there is none of this name.
    SpriteNode* SpawnSpriteNode(const std::string& spriteName);
    SpriteNode* SpawnShadowNode(const std::string& spriteName);

    // --- Life cycle
    // Shows the level and leaves the battle paused. `enemyStrengthPercentage` is below 100 if the player has had the
    // enemies weakened.
    void InitAndRenderLevel(std::unique_ptr<LevelData> level, std::shared_ptr<const Qarn::BattleLocation> location,
                            std::int32_t seed, std::int32_t enemyStrengthPercentage = 100);
    // The avatar is the player's own hero, who waits where the level has a place for him. The automaton only plays if
    // the player has a charge for it.
    void StartFight(std::vector<BattleCard> cards, const UnitType* avatar = nullptr, bool startUsingAutoplay = false);
    // The first wave was called: from now on waves come and cards cool down.
    void StartFirstWave();
    // Plays the music of the level, but that of the preparations before the first wave, and another while there is a
    // boss.
    void BattleMusic() const;
    void SetShouldEndBattleFlag() { shouldEndBattle_ = true; }
    // What is under way still plays out, but the result is final. LifeController knows the stars. A level that is only
    // watched has none.
    void ProcessEndBattle();
    void HandleFightStateExit();
    // Shows the same level again, as it was at the beginning. Arenas without a seed get new waves.
    void ResetLevelForBattleRestart();
    void ResetBattle();

    bool BattleInitialized() const { return battleInitialized_; }
    bool BattleStarted() const { return battleStarted_; }
    // Whether the battle has started or can still do so.
    bool CanBattleStart() const { return battleStarted_ || !BeginCheck.CanCall() || BeginCheck(); }
    bool BattleEnded() const { return battleEnded_; }
    bool BattlePaused() const;
    bool ShouldEndBattle() const { return shouldEndBattle_; }

    // --- Pause and speed
    // A pause stops game time, and with it all that isn't below a Canvas.
    void PauseBattle();
    void UnpauseBattle();
    void HandleFastForwardToggle(bool isFastForward, float timescale);
    // Shows the battle in slow motion for so many seconds of real time.
    void SlowDown(float seconds);

    // --- Numbers
    // How lucky the player is in all that chance decides.
    float Luck() const { return luck_; }
    void SetLuckFromLives(float luck);
    float LuckFromActions() const { return luckFromActions_; }
    void SetLuckFromActions(float luck);
    // Health of all enemies that were killed for a reward.
    float TotalEnemyHitPoints() const { return totalEnemyHitPoints_; }
    const std::vector<const Card*>& UsedCards() const { return usedCards_; }

    // --- What units and projectiles report
    void ProcessEndOfPath(UnitModel& unit);
    void ViolentDeath(UnitModel& victim, HurtType hurt, const DamageSource& source);
    void ProcessDead(UnitModel& unit);

    // --- What they ask for
    void LaunchSlug(std::unique_ptr<SlugModel> slug, float delay);
    // Each unit of the group enters around the position.
    void SpawnGroup(const GroupLevelData& group, const Engine::Vec2& position, const Pathway* path);
    // Each unit of the group enters at the start of the path.
    void SpawnGroup(const GroupLevelData& group, const UnitType& type, const Pathway& path);

    // --- What players and auto-play do with a card of BattleCardsController. It needn't be the one in hand. Nothing
    // happens if it can't be played now.
    void PlaceTower(const BattleCard& battleCard, TowerSlot& slot);
    void UseActiveHeroCard(const BattleCard& battleCard, const Engine::Vec2& position);
    void UseActiveSpellCard(const BattleCard& battleCard, const Engine::Vec2& position);
    // The spell acts on the opponents of the caster's side. The card has to exist until the battle is reset.
    void CastSpellCard(const Card& card, Allegiance caster, const Engine::Vec2& position);
    void TrackUsedActiveCard(const Card& card);
    // Closes what is open or selected.
    void CloseContext();

    // --- Called by BattleLoop
    void UpdateLighting(float dt);

    // --- Called by the wave controller
    void HandleWaveStarted(std::int32_t waveIndex);
    void HandleCooldownsReduced(float seconds);

    void OnCreate() override;
    void OnUpdate(float dt) override;
    void OnDestroy() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void ShowLevel();
    void ProcessStartUsingAutoplay();
    void RunResultBattleActions();
    void UpdateLuck();
    void ProcessDeathSpawn(UnitModel& unit);
    void HandleActiveCardChanged(const Card* card);
    void ReportUsedCard(std::size_t index);
    bool IsCastable(const BattleCard& battleCard) const;
    // 0 is a pause. Lessons can wait for another speed, and aren't told about pauses at normal speed.
    void SetTimescale(float scale);

    static inline Engine::Ref<FightController> instance_;

    Engine::Ref<Qarn::BattlePrefabContainer> battlePrefabContainer_;
    Engine::Ref<Qarn::LevelLocationHolder> levelLocationHolder_;
    Engine::Ref<Qarn::LevelBorder> levelBorder_;
    Engine::Ref<Qarn::HintBarController> hintBarController_;
    Engine::Ref<Qarn::ChatBubblesController> chatBubblesController_;
    Engine::Ref<FullScreenEffectOverlaysController> screenOverlays_;
    Engine::Ref<Qarn::BattleOverlay> battleOverlay_;
    Engine::Ref<Qarn::BattleCameraController> battleCameraController_;
    std::unique_ptr<Qarn::BattleLoop> battleLoop_;

    std::unique_ptr<SpriteObjectsData> spriteObjects_;
    std::unique_ptr<GameConfigs::LibBackgroundTextureData> backgrounds_;

    std::unique_ptr<const LevelData> untouchedLevel_;  // as it is at the beginning of the battle
    std::unique_ptr<LevelData> level_;
    std::shared_ptr<const Qarn::BattleLocation> battleLocation_;
    std::unique_ptr<Qarn::LevelController> levelController_;
    std::unique_ptr<NightLighting> nightLighting_;
    Engine::Random random_;
    std::int32_t seed_ = 0;
    std::int32_t enemyStrengthPercentage_ = 100;

    bool battleInitialized_ = false, battleStarted_ = false, battleEnded_ = false;
    bool shouldEndBattle_ = false;
    float fightTimescale_ = 1;  // time scale of the battle while it isn't paused
    float speed_ = 1;           // the last that was reported; a pause counts as normal speed
    float luck_ = 0, luckFromReplay_ = 0, luckFromLives_ = 0, luckFromActions_ = 0;
    float totalEnemyHitPoints_ = 0;
    std::vector<const Card*> usedCards_;
};

}  // namespace Qarn

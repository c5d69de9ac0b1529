#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "cards/Card.h"
#include "engine/base/Enum.h"
#include "engine/templates/Template.h"
#include "framework/events/Slot.h"
#include "network/NetworkRequestType.h"
#include "shop/ads/VideoAdType.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

class BattleLocation;
class LevelData;
class MapNodeProgress;
class MiniMapController;
class ScoutReportUnitAndCount;
struct MapNodeData;

// The panel of a level beside the world map. It says what the level holds, how hard it is for the player and what it
// brings. From here the player goes to battle, or lets the automaton play.
class LevelPreparationPopup final : public CustomClosablePopup {
public:
    static constexpr std::int32_t WEAKER_ENEMIES_AVATAR_LEVEL = 5;

    ENGINE_NESTED_ENUM(Difficulty, std::int32_t, Easy, Medium, Hard)
    // Compares the score of the player's cards with the difficulty rating of a level.
    static Difficulty GetDifficulty(float deckScore, std::int32_t difficultyRating);
    // Returns minutes. The times are those of the level, in seconds.
    static std::int32_t CalculateAverageTime(float timeMin, float timeMax);

    // Shows the level at the map node of the location. The controller must exist as long as the popup.
    void Init(std::shared_ptr<BattleLocation> location, MiniMapController& miniMaps);

    // The buttons. What is missing is said, or sold, in another popup.
    void Play();
    void AutoPlay();
    void Scout();
    void ShowCardPool();
    // Plays an ad, after which the enemies are weaker for a while.
    void WeakenEnemies();

    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void HandleOpened();
    Engine::Routine DrawMiniMap();
    void DrawDifficulty();
    void DrawEnemies();
    void DrawRewards();
    void DrawProhibitedGroup();
    void DrawEnemyStrength();
    void DrawButtons();

    MapNodeProgress& Progress() const;
    // The deck that the automaton would take.
    std::vector<const Card*> PickCards() const;
    float CalculateDeckScore() const;
    bool IsEasy() const;
    // Whether only certain cards may be played, of which the player owns none.
    bool IsCardPoolLocked() const;

    // Begins the battle when the game server has answered.
    void TryPlayLevel(bool isAutoplay);
    void HandleRequestSucceeded(NetworkRequestType type);
    void PlayLevel(bool isAutoplay);

    std::shared_ptr<BattleLocation> location_;
    const MapNodeData* node_ = nullptr;
    std::unique_ptr<LevelData> level_;
    std::optional<Card> lentCard_;
    MiniMapController* miniMaps_ = nullptr;
    Engine::Template rewardPrefab_;
    Engine::TemplateOf<ScoutReportUnitAndCount> enemyPrefab_;
    float untilUpdate_ = 0;
    bool isWaitingForPing_ = false;
    bool isAutoplay_ = false;  // when the server has answered
    Brimwick::Events::Slot evtSlot_;
};

LevelPreparationPopup& OpenLevelPreparationPopup(std::shared_ptr<BattleLocation> location, MiniMapController& miniMaps);

}  // namespace Qarn

/*
 * Turns the points of the tutorial data into functions that tell where a hint has to be on the
 * canvas right now. An empty function means that nothing was found at the lookup; a function that
 * returns nullopt means that there is nothing to point to at the moment, and may return a position
 * later. Find() chooses by the type of the point, and places in the level go through
 * GetBattlefieldPoint(), which converts them with the overlay of the battle. GetLevelPoint()
 * serves callers who need a position in the level itself, once.
 */
#include "screens/tutorial/TutorialPointUtils.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "battle/hub/FightController.h"
#include "battle/hud/BattleCardController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/towers/TowerModel.h"
#include "battle/towers/TowerSlotsController.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitsController.h"
#include "config/LibTutorialData.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/Logging.h"
#include "levels/LevelData.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/TowerSlot.h"
#include "screens/battle/BattleDeckController.h"
#include "screens/worldmap/WorldMapGameStateController.h"
#include "shell/utils/RandomUtils.h"
#include "ui/kit/UIObjectIdHolder.h"

namespace Qarn {

using Brimwick::Logging, Engine::Vec2, GameConfigs::LibTutorialPoint;

namespace {

using BackupOptions = LibTutorialPoint::BackupOptions;

// The player's own hero. Units exist until the battle is reset, and no hint outlives that.
const UnitModel* FindAvatar(const FightController& fight) {
    const auto& heroes = fight.UnitsController().Heroes();
    // Heroes that were played from a card have a sourceCard. The avatar is the one without.
    const auto avatar = std::ranges::find_if(heroes, [](const UnitModel* hero) { return !hero->sourceCard; });
    if (avatar != heroes.end()) return *avatar;
    Logging::LogError("Failed to find Avatar unit in level!");
    return nullptr;
}

std::optional<Vec2> FindTowerSlot(const FightController& fight, const LibTutorialPoint& point) {
    const std::vector<LevelItemTower>& items = fight.Level().Items().towerItems;
    const auto isFree = [&](const LevelItemTower& item) {
        // An item of the level counts as free as long as the controller has a slot at exactly its
        // position.
        return std::ranges::any_of(fight.TowerSlotsController().TowerSlots(),
                                   [&](const TowerSlot* slot) { return slot->LevelPosition() == item.position; });
    };
    const auto find = [&](std::int32_t tag, bool mustBeFree) -> std::optional<Vec2> {
        const auto found = std::ranges::find_if(
            items, [&](const LevelItemTower& item) { return item.tag == tag && (!mustBeFree || isFree(item)); });
        return found == items.end() ? std::nullopt : std::optional(found->position);
    };
    std::optional<Vec2> position = find(point.tag, true);
    if (position) return position;
    // Say tag 3 is taken. Skip finds nothing, Random takes one of the free slots, List with tags 5
    // and 7 takes 7 if 5 is taken too, and KeepPointing stays at 3, the only case that accepts a
    // taken slot.
    switch (point.backupOption) {
        case BackupOptions::Skip:
            break;
        case BackupOptions::Random: {
            std::vector<std::int32_t> free;
            for (const LevelItemTower& item : items) {
                if (isFree(item)) free.push_back(item.tag);
            }
            // Without this, a random index would be drawn from an empty list.
            if (free.empty()) break;
            return find(free[RandomUtils::RandomNonNegativeInt(static_cast<std::int32_t>(free.size()))], true);
        }
        case BackupOptions::List:
            for (const std::int32_t tag : point.backupTagsList) {
                if ((position = find(tag, true))) return position;
            }
            break;
        case BackupOptions::KeepPointing:
            position = find(point.tag, false);
            break;
    }
    if (!position) Logging::LogErrorFormat("No Tower Slot found with tag {0}", point.tag);
    return position;
}

// Where most enemies are close together. None if they are few.
std::optional<Vec2> FindEnemyCrowd(const FightController& fight) {
    constexpr float Radius = 60, Margin = 100;  // of the field, where enemies are still coming
    constexpr std::ptrdiff_t Crowd = 5;
    const auto& enemies = fight.UnitsController().Enemies();
    const auto neighbours = [&](const UnitModel* enemy) {
        // Each enemy counts itself too, being at distance 0. A Crowd of 5 is thus one enemy with
        // four others around it.
        return std::ranges::count_if(enemies, [&](const UnitModel* other) {
            return glm::distance(enemy->LevelPosition(), other->LevelPosition()) < Radius;
        });
    };
    const auto middle = std::ranges::max_element(enemies, {}, neighbours);
    // The end has to be ruled out first, as there may be no enemies at all.
    if (middle == enemies.end() || neighbours(*middle) < Crowd) return std::nullopt;
    const Vec2 position = (*middle)->LevelPosition();
    // Only the sides are checked. On a field 1000 wide, x has to be between 100 and 900. If the
    // densest crowd is outside, no other is tried.
    const bool isOnField = position.x > Margin && position.x < fight.LevelController().battlefield.x - Margin;
    return isOnField ? std::optional(position) : std::nullopt;
}

BattleDeckController* FindDeckScreen(const char* what) {
    if (auto* deck = Engine::Scenes::FindComponent<BattleDeckController>()) return deck;
    Logging::LogErrorFormat("Trying to get Battle Deck {0} location, but we are not in battle deck!", what);
    return nullptr;
}

TutorialTarget FindMapNode(std::int32_t tag) {
    const auto* map = Engine::Scenes::FindComponent<WorldMapGameStateController>();
    // The node is looked up once in advance, so that a wrong tag is logged here and not in each
    // frame.
    if (!map || !map->GetMapNodeUiPoint(tag)) {
        Logging::LogErrorFormat("Failed to find MapNode with Tag {0}", tag);
        return nullptr;
    }
    // The map may be hidden or gone when the function is called, hence the Ref and the check.
    return [map = Engine::Ref<const WorldMapGameStateController>(map), tag]() -> std::optional<Vec2> {
        return map && map->Object().IsActive() ? map->GetMapNodeUiPoint(tag) : std::nullopt;
    };
}

TutorialTarget Find(const LibTutorialPoint& point) {
    using enum GameConfigs::TutorialPointType;
    switch (point.type) {
        case UI_OBJECT:
            return TutorialPointUtils::GetUiObjectPoint(point.uiObjectId);
        case NORMALIZED_COORDINATES:
            return [at = point.normalizedCoordinates] {
                // Read on each call, so the point keeps its place if the canvas changes. In an
                // area from (-400, -300) to (400, 300), the coordinates (0.25, 0.5) give (-200,
                // 0).
                const Engine::Rect area = Engine::Canvas::Area();
                return area.min + at * area.Size();
            };
        case BATTLE_DECK_CARD: {
            BattleDeckController* deck = FindDeckScreen("Card");
            return deck ? TutorialPointUtils::GetCenter(deck->FindOwnedCard(point.cardIdent)) : nullptr;
        }
        case BATTLE_DECK_SLOT: {
            BattleDeckController* deck = FindDeckScreen("Slot");
            // The slot is chosen now. The function stays with it even if another becomes the next
            // one.
            return deck ? TutorialPointUtils::GetCenter(deck->FindSlotForNextCard()) : nullptr;
        }
        case MAP_NODE:
            return FindMapNode(point.tag);
        case AVATAR: {
            const FightController* fight = FightController::Instance();
            const UnitModel* avatar = fight ? FindAvatar(*fight) : nullptr;
            if (!avatar) return nullptr;
            // Reads the position on each call, so the hint walks along with the hero.
            // GetBattlefieldPoint() checks the battle first and doesn't touch the unit when that
            // is gone.
            return TutorialPointUtils::GetBattlefieldPoint([avatar] { return avatar->LevelPosition(); });
        }
        case TOWER: {
            const FightController* fight = FightController::Instance();
            if (!fight || fight->TowersController().Towers().empty()) return nullptr;
            const TowerModel& tower = fight->TowersController().Towers().front();
            // The position is copied, so the function doesn't depend on how long the tower exists.
            return TutorialPointUtils::GetBattlefieldPoint([at = tower.LevelPosition()] { return at; });
        }
        case ENEMY_CROWD:
            // Never empty, unlike the other battle points: a crowd usually forms later, and the
            // function finds it then. It's searched on each call and may move from one group to
            // another.
            return [fight = Engine::Ref<FightController>(FightController::Instance())]() -> std::optional<Vec2> {
                const auto crowd = fight ? FindEnemyCrowd(*fight) : std::nullopt;
                return crowd ? std::optional(fight->BattleOverlay().LevelToUi(*crowd)) : std::nullopt;
            };
        default: {
            // Slots, graph nodes and markers are looked up once and stay fixed. With a random
            // backup slot, a new search on each call would make the hand jump about.
            const auto levelPoint = TutorialPointUtils::GetLevelPoint(point);
            if (!levelPoint) return nullptr;
            return TutorialPointUtils::GetBattlefieldPoint([at = *levelPoint] { return at; });
        }
    }
}

}  // namespace

TutorialTarget TutorialPointUtils::GetCenter(const Engine::SceneObject* object) {
    if (!object) return nullptr;
    // The rectangle is kept by Ref and measured on each call, so a hint follows an object that
    // moves and hides when it's inactive or gone.
    return [rect = Engine::Ref<const Engine::RectTransform>(&object->GetRectTransform())]() -> std::optional<Vec2> {
        if (!rect || !rect->Object().IsActive()) return std::nullopt;
        return rect->WorldBounds().Center();
    };
}

TutorialTarget TutorialPointUtils::GetBattlefieldPoint(std::function<Vec2()> levelPoint) {
    // Holds on to the battle of this moment. Once that is gone the function has no position, and
    // levelPoint isn't called any more.
    return [fight = Engine::Ref<FightController>(FightController::Instance()),
            levelPoint = std::move(levelPoint)]() -> std::optional<Vec2> {
        if (!fight) return std::nullopt;
        return fight->BattleOverlay().LevelToUi(levelPoint());
    };
}

// No hand takes a card that the player can't play now.
static std::optional<Vec2> CenterOf(const UIObjectIdHolder* holder) {
    const auto* card = holder ? holder->Object().Get<BattleCardController>() : nullptr;
    if (!holder || (card && !card->IsReady())) return std::nullopt;
    return holder->Object().GetRectTransform().WorldBounds().Center();
}

TutorialTarget TutorialPointUtils::GetUiObjectPoint(const std::string& id) {
    // The object has to exist now, or there is no target at all. Later it's found by its id again,
    // so it may be replaced by another with the same id.
    if (!UIObjectIdHolder::Find(id)) return nullptr;
    return [id] { return CenterOf(UIObjectIdHolder::Find(id)); };
}

TutorialTarget TutorialPointUtils::GetButtonPoint(const std::string& id) {
    // Doesn't ask for the button in advance. The function can be made before the button exists and
    // gives a position as soon as one is visible.
    return [id] { return CenterOf(UIObjectIdHolder::FindVisible(id)); };
}

static TutorialTarget Moved(TutorialTarget target, const Vec2& offset) {
    // An empty target has to stay empty. Wrapped in a function it would look like a valid one to
    // callers, and calling it would throw.
    if (!target || offset == Vec2(0)) return target;
    return [target = std::move(target), offset]() -> std::optional<Vec2> {
        const auto at = target();
        return at ? std::optional(*at + offset) : std::nullopt;
    };
}

TutorialTarget TutorialPointUtils::GetTutorialCanvasPoint(const LibTutorialPoint& point) {
    return Moved(Find(point), point.offset);
}

TutorialTarget TutorialPointUtils::GetTapPoint(const LibTutorialPoint& point) {
    // A tap may wait for a button that isn't there yet, whereas GetTutorialCanvasPoint() needs the
    // object at once. Other types are treated alike in both.
    const bool isButton = point.type == GameConfigs::TutorialPointType::UI_OBJECT;
    return Moved(isButton ? GetButtonPoint(point.uiObjectId) : Find(point), point.offset);
}

std::optional<Vec2> TutorialPointUtils::GetLevelPoint(const LibTutorialPoint& point) {
    const FightController* fight = FightController::Instance();
    // All cases below read from the running battle, so this guards them together.
    if (!fight || !fight->BattleInitialized()) {
        Logging::LogErrorFormat("Trying to get {0} location, but there is no battle!", Engine::Enum::Name(point.type));
        return std::nullopt;
    }
    using enum GameConfigs::TutorialPointType;
    switch (point.type) {
        case AVATAR: {
            const UnitModel* avatar = FindAvatar(*fight);
            // A snapshot: unlike the target from Find(), it doesn't follow the hero.
            return avatar ? std::optional(avatar->LevelPosition()) : std::nullopt;
        }
        case TOWER_SLOT:
            return FindTowerSlot(*fight, point);
        case GRAPH_NODE:
            if (const GraphNode* node = fight->Level().Graph().GetGraphNode(point.tag)) return node->point;
            Logging::LogErrorFormat("No Graph Node found with index {0}", point.tag);
            return std::nullopt;
        case LEVEL_MARKER: {
            const auto& markers = fight->Level().Items().markerItems;
            // If several markers share the tag, the first one counts.
            const auto marker = std::ranges::find(markers, point.tag, &LevelItemMarker::tag);
            if (marker != markers.end()) return marker->position;
            Logging::LogErrorFormat("No Level Marker found with tag {0}", point.tag);
            return std::nullopt;
        }
        // Types without a single lookup in the level, such as UI_OBJECT or ENEMY_CROWD, end here
        // with an error.
        default:
            Logging::LogErrorFormat("Unsupported TutorialPointType for GetLevelPoint(): {0}",
                                    Engine::Enum::Name(point.type));
            return std::nullopt;
    }
}

}  // namespace Qarn

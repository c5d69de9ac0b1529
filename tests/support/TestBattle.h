#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <deque>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "audio/AudioManager.h"
#include "battle/deck/BattleCardsController.h"
#include "battle/hub/FightController.h"
#include "battle/scripting/BattleActionsController.h"
#include "battle/towers/TowerSlotsController.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitsController.h"
#include "cards/Card.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "combat/SpawnUnitData.h"
#include "combat/units/UnitType.h"
#include "data/rowformat/ResourcesCache.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "levels/LevelData.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/TestBattleLocation.h"
#include "shell/GameManager.h"
#include "shell/input/TouchBlockingManager.h"
#include "support/Await.h"
#include "support/Row.h"

namespace Qarn {

// A battle without a display, with the game's own units, towers and effects.
class TestBattle {
public:
    // A road from left to right at the height of 384, and no waves. Rows can be added.
    static constexpr const char* Road = R"(
graph 0 -40 384 1 0 1 255 1 1064 384 1 0 0 255
path 0_1
item tower base.tow 300 450 0 0 0 0
item tower base.tow 700 450 0 0 0 0
)";

    TestBattle() {
        ResourcesCache::LoadAllTextAssets();
        Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
        // Mixing sounds would take longer than the battle.
        AudioManager& audio = *GameManager::Instance()->AudioManager();
        audio.ToggleMusic(false);
        audio.ToggleSfx(false);
        // Scripts cast spells by the numbers of their cards.
        Engine::Await(app, GameManager::Instance()->ConfigurationLoaded());
        Engine::Await(app, Engine::Scenes::Load("Battle"));
        GameManager::Instance()->TouchBlockingManager()->UnblockTouch();
        fight = FightController::Instance();
    }

    // Starts the fight on a level of the game, such as "level/first_steps". No wave comes before CallWave.
    void StartLevel(const std::string& path, std::vector<BattleCard> cards = {}, std::int32_t seed = 1) {
        const auto location = std::make_shared<TestBattleLocation>(path);
        fight->InitAndRenderLevel(LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::Battle), location, seed);
        fight->StartFight(std::move(cards));
    }
    // The same on a level with these roads, on a field where nothing is in the way.
    void StartRows(const std::string& rows = Road, std::vector<BattleCard> cards = {}, std::int32_t seed = 1) {
        constexpr const char* Field = R"(
hearts_normal 20
mana_normal 1000
power_level_normal 1
scale 1
unit_z 0
sheet meadow
collision_map 1 1 1024 768 !
)";
        auto level = std::make_unique<LevelData>("test", LevelDifficulty::Normal);
        ZothgridFileParser::Parse(Field + rows, *level, "test");
        level->PostprocessParse();
        fight->InitAndRenderLevel(std::move(level), std::make_shared<TestBattleLocation>("test"), seed);
        fight->StartFight(std::move(cards));
    }

    // Returns a card such as "archer", of the most common rarity that it has.
    const Card& NewCard(CardGroup group, const std::string& file, std::int32_t rank = 1, std::int32_t level = 1) {
        FuseEvolveCardBaseDescriptor& base = cardBases_.emplace_back();
        base.group = group;
        base.file = file;
        if (hasAffinities) base.domain = AffinityOf(file);
        const bool isCommon =
            std::ranges::any_of(std::array{"tower", "unit", "spell", "equipment"}, [&](const char* folder) {
                return ResourcesCache::HasTextAsset(fmt::format("cards/{}/{}_1", folder, file));
            });
        return cards_.emplace_back(
            cardDescriptors_.emplace_back(base, isCommon ? CardRarity::COMMON : CardRarity::UNCOMMON, nullptr,
                                          std::vector<UpgradeMaterial>()),
            rank, level);
    }
    // Whether cards have the affinity that players see, so that a level can favour them.
    bool hasAffinities = false;
    static AffinityDomain AffinityOf(const std::string& file) {
        const FuseEvolveCardLibrary& cards = *GameManager::Instance()->FuseEvolveCardLibrary();
        for (const CardGroup group : {CardGroup::TOWER, CardGroup::UNIT, CardGroup::SPELL}) {
            for (const CardBaseId id : cards.GetCardBaseIds(group)) {
                if (cards.GetCardBaseDescriptor(id)->file == file) return cards.GetCardBaseDescriptor(id)->domain;
            }
        }
        return AffinityDomain::Neutral;
    }

    // Builds a tower such as "archer", without paying for it.
    TowerModel& Tower(const std::string& file, std::size_t slotIndex = 0) {
        return Tower(NewCard(CardGroup::TOWER, file), slotIndex);
    }
    TowerModel& Tower(const Card& card, std::size_t slotIndex) {
        TowerSlot& slot = *fight->TowerSlotsController().TowerSlots().at(slotIndex);
        TowerModel& tower = fight->TowersController().CreateTower(*card.GetTowerType(), slot, card);
        fight->TowerSlotsController().DestroySlot(slot);
        return tower;
    }

    // Returns all components of a kind that are shown.
    template <class T>
    static std::vector<T*> Shown() {
        std::vector<T*> all;
        for (const auto& root : Engine::Scenes::Active().Roots()) {
            for (T* component : root->template GetAllInChildren<T>()) all.push_back(component);
        }
        return all;
    }

    void CallWave() { fight->WaveController().CallWaveButtonClicked(); }
    // Runs the actions of the level's script that have the tag.
    void CallScript(std::int32_t tag = 1) { fight->BattleActionsController().RunActionsWithTag(tag); }
    void Step(float seconds = 1 / 60.0f) {
        for (int steps = static_cast<int>(std::lround(seconds * 60)); steps > 0; --steps) app.Step(1 / 60.0f);
    }

    // An enemy that walks from the start of the level's path, or of another one.
    UnitModel& Walker(const UnitType& type, SpawnUnitData spawn = {}) {
        spawn.type = &type;
        if (!spawn.path) spawn.path = fight->Level().Paths().front().get();
        spawn.spawnPos = spawn.path->PathNodes().front().point;
        spawn.powerLevel = 1;
        fight->UnitsController().Dispatch(spawn);
        return *fight->UnitsController().Enemies().back();
    }
    // These put a unit such as "wolf/runner" on the field, where it waits for enemies.
    UnitModel& Enemy(const std::string& type, const Engine::Vec2& position) { return Enemy(TypeOf(type), position); }
    UnitModel& Enemy(const UnitType& type, const Engine::Vec2& position) {
        return fight->UnitsController().CreateEnemy(type, position, 0, 0, false);
    }
    UnitModel& Defender(const std::string& type, const Engine::Vec2& position) {
        return Defender(TypeOf(type), position);
    }
    UnitModel& Defender(const UnitType& type, const Engine::Vec2& position) {
        return fight->UnitsController().CreateDefender(type, position, 0, 0, nullptr);
    }
    static const UnitType& TypeOf(const std::string& name) { return *UnitType::GetBestiaryUnitType(name); }
    // Returns a type that the rows describe.
    const UnitType& NewType(const std::string& rows) { return types_.emplace_back(ReadRows<UnitType>(rows)); }
    // Returns a type with 100 health that has all animations. Rows can be added.
    const UnitType& Grunt(const std::string& rows = "") {
        return NewType("scml unit/grunt.scml grunt\nhealth 100\nvelocity 50\nsize 12\n" + rows);
    }

protected:
    // Those of an earlier battle, once another has begun.
    void ForgetCards() {
        cards_.clear();
        cardDescriptors_.clear();
        cardBases_.clear();
    }

private:
    // These outlive the battle.
    std::deque<UnitType> types_;
    std::deque<FuseEvolveCardBaseDescriptor> cardBases_;
    std::deque<FuseEvolveCardDescriptor> cardDescriptors_;
    std::deque<Card> cards_;

public:
    Engine::App app;
    FightController* fight = nullptr;
};

}  // namespace Qarn

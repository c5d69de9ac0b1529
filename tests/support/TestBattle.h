#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <deque>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "audio/AudioManager.h"
#include "battle/deck/BattleCardsController.h"
#include "battle/deck/BattleDeckAutoPickMechanism.h"
#include "battle/deck/ReadyDeck.h"
#include "battle/hub/FightController.h"
#include "battle/scripting/BattleActionsController.h"
#include "battle/towers/TowerSlotsController.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitsController.h"
#include "cards/Card.h"
#include "cards/avatar/AvatarUtils.h"
#include "cards/equipment/EquipmentType.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "combat/SpawnUnitData.h"
#include "combat/units/UnitType.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibraryManager.h"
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
#include "support/CampaignLevels.h"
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
    // The same at a difficulty, with cards and an avatar as players have them who come that far. A power level above 0
    // replaces the level's own.
    void StartLevel(const std::string& path, LevelDifficulty difficulty, std::int32_t seed = 1,
                    std::string_view withoutCards = "", bool hasAvatar = true, std::int32_t powerLevel = 0) {
        victories_ = static_cast<std::int32_t>(VictoriesBefore(std::string_view(path).substr(path.find('/') + 1)));
        const auto location = isBeginner
                                  ? std::make_shared<TestBattleLocation>(path, difficulty, seed, BeginnersAvatarLevel())
                                  : std::make_shared<TestBattleLocation>(path, difficulty, seed);
        auto level = LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::Battle);
        const std::int32_t difficultyRating = level->DifficultyRating();
        const float strength =
            powerLevel > 0 ? UnitType::PowerOfLevel(powerLevel) / UnitType::PowerOfLevel(level->PowerLevel()) : 1;
        fight->InitAndRenderLevel(std::move(level), location, seed,
                                  static_cast<std::int32_t>(std::lround(100 * strength)));
        ForgetCards();
        avatar_ = isBeginner ? UnitType::CreateAvatarUnit(BeginnersAvatarLevel(), {})
                             : TestBattleLocation::AvatarFor(difficultyRating);
        fight->StartFight(picksDeck ? PickDeck() : DeckFor(difficultyRating, withoutCards),
                          hasAvatar ? &avatar_ : nullptr);
    }
    // The same at any location, with a deck of this score and the avatar of players who come that far.
    void StartLocation(const std::shared_ptr<const BattleLocation>& location, std::int32_t deckScore, std::int32_t seed,
                       std::string_view withoutCards = "") {
        auto level = LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::Battle);
        const std::int32_t difficultyRating = level->DifficultyRating();
        fight->InitAndRenderLevel(std::move(level), location, seed);
        ForgetCards();
        EquipmentSetup worn;
        for (const std::string& file : equipment) {
            const Card& card = ImprovedCard(CardGroup::EQUIPMENT, file,
                                            difficultyRating / TestBattleLocation::DeckSizeFor(difficultyRating));
            worn.Add(card.GetEquipmentType()->slot, &card);
        }
        avatar_ = TestBattleLocation::AvatarFor(difficultyRating, worn);
        fight->StartFight(DeckFor(deckScore, withoutCards), &avatar_);
    }
    // What the avatar wears there, such as "sword": each piece is as strong as the cards of those players.
    std::vector<std::string> equipment;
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
    // Returns a card that is improved until it has this score, or can't get better.
    const Card& ImprovedCard(CardGroup group, const std::string& file, std::int32_t score) {
        constexpr std::int32_t LastRank = 3;
        std::int32_t rank = 1, level = 1;
        while (NewCard(group, file, rank, level).Score() < score) {
            const std::int32_t lastLevel = 10 * rank;
            if (rank == LastRank && level == lastLevel) break;
            level < lastLevel ? ++level : (level = 1, ++rank);
        }
        return cards_.back();
    }
    // Returns the cards that players have room for when they come to a level with this rating: more with time.
    static auto CardsFor(std::int32_t difficultyRating) {
        static constexpr std::pair<CardGroup, std::string_view> Cards[] = {
            {CardGroup::TOWER, "archer"}, {CardGroup::TOWER, "mage"},   {CardGroup::UNIT, "templar"},
            {CardGroup::SPELL, "meteor"}, {CardGroup::TOWER, "cannon"}, {CardGroup::SPELL, "freeze"},
            {CardGroup::UNIT, "ranger"},
        };
        return std::span(Cards).first(static_cast<std::size_t>(TestBattleLocation::DeckSizeFor(difficultyRating)));
    }
    // Returns these cards, improved until their scores add up to the rating. Those that the text names are left out.
    std::vector<BattleCard> DeckFor(std::int32_t difficultyRating, std::string_view withoutCards = "") {
        std::vector<BattleCard> deck;
        if (isBeginner) {
            const auto size = static_cast<std::size_t>(BeginnersDeckSize());
            for (const Card& card : FirstCards()) {
                const bool isLeftOut = withoutCards.find(card.CardDescriptor().base.file) != withoutCards.npos;
                if (!isLeftOut && deck.size() < size) deck.emplace_back(card);
            }
            return deck;
        }
        std::vector<std::pair<CardGroup, std::string>> cards = chosenCards;
        if (cards.empty()) {
            for (const auto& [group, file] : CardsFor(difficultyRating)) cards.emplace_back(group, file);
        }
        for (const auto& [group, file] : cards) {
            if (withoutCards.find(file) != withoutCards.npos) continue;
            const std::int32_t score = difficultyRating / static_cast<std::int32_t>(cards.size());
            deck.emplace_back(ImprovedCard(group, file, score));
        }
        return deck;
    }

    // Returns the cards of a new player, in the order in which they fill his deck. He can improve them after the third
    // victory, and then once after each: that is what the first victories pay for.
    std::vector<Card> FirstCards() const {
        constexpr std::int32_t VictoriesBeforeUpgrades = 3;
        const GameConfigs::LibraryManager& library = *GameManager::Instance()->LibraryManager();
        std::vector<Card> cards;
        for (const auto& card : library.DefaultPlayerSaveData().StartCards()) {
            cards.push_back(*Card::GetCard(*GameManager::Instance()->FuseEvolveCardLibrary(), card.CardIdent()));
        }
        const std::int32_t upgrades = victories_ < VictoriesBeforeUpgrades ? 0 : victories_ - 1;
        for (std::int32_t i = 0; i < upgrades; ++i) {
            Card& card = cards[static_cast<std::size_t>(i % BeginnersDeckSize())];
            if (card.IsFusePossible()) card.SetLevel(card.Level() + 1);
        }
        return cards;
    }

    // Returns the deck that auto-play picks for the level, out of all cards of the game or of a new player.
    std::vector<BattleCard> PickDeck() {
        const std::int32_t difficultyRating = fight->Level().DifficultyRating();
        const std::vector<Card> cards = isBeginner ? FirstCards() : ReadyCardsFor(difficultyRating);
        std::vector<const Card*> choice;
        for (const Card& card : cards) choice.push_back(&card);
        std::vector<BattleCard> deck;
        for (const Card* card : BattleDeckAutoPickMechanism::AutoPick(
                 choice, fight->Level().AutoPickInfo(),
                 isBeginner ? BeginnersDeckSize() : TestBattleLocation::DeckSizeFor(difficultyRating))) {
            deck.emplace_back(*card);
        }
        return deck;
    }
    bool picksDeck = false;  // whether StartLevel deals this deck instead of the other
    std::vector<std::pair<CardGroup, std::string>> chosenCards;  // which it deals, unless there are none
    // Whether StartLevel plays as somebody who has just begun, and has won each battle before this one once.
    bool isBeginner = false;

    // The player's own hero of the last StartLevel.
    const UnitType& Avatar() const { return avatar_; }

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

private:
    // The last battle is over, and the balance tool plays thousands.
    void ForgetCards() {
        cards_.clear();
        cardDescriptors_.clear();
        cardBases_.clear();
    }
    // Three victories bring a new player to the next level.
    std::int32_t BeginnersAvatarLevel() const { return 1 + victories_ / 3; }
    std::int32_t BeginnersDeckSize() const { return AvatarUtils::GetUnlockedBattleCardSlots(BeginnersAvatarLevel()); }
    std::int32_t victories_ = 0;  // before the last StartLevel

    // These outlive the battle.
    std::deque<UnitType> types_;
    std::deque<FuseEvolveCardBaseDescriptor> cardBases_;
    std::deque<FuseEvolveCardDescriptor> cardDescriptors_;
    std::deque<Card> cards_;
    UnitType avatar_;

public:
    Engine::App app;
    FightController* fight = nullptr;
};

}  // namespace Qarn

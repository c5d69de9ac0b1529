#include <gmock/gmock.h>

#include <cmath>
#include <functional>
#include <ranges>
#include <regex>
#include <set>

#include "balance/ShotPause.h"
#include "battle/deck/BattleDeckAutoPickMechanism.h"
#include "cards/Card.h"
#include "cards/equipment/EquipmentType.h"
#include "cards/library/CardsGenerator.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "combat/towers/TowerType.h"
#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "data/rowformat/ResourcesCache.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "engine/App.h"
#include "engine/animation/ScmlPose.h"
#include "engine/animation/SkeletonData.h"
#include "engine/base/Names.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/files/Assets.h"
#include "framework/presentation/SpriteProvider.h"
#include "levels/LevelData.h"
#include "levels/hints/HintManager.h"
#include "levels/locations/TestBattleLocation.h"
#include "localization/LocalizationManager.h"
#include "spells/SpellType.h"
#include "spells/effects/EffectManager.h"
#include "support/Await.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

using Engine::Vec2;

// Tests of the game's own cards, enemies and projectiles.
class ShippedCombat : public testing::Test {
protected:
    ShippedCombat() {
        Await(app_, configuration_.Load());
        ResourcesCache::LoadAllTextAssets();
        library_.emplace(configuration_.FuseEvolveCardsData(), configuration_.MaterialData().MaterialDescriptorData());
    }

    // Calls a function with each card at each level of each rank, without duplicates and with many. Once it has failed,
    // the other levels of the rank are left out: they would say the same.
    void ForEachCard(const std::function<void(const Card& card)>& check) const {
        const auto failures = [] {
            return testing::UnitTest::GetInstance()->current_test_info()->result()->total_part_count();
        };
        for (const CardRarity rarity : Engine::Enum::Values<CardRarity>()) {
            for (const FuseEvolveCardDescriptor* descriptor : library_->GetCardsOfRarity(rarity)) {
                const std::int32_t lastRank = Card(*descriptor).GetMaxRank();
                for (std::int32_t rank = 1; rank <= lastRank; ++rank) {
                    const std::int32_t lastLevel = Card(*descriptor, rank).GetMaxLevel();
                    const int failuresBefore = failures();
                    for (std::int32_t level = 1; level <= lastLevel; ++level) {
                        for (const std::int32_t duplicates : {0, 30}) {
                            if (failures() > failuresBefore) break;
                            SCOPED_TRACE(fmt::format("{}, rank {}, level {}, {} duplicates", descriptor->LogName(),
                                                     rank, level, duplicates));
                            check(Card(*descriptor, rank, level, duplicates));
                        }
                    }
                }
            }
        }
    }

    static std::vector<const UnitType*> Enemies() {
        std::vector<const UnitType*> enemies;
        for (const std::string& path : Engine::Assets::Paths("unitData")) {
            const std::string key = path.substr(std::size("unitData"), path.rfind('.') - std::size("unitData"));
            EXPECT_TRUE(UnitType::HasBestiaryUnitType(key)) << "the game doesn't read the folder of " << path;
            const UnitType* type = UnitType::GetBestiaryUnitType(key);
            if (type && !type->bestiaryIgnore) enemies.push_back(type);
        }
        return enemies;
    }

    GameConfigs::LibraryManager configuration_;  // outlives the loads
    Engine::App app_;
    Engine::CapturedLog log_;
    std::optional<FuseEvolveCardLibrary> library_;
};

TEST_F(ShippedCombat, ReadsWithoutAComplaint) {
    for (const auto& [name, text] : Engine::Assets::Texts("slug")) EXPECT_TRUE(SlugType::Get(name)) << name;
    EXPECT_THAT(Enemies(), testing::Not(testing::IsEmpty()));
    ForEachCard([&](const Card& card) {
        card.TypeObject();
        EXPECT_EQ(log_.Take(), "");
        EXPECT_GT(card.CardDescriptor().GetTotalUpgradeCost().gold, 0);
        EXPECT_THAT(card.CardDescriptor().GetConversionMaterials(), testing::Not(testing::IsEmpty()));
    });
    EXPECT_EQ(log_.Take(), "");
}

// Finds names by how they are written, so that it knows those of new keywords, too.
TEST_F(ShippedCombat, NamesTextsSpritesSoundsAndEffectsThatExist) {
    const Brimwick::MultiSpriteSheetSpriteProvider sprites({"battle", "towers", "attributes", "cards", "ui"});
    const EffectManager effects;
    const auto hasText = [](const std::string& key) {
        return LocalizationManager::Instance().Translate(key).text != key;
    };
    const auto isTextKey = [](std::string_view word) {
        return word.size() > 1 && std::isupper(word[0]) &&
               word.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ_0123456789") == word.npos;
    };
    const auto exists = [&](std::string_view keyword, std::string_view word) {
        const std::string name(Engine::FileStem(word));
        if (keyword == "bits") return true;  // flags, which are checked when they are read
        if (word.ends_with(".png")) return sprites.ContainsSprite(name);
        if (word.ends_with(".ogg")) return Engine::Assets::FindFile("sounds/" + name + ".ogg").has_value();
        if (isTextKey(word)) return hasText(name) && (keyword != "title" || hasText(name + "_PLURAL"));
        if (keyword.starts_with("effect_") && !Engine::ParseNumber<float>(word)) return effects.HasEffectData(word);
        return true;
    };
    for (const char* folder : {"slug", "unitData", "cards/equipment", "cards/spell", "cards/tower", "cards/unit"}) {
        for (const std::string& path : Engine::Assets::Paths(folder)) {
            const std::string text = Engine::Assets::Read(path).value();
            for (const std::string_view line : Engine::Split(text, '\n')) {
                const auto words = Engine::WordsOf(line);
                if (words.empty() || words[0].starts_with('#')) continue;
                for (const std::string_view word : words | std::views::drop(1)) {
                    EXPECT_TRUE(exists(words[0], word)) << path << ": there is no " << word;
                }
            }
        }
    }
    ForEachCard([&](const Card& card) {
        const FuseEvolveCardBaseDescriptor& base = card.CardDescriptor().base;
        EXPECT_TRUE(hasText(base.title) && hasText(base.info)) << base.title;
        EXPECT_TRUE(sprites.ContainsSprite(base.cardSpriteFrameName))
            << "art/cards/cards.xml has no " << base.cardSpriteFrameName;
        for (const auto& [name, bonus] : card.TypeObject().DuplicateBonuses()) {
            EXPECT_TRUE(sprites.ContainsSprite(bonus.iconFrame)) << bonus.iconFrame;
            EXPECT_TRUE(std::ranges::any_of(
                bonus.targets,
                [&](const auto& target) {
                    return !CardDuplicateBonusUtils::GetCardDuplicateBonusTargetValueText(target.first, 1).text.empty();
                }))
                << "nobody reads how much " << name << " brings";
        }
    });
    EXPECT_TRUE(sprites.ContainsSprite(CardsGenerator::GetEmptyCard().CardDescriptor().base.cardSpriteFrameName));
}

// A figure as the files of units and towers name it.
struct ShownFigure {
    ShownFigure(const std::string& scmlPath, const std::string& entity)
        : data(Engine::Assets::Find<Engine::SkeletonData>(
              fmt::format("{}/{}_{}_SkeletonData", scmlPath, Engine::FileStem(scmlPath), entity))) {
        EXPECT_TRUE(data) << "there is no figure " << entity << " in " << scmlPath;
    }

    // Checks that an animation exists, and that a projectile starts where the figure has its point "shot".
    void Check(const std::string& name, std::optional<Vec2> launchPoint = std::nullopt, float launchTime = 0) const {
        if (!data) return;
        const auto* animation = data->Entity().FindAnimation(name);
        EXPECT_TRUE(animation) << "there is no animation " << name;
        if (!animation || !launchPoint) return;
        constexpr float PixelsPerUnit = 2;
        Engine::ScmlPose pose;
        pose.Sample(data->Project(), *animation, launchTime * 1000);
        for (const Engine::ScmlObject& point : pose.points) {
            if (point.timeline->name != "shot") continue;
            const Vec2 shot = point.transform.position / PixelsPerUnit;
            EXPECT_LT(glm::distance(shot, *launchPoint), 4) << "launchpt should be " << shot.x << ' ' << shot.y;
        }
    }
    float LengthOf(const std::string& name) const {
        const auto* animation = data ? data->Entity().FindAnimation(name) : nullptr;
        return animation ? animation->length / 1000 : 0;
    }

    std::shared_ptr<const Engine::SkeletonData> data;
};

void CheckFigure(const UnitType& unit, const EffectManager& effects) {
    SCOPED_TRACE(unit.name);
    const ShownFigure figure(unit.scmlPath, unit.spriteAnimEntityName);
    if (!figure.data) return;
    for (const std::string& map : unit.basicMapping) {
        EXPECT_TRUE(std::ranges::count(figure.data->Entity().characterMaps, map, &Engine::ScmlCharacterMap::name))
            << "there is no character map " << map;
    }
    unit.GenerateFallbackUnitActions(figure.data->Entity());
    // Who flies and shoots never comes near enough for a blow.
    const bool onlyShoots = unit.isRanged && unit.IsImmune(ImmunityType::MELEE);
    const UnitActionType attack = onlyShoots ? UnitActionType::RANGED_ATTACK : UnitActionType::MELEE_ATTACK;
    for (const UnitActionType needed : {UnitActionType::READY, UnitActionType::WALK, attack}) {
        EXPECT_TRUE(unit.GetAction(needed, 0)) << Engine::Enum::Describe(needed);
    }
    for (const auto& [type, variations] : unit.actions) {
        for (const UnitAction& action : variations) {
            const bool launches = action.slugType && action.hitCount > 0;
            const float time = launches ? action.hitDelay[0] * figure.LengthOf(action.animationName) : 0;
            figure.Check(action.animationName, launches ? std::optional(action.launchPoint) : std::nullopt, time);
            for (const std::string& effect : {action.effectName, action.effectOpponentName}) {
                EXPECT_TRUE(effect.empty() || effects.HasEffectData(effect)) << "there is no effect " << effect;
            }
        }
    }
    for (const auto& [hurt, variations] : unit.deathActions) {
        for (const UnitAction& action : variations) figure.Check(action.animationName);
    }
}

TEST_F(ShippedCombat, HasFiguresThatCanDoWhatTheirFilesSay) {
    const EffectManager effects;
    for (const UnitType* enemy : Enemies()) CheckFigure(*enemy, effects);
    ForEachCard([&](const Card& card) {
        if (const UnitType* hero = card.GetUnitType()) CheckFigure(*hero, effects);
        if (const EquipmentType* equipment = card.GetEquipmentType()) {
            EXPECT_THAT(equipment->cmaps, testing::Not(testing::IsEmpty()));
            CheckFigure(UnitType::CreateAvatarUnit(1, {{equipment->slot, &card}}), effects);
        }
        const TowerType* tower = card.GetTowerType();
        if (!tower) return;
        EXPECT_THAT(tower->pngItems, testing::SizeIs(1));
        for (const WendleTowerItem& item : tower->wendleItems) {
            const ShownFigure figure(tower->scmlPath, item.entityName);
            figure.Check(item.idleAnimationName);
            if (item.isLauncher) figure.Check(item.fireAnimationName, item.launch, tower->launchDelay);
        }
    });
}

// Levels tell hints, and so does a defeat by the enemies that they are about.
TEST_F(ShippedCombat, EachEnemyHasAHintAndEachHintCanBeShown) {
    const HintManager hints;
    std::set<const Hint*> shown;
    for (const UnitType* enemy : Enemies()) {
        const Hint* hint = hints.FindHintAboutUnit(enemy->name);
        EXPECT_TRUE(hint) << "no hint says what helps against " << enemy->name;
        shown.insert(hint);
    }
    const std::regex action(R"(action hint(?: \S+){6} (\S+))");
    for (const auto& [name, text] : Engine::Assets::Texts("level")) {
        for (std::sregex_iterator found(text.begin(), text.end(), action), end; found != end; ++found) {
            const Hint* hint = hints.GetHintById(found->str(1));
            EXPECT_TRUE(hint) << name << " tells the hint " << found->str(1) << ", which doesn't exist";
            shown.insert(hint);
        }
    }
    for (const Hint* hint : hints.GetKnownHints(nullptr)) {
        EXPECT_TRUE(shown.contains(hint)) << hint->hintId << " can never be shown: it needs an \"action hint\" in a "
                                          << "level, or an enemy that it is about";
    }
}

TEST_F(ShippedCombat, HeroesAttackAsOftenAsTheirStatSheetsSay) {
    ForEachCard([](const Card& card) {
        const UnitType* hero = card.GetUnitType();
        if (!hero) return;
        const UnitAction* shot = hero->GetAction(UnitActionType::RANGED_ATTACK, 0);
        const UnitAction* attack = shot ? shot : hero->GetAction(UnitActionType::MELEE_ATTACK, 0);
        ASSERT_TRUE(attack);
        EXPECT_EQ(hero->reload, attack->cooldown);
    });
}

// A hint says so.
TEST_F(ShippedCombat, PoisonDoesNothingToTheUndead) {
    for (const UnitType* enemy : Enemies()) {
        if (enemy->faction == FactionType::UNDEAD) EXPECT_EQ(enemy->resist[DamageType::POISON], 1) << enemy->name;
    }
}

// The result of a defeat shows the enemy who won.
TEST_F(ShippedCombat, EachEnemyHasALargeFigure) {
    for (const UnitType* enemy : Enemies()) {
        const std::string& name = enemy->spriteAnimEntityName;
        const std::string path = fmt::format("stage/{0}.scml/{0}_{0}_SkeletonData", name);
        EXPECT_TRUE(Engine::Assets::Find<Engine::SkeletonData>(path)) << "art/figures/stage lacks " << name;
    }
}

// Auto-play's hints say against whom a card is good. Without them, it would take the same cards to each level.
TEST_F(ShippedCombat, AutoPlayFindsAUseForEachTowerAndHero) {
    constexpr float OnlyHelpsOthers = 0.6f;  // such cards are picked if there is nothing else
    std::vector<Card> cards;
    for (const CardGroup group : {CardGroup::TOWER, CardGroup::UNIT, CardGroup::SPELL}) {
        for (const CardBaseId id : library_->GetCardBaseIds(group))
            cards.push_back(*Card::GetCard(*library_, {id, library_->GetCardRarities(id).front()}));
    }
    std::vector<const Card*> choice;
    for (const Card& card : cards) choice.push_back(&card);

    std::set<const Card*> picked;
    for (const auto& [name, text] : Engine::Assets::Texts("level")) {
        LevelData level(name, LevelDifficulty::Normal);
        ZothgridFileParser::Parse(text, level, name);
        level.PostprocessParse();
        if (level.CutScene() || level.IsArena()) continue;
        const auto deck = BattleDeckAutoPickMechanism::AutoPick(
            choice, level.AutoPickInfo(), TestBattleLocation::DeckSizeFor(level.DifficultyRating()));
        picked.insert(deck.begin(), deck.end());
    }
    for (const Card& card : cards) {
        if (card.GetSpellType() || card.GetVersusAIHints()->scoreFactor < OnlyHelpsOthers) continue;
        EXPECT_TRUE(picked.contains(&card)) << card.CardDescriptor().LogName();
    }
}

// How the numbers hang together: content/cards/README.md explains these rules. The tests name whoever breaks them.
class Balance : public ShippedCombat {
protected:
    Balance() : enemies_(Enemies()) {}

    // The damage that an enemy takes on average, with what a hit leaves of their resistances.
    float Taken(const Damage& damage, const Resistance& pierce = {}) const {
        float taken = 0;
        for (const DamageType type : Engine::Enum::Values<DamageType>()) {
            const float points = damage.base[type] + damage.random[type] / 2;
            for (const UnitType* enemy : enemies_) {
                const float resist = enemy->resist[type];
                taken += points * (1 - std::max(resist - pierce[type], std::min(resist, 0.0f)));
            }
        }
        return taken / static_cast<float>(enemies_.size());
    }

    // How many enemies stand within a radius of one that is hit.
    static float Reached(float radius) { return 1 + radius / 50; }

    // Who is held for a second takes the damage of another archer as strong as the card.
    static float DamageWhileHeld(float seconds, const Card& card) {
        return seconds * 8 * static_cast<float>(card.Score()) / 100;
    }

    // How long a tower can shoot at a group, in parts of an archer's time. Most roads pass a tower at a distance of 105
    // or more, and end 200 further away. A third of the time, the group goes on coming while its first already leave.
    static float Reach(float minRange, float maxRange) {
        const auto road = [](float range) { return std::clamp(range - 105, 0.0f, 200.0f) / 100; };
        return (1 + 2 * (road(maxRange) - road(minRange))) / 3;
    }

    // Damage a second of a tower whose reach is that of an archer. On average, its battery is half full.
    float Strength(const Card& card, const TowerSlugData& data, float reload, float reach) const {
        SlugType slug = data.type;
        slug.damage = slug.damage + data.batteryRateDamage * 0.5f;
        float hits = Reached(slug.blast), leap = 1;
        for (int i = 0; i < slug.chainCount; ++i) hits += leap *= slug.chainAmplify;
        // Who is sent back walks the same way again.
        constexpr float Velocity = 30;
        const float held =
            std::min(slug.modDuration, reload) * (slug.hasFreezeModifier ? 1 : std::max(-slug.speedModifier, 0.0f)) +
            std::min(slug.teleportBack / Velocity, reload);
        // Other towers shoot at somebody else two thirds of the time.
        const float damage = Taken(slug.damage + slug.intervalDamage, slug.pierce) + DamageWhileHeld(held, card) / 3;
        return damage * hits / reload * reach;
    }

    // Health that a hero gives to another counts like damage, and so does what an aura does to all around him.
    float Strength(const Card& card, const UnitType& hero) const {
        constexpr float SecondsOfFight = 20;  // between two rests
        const auto damage = [&](UnitActionType type, const Damage& hit) {
            const UnitAction* attack = hero.GetAction(type, 0);
            return attack ? Taken(hit) * static_cast<float>(attack->hitCount) / attack->cooldown : 0;
        };
        const float melee = damage(UnitActionType::MELEE_ATTACK, hero.GetAverageMeleeDamage());
        const float ranged = damage(UnitActionType::RANGED_ATTACK, hero.GetAverageRangedDamage());

        float aura = hero.auraHasHeal ? hero.auraHealPoints / hero.auraInterval : 0;
        if (hero.auraHasIntervalDamage) {
            aura += Taken(hero.auraIntervalDamage) / hero.auraInterval * Reached(hero.auraRadius);
        }
        if (hero.auraHasModSpeed) {
            const float seconds = std::min(hero.auraModDuration / hero.auraInterval, 1.0f);
            aura += DamageWhileHeld(seconds * -hero.auraModSpeed, card) * Reached(hero.auraRadius);
        }

        const UnitAction* attack = hero.GetAction(UnitActionType::MELEE_ATTACK, 0);
        const float stolen = attack ? attack->drainLifeFactor * melee * SecondsOfFight : 0;
        const float eaten = static_cast<float>(hero.healCount) * hero.healPoints;
        const float toughness =
            (hero.health + stolen + eaten) / (1 - hero.resist[DamageType::PHYSICAL]) / (1 - hero.evasion);
        constexpr float HealthAsDamage = 400;  // towers help, so heroes seldom die
        return std::max(melee, ranged) + aura + toughness / HealthAsDamage;
    }

    // Whoever a tower raises from the dead stands in the way more than he fights. On average, one of them is there.
    float StrengthOfRaised(const TowerType& tower, float health) const {
        if (!tower.summonUnitType) return 0;
        const float cooldown = tower.summonUnitType->GetAction(UnitActionType::MELEE_ATTACK, 0)->cooldown;
        return Taken(tower.summonDamage) / cooldown + health / 100;
    }

    // How much more a tower does that hurts the same target more with each shot. It has about six seconds for each.
    static float Repeated(const TowerSlugData& slug, float reload) {
        constexpr float SecondsForTarget = 6;
        const float repeats = std::min(SecondsForTarget / reload, static_cast<float>(slug.repetitiveDamageCap));
        return slug.doRepetitiveDamage ? 1 + slug.repetitiveDamageValue * repeats / 2 : 1;
    }

    // A tower defeats enemies who bring 70% of the mana that it cost, which then still has to be of use.
    static float Paid(float manaBonusOnKill) { return 1 + 0.7f * manaBonusOnKill; }

    // The spells of a deck do about half as much in a battle as an archer.
    static float StrengthOfSpells(const Card& card, float cardCooldown) {
        return DamageWhileHeld(cardCooldown, card) / 2;
    }

    // What a card gives for 100 mana, in parts of what its score promises.
    static float Worth(const Card& card, float strength, std::int32_t cost) {
        return strength / static_cast<float>(cost) * 100 / (static_cast<float>(card.Score()) / 100);
    }

    std::vector<const UnitType*> enemies_;
};

constexpr float StrengthFor100Mana = 14.5f, HeroStrengthFor100Mana = 37, DamageFor100Mana = 600, HealthForMana = 10,
                HealthForLife = 200;

auto IsAbout(float value) { return testing::FloatNear(value, value * 0.2f); }

TEST_F(Balance, TowersAndHeroesAreWorthTheirMana) {
    ForEachCard([&](const Card& card) {
        if (card.GetEquipmentType()) return;  // isn't played
        const std::int32_t cost = card.TypeObject().CastingCost();
        EXPECT_LE(cost, 200);  // a level's mana at the start
        EXPECT_GT(cost, 0);
        if (const UnitType* hero = card.GetUnitType()) {
            EXPECT_THAT(Worth(card, Strength(card, *hero), cost), IsAbout(HeroStrengthFor100Mana))
                << "a hero's strength for 100 mana: change the damage or the health";
        }
        const TowerType* tower = card.GetTowerType();
        if (!tower) return;
        EXPECT_TRUE(tower->versusAIHints.HasFlag(VersusAIMask::LAST_RESORT));
        const float reload = tower->reload + tower->reloadRandom / 2;
        const float reach = Reach(tower->minRange, tower->maxRange);
        const TowerSlugData& first = tower->slugs.at(0);
        const float strength = Strength(card, first, ShotPause(*tower, first, reload), reach) *
                                   Repeated(first, reload) * Paid(tower->manaBonusOnKill) +
                               StrengthOfSpells(card, tower->cardCooldown);
        EXPECT_THAT(Worth(card, strength + StrengthOfRaised(*tower, tower->summonHealth), cost),
                    IsAbout(StrengthFor100Mana))
            << "the strength of a new tower for 100 mana: change its damage";

        // With all upgrades that this card has.
        TowerSlugData slug = first;
        float fullReload = reload, fullMinRange = tower->minRange, fullMaxRange = tower->maxRange,
              fullHealth = tower->summonHealth, fullMana = tower->manaBonusOnKill, fullCooldown = tower->cardCooldown;
        std::int32_t fullCost = cost;
        for (const TowerUpgrade& upgrade : tower->upgrades) {
            for (const TowerUpgradeLevel& level : upgrade.levels) {
                if (!level.slugUpgrades.empty()) ApplyUpgrade(slug, level.slugUpgrades[0]);
                fullReload = level.reload.value_or(fullReload);
                fullMinRange = level.rangeMin.value_or(fullMinRange);
                fullMaxRange = level.rangeMax.value_or(fullMaxRange);
                fullHealth = level.summonHealth.value_or(fullHealth);
                fullMana = level.manaBonusOnKill.value_or(fullMana);
                fullCooldown = level.cardCooldown.value_or(fullCooldown);
                fullCost += level.cost;
                EXPECT_GT(level.cost, 0);
            }
        }
        const float fullStrength =
            Strength(card, slug, ShotPause(*tower, slug, fullReload), Reach(fullMinRange, fullMaxRange)) *
                Repeated(slug, fullReload) * Paid(fullMana) +
            StrengthOfSpells(card, fullCooldown);
        EXPECT_THAT(Worth(card, fullStrength + StrengthOfRaised(*tower, fullHealth), fullCost),
                    IsAbout(StrengthFor100Mana))
            << "its strength with all upgrades of this rank: change what they do";
    });
}

// Only of those that strike one point. SpellsTest plays the others.
TEST_F(Balance, SpellsAreWorthTheirMana) {
    ForEachCard([&](const Card& card) {
        const SpellType* spell = card.GetSpellType();
        const CardBaseId id = card.CardDescriptor().base.baseId;
        if (id != CardBaseId::SPELL_METEOR_STRIKE && id != CardBaseId::SPELL_FREEZE) return;
        const float held = DamageWhileHeld(spell->duration, card);
        const float damage = Taken(spell->damage) * static_cast<float>(spell->attacks) + Taken(spell->intervalDamage);
        EXPECT_THAT(Worth(card, (damage + held) * Reached(spell->radius), spell->CastingCost()),
                    IsAbout(DamageFor100Mana));
    });
}

TEST_F(Balance, EnemiesPayForTheirHealth) {
    for (const UnitType* enemy : enemies_) {
        SCOPED_TRACE(enemy->name);
        // Physical damage and magic are equally common. Who is fast is shot at for a shorter time.
        const float taken = 1 - (enemy->resist[DamageType::PHYSICAL] + enemy->resist[DamageType::MAGIC]) / 2;
        const float toughness = enemy->health / taken * enemy->velocity / 30;
        const float mana = toughness / HealthForMana;
        EXPECT_THAT(enemy->manaBonusOnDefeat, testing::FloatNear(mana, std::max(0.5f, mana * 0.2f)));
        EXPECT_EQ(enemy->wards, std::ceil(toughness / HealthForLife));
    }
}

}  // namespace
}  // namespace Qarn

#include "balance/Players.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>
#include <map>
#include <optional>
#include <span>
#include <tuple>
#include <vector>

#include "balance/ShotPause.h"
#include "battle/autoplay/AutoplayController.h"
#include "battle/autoplay/VersusAICluster.h"
#include "battle/deck/BattleCardsController.h"
#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/scripting/CutSceneController.h"
#include "battle/towers/TowerSlotsController.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitModel.h"
#include "battle/units/UnitsController.h"
#include "cards/Card.h"
#include "levels/LevelData.h"
#include "levels/scene/TowerSlot.h"
#include "shell/utils/Geometrics.h"
#include "spells/SpellType.h"

namespace Qarn {

namespace {

using Engine::Vec2;

// What mana can buy.
struct Purchase {
    std::int32_t cost = 0;
    std::function<void()> buy;
    float worth = 0;  // for each point of mana
};

// Has the calls that both other players need.
class BuyingPlayer : public BattlePlayer {
public:
    using BattlePlayer::BattlePlayer;

protected:
    // Calls `consider` with each card of a group that could be played, if there is enough mana.
    void ForEachCard(CardGroup group, auto&& consider) const {
        for (const BattleCard& card : fight_.BattleCardsController().BattleCards()) {
            const bool isOfGroup = card.GetCard().CardDescriptor().base.group == group;
            if (isOfGroup && card.IsCastable(std::numeric_limits<std::int32_t>::max())) consider(card);
        }
    }
    // The same with each upgrade that a tower can still get.
    void ForEachUpgrade(auto&& consider) const {
        for (TowerModel& tower : fight_.TowersController().Towers()) {
            for (std::size_t i = 0; i < Constants::Tower::MAX_TOWER_UPGRADES; ++i) {
                if (const TowerUpgradeLevel* level = tower.GetNextUpgradeLevel(i)) consider(tower, i, *level);
            }
        }
    }

    void Buy(const Purchase& purchase) {
        purchase.buy();
        ++purchases_;
    }

    Purchase TowerAt(const BattleCard& card, TowerSlot& slot) const {
        return Play(card, [this, &card, &slot] { fight_.PlaceTower(card, slot); });
    }
    Purchase HeroAt(const BattleCard& card, const Vec2& position) const {
        return Play(card, [this, &card, position] { fight_.UseActiveHeroCard(card, position); });
    }
    Purchase SpellAt(const BattleCard& card, const Vec2& position) const {
        return Play(card, [this, &card, position] { fight_.UseActiveSpellCard(card, position); });
    }
    Purchase UpgradeOf(TowerModel& tower, std::size_t index, const TowerUpgradeLevel& level) const {
        return {level.cost, [this, &tower, index] { fight_.TowersController().PerformUpgrade(tower, index); }};
    }

private:
    static Purchase Play(const BattleCard& card, auto use) { return {card.GetCard().TypeObject().CastingCost(), use}; }
};

class GreedyPlayer final : public BuyingPlayer {
public:
    GreedyPlayer(FightController& fight, bool isHasty, std::int32_t seed)
        : BuyingPlayer(fight), isHasty_(isHasty), random_(seed) {}

private:
    bool CallsEarly() const override { return isHasty_; }
    void Spend() override {
        while (true) {
            std::vector<Purchase> purchases;
            const auto add = [&](Purchase purchase) {
                if (purchase.cost <= fight_.ManaController().CurrentMana()) purchases.push_back(std::move(purchase));
            };
            ForEachCard(CardGroup::TOWER, [&](const BattleCard& card) {
                for (TowerSlot* slot : fight_.TowerSlotsController().TowerSlots()) add(TowerAt(card, *slot));
            });
            if (!fight_.Level().Paths().empty()) {
                ForEachCard(CardGroup::UNIT, [&](const BattleCard& card) { add(HeroAt(card, PointOnRoad())); });
            }
            ForEachUpgrade([&](auto&&... upgrade) { add(UpgradeOf(upgrade...)); });
            const auto& enemies = fight_.UnitsController().Enemies();
            if (!enemies.empty()) {
                ForEachCard(CardGroup::SPELL, [&](const BattleCard& card) {
                    add(SpellAt(card, enemies[Any(enemies.size())]->LevelPosition()));
                });
            }
            if (purchases.empty()) return;
            Buy(purchases[Any(purchases.size())]);
        }
    }

    std::size_t Any(std::size_t count) { return random_.Next(static_cast<std::int32_t>(count)); }
    Vec2 PointOnRoad() {
        const auto& paths = fight_.Level().Paths();
        const Pathway& path = *paths[Any(paths.size())];
        return path.PointAtDistance(path.TotalLength() * random_.Range(0.1f, 0.9f));
    }

    bool isHasty_;
    Engine::Random random_;
};

// The usual player is one who notices late what happens, and misjudges what helps most.
class CarefulPlayer final : public BuyingPlayer {
public:
    CarefulPlayer(FightController& fight, bool isUsual, std::int32_t seed)
        : BuyingPlayer(fight), isUsual_(isUsual), random_(seed) {}

private:
    // Enemies of one kind who come on one road in one wave.
    struct Herd {
        const UnitType* type;
        const Pathway* path;
        std::int32_t wave;
        float count = 0, firstTime = 0, lastTime = 0;
        float kills = 0;  // how many the towers can defeat, if they shoot at nobody else

        float Seconds() const { return lastTime - firstTime; }
    };

    // Where the targets of a tower can be: not nearer than the first number, and not further than the second.
    struct Ring {
        float min = 0, max = 0;
    };
    static Ring RingOf(const TowerModel& tower) { return {tower.MinRange(), tower.MaxRange()}; }

    void Spend() override {
        constexpr std::int32_t SecondsToNotice = 3;
        if (isUsual_ && random_.Next(SecondsToNotice) > 0) return;
        LookAhead();
        SendHeroes();
        CastSpells();
        while (true) {
            CompareWithTowers();
            Purchase best;
            const auto compare = [&](Purchase purchase, float livesSaved, float extraCost = 0) {
                purchase.worth = livesSaved / (static_cast<float>(purchase.cost) + extraCost);
                if (isUsual_) purchase.worth *= random_.Range(0.2f, 1.0f);
                if (purchase.worth > best.worth) best = std::move(purchase);
            };
            ForEachCard(CardGroup::TOWER, [&](const BattleCard& card) {
                const TowerType& tower = *card.GetCard().GetTowerType();
                for (TowerSlot* slot : fight_.TowerSlotsController().TowerSlots()) {
                    constexpr float SlotCost = 20;  // places are scarce, too
                    const auto kills = [&](const Herd& herd) {
                        const TowerSlugData& slug = tower.slugs.at(0);
                        return Kills(herd, slug, ShotPause(tower, slug, tower.reload), {tower.minRange, tower.maxRange},
                                     slot->LevelPosition());
                    };
                    Purchase purchase = TowerAt(card, *slot);
                    const float paidBack = std::min(tower.manaBonusOnKill * ManaFor(kills), purchase.cost / 2.0f);
                    compare(std::move(purchase), LivesSaved(kills), SlotCost - paidBack);
                }
            });
            ForEachUpgrade([&](TowerModel& tower, std::size_t index, const TowerUpgradeLevel& level) {
                compare(UpgradeOf(tower, index, level), LivesSavedByUpgrade(tower, level));
            });
            if (DeployHero()) continue;
            if (!best.buy || best.cost > fight_.ManaController().CurrentMana()) return;  // saves for it
            Buy(best);
        }
    }

    // Counts the enemies of this wave and the next.
    void LookAhead() {
        herds_.clear();
        const WaveController& waves = fight_.WaveController();
        const std::int32_t first = waves.CurrentWaveIndex();
        const std::int32_t last = waves.IsEndless() ? first : std::min(first + 1, waves.WaveCount() - 1);
        for (std::int32_t i = first; i <= last; ++i) {
            for (const SpawnUnitData& spawn : (i == first ? waves.CurrentWave() : fight_.Level().Waves()[i]).spawns) {
                const auto isOfHerd = [&](const Herd& herd) {
                    return herd.type == spawn.type && herd.path == spawn.path && herd.wave == i;
                };
                auto herd = std::ranges::find_if(herds_, isOfHerd);
                if (herd == herds_.end()) herd = herds_.insert(herd, {spawn.type, spawn.path, i, 0, spawn.time});
                ++herd->count;
                herd->lastTime = spawn.time;
            }
        }
    }

    void CompareWithTowers() {
        for (Herd& herd : herds_) {
            herd.kills = 0;
            for (const TowerModel& tower : fight_.TowersController().Towers()) {
                const TowerSlugData* slug = tower.GetCurrentSlug();
                if (slug)
                    herd.kills += Kills(herd, *slug, ShotPause(tower.Type(), *slug, tower.Type().reload), RingOf(tower),
                                        tower.LevelPosition());
            }
        }
    }

    // Returns how many of a herd a tower defeats while they pass.
    float Kills(const Herd& herd, const TowerSlugData& shot, float reload, const Ring& ring, const Vec2& position) {
        const UnitType& unit = *herd.type;
        const float charged =
            Damage::CalculateAvgDamage(shot.batteryRateDamage) / 2;  // a battery is half full on average
        const float taken = Taken(shot.type, unit, reload) + charged;
        if (taken <= 0) return 0;
        const float sight = RoadInSight(*herd.path, position, ring);
        if (sight <= 0) return 0;
        const float shots = (sight / unit.velocity + herd.Seconds()) / reload;
        return std::min(shots * HitsOf(herd, shot.type) / ShotsFor(unit.health * Power(), taken, shot), herd.count);
    }

    float Power() const { return UnitType::PowerOfLevel(fight_.Level().PowerLevel()); }

    // Returns the health that a hit costs a unit. Whoever is held up by it is hurt by other towers, too.
    float Taken(const SlugType& slug, const UnitType& unit, float reload) const {
        const Damage damage = slug.damage + slug.intervalDamage;
        float taken = 0;
        for (const DamageType type : Engine::Enum::Values<DamageType>()) {
            const float resist = unit.resist[type];
            const float left = std::max(resist - slug.pierce[type], std::min(resist, 0.0f));
            taken += (damage.base[type] + damage.random[type] / 2) * (1 - left);
        }
        constexpr float DamageOfOthers = 4;  // in a second: an archer who shoots at somebody else half of the time
        const float slowed = slug.hasFreezeModifier ? 1 : std::max(-slug.speedModifier, 0.0f);
        const float held = std::min(slug.modDuration, reload) * slowed + slug.teleportBack / unit.velocity;
        return taken + held * DamageOfOthers * (1 - unit.resist[DamageType::PHYSICAL]) * Power();
    }

    // Returns how many shots a unit needs that may do more damage each time.
    static float ShotsFor(float health, float taken, const TowerSlugData& shot) {
        if (!shot.doRepetitiveDamage) return std::ceil(health / taken);
        std::int32_t shots = 0;
        for (; health > 0; ++shots) {
            const auto repeats = static_cast<float>(std::min(shots, shot.repetitiveDamageCap));
            health -= taken * (1 + shot.repetitiveDamageValue * repeats);
        }
        return static_cast<float>(shots);
    }

    // Returns how many enemies a shot hits.
    static float HitsOf(const Herd& herd, const SlugType& slug) {
        float hits = 1, leap = 1;
        for (int i = 0; i < slug.chainCount; ++i) hits += (leap *= slug.chainAmplify) / 2;
        if (slug.blast <= 0) return hits;
        // Those who walk before and behind the target.
        const float length = std::max(herd.Seconds() * herd.type->velocity, 1.0f);
        constexpr float Precision = 0.6f;  // not all of a blast's circle covers the road
        const float others = Precision * std::min(2 * slug.blast / length, 1.0f) * (herd.count - 1);
        // Who is fast is gone before a cannonball lands.
        const bool isHit = slug.isRelative || herd.type->velocity * (slug.time + 0.2f) < slug.blast;
        const float hit = others + (isHit ? 1.0f : 0.0f);
        return slug.blastDamageLimitFactor > 0 ? std::min(hit, slug.blastDamageLimitFactor) : hit;
    }

    // Returns how many lives a tower saves that the others don't. `kills` tells how many of a herd it defeats.
    float LivesSaved(auto&& kills) const {
        constexpr float Steepness = 2;
        float lives = 0;
        for (const Herd& herd : herds_) {
            const auto lost = [&](float killed) { return std::exp(-Steepness * killed / herd.count); };
            lives +=
                static_cast<float>(herd.type->wards) * herd.count * (lost(herd.kills) - lost(herd.kills + kills(herd)));
        }
        return lives;
    }
    // Returns the mana that the next two waves pay for those whom a tower defeats.
    float ManaFor(auto&& kills) const {
        float mana = 0;
        for (const Herd& herd : herds_) mana += kills(herd) * herd.type->manaBonusOnDefeat;
        return mana;
    }
    float LivesSavedByUpgrade(const TowerModel& tower, const TowerUpgradeLevel& level) {
        const TowerSlugData* slug = tower.GetCurrentSlug();
        if (!slug) return 0;
        TowerSlugData better = *slug;
        if (!level.slugUpgrades.empty()) ApplyUpgrade(better, level.slugUpgrades[0]);
        const float reload = tower.Type().reload;
        const float before = ShotPause(tower.Type(), *slug, reload);
        const float after = ShotPause(tower.Type(), better, level.reload.value_or(reload));
        const Ring ring = RingOf(tower);
        const Ring betterRing{level.rangeMin.value_or(ring.min), level.rangeMax.value_or(ring.max)};
        const Vec2 position = tower.LevelPosition();
        return LivesSaved([&](const Herd& herd) {
            return Kills(herd, better, after, betterRing, position) - Kills(herd, *slug, before, ring, position);
        });
    }

    // Returns how much of a road can be seen from a point, without tunnels. Where enemies are slow, it counts more.
    float RoadInSight(const Pathway& path, const Vec2& point, const Ring& ring) {
        const auto [known, isNew] = sight_.try_emplace({&path, point.x, point.y, ring.min, ring.max}, 0.0f);
        constexpr float Step = 20;
        for (float distance = 0; isNew && distance < path.TotalLength(); distance += Step) {
            const Vec2 road = path.PointAtDistance(distance);
            const float sqDistance = Geometrics::AsqDist(road, point);
            const bool isSeen = sqDistance > ring.min * ring.min && sqDistance < ring.max * ring.max &&
                                fight_.Level().Wallgraph().HasLineOfSight(point, road);
            const PathNode& node =
                path.PathNodes()[static_cast<std::size_t>(path.GetPathNodeCoefficientAtDistance(distance).index)];
            if (isSeen && !node.projectileSafe) known->second += Step / node.weight;
        }
        return known->second;
    }

    // Returns where most towers see the roads on which enemies come whom heroes can fight. Of equal places, the one
    // near the exit.
    std::optional<Vec2> PostForHeroes() const {
        std::optional<Vec2> best;
        float most = std::numeric_limits<float>::lowest();
        for (const Herd& herd : herds_) {
            if (herd.type->IsImmune(ImmunityType::MELEE)) continue;
            for (float distance = 80; distance < herd.path->TotalLength() - 80; distance += 20) {
                const Vec2 point = herd.path->PointAtDistance(distance);
                const auto sees = [&](const TowerModel& tower) { return tower.IsInRange(point); };
                const auto seen = static_cast<float>(std::ranges::count_if(fight_.TowersController().Towers(), sees));
                if (seen - distance / 10000 > most) std::tie(best, most) = std::tuple(point, seen - distance / 10000);
            }
        }
        return best;
    }

    // A hero is as good as a tower, but there is only one of him, so he comes after the second tower.
    bool DeployHero() {
        constexpr std::size_t MinTowers = 2;
        const BattleCard* hero = nullptr;
        ForEachCard(CardGroup::UNIT, [&](const BattleCard& card) {
            if (!hero && card.IsCastable(fight_.ManaController().CurrentMana())) hero = &card;
        });
        if (!hero || fight_.TowersController().Towers().size() < MinTowers) return false;
        const std::optional<Vec2> post = PostForHeroes();
        if (post) Buy(HeroAt(*hero, *post));
        return post.has_value();
    }

    static float SecondsLeft(const UnitModel& enemy) { return enemy.Dist() / enemy.Type().velocity; }

    // Heroes stop those who are about to get through, and then go back to where most towers see them.
    void SendHeroes() {
        constexpr float Soon = 20, FarFromPost = 60;
        const UnitsController& units = fight_.UnitsController();
        std::vector<UnitModel*> heroes, last;
        for (UnitModel* hero : units.Heroes()) {
            const bool holdsNobody = hero->Type().IsImmune(ImmunityType::MELEE);
            if (!hero->Dead() && !hero->Frozen() && !holdsNobody) heroes.push_back(hero);
        }
        for (UnitModel* enemy : units.Enemies()) {
            const bool canBeHeld = !enemy->Dead() && !enemy->Safe() && !enemy->Invisible() && enemy->Path() &&
                                   !enemy->Type().IsImmune(ImmunityType::MELEE);
            if (canBeHeld && enemy->Hogs() == 0 && SecondsLeft(*enemy) < Soon) last.push_back(enemy);
        }
        std::ranges::stable_sort(last, {}, [](const UnitModel* enemy) { return SecondsLeft(*enemy); });
        for (UnitModel* enemy : last) {
            if (std::ranges::count(heroes, enemy, &UnitModel::trackedUnit) > 0) continue;
            if (UnitModel* hero = NearestWhoCanStop(*enemy, heroes)) hero->TrackSnappedEnemy(*enemy, units.Enemies());
        }
        const std::optional<Vec2> post = PostForHeroes();
        for (UnitModel* hero : heroes) {
            if (!post || hero->Opponent() || hero->trackedUnit || hero->Busy()) continue;
            if (glm::distance(*post, hero->LevelPosition()) > FarFromPost) hero->Relocate(*post, true, true);
        }
    }

    // Returns a hero who reaches the enemy in time, and isn't needed where he is, or null.
    static UnitModel* NearestWhoCanStop(const UnitModel& enemy, std::span<UnitModel* const> heroes) {
        constexpr float MuchFurther = 150;  // whoever a hero fights may have so much more of his way left
        UnitModel* best = nullptr;
        float nearest = std::numeric_limits<float>::max();
        for (UnitModel* hero : heroes) {
            const UnitModel* other = hero->trackedUnit ? hero->trackedUnit : hero->Opponent();
            if (other && other->Dist() < enemy.Dist() + MuchFurther) continue;
            const float way = glm::distance(hero->LevelPosition(), enemy.LevelPosition());
            const bool jumps = way * way > hero->Type().sqRelocateTeleportThreshold;
            if (way >= nearest || (!jumps && way / hero->Type().velocity > SecondsLeft(enemy))) continue;
            nearest = way;
            best = hero;
        }
        return best;
    }

    // Spells are for crowds, and for enemies who are about to get through. Until the last waves, towers are a better
    // use of mana. The rest is what the card's hints say.
    void CastSpells() {
        constexpr float NearExit = 200;
        constexpr std::int32_t NextTower = 60;  // mana that spells leave for it, unless a herd is about to get through
        constexpr std::ptrdiff_t HerdSize = 5;
        const WaveController& waves = fight_.WaveController();
        const std::int32_t wavesLeft = waves.IsEndless() ? 10 : waves.WaveCount() - waves.CurrentWaveIndex() - 1;
        std::vector<const UnitModel*> all, last;
        for (const UnitModel* enemy : fight_.UnitsController().Enemies()) {
            if (enemy->Dead() || !enemy->Path()) continue;
            all.push_back(enemy);
            if (enemy->Dist() < NearExit) last.push_back(enemy);
        }
        const std::int32_t crowd = !last.empty() ? std::min(1 + wavesLeft, 3) : wavesLeft < 2 ? 3 : 5;
        ForEachCard(CardGroup::SPELL, [&](const BattleCard& card) {
            if (!card.IsCastable(fight_.ManaController().CurrentMana())) return;
            const SpellType& spell = *card.GetCard().GetSpellType();
            const VersusAIHints& hints = spell.versusAIHints;
            if (spell.mana > 0) return Buy(SpellAt(card, Vec2(0)));
            const std::int32_t rest = fight_.ManaController().CurrentMana() - spell.CastingCost();
            if (wavesLeft > 1 && rest < NextTower && std::ssize(last) < HerdSize) return;
            // What holds crowds up is kept for the exit, and before the last waves also what isn't for crowds.
            const bool isForAll = hints.HasFlag(VersusAIMask::LAST_RESORT_ONLY);
            const bool isForExit = hints.HasFlag(VersusAIMask::CLUSTER)
                                       ? spell.duration > 0 && hints.lastResortAffinity >= 1
                                       : isForAll || wavesLeft > 1;
            if (std::ssize(all) < hints.enemyCount) return;
            if (hints.targetAllegiance == Allegiance::DEFENDER) return HelpDefenders(card, crowd);
            if (isForExit && last.empty()) return;
            if (isForAll) return Buy(SpellAt(card, Vec2(0)));
            const VersusAICluster target = LargestCrowd(last.empty() ? all : last, spell);
            // A dear spell has to hit more of them, and a cheap one is worth it for each who is about to get through.
            constexpr std::int32_t ManaForEach = 12, ManaForLast = 8;
            std::int32_t wanted = last.empty() ? crowd : std::min(crowd, spell.CastingCost() / ManaForLast);
            if (hints.HasFlag(VersusAIMask::CLUSTER)) wanted = std::max(wanted, spell.CastingCost() / ManaForEach);
            if (target.count >= wanted) Buy(SpellAt(card, target.center));
        });
    }

    VersusAICluster LargestCrowd(std::span<const UnitModel* const> enemies, const SpellType& spell) const {
        const VersusAIHints& hints = spell.versusAIHints;
        const auto& towers = fight_.TowersController().Towers();
        std::vector<Vec2> points;
        for (const UnitModel* enemy : enemies) {
            if (enemy->Type().IsImmune(ImmunityType::MELEE) && hints.HasFlag(VersusAIMask::IGNORE_FLYERS)) continue;
            // They walk on until the spell works.
            const float way = enemy->Type().velocity * hints.predictFactor;
            const Vec2 point =
                enemy->Opponent() ? enemy->LevelPosition() : enemy->Path()->PointAtDistance(enemy->Dist() - way);
            const auto sees = [&](const TowerModel& tower) { return tower.IsInRange(point); };
            const auto seen = static_cast<std::size_t>(std::ranges::count_if(towers, sees));
            if (hints.HasFlag(VersusAIMask::SUPPORT) && 2 * seen < towers.size()) continue;
            // A spell against the strong finds a crowd in one who costs as many lives.
            const std::int32_t count = hints.HasFlag(VersusAIMask::SNIPER) ? enemy->Type().wards : 1;
            points.insert(points.end(), static_cast<std::size_t>(std::max(count, 1)), point);
        }
        // Helpers, and strikes at one of them, are worth their mana if many are around.
        constexpr float Around = 150;
        const float radius = hints.HasFlag(VersusAIMask::CLUSTER) ? spell.radius : Around;
        return VersusAIClusterUtils::GetLargestCluster(
            VersusAIClusterUtils::GenerateClustersFromPoints(points, radius));
    }

    // Those who fight are worth it where a crowd is around them.
    void HelpDefenders(const BattleCard& card, std::int32_t crowd) {
        constexpr float Around = 100;
        const auto healed = static_cast<float>(card.GetCard().GetSpellType()->healTotal);
        for (const UnitModel* defender : fight_.UnitsController().Defenders()) {
            const auto isNear = [&](const UnitModel* enemy) {
                return !enemy->Dead() &&
                       Geometrics::AsqDist(enemy->LevelPosition(), defender->LevelPosition()) < Around * Around;
            };
            if (!defender->Opponent()) continue;
            if (healed > 0) {
                // The avatar has so much health that he hardly notices it.
                const bool notices = 4 * healed > defender->MaxHealth();
                if (!notices || defender->CurrentHealth() > 0.8f * defender->MaxHealth()) continue;
            } else if (std::ranges::count_if(fight_.UnitsController().Enemies(), isNear) < crowd) {
                continue;
            }
            return Buy(SpellAt(card, defender->LevelPosition()));
        }
    }

    bool isUsual_;
    Engine::Random random_;
    std::vector<Herd> herds_;
    std::map<std::tuple<const Pathway*, float, float, float, float>, float> sight_;  // by road, point and ranges
};

// Acts within the steps of the battle.
class AutoplayPlayer final : public BattlePlayer {
public:
    explicit AutoplayPlayer(FightController& fight) : BattlePlayer(fight) {
        fight.AutoplayController().SetAutoplayOn();
    }

private:
    void Spend() override {
        purchases_ =
            static_cast<int>(fight_.UsedCards().size() + fight_.TowersController().UpgradedTowerCards().size());
    }
};

}  // namespace

std::unique_ptr<BattlePlayer> BattlePlayer::Create(PlayStyle style, FightController& fight, std::int32_t seed) {
    switch (style) {
        case PlayStyle::GREEDY:
        case PlayStyle::HASTY:
            return std::make_unique<GreedyPlayer>(fight, style == PlayStyle::HASTY, seed);
        case PlayStyle::USUAL:
        case PlayStyle::CAREFUL:
            return std::make_unique<CarefulPlayer>(fight, style == PlayStyle::USUAL, seed);
        case PlayStyle::AUTOPLAY:
            return std::make_unique<AutoplayPlayer>(fight);
        default:
            return std::make_unique<BattlePlayer>(fight);
    }
}

void BattlePlayer::Act() {
    if (fight_.CutSceneController().IsPlayingCutscene()) return;
    Spend();
    if (!fight_.BattleStarted() || CallsEarly()) fight_.WaveController().CallWaveButtonClicked();
}

}  // namespace Qarn

#pragma once

#include <string>
#include <vector>

#include "spells/SpellType.h"
#include "support/TestBattle.h"

namespace Qarn {

// What a spell is worth in health that it takes from a column of twelve enemies. A second for which an enemy is held up
// counts 5, and more for stronger cards: a new archer does 8, but he may shoot at somebody else. What a spell does for
// two defenders hardly counts, because towers win a battle without them: a tenth of the health that it gives them,
// and half of the damage that it adds while they fight.
class SpellTrial {
public:
    explicit SpellTrial(TestBattle& battle)
        : battle_(battle),
          walker_(battle.NewType("scml unit/grunt.scml grunt\nhealth 100000\nvelocity 30\nsize 20\n"
                                 "reload 1\nbestiary_ignore\naction melee_attack attack hit_delay 0.45 damage 0 7 2 "
                                 "cooldown 1.5")),
          harmless_(battle.NewType("scml unit/grunt.scml grunt\nhealth 100000\nsize 20\nbestiary_ignore")),
          knight_(TestBattle::TypeOf("npc/chivalric_call")) {
        knight_.health = knight_.spawnHealth = 2 * WOUND;
        withoutSpell_ = Play("", 1, 1);
    }

    float Worth(const std::string& spell, std::int32_t rank = 1, std::int32_t level = 1) {
        const Card& card = battle_.NewCard(CardGroup::SPELL, spell, rank, level);
        if (card.GetSpellType()->modSpeed > 0) {
            return (Play(spell, rank, level, true).health - Play("", 1, 1, true).health) / 2;
        }
        const Result result = Play(spell, rank, level);
        const float held = (result.wayLeft - withoutSpell_.wayLeft) / walker_.velocity;
        return result.health + 0.05f * static_cast<float>(card.Score()) * held;
    }

private:
    static constexpr float WOUND = 5000;

    struct Result {
        float health = 0;   // that was taken or given
        float wayLeft = 0;  // of all enemies together
    };

    Result Play(const std::string& spell, std::int32_t rank, std::int32_t level, bool defendersFight = false) {
        battle_.StartRows();
        std::vector<UnitModel*> enemies, wounded;
        for (int i = 0; i < 12; ++i) {
            enemies.push_back(&battle_.Walker(walker_, {.offset = static_cast<float>(i % 3 - 1) * 25}));
            battle_.Step(0.7f);
        }
        for (const float x : {485.0f, 515.0f}) {
            wounded.push_back(&battle_.Defender(knight_, {x, 700}));
            wounded.back()->HurtDirect(WOUND, HurtType::UNDEFINED, {});
        }
        if (defendersFight) {
            for (const UnitModel* unit : wounded) {
                enemies.push_back(&battle_.Enemy(harmless_, unit->LevelPosition() + Engine::Vec2(10, 0)));
            }
        }
        battle_.Step(6);  // the first enemy has come to 400
        if (!spell.empty()) {
            const Card& card = battle_.NewCard(CardGroup::SPELL, spell, rank, level);
            const bool helps = defendersFight || card.GetSpellType()->healTotal > 0;
            battle_.fight->CastSpellCard(card, Allegiance::DEFENDER,
                                         helps ? Engine::Vec2(500, 700) : Engine::Vec2(420, 384));
        }
        battle_.Step(14);
        Result result;
        for (const UnitModel* enemy : enemies) {
            result.health += enemy->MaxHealth() - enemy->CurrentHealth();
            result.wayLeft += enemy->Dist();
        }
        for (const UnitModel* unit : wounded) result.health += (unit->CurrentHealth() - WOUND) / 10;
        battle_.fight->ResetBattle();
        return result;
    }

    TestBattle& battle_;
    const UnitType& walker_;
    const UnitType& harmless_;
    UnitType knight_;
    Result withoutSpell_;
};

}  // namespace Qarn

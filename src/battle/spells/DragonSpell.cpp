/*
 * Stages the dragon spell as a timeline that starts with the cast. Cast spawns the figure and
 * schedules sounds, effects and strikes with fixed delays, while tweens move the dragon and its
 * shadow and destroy them at the end. Nothing waits for the flight itself, so the delays and the
 * flight duration have to be changed together.
 */
#include "audio/AudioManager.h"
#include "battle/effects/EffectPlayer.h"
#include "battle/hub/FightController.h"
#include "battle/spells/SpellCasting.h"
#include "battle/spells/SpellFigure.h"
#include "cards/Card.h"
#include "engine/base/Chance.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/ObjectTweens.h"
#include "framework/FactoryPart.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/LevelLocationHolder.h"
#include "levels/scene/Roads.h"
#include "levels/scene/SpriteNode.h"
#include "shell/Game.h"
#include "shell/utils/TweenHelper.h"
#include "spells/FlareData.h"

namespace Qarn {

using Engine::Ease, Engine::Vec2, Engine::Vec3;

namespace {

// What differs between the dragons.
struct DragonConfig {
    const char *charMapName, *breathFireEffectName, *groundFireEffectName, *slugTypeName;
};

// The texts are literals, so the pointers stay valid in the delayed callbacks that copy the
// config.
DragonConfig GetConfig(const Card& card) {
    switch (card.CardDescriptor().base.baseId) {
        case CardBaseId::SPELL_DRAGON_GREEN:
            return {"plaguedragon", "dragon_fire_poison", "fire_ground_poison", "dragonfire_poison.slug"};
        case CardBaseId::SPELL_DRAGON_BLACK:
            return {"blackdragon", "dragon_fire_pure", "fire_ground_pure", "dragonfire.slug"};
        default:
            return {"", "dragon_fire", "fire_ground", "dragonfire.slug"};
    }
}

// A dragon swoops down over the point, breathes fire on it, and leaves on the other side.
class SpellDragon final : public ISpell {
    static constexpr const char* FLIGHT_ANIM_NAME = "flight_complete_long";
    // Half of the flight takes 2.6 seconds, so the dragon is at its lowest point shortly after the
    // fire starts at 2.5.
    static constexpr float FLIGHT_DX = 192, FLIGHT_FROM_Y = 512, FLIGHT_TO_Y = 128, FLIGHT_HALF_DURATION = 2.6f;
    static constexpr float BREATH_FIRE_EFFECT_DELAY = 2.5f, BREATH_FIRE_SFX_DELAY = 2.6f;
    // Strike i is launched at 2.8 + 0.2 * i seconds, so three attacks come at 2.8, 3.0 and 3.2.
    static constexpr float LAUNCH_SLUG_DELAY_DELTA = 2.8f, LAUNCH_SLUG_DELAY_MULT = 0.2f;
    static constexpr float GROUND_FIRE_EFFECT_DELAY = 3.1f;
    static constexpr Vec2 MOUTH{-130, 0};  // while it breathes

public:
    void Cast(FightController& fight, const Card& card, Allegiance caster, const Vec2& position) const override {
        const DragonConfig config = GetConfig(card);
        SpellFigure& dragon = SpawnDragon(fight, card, position);
        PlaySounds(fight);
        // The figure is captured by reference, which holds because Fly destroys it only after 5.2
        // seconds. A delay beyond that would reach a destroyed object.
        Later(fight, BREATH_FIRE_EFFECT_DELAY, [&fight, &dragon, config] {
            fight.EffectPlayer().PlayEffect(dragon.Object(), config.breathFireEffectName, MOUTH);
        });
        Later(fight, GROUND_FIRE_EFFECT_DELAY,
              [&fight, config, position] { fight.EffectPlayer().PlayEffect(config.groundFireEffectName, position); });

        const SpellType& spell = *card.GetSpellType();
        // The strikes share this one slug type. Its interval damage and blast come from the spell
        // and must be set before the first strike is launched.
        const std::shared_ptr<SlugType> slug = CopySlug(config.slugTypeName);
        slug->intervalDamage = spell.intervalDamage;
        slug->blast = spell.radius;
        for (std::int32_t i = 0; i < spell.attacks; ++i) {
            Strike(fight, card, AllegianceHelper::DefenderOrEnemy(caster), position, slug,
                   LAUNCH_SLUG_DELAY_DELTA + LAUNCH_SLUG_DELAY_MULT * static_cast<float>(i));
        }
        ScorchGround(fight, spell, position);
    }
    SpellPreview Preview(const Card& card) const override {
        return {.animationName = FLIGHT_ANIM_NAME,
                .offset = {60, 70},
                .scale = 0.45f,
                .scmlPath = "spell/dragon.scml",
                .entityName = "dragon_red",
                .characterMapName = GetConfig(card).charMapName};
    }

private:
    // It comes from the side that is farther away.
    static bool FliesRight(const FightController& fight, const Vec2& position) {
        // A target in the right half is approached from the left edge. The exact middle counts as
        // the left half.
        return position.x > fight.LevelController().battlefield.x / 2;
    }

    // The path runs from high outside the field to a low point in front of the target and up again
    // beyond the other edge.
    SpellFigure& SpawnDragon(FightController& fight, const Card& card, const Vec2& position) const {
        const float direction = FliesRight(fight, position) ? 1.0f : -1.0f;
        // Beyond what wide screens show.
        const float outside = SurroundingsWidth + FLIGHT_DX;
        const float width = fight.LevelController().battlefield.x;
        const float left = -outside, right = width + outside;
        const Vec2 start(direction > 0 ? left : right, position.y + FLIGHT_FROM_Y);
        // The low point lies 192 before the target, seen in the direction of flight. For a target
        // at x = 700 and a flight to the right it is at x = 508, and 128 above the target.
        const Vec2 middle = position + Vec2(-direction * FLIGHT_DX, FLIGHT_TO_Y);
        const Vec2 end(direction > 0 ? right : left, position.y + FLIGHT_FROM_Y);

        SpellFigure& dragon = SpellFigure::Spawn(fight, Preview(card), position, 1);
        // The figure is mirrored when it flies to the right.
        dragon.Object().SetLocalScale({-direction, 1, 1});
        // Replaces the target position that the figure was spawned with.
        dragon.Object().SetLocalPosition(Vec3(start, 0));
        dragon.Play({}, FLIGHT_ANIM_NAME);
        Fly(dragon.Object(), middle, end);
        // The spell works without a shadow, too. If there is one, it stays at the target's height
        // on the ground and shares the dragon's x positions and easing, so it remains below the
        // dragon.
        if (SpriteNode* shadow = fight.SpawnShadowNode("shadow_dragon")) {
            fight.LevelController().AttachShadow(*shadow);
            shadow->Object().SetLocalScale({-direction, 1, 1});
            shadow->Object().SetLocalPosition({start.x, position.y, 0});
            Fly(shadow->Object(), {middle.x, position.y}, {end.x, position.y});
        }
        return dragon;
    }
    // Slows down towards the middle and speeds up again afterwards, so the two halves join without
    // a jerk. The object destroys itself at the end, and callers mustn't use it after twice
    // FLIGHT_HALF_DURATION.
    static void Fly(Engine::SceneObject& object, const Vec2& middle, const Vec2& end) {
        Engine::Sequence()
            .Append(Engine::MoveLocalTo(object, Vec3(middle, 0), FLIGHT_HALF_DURATION).SetEase(Ease::OutSine))
            .Append(Engine::MoveLocalTo(object, Vec3(end, 0), FLIGHT_HALF_DURATION).SetEase(Ease::InSine))
            .AppendCallback(TweenHelper::DestroyCallback(object));
    }

    static void PlaySounds(FightController& fight) {
        constexpr float FLIGHT_SFX_INTERVAL = 0.7f;
        // The flaps come from 0.7 to 4.9 seconds, which is within the 5.2 seconds of the flight.
        for (int i = 1; i <= 7; ++i) {
            Later(fight, FLIGHT_SFX_INTERVAL * static_cast<float>(i),
                  [] { Audio().PlaySfx(SFX::DRAGON_FLAP2, 1, 0.25f); });
        }
        Later(fight, BREATH_FIRE_SFX_DELAY, [] { Audio().PlaySfx(SFX::DRAGON_FIRE); });
    }

    // Leaves four more scorch marks than there are attacks, so even a spell without attacks marks
    // the ground.
    static void ScorchGround(FightController& fight, const SpellType& spell, const Vec2& position) {
        constexpr std::int32_t MIN_ASHES_COUNT = 4;
        for (std::int32_t i = 0; i < spell.attacks + MIN_ASHES_COUNT; ++i) {
            SpriteNode* ashes = fight.SpawnSpriteNode("effect_scorch");
            // When no node can be made, the remaining marks are given up, but the flare is still
            // added.
            if (!ashes) break;
            // The marks are spread half as far vertically as horizontally: a radius of 100 gives
            // up to 50 to the sides and 25 up and down.
            const Vec2 offset(Engine::Chance::Range(-0.5f, 0.5f), Engine::Chance::Range(-0.25f, 0.25f));
            fight.LevelController().AttachRemains(*ashes);
            ashes->Object().SetLocalPosition(Vec3(position + offset * spell.radius, 0));
            // Keeps the mark invisible until its fade-in begins.
            SetAlpha(ashes->Renderer(), 0);
            Engine::Sequence()
                .Append(TweenHelper::FadeIn(ashes->Renderer(), 2.8f, 0.5f))
                .Append(TweenHelper::FadeOut(ashes->Renderer(), 0.5f, 2.5f))
                .AppendCallback(TweenHelper::DestroyCallback(ashes->Object()));
        }
        // The flare needs a world position, while the spell's position is local to the level.
        const Vec3 point = fight.LevelLocationHolder().Object().ToWorld(Vec3(position, 0));
        // The delay equals that of the first strike, so the light comes up when the first slug is
        // launched.
        const FlareSetup flare{.enabled = true,
                               .timeDelay = 2.8f,
                               .timeAttack = 0.3f,
                               .timeConstant = 1.2f,
                               .timeDecay = 0.5f,
                               .intensity = 1,
                               .radius = 140};
        fight.AddFlare(std::make_shared<FlareData>(flare, Vec2(point)));
    }
};

// Card data has to use this name to get the spell.
const Brimwick::FactoryPart<std::string, ISpell> part([](Brimwick::Factory<std::string, ISpell>& spells) {
    spells.RegisterType<SpellDragon>("dragon");
});

}  // namespace

}  // namespace Qarn

/*
 * Takes a unit out of the battle and brings a hero back. Die and Despawn both start with
 * LeaveFight, which sets the health to 0 and so makes Dead() true, then play an animation and end
 * the body through FadeoutBody or AfterDeath. An ordinary unit gives up its view there, while a
 * hero keeps it and pulses as a ghost until Respawn. Fade and ghost share fadeTween_, so Respawn
 * has one tween to stop.
 */
#include <cmath>

#include "audio/AudioManager.h"
#include "battle/effects/EffectPlayer.h"
#include "battle/hub/FightController.h"
#include "battle/hub/QuakeController.h"
#include "battle/slugs/SlugModel.h"
#include "battle/towers/TowersController.h"
#include "battle/units/RevealCirclesController.h"
#include "battle/units/UnitModel.h"
#include "battle/units/UnitModsController.h"
#include "battle/units/views/UnitView.h"
#include "cards/Card.h"
#include "engine/base/Chance.h"
#include "framework/Logging.h"
#include "levels/scene/SpriteNode.h"
#include "shell/Game.h"
#include "spells/FlareData.h"
#include "spells/effects/AliveEffect.h"

// How a unit leaves the battle, and how a hero comes back.
namespace Qarn {

using Brimwick::Logging;
using Engine::Tween;
using Engine::Vec2;

// Health goes to 0 first, so everything called from here on sees a dead unit. Disengage gives back
// the place in the opponent's hogs_, but units that fight this one point to it until they
// disengage themselves.
void UnitModel::LeaveFight() {
    constexpr float HP_BAR_FADEOUT_DURATION = 0.5f;
    currentHealth_ = 0;
    dotInfo_ = {};
    frozen_ = false;
    fight_.ModsController().RemoveMods(*this);
    if (revealCircle) fight_.RevealCirclesController().RemoveRevealCircle(*revealCircle);
    Disengage();
    RemoveEffects();
    shadowTween_.Kill();
    minimizeTween_.Kill();
    if (view_) {
        view_->FadeoutHpBar(HP_BAR_FADEOUT_DURATION);
        view_->SetHeroMarkerVisible(false);
    }
    if (aliveEffect_) aliveEffect_->RunEndSequence();
    if (flareAlive_ && !isHero_) flareAlive_->SetDie();
    if (invisible_) {
        invisible_ = false;
        SetAlpha(1);
    }
}

void UnitModel::RemoveEffects() {
    if (!view_) return;
    fight_.EffectPlayer().RemoveAttachedEffects(view_->EffectsRoot());
    targeters_.clear();
}

void UnitModel::Die(HurtType hurt, const DamageSource& source) {
    // This has to be read before LeaveFight, after which Dead() is true in any case. A unit whose
    // health has already run out explodes as a passive bomber, one that dies with health left as
    // an active bomber.
    const bool explodes = Dead() ? type_->isPassiveBomber : type_->isActiveBomber;
    LeaveFight();
    fight_.ViolentDeath(*this, hurt, source);
    PlayDieSequence(hurt, explodes);
    Logging::ProductionLogFormat("[Unit] Die | UnitType: {0}, HurtType: {1}, SourceCard: {2}", type_->name,
                                 Engine::Enum::Name(hurt),
                                 source.card ? source.card->CardDescriptor().LogName() : "Null");
}

void UnitModel::PlayDieSequence(HurtType hurt, bool explodes) {
    constexpr float SCORCH_VICTORY_DELAY = 2;
    constexpr float BOSS_FALL = 0.55f;  // share of the animation after which a boss hits the ground
    AudioManager& audio = Audio();
    if (isHero_) {
        audio.PlaySfx(SFX::HERO_DIE);
    } else {
        constexpr float MinotaurSize = 22;  // large enemies have deeper voices
        // A size of 22 gives 1, 44 gives 0.5, and 11 would give 2 but is held at 1.5.
        audio.PlaySfx(SFXUtils::DEATH_SFX_NAME, std::clamp(MinotaurSize / static_cast<float>(type_->size), 0.5f, 1.5f));
    }

    if (type_->IsGenericDeath(hurt)) {
        if (view_) view_->SetCharacterActive(false);
        fight_.EffectPlayer().PlayEffect(*this, type_->scorchEffectName, Vec2(0), Flipped());
        fight_.WaveController().SetVictoryDelay(SCORCH_VICTORY_DELAY);
        return FadeoutBody();
    }
    const UnitAction* death = type_->GetDeathAction(hurt, fight_.Random());
    if (!death) return FadeoutBody();

    ForceAnimateOnce(*death);
    const float length = AnimationLength(*death);
    fight_.WaveController().SetVictoryDelay(length);
    if (explodes && type_->bomberSlug) {
        if (flareAlive_) flareAlive_->SetStop();
        auto bomb = std::make_unique<SlugModel>(fight_, CreateSlugSetup(*type_->bomberSlug, *death));
        // The bomb starts and lands at the unit's own position at height 0. If the animation takes
        // 1.2 s and its first hit delay is 0.5, FirstHitTime is 0.6 s.
        bomb->LaunchFrom(levelPosition_, 0, levelPosition_, 0);
        fight_.LaunchSlug(std::move(bomb), FirstHitTime(*death));
    }
    Engine::Sequence dying;
    if (type_->doesDisableTowersOnDeath) {
        dying.InsertCallback(FirstHitTime(*death),
                             {this, [this] { fight_.TowersController().DisableTowersByUnit(*this); }});
    }
    if (type_->boss) dying.InsertCallback(length * BOSS_FALL, {this, &UnitModel::ShakeGround});
    // A negative hurlBegin means no throw. Hurl uses the view unchecked, hence the test here.
    if (death->hurlBegin >= 0 && view_) dying.Insert(length * death->hurlBegin, Hurl(*death, length));
    dying.InsertCallback(length, {this, &UnitModel::FadeoutBody});
    // This becomes the view tween, which Disengage kills, so a Disengage after this line would
    // also cancel the FadeoutBody at the end.
    RunViewTween(dying);
}

void UnitModel::ShakeGround() {
    constexpr float DURATION = 0.5f, AMPLITUDE = 8;
    fight_.EffectPlayer().PlayEffect("boss_falls", levelPosition_);
    fight_.QuakeController().Shake(DURATION, AMPLITUDE);
}

// Throws the dead body through the air, so that it bounces.
Tween UnitModel::Hurl(const UnitAction& death, float length) {
    const float distance = death.hurlDistanceBase + Engine::Chance::Float() * death.hurlDistanceRandom;
    const float height = death.hurlHeightBase + Engine::Chance::Float() * death.hurlHeightRandom;
    const Vec2 way = Mirrored({distance, 0});
    // Each jump is a parabola that is 0 at both ends and reaches the full height halfway. With 2
    // jumps, progress 0.25 gives part 0.5, the top, and progress 0.5 gives part 0, the ground.
    // With 0 jumps the body would only slide, so at least 1 is used. levelPosition_ itself doesn't
    // change.
    const auto moveTo = [this, way, height, jumps = std::max(death.hurlJumps, 1)](float progress) {
        const float jump = progress * static_cast<float>(jumps);
        const float part = jump - std::floor(jump);
        const Vec2 ground = levelPosition_ + way * progress;
        if (shadowNode_) shadowNode_->SetPosition(ground);
        const Vec2 point = ground + Vec2(0, 4 * height * part * (1 - part));
        Engine::SceneObject& object = view_->Object();
        object.SetLocalPosition({point, object.LocalPosition().z});
    };
    return Tween::To([] { return 0.0f; }, moveTo, 1, length * (death.hurlEnd - death.hurlBegin))
        .SetEase(Engine::Ease::Linear)
        .SetTarget(*view_);
}

void UnitModel::Fadeout(Action then) {
    constexpr float FADEOUT_DELAY = 0.75f, FADEOUT_DURATION = 0.75f;
    if (view_) view_->Animatable().Pause();  // the body lies still
    fadeTween_ = Tween::To([] { return 1.0f; }, [this](float alpha) { SetAlpha(alpha); }, 0, FADEOUT_DURATION)
                     .SetDelay(FADEOUT_DELAY)
                     .SetTarget(*this)
                     .OnComplete({this, then});
}

// Heroes come back, and need their figure then.
UnitModel::Action UnitModel::AfterDeath() const {
    return isHero_ ? &UnitModel::PlayRecoverAnimation : &UnitModel::HandBackView;
}

void UnitModel::FadeoutBody() {
    const Action then = AfterDeath();
    type_->noFadeout ? (this->*then)() : Fadeout(then);
}

// Shows the ghost of a hero who will revive.
void UnitModel::PlayRecoverAnimation() {
    constexpr float REVIVE_DURATION = 0.5f;
    constexpr float REVIVE_MIN_OPACITY_FACTOR = 0.25f, REVIVE_MAX_OPACITY_FACTOR = 0.5f;
    ShowCharacter();
    AnimateForever(UnitActionType::RECOVER);
    // Alpha swings between 0.25 and 0.5, 0.5 s each way, until Respawn kills the tween. It
    // bypasses SetAlpha, so the shadow stays as the fade left it.
    fadeTween_ = Tween::To([] { return REVIVE_MIN_OPACITY_FACTOR; },
                           [this](float alpha) {
                               if (view_) view_->Animatable().SetRenderersAlpha(alpha);
                           },
                           REVIVE_MAX_OPACITY_FACTOR, REVIVE_DURATION)
                     .SetEase(Engine::Ease::InOutSine)
                     .SetLoops(Tween::Endless, Engine::Loop::Yoyo)
                     .SetTarget(*this);
}

void UnitModel::ShowCharacter() {
    if (!view_) return;
    view_->SetCharacterActive(true);
    view_->Animatable().UnPause();
}

// The fade tween goes first, or the endless ghost loop would keep overwriting the alpha. Health is
// set before UpdateHpBar and IdleState, so that both find a living unit.
void UnitModel::Respawn() {
    fadeTween_.Kill();
    currentHealth_ = spawnHealth_;
    ShowCharacter();
    SetAlpha(1);
    if (view_) {
        view_->Object().SetLocalScale(Engine::Vec3(1));
        view_->SetHeroMarkerVisible(true);
    }
    UpdateHpBar();
    if (aliveEffect_) aliveEffect_->StartAnimation();
    IdleState();
    if (isHero_) Audio().PlaySfx(SFX::HERO_RESPAWN);
}

void UnitModel::HandleTimedSummon(float dt) {
    if (Dead() || summonTimer <= 0) return;
    summonTimer -= dt;
    if (summonTimer > 0) return;
    constexpr float AFTER_FIGHT = 0.001f;
    if (opponent_ || hogs_ > 0) {
        // A unit in a fight may finish it. The timer has to stay positive, because at 0 or below
        // the first line would return from now on and the unit would never vanish. The next step
        // then asks again.
        summonTimer = AFTER_FIGHT;
    } else {
        summonTimer = -1;
        Despawn();
    }
}

// A dead unit is left alone, so it can't be processed twice. After a despawn animation the body
// skips the fade and goes straight to AfterDeath.
void UnitModel::Despawn() {
    if (Dead()) return;
    LeaveFight();
    fight_.ProcessDead(*this);
    const UnitAction* action = GetAction(UnitActionType::DESPAWN);
    if (!action) return FadeoutBody();
    ForceAnimateOnce(*action, AfterDeath());
}

}  // namespace Qarn

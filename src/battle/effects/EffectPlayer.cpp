/*
 * Turns an effect's name into a scene object on a unit, on a tower, in the level or under some
 * other parent, and plays its sound. The public calls look up the definition and choose the place;
 * they all end in Create, which instantiates the template and records the effect so that
 * ResetBattle can remove it. Attached effects move with their parent and are stacked above each
 * other, while effects in the level stay put and are sorted by depth.
 */
#include "battle/effects/EffectPlayer.h"

#include "battle/BattlePrefabContainer.h"
#include "battle/hub/FightController.h"
#include "battle/towers/TowerModel.h"
#include "battle/towers/TowerView.h"
#include "battle/units/UnitModel.h"
#include "battle/units/views/UnitView.h"
#include "framework/Logging.h"
#include "levels/LevelAssetContainer.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/LevelLocationHolder.h"
#include "shell/GameManager.h"
#include "shell/utils/Geometrics.h"
#include "spells/effects/EffectManager.h"
#include "spells/effects/EffectTemplateCollection.h"

namespace Qarn {

using namespace Engine;

namespace {

// Returns null for an empty name, which quietly means no effect, and for an unknown one, which is
// logged.
const EffectData* FindEffect(std::string_view name) {
    const EffectData* data = GameManager::Instance()->EffectManager()->GetEffectData(name);
    if (!data && !name.empty()) Brimwick::Logging::LogErrorFormat("Failed to get effect data, effect name {0}", name);
    return data;
}

// Returns an empty template if the definition shows nothing.
Template FindTemplate(const EffectData& data, const BattlePrefabContainer& prefabs) {
    // A definition can name several kinds of picture; the figure goes before the animator, and the
    // animator before the particles.
    if (!data.start.name.empty()) return prefabs.ScmlEffectPrefab();
    const EffectTemplateCollection& templates = *GameManager::Instance()->EffectTemplateCollection();
    if (const auto* animator = templates.GetAnimatorEffect(data.animationVectorIndex)) return *animator;
    if (const auto* particles = templates.GetParticleSystemEffect(data.particleSystemIndex)) return *particles;
    return {};
}

// Calls `action` for each effect on a unit or tower.
void ForEachAttached(const SceneObject& parent, auto&& action) {
    for (const auto& child : parent.Children()) {
        // An object that is marked as destroyed can still be among the children, and must not be
        // counted or asked to make way.
        if (child->IsDestroyed()) continue;
        if (auto* effect = child->template Get<IEffect>()) action(*effect);
    }
}

}  // namespace

void EffectPlayer::PlayEffect(std::string_view name, const Vec2& levelPosition, bool flip, float duration) {
    const EffectData* data = FindEffect(name);
    if (!data) return;
    CreateInLevel(*data, levelPosition, {0, 0}, flip, duration);
    PlaySound(*data);
}

// The result is null if the name is unknown, if the unit is dead or ignores the effect, or if the
// definition shows nothing. Callers that keep the pointer have to check it.
IEffect* EffectPlayer::PlayEffect(UnitModel& unit, std::string_view name, float duration) {
    const EffectData* data = FindEffect(name);
    if (!data) return nullptr;
    const Vec2 offset = data->isRelativeToOrigin ? Vec2(0, 0) : unit.Type().center;
    return PlayOnUnit(*data, unit, offset, unit.Flipped(), duration);
}

IEffect* EffectPlayer::PlayEffect(UnitModel& unit, std::string_view name, const Vec2& offset, bool flip,
                                  float duration) {
    const EffectData* data = FindEffect(name);
    return data ? PlayOnUnit(*data, unit, offset, flip, duration) : nullptr;
}

IEffect* EffectPlayer::PlayOnUnit(const EffectData& data, UnitModel& unit, const Vec2& offset, bool flip,
                                  float duration) {
    // This also skips the sound, as nothing of the effect should be noticed.
    if ((unit.Dead() && !data.onDead) || unit.Type().IsIgnoreEffect(data.name)) return nullptr;
    // The offset is mirrored along with the picture: 10 to the right becomes 10 to the left.
    const Vec2 position(flip ? -offset.x : offset.x, offset.y);
    IEffect* effect;
    // An effect with its own depth has to be sorted among the level's objects, so it can't hang on
    // the view. A unit without a view has nothing to hang it on.
    if (data.fakeZ != 0 || !unit.View()) {
        effect = CreateInLevel(data, unit.LevelPosition(), position, flip, duration);
    } else {
        effect =
            Attach(data, unit.View()->EffectsRoot(), position, flip, duration, UnitView::EFFECTS_START_SORTING_ORDER);
        // An explicit z overrides the place in the stack that Attach has chosen.
        if (effect && data.z != 0) effect->SetSortingOrder(data.z);
    }
    if (effect && !data.noScale) {
        SceneObject& object = effect->Object();
        // This comes on top of the effect's baseScale: 2 there and an effectScale of 1.5 here make
        // it 3 times as large.
        object.SetLocalScale(object.LocalScale() * Vec3(unit.Type().effectScale, unit.Type().effectScale, 1));
    }
    // The sound plays even if no object was created, so a definition may consist of a sound alone.
    PlaySound(data);
    return effect;
}

void EffectPlayer::PlayEffect(TowerModel& tower, std::string_view name, float duration) {
    const EffectData* data = FindEffect(name);
    if (!data) return;
    const Vec2 position = data->isRelativeToOrigin ? tower.Type().offset : tower.Type().center;
    if (data->fakeZ != 0) {
        CreateInLevel(*data, tower.LevelPosition(), position, false, duration);
    } else {
        Attach(*data, tower.View().EffectsRoot(), position, false, duration, TowerView::EFFECTS_START_SORTING_ORDER);
    }
    PlaySound(*data);
}

void EffectPlayer::PlayEffect(SceneObject& parent, std::string_view name, const Vec2& position, bool flip,
                              float duration) {
    const EffectData* data = FindEffect(name);
    if (!data) return;
    Create(*data, parent, position, flip, duration);
    PlaySound(*data);
}

IEffect* EffectPlayer::Create(const EffectData& data, SceneObject& parent, const Vec2& position, bool flip,
                              float duration) {
    const Template prefab = FindTemplate(data, fight_.BattlePrefabContainer());
    if (!prefab) return nullptr;
    auto& effect = Instantiate(TemplateOf<IEffect>(prefab), &parent);
    effect.Object().SetLocalPosition(Vec3(position, 0));
    effect.Init(data, flip, duration);
    // Multiplied, not set, so that the scale which the effect has after Init is kept.
    effect.Object().SetLocalScale(effect.Object().LocalScale() * Vec3(data.baseScale, data.baseScale, 1));
    if (!data.start.name.empty()) DarkenAtNight(effect);
    // References to destroyed effects turn null. Dropping them at each new effect keeps the list
    // from growing throughout a long battle.
    std::erase_if(currentEffects_, [](const Ref<IEffect>& ended) { return !ended; });
    currentEffects_.emplace_back(&effect);
    return &effect;
}

// Creates an effect that doesn't move with what stands at `feet`.
IEffect* EffectPlayer::CreateInLevel(const EffectData& data, const Vec2& feet, const Vec2& offset, bool flip,
                                     float duration) {
    SceneObject& parent = fight_.LevelLocationHolder().EffectsParent();
    IEffect* effect = Create(data, parent, feet + offset, flip, duration);
    if (effect) {
        // Depth comes from the feet and not from the offset. Otherwise an effect at a unit's head
        // would be sorted as if it stood further away or nearer than the unit.
        effect->SetSortingOrder(Geometrics::CalcZ(fight_.LevelController().unitZ, feet.y + data.fakeZ));
    }
    return effect;
}

IEffect* EffectPlayer::Attach(const EffectData& data, SceneObject& parent, const Vec2& position, bool flip,
                              float duration, std::int32_t startSortingOrder) {
    // The first effect on a parent gets the start order, and later ones go one above the last
    // child that stays: after one with order 12 comes 13.
    std::int32_t sortingOrder = startSortingOrder;
    ForEachAttached(parent, [&](IEffect& other) {
        // Effects that make way are left out of the count, so the new one can take over their
        // place in the stack.
        if (data.replace && other.Data().EffectName() == data.EffectName()) return other.MakeWay();
        sortingOrder = other.SortingOrder() + 1;
    });
    IEffect* effect = Create(data, parent, position, flip, duration);
    if (!effect) return nullptr;
    effect->SetSortingOrder(sortingOrder);
    DarkenAtNight(*effect);
    return effect;
}

// Figures get dark everywhere, sprites only on units and towers, and particles never.
void EffectPlayer::DarkenAtNight(IEffect& effect) const {
    if (!fight_.LevelController().IsNight() || effect.Data().glow) return;
    effect.SetMaterial(GameManager::Instance()->LevelAssetContainer()->NightMaterial());
}

void EffectPlayer::PlaySound(const EffectData& data) const {
    // A negative id stands for an effect without sound.
    if (data.soundVectorValue < 0) return;
    // The id is copied, so a delayed sound doesn't depend on the definition that was passed in.
    const auto play = [id = data.soundVectorValue] {
        GameManager::Instance()->EffectManager()->SoundVector().Play(id);
    };
    if (data.sfxDelay <= 0) return play();
    Tween::Call(data.sfxDelay, play).SetTarget(fight_);
}

void EffectPlayer::RemoveAttachedEffects(const SceneObject& parent) {
    // Only direct children that are effects are destroyed; other children of the parent stay.
    ForEachAttached(parent, [](IEffect& effect) { Destroy(effect.Object()); });
}

void EffectPlayer::ResetBattle() {
    for (const auto& effect : currentEffects_) {
        // Effects that ended since the last Create are still listed as null references.
        if (effect) Destroy(effect->Object());
    }
    currentEffects_.clear();
}

}  // namespace Qarn

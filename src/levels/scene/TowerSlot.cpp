/*
 * Creates the places for towers and animates their glow. CreateSlots puts one slot under the
 * parent for each tower item and works out the sorting order of its future tower from its height
 * in the level. SwitchGlow stops both tweens before it starts new ones, so the glow can be
 * switched again at any moment.
 */
#include "levels/scene/TowerSlot.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "levels/LevelData.h"
#include "shell/utils/Geometrics.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

using Engine::Tween;
using Engine::Vec3;

ENGINE_COMPONENT(TowerSlot);

namespace {

constexpr float FADE_DURATION = 0.25f;
constexpr float GLOW_SCALE_MIN = 0.6f, GLOW_SCALE_MAX = 1;
constexpr float SCALE_UP_DURATION = 0.35f, SCALE_DOWN_DURATION = 0.65f;
constexpr Engine::Ease SCALE_EASE = Engine::Ease::InOutSine;

}  // namespace

std::vector<TowerSlot*> TowerSlot::CreateSlots(const LevelData& level, const Engine::TemplateOf<TowerSlot>& prefab,
                                               Engine::SceneObject& parent) {
    std::vector<TowerSlot*> slots;
    for (const LevelItemTower& item : level.Items().towerItems) {
        TowerSlot& slot = Instantiate(prefab, &parent);
        slot.Object().SetLocalPosition({item.position, 0});
        slot.towerSortingOrder_ = Geometrics::CalcZ(level.UnitZ(), item.position.y);
        slots.push_back(&slot);
    }
    return slots;
}

Engine::Vec2 TowerSlot::LevelPosition() const { return Object().LocalPosition(); }

void TowerSlot::SwitchGlow(bool active) {
    // A fade-out that kept running would hide the glow at its end, even if it had been switched on
    // again meanwhile.
    glowFadeTween_.Kill();
    glowScaleTween_.Kill();
    if (active) {
        ActivateGlow();
    } else {
        DeactivateGlow();
    }
}

void TowerSlot::ActivateGlow() {
    Engine::SceneObject& object = glow_->Object();
    // The fade-out leaves the object inactive, so it has to be activated again.
    object.SetActive(true);
    Engine::SetAlpha(*glow_, 0);
    glowFadeTween_ = TweenHelper::FadeIn(*glow_, 0, FADE_DURATION);
    object.SetLocalScale(Vec3(GLOW_SCALE_MIN));
    // Grows for 0.35 seconds and shrinks for 0.65, so a pulse takes one second. It ends at the
    // size at which it began, and repeats without a jump.
    glowScaleTween_ = Engine::Sequence()
                          .Append(ScaleTo(object, GLOW_SCALE_MAX, SCALE_UP_DURATION).SetEase(SCALE_EASE))
                          .Append(ScaleTo(object, GLOW_SCALE_MIN, SCALE_DOWN_DURATION).SetEase(SCALE_EASE))
                          .SetLoops(Tween::Endless);
}

void TowerSlot::DeactivateGlow() {
    // The object is deactivated after the fade and not at once, or the glow would vanish suddenly.
    // Its size stays as it was when the pulse was stopped.
    glowFadeTween_ =
        TweenHelper::FadeOut(*glow_, 0, FADE_DURATION).OnComplete({this, [this] { glow_->Object().SetActive(false); }});
}

void TowerSlot::Fields(Engine::FieldReader& f) { f("glow", glow_); }

}  // namespace Qarn

/*
 * Plays no effects: each request is ignored, and the two overloads that return an effect hand back
 * null, so a caller has to check the pointer before it uses the effect.
 */
#include "battle/effects/EffectPlayer.h"

namespace Qarn {
void EffectPlayer::PlayEffect(std::string_view, const Engine::Vec2&, bool, float) {}
IEffect* EffectPlayer::PlayEffect(UnitModel&, std::string_view, float) { return nullptr; }
IEffect* EffectPlayer::PlayEffect(UnitModel&, std::string_view, const Engine::Vec2&, bool, float) { return nullptr; }
void EffectPlayer::PlayEffect(TowerModel&, std::string_view, float) {}
void EffectPlayer::PlayEffect(Engine::SceneObject&, std::string_view, const Engine::Vec2&, bool, float) {}
void EffectPlayer::RemoveAttachedEffects(const Engine::SceneObject&) {}
void EffectPlayer::CompleteSpecificAttachedEffect(IEffect&) {}
void EffectPlayer::Pause() {}
void EffectPlayer::Unpause() {}
void EffectPlayer::ResetBattle() { (void)fight_; }
}  // namespace Qarn

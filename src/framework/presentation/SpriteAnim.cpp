/*
 * Counts down the ends of an animation clip, which arrive through the operation registered in
 * Fields, and then calls back.
 */
#include "framework/presentation/SpriteAnim.h"

#include <utility>

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Brimwick {

ENGINE_COMPONENT(SpriteAnim);

void SpriteAnim::Init(std::int32_t times, Callback onComplete) {
    animateForever_ = times == 0;
    animationTimes_ = times;
    onComplete_ = std::move(onComplete);
}

Engine::SpriteRenderer& SpriteAnim::Renderer() const { return Object().Require<Engine::SpriteRenderer>(); }

void SpriteAnim::HandleAnimationEnd() {
    // With 2 times, the first two ends see 2 and 1, and the third sees 0 and calls back.
    if (!animateForever_ && animationTimes_-- <= 0) onComplete_();
}

void SpriteAnim::Fields(Engine::FieldReader& f) { f.Operation("HandleAnimationEnd", &SpriteAnim::HandleAnimationEnd); }

}  // namespace Brimwick

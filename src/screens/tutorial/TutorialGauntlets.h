#pragma once

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "screens/tutorial/TutorialPointUtils.h"

namespace Engine {
class Image;
}

namespace Qarn {

// Seconds until a hint appears. Players who know what to do have done it by then, and the banner of a new wave has
// gone.
inline constexpr float HintDelay = 1.6f;

// Component of a hand that taps on something.
class TutorialGauntletTap final : public Engine::Component {
public:
    // The hand comes from the right, turned clockwise by the rotation in degrees.
    void Init(TutorialTarget point, float rotation);

    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void Reset();

    Engine::Ref<Engine::Image> tapCircle_;
    Engine::Ref<Engine::SceneObject> gauntletTransform_;
    TutorialTarget point_;
    float delay_ = HintDelay;
};

// Component of a hand that drags something from one place to another. Its parts From and To are at these places.
class TutorialGauntletDrag final : public Engine::Component {
public:
    void StartDragAnimation(TutorialTarget startPoint, TutorialTarget endPoint, float rotation);

    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void Reset();

    Engine::Ref<Engine::Image> gauntletImage_;
    Engine::Ref<Engine::SceneObject> gauntletTransform_;
    TutorialTarget startPoint_, endPoint_;
    float delay_ = HintDelay;
    float way_ = 0;  // how much of it the hand has gone, from 0 to 1
};

}  // namespace Qarn

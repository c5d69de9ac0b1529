/*
 * Blends a graphic's colour from its value at the start to a target over a given time. The
 * constructor wraps the graphic's getter and setter in functions, so one class serves different
 * graphic types. Those functions hold plain references, so graphic_ must be tested before either
 * is called.
 */
#pragma once

#include <functional>
#include <memory>

#include "engine/base/Lerp.h"
#include "engine/scene/Component.h"
#include "framework/tasks/BWTask.h"

namespace Brimwick {

// A task that fades a sprite or a text to another colour. It ends early if the sprite or text is destroyed.
class TaskFade final : public BWTask {
public:
    template <class Graphic>
    TaskFade(Graphic& graphic, float duration, const Engine::Color& to)
        : graphic_(&graphic),
          getColor_([&graphic] { return graphic.GetColor(); }),
          setColor_([&graphic](const Engine::Color& color) { graphic.SetColor(color); }),
          to_(to),
          duration_(duration) {}

    template <class Graphic>
    static std::shared_ptr<TaskFade> FadeIn(Graphic& graphic, float duration) {
        return std::make_shared<TaskFade>(graphic, duration, Engine::Color{1, 1, 1, 1});
    }
    template <class Graphic>
    static std::shared_ptr<TaskFade> FadeOut(Graphic& graphic, float duration) {
        // The target is transparent white, so a tinted graphic also turns whiter while it fades.
        return std::make_shared<TaskFade>(graphic, duration, Engine::Color{1, 1, 1, 0});
    }

protected:
    void DoStart() override {
        BWTask::DoStart();
        // Read at the start and not in the constructor, so colour changes made in between count.
        if (graphic_) from_ = getColor_();
    }
    TickOutput DoUpdateTask(TickInput input) override {
        if (!graphic_) return TickOutput::Done(0);
        elapsed_ += input.dt_;
        // With a duration of 2, an elapsed time of 0.5 gives a quarter of the way. A duration of 0
        // goes straight to the target without a division.
        setColor_(Engine::Lerp(from_, to_, duration_ > 0 ? elapsed_ / duration_ : 1));
        return elapsed_ >= duration_ ? TickOutput::Done() : TickOutput::Continue();
    }

private:
    Engine::Ref<Engine::Component> graphic_;
    std::function<Engine::Color()> getColor_;
    std::function<void(const Engine::Color&)> setColor_;
    Engine::Color from_, to_;
    float duration_;
    float elapsed_ = 0;
};

}  // namespace Brimwick

/*
 * Runs a callback in an endless routine that the component starts.
 */
#include "ui/kit/EachSecond.h"

#include <utility>

#include "engine/async/Routine.h"
#include "engine/scene/SceneObject.h"

namespace Qarn::UI {

static Engine::Routine Repeat(Engine::Component& component, std::function<void()> redraw) {
    for (;;) {
        co_await Engine::RealSeconds(1);
        // Tested after each wait, so seconds in which the component is inactive are skipped and
        // not made up for.
        if (component.IsActiveAndEnabled()) redraw();
    }
}

void EachSecond(Engine::Component& component, std::function<void()> redraw) {
    component.StartRoutine(Repeat(component, std::move(redraw)));
}

}  // namespace Qarn::UI

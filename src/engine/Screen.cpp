/*
 * Keeps the size of the screen in the app's state and tells the root objects of all scenes when it
 * is set.
 */
#include "engine/Screen.h"

#include "engine/ScreenState.h"
#include "engine/scene/Scene.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

int Screen::Width() { return State::Instance().width; }
int Screen::Height() { return State::Instance().height; }
float Screen::Dpi() { return State::Instance().dpi; }

void Screen::Set(int width, int height, float dpi) {
    // The last size and dpi stay in force, and the UI isn't updated.
    if (width <= 0 || height <= 0) return;  // the window is minimized
    State& state = State::Instance();
    state.width = width;
    state.height = height;
    state.dpi = dpi;
    for (auto& scene : Scenes::All()) {
        for (auto& root : scene->Roots()) RectTransform::CanvasChanged(*root);
    }
}

}  // namespace Engine

#include "engine/Screen.h"

#include "engine/scene/Scene.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

void Screen::Set(int width, int height, float dpi) {
    if (width <= 0 || height <= 0) return;  // a window that nobody can see
    width_ = width;
    height_ = height;
    dpi_ = dpi;
    for (auto& scene : Scenes::All()) {
        for (auto& root : scene->Roots()) RectTransform::CanvasChanged(*root);
    }
}

}  // namespace Engine

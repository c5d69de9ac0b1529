#include "engine/Screen.h"

namespace Engine {

void Screen::Set(int width, int height, float dpi) {
    width_ = width;
    height_ = height;
    dpi_ = dpi;
}

}  // namespace Engine

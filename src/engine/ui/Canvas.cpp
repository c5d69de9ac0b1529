#include "engine/ui/Canvas.h"

#include "engine/Screen.h"

namespace Engine {

ENGINE_COMPONENT(Canvas);

Rect Canvas::Area() {
    const Vec2 size{Height * Screen::Size().x / Screen::Size().y, Height};
    return {size * -0.5f, size * 0.5f};
}

}  // namespace Engine

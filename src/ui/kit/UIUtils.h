#pragma once

#include <cstdint>

#include "engine/Screen.h"
#include "engine/base/Enum.h"

namespace Engine {
class Button;
class RectTransform;
class ScrollView;
}  // namespace Engine

namespace Qarn {

ENGINE_ENUM(AspectRatio, std::int32_t, Aspect4by3, Aspect16by9)

class AspectRatioUtils {
public:
    // The shape that the screen is closer to. Layouts for 16:9 are also used on wider screens.
    static AspectRatio GetAspectRatio() {
        return Engine::Screen::Size().x / Engine::Screen::Size().y >= 1.7 ? AspectRatio::Aspect16by9
                                                                          : AspectRatio::Aspect4by3;
    }
};

class UIUtils {
public:
    // Scrolls a list until the item is in the middle, or as far as it goes. The header is above the items.
    static void VerticalScrollRectFocusItem(Engine::ScrollView& list, const Engine::RectTransform& item,
                                            float headerOffset = 0);
    // Scrolls a row in the same way.
    static void HorizontalScrollRectFocusItem(Engine::ScrollView& row, const Engine::RectTransform& item);
    // While the server is asked for what a button does, it can't be tapped, and has an hourglass in place of its icon.
    static void SetWaiting(Engine::Button& button, bool isWaiting);
};

}  // namespace Qarn

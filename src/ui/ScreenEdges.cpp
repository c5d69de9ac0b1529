#include "ui/ScreenEdges.h"

#include <algorithm>

#include "engine/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn {

using namespace Engine;

ENGINE_COMPONENT(ScreenEdges);

// Up to 16:9 screens have straight edges; then the margin grows to that of a phone with 20:9.
void ScreenEdges::Fit() {
    constexpr float Plain = 40, Widest = 150;
    const float aspect = Screen::Size().x / Screen::Size().y;
    const float margin =
        std::clamp(Plain + (aspect - 16.0f / 9) / (20.0f / 9 - 16.0f / 9) * (Widest - Plain), Plain, Widest);
    if (margin == margin_) return;
    margin_ = margin;
    auto& rect = Object().GetRectTransform();
    rect.SetOffsets({margin, rect.OffsetMin().y}, {-margin, rect.OffsetMax().y});
}

}  // namespace Qarn

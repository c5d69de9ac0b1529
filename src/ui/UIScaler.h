#pragma once

#include <cstdint>

#include "engine/base/Enum.h"
#include "engine/scene/Component.h"

namespace Engine {
class RectTransform;
}

namespace Qarn {

// Component that makes its object smaller on tablets, where everything is larger than on phones.
class UIScaler final : public Engine::Component {
public:
    ENGINE_NESTED_ENUM(ScaleType, std::int32_t, Scale, SizeDelta)

    // Size of UI elements relative to those on a phone, at most 1.
    static float ScaleFactor();
    // The same for a screen of this size in inches.
    static float ScaleFactorFor(float width, float height);

    // Multiply the distances from the anchors by the factor, or by 2 minus the factor.
    static void ScaleRectTransformOffset(Engine::RectTransform& rect, bool inverted = false);
    static void ScaleRectTransformYOffset(Engine::RectTransform& rect, bool inverted = false);

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    ScaleType scaleType_ = ScaleType::Scale;
    bool scaleX_ = true, scaleY_ = true;
    bool inverse_ = false;  // enlarges on tablets instead
};

}  // namespace Qarn

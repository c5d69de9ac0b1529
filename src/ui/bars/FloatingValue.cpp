#include "ui/bars/FloatingValue.h"

#include <fmt/format.h>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn {

using Engine::Color, Engine::Label, Engine::RectTransform, Engine::Sequence, Engine::Tween;

ENGINE_COMPONENT(FloatingValue);

namespace {

struct Look {
    Color color;
    float size;
    float slideDistance, duration;
};

constexpr Look SPENT_MANA{{1, 80 / 255.0f, 80 / 255.0f, 1}, 48, -70, 1};
constexpr Look BONUS_MANA{{1, 1, 1, 1}, 64, 350, 3};
constexpr Look GAINED_RESULTS{{80 / 255.0f, 1, 80 / 255.0f, 1}, 48, 0, 0};

constexpr float GAINED_RESULTS_SCALE_MIN = 1, GAINED_RESULTS_SCALE_MAX = 1.2f, GAINED_RESULTS_SCALE_DURATION = 0.2f;
constexpr float GAINED_RESULTS_PAUSE_INTERVAL = 1.5f;

const Look& LookOf(FloatingValueType type) {
    switch (type) {
        case FloatingValueType::SPENT_MANA:
            return SPENT_MANA;
        case FloatingValueType::BONUS_MANA:
            return BONUS_MANA;
        default:
            return GAINED_RESULTS;
    }
}

Tween Fade(Label& text, float alpha, float duration) {
    Color color = text.GetColor();
    color.a = alpha;
    return Tween::To(text, &Label::GetColor, &Label::SetColor, color, duration);
}

Tween Scale(Engine::SceneObject& object, float scale, float duration) {
    return Tween::To(object, &Engine::SceneObject::LocalScale, &Engine::SceneObject::SetLocalScale, Engine::Vec3(scale),
                     duration);
}

}  // namespace

void FloatingValue::Init(std::int32_t value, FloatingValueType type, const Engine::Vec2& startPosition) {
    const Look& look = LookOf(type);
    text_->SetText(value < 1 ? fmt::format("{}", value) : fmt::format("+{}", value));
    text_->SetColor(look.color);
    text_->SetSize(look.size);
    RectTransform& rect = Object().GetRectTransform();
    rect.SetAnchoredPosition(startPosition);

    Sequence sequence;
    sequence.SetRealTime();
    if (type == FloatingValueType::GAINED_RESULTS) {
        Color transparent = look.color;
        transparent.a = 0;
        text_->SetColor(transparent);
        Object().SetLocalScale(Engine::Vec3(GAINED_RESULTS_SCALE_MAX));
        sequence.Append(Scale(Object(), GAINED_RESULTS_SCALE_MIN, GAINED_RESULTS_SCALE_DURATION));
        sequence.Join(Fade(*text_, 1, GAINED_RESULTS_SCALE_DURATION));
        sequence.AppendPause(GAINED_RESULTS_PAUSE_INTERVAL);
        sequence.Append(Scale(Object(), GAINED_RESULTS_SCALE_MAX, GAINED_RESULTS_SCALE_DURATION));
        sequence.Join(Fade(*text_, 0, GAINED_RESULTS_SCALE_DURATION));
    } else {
        sequence.Append(Tween::AxisTo<1>(rect, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                                         startPosition.y + look.slideDistance, look.duration));
        sequence.Join(Fade(*text_, 0, look.duration).SetEase(Engine::Ease::InQuad));
    }
    sequence.OnComplete({this, [this] { Destroy(Object()); }});
}

void FloatingValue::Fields(Engine::FieldReader& f) { f("text", text_); }

}  // namespace Qarn

/*
 * Shows a number for a moment and then destroys its own object. Init takes colour, size and
 * movement from the type and builds one sequence: mana slides and fades, while gained results
 * shrink into place, wait and fade. Don't keep a pointer to the object beyond the end of the
 * sequence.
 */
#include "ui/bars/FloatingValue.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/layout/RectTransform.h"
#include "localization/FormatUtils.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

using Engine::Color, Engine::RectTransform, Engine::Sequence, Engine::Tween;

ENGINE_COMPONENT(FloatingValue);

namespace {

struct Look {
    Color color;
    float size;
    float slideDistance, duration;
};

constexpr Look SPENT_MANA{{1, 80 / 255.0f, 80 / 255.0f, 1}, 48, -70, 1};
constexpr Look BONUS_MANA{{1, 1, 1, 1}, 64, 350, 3};
// The two zeros aren't used, as gained results don't slide and take their times from the constants
// below.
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

}  // namespace

void FloatingValue::Init(std::int32_t value, FloatingValueType type, const Engine::Vec2& startPosition) {
    const Look& look = LookOf(type);
    // 5 becomes +5, while 0 and negative numbers get no prefix here.
    text_->SetText((value < 1 ? "" : "+") + FormatUtils::FormatNumber(value));
    text_->SetColor(look.color);
    text_->SetSize(look.size);
    RectTransform& rect = Object().GetRectTransform();
    rect.SetAnchoredPosition(startPosition);

    Sequence sequence;
    if (type == FloatingValueType::GAINED_RESULTS) {
        // Starts transparent and at 1.2, so that it settles to 1 while it fades in. The whole
        // sequence takes 0.2 + 1.5 + 0.2 = 1.9 seconds.
        SetAlpha(*text_, 0);
        Object().SetLocalScale(Engine::Vec3(GAINED_RESULTS_SCALE_MAX));
        sequence.Append(TweenHelper::ScaleFadeInTo(*text_, GAINED_RESULTS_SCALE_MIN, 0, GAINED_RESULTS_SCALE_DURATION));
        sequence.AppendPause(GAINED_RESULTS_PAUSE_INTERVAL);
        sequence.Append(TweenHelper::ScaleFadeOut(*text_, 0, GAINED_RESULTS_SCALE_DURATION, GAINED_RESULTS_SCALE_MAX));
    } else {
        // The distance is added to the start: from y = 100, spent mana ends at 30 and bonus mana
        // at 450.
        sequence.Append(Tween::AxisTo<1>(rect, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                                         startPosition.y + look.slideDistance, look.duration));
        // Runs along with the slide. InQuad starts slowly: after half the time only a quarter of
        // the fade is done, so the number stays readable for longer.
        sequence.Join(TweenHelper::FadeOut(*text_, 0, look.duration).SetEase(Engine::Ease::InQuad));
    }
    sequence.OnComplete(TweenHelper::DestroyCallback(Object()));
}

void FloatingValue::Fields(Engine::FieldReader& f) { f("text", text_); }

}  // namespace Qarn

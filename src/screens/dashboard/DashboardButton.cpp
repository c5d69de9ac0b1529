#include "screens/dashboard/DashboardButton.h"

#include <utility>

#include "cards/affinity/AffinityDescriptor.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "ui/kit/RedBadge.h"

namespace Qarn {

ENGINE_COMPONENT(DashboardButton);

void DashboardButton::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this, [this] { mode_.open(); });
}

void DashboardButton::Init(DashboardMode mode) {
    mode_ = std::move(mode);
    Object().SetName(mode_.name);
    Object().Require<Engine::Button>().SetGrey(!mode_.isOpen);
    Part<Engine::Image>("Icon").SetSprite(Engine::Sprite::Find(mode_.icon));
    Part("Done").SetActive(mode_.isDone);
    Part<UI::RedBadge>("Badge").Draw(mode_.isNew && !mode_.isDone);
    if (mode_.isNew) Part<UI::RedBadge>("Badge").SetBadgeText("!");
    Part("Affinity").SetActive(mode_.affinity.has_value());
    if (mode_.affinity) {
        Part<Engine::Image>("Affinity")
            .SetSprite(Engine::Sprite::Find("ui/" + std::string(GetAffinityDescriptor(*mode_.affinity).iconName)));
    }
    Part("CardPool").SetActive(mode_.hasCardPool);
    Part("Day").SetActive(mode_.day > 0);
    Part<Engine::Label>("Day/Text").SetKey({"APP_UI_ATTENDANCE_REWARDS_DAY"}, {mode_.day});
    DrawTime();
}

bool DashboardButton::DrawTime() {
    auto& text = Part<Engine::Label>("Number");
    if (mode_.requiredLevel > 0) {
        text.SetKey({"UI_GENERIC_LEVEL"}, {mode_.requiredLevel});
        return false;
    }
    text.Object().SetActive(static_cast<bool>(mode_.time));
    if (!mode_.time) return false;
    const Engine::TimeSpan left = mode_.time();
    text.SetMarkup(FormatUtils::FormatTimeSpan(left).text);
    return left <= Engine::TimeSpan();
}

}  // namespace Qarn

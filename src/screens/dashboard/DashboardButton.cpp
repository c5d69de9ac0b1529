/*
 * Draws one home screen button from a DashboardMode and opens that mode on a click. Init stores
 * the mode and sets up all parts, then calls DrawTime, which can be called again by itself to
 * refresh the remaining time.
 */
#include "screens/dashboard/DashboardButton.h"

#include <utility>

#include "cards/affinity/AffinityDescriptor.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "ui/clans/ClanEmblem.h"
#include "ui/kit/RedBadge.h"

namespace Qarn {

ENGINE_COMPONENT(DashboardButton);

void DashboardButton::OnCreate() {
    // Reads mode_ at the time of the click, so a later Init changes what opens. Init has to come
    // before the first click.
    Object().Require<Engine::Button>().Clicked.Add(this, [this] { mode_.open(); });
}

void DashboardButton::Init(DashboardMode mode) {
    mode_ = std::move(mode);
    Object().SetName(mode_.name);
    // Affinity and emblem keep their colours, so that players can make plans.
    const Engine::Color color = mode_.isOpen ? Engine::Color() : Engine::Color{0.6f, 0.6f, 0.6f, 1};
    Object().Require<Engine::Image>().SetColor(color);
    Object().Require<Engine::Image>().SetSprite(Engine::Sprite::Find(mode_.background));
    Part<Engine::Image>("Icon").SetColor(color);
    Part<Engine::Image>("Icon").SetSprite(Engine::Sprite::Find(mode_.icon));
    Part<Engine::Label>("Title").SetKey({mode_.title.textKey}, mode_.title.textArgs);
    Part("Lock").SetActive(!mode_.isOpen);  // the time is until it opens
    Part("Done").SetActive(mode_.isDone);
    // A finished mode gets no badge, even if it is new.
    Part<UI::RedBadge>("Badge").Draw(mode_.isNew && !mode_.isDone);
    if (mode_.isNew) Part<UI::RedBadge>("Badge").SetBadgeText("!");
    Part("Affinity").SetActive(mode_.affinity.has_value());
    if (mode_.affinity) {
        Part<Engine::Image>("Affinity")
            .SetSprite(Engine::Sprite::Find("ui/" + std::string(GetAffinityDescriptor(*mode_.affinity).iconName)));
    }
    Part("Emblem").SetActive(!mode_.emblem.empty());
    if (!mode_.emblem.empty()) Part<ClanEmblem>("Emblem").InitFromString(mode_.emblem);
    Part("CardPool").SetActive(mode_.hasCardPool);
    Part("Day").SetActive(mode_.day > 0);
    Part<Engine::Label>("Day/Text").SetKey({"APP_UI_ATTENDANCE_REWARDS_DAY"}, {mode_.day});
    DrawTime();
}

// One label serves three uses: a required level comes first, then a fixed text, then the time
// left.
bool DashboardButton::DrawTime() {
    auto& text = Part<Engine::Label>("Number");
    const Engine::TimeSpan left = mode_.time ? mode_.time() : Engine::TimeSpan();
    if (mode_.requiredLevel > 0) {
        text.SetKey({"UI_GENERIC_LEVEL"}, {mode_.requiredLevel});
    } else if (!mode_.textKey.empty()) {
        text.SetKey({mode_.textKey});
    } else {
        const bool isFarAway = left.Days() >= 10;  // hours don't matter then, and wouldn't fit in some languages
        text.SetMarkup(mode_.time ? FormatUtils::FormatTimeSpan(left, isFarAway).text : "");
    }
    // Without a time function, left is zero, which would look like a time that has run out; hence
    // the first check. The result doesn't depend on which text is shown.
    return mode_.time && left <= Engine::TimeSpan();
}

}  // namespace Qarn

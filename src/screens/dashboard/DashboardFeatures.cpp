/*
 * Shows the banners as pages that turn by themselves. Rebuild throws the old pages away and makes
 * one for each feature; after that OnUpdate counts down to the next turn, and a callback each
 * second rewrites the texts that are countdowns. The callback uses plain pointers to labels on the
 * pages, so the pages and countdowns_ must always be replaced together.
 */
#include "screens/dashboard/DashboardFeatures.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/PageView.h"
#include "framework/extensions/EngineExtensions.h"
#include "ui/kit/EachSecond.h"

namespace Qarn {

ENGINE_COMPONENT(DashboardFeatures);

static constexpr float SwitchInterval = 8, FreezeInterval = 30;
static constexpr Engine::Color TitleColor{0.88f, 0.88f, 0.125f, 1};

void DashboardFeatures::OnCreate() {
    // The longer delay replaces whatever was left of the current one, and after it the usual
    // interval applies again.
    pages_->DragBegan.Add(this, [this] { featureUpdateDelay_ = FreezeInterval; });
    UI::EachSecond(*this, [this] {
        for (const auto& [label, countdown] : countdowns_) {
            const Brimwick::LocTextConfig text = countdown();
            label->SetKey({text.textKey}, text.textArgs);
        }
    });
}

void DashboardFeatures::Rebuild(const std::vector<DashboardFeature>& features) {
    // The old pages go at once, which leaves the pointers in countdowns_ dangling until it is
    // cleared below. Nothing in between may use them.
    for (Engine::SceneObject* page : pages_->RemoveAllPages()) DestroyNow(*page);
    Brimwick::Extensions::DestroyChildrenImmediate(Part("Dots"));
    countdowns_.clear();
    featureUpdateDelay_ = SwitchInterval;
    currentFeature_ = 0;
    for (const DashboardFeature& feature : features) {
        // A single banner has nothing to turn to, so it gets no dot.
        if (features.size() > 1) Instantiate(Engine::Template::Require("ui/controls/PageDot"), &Part("Dots"));
        Engine::SceneObject& banner = Instantiate(featurePrefab_, &pages_->Content().Object());
        banner.Part<Engine::Image>("Picture").SetSprite(Engine::Sprite::Find(feature.picture));
        const auto write = [&](const char* line, const Brimwick::LocTextConfig& text) {
            banner.Part(line).SetActive(!text.textKey.empty());
            if (!text.textKey.empty()) banner.Part<Engine::Label>(line).SetKey({text.textKey}, text.textArgs);
        };
        write("Title", feature.title);
        // A name below it is the more important line.
        if (!feature.title.textKey.empty() && !feature.subtitle.textKey.empty()) {
            banner.Part<Engine::Label>("Title").SetColor(TitleColor);
        }
        write("Subtitle", feature.subtitle);
        // The countdown is asked right away, or the line would stay without its text until the
        // next second. This first answer also decides whether the line is shown at all; later ones
        // only change its words.
        write("Text", feature.countdown ? feature.countdown() : feature.text);
        if (feature.countdown) countdowns_.push_back({&banner.Part<Engine::Label>("Text"), feature.countdown});
        banner.Part("Badge").SetActive(!feature.badge.empty());
        banner.Part<Engine::Label>("Badge/Text").SetText(feature.badge);
        // A banner that only informs can't be pressed.
        banner.Require<Engine::Button>().SetInteractable(static_cast<bool>(feature.navigate));
        if (feature.navigate) banner.Require<Engine::Button>().Clicked.Add(this, feature.navigate);
    }
    Object().SetActive(!features.empty());
    pages_->ShowPage(0);
}

void DashboardFeatures::OnUpdate(float dt) {
    // Also keeps the remainder below from dividing by zero when there are no pages.
    if (pages_->PageCount() < 2) return;
    featureUpdateDelay_ -= dt;
    if (featureUpdateDelay_ >= 0) return;
    featureUpdateDelay_ = SwitchInterval;
    // With three pages the turns go 0, 1, 2 and then 0 again.
    currentFeature_ = (currentFeature_ + 1) % pages_->PageCount();
    pages_->GoTo(currentFeature_);
}

void DashboardFeatures::Fields(Engine::FieldReader& f) { f("pages", pages_)("featurePrefab", featurePrefab_); }

}  // namespace Qarn

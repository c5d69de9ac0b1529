#include "screens/dashboard/DashboardFeatures.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/PageView.h"

namespace Qarn {

ENGINE_COMPONENT(DashboardFeatures);

static constexpr float SwitchInterval = 8, FreezeInterval = 30;

void DashboardFeatures::OnCreate() {
    pages_->DragBegan.Add(this, [this] { featureUpdateDelay_ = FreezeInterval; });
}

void DashboardFeatures::Rebuild(const std::vector<DashboardFeature>& features) {
    for (Engine::SceneObject* page : pages_->RemoveAllPages()) DestroyNow(*page);
    currentFeatureIndex_ = 0;
    featureUpdateDelay_ = SwitchInterval;
    for (const DashboardFeature& feature : features) {
        Engine::SceneObject& banner = Instantiate(featurePrefab_, &pages_->Content().Object());
        banner.Part<Engine::Image>("Picture").SetSprite(Engine::Sprite::Find(feature.picture));
        const auto write = [&](const char* line, const Engine::TextKey& key, const Engine::TextArguments& arguments) {
            banner.Part(line).SetActive(!key.name.empty());
            if (!key.name.empty()) banner.Part<Engine::Label>(line).SetKey(key, arguments);
        };
        write("Title", feature.title, {});
        write("Subtitle", feature.subtitle, {});
        write("Text", feature.text, feature.arguments);
        banner.Require<Engine::Button>().SetInteractable(static_cast<bool>(feature.navigate));
        if (feature.navigate) banner.Require<Engine::Button>().Clicked.Add(this, feature.navigate);
    }
    Object().SetActive(!features.empty());
    pages_->ShowPage(0);
}

void DashboardFeatures::OnUpdate(float dt) {
    if (pages_->PageCount() < 2) return;
    featureUpdateDelay_ -= dt;
    if (featureUpdateDelay_ >= 0) return;
    featureUpdateDelay_ = SwitchInterval;
    currentFeatureIndex_ = (currentFeatureIndex_ + 1) % pages_->PageCount();
    pages_->GoTo(currentFeatureIndex_);
}

void DashboardFeatures::Fields(Engine::FieldReader& f) { f("pages", pages_)("featurePrefab", featurePrefab_); }

}  // namespace Qarn

#pragma once

#include <vector>

#include "engine/templates/Template.h"
#include "screens/dashboard/DashboardFeature.h"

namespace Engine {
class PageView;
}

namespace Qarn {

// Component of the home screen's banners. They take turns by themselves, but leave the player time to read one after
// dragging them.
class DashboardFeatures final : public Engine::Component {
public:
    void Rebuild(const std::vector<DashboardFeature>& features);

    void OnCreate() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::PageView> pages_;
    Engine::Template featurePrefab_;
    int currentFeatureIndex_ = 0;   // the last page that came by itself
    float featureUpdateDelay_ = 0;  // in seconds
};

}  // namespace Qarn

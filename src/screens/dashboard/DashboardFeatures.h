#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/templates/Template.h"
#include "screens/dashboard/DashboardFeature.h"

namespace Engine {
class Label;
class PageView;
}  // namespace Engine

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
    std::vector<std::pair<Engine::Label*, std::function<Brimwick::LocTextConfig()>>> countdowns_;
    float featureUpdateDelay_ = 0;  // in seconds
    int currentFeature_ = 0;        // whose turn it is, even if the player has gone to another one
};

}  // namespace Qarn

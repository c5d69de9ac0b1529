#pragma once

#include <memory>
#include <vector>

#include "engine/templates/Template.h"
#include "screens/MenuGameStateController.h"
#include "screens/scavenge/ScavengeItemView.h"

namespace Qarn {

// The places where players find something without a fight. It can mark those that have what the player looks for:
// ScavengeGameStateData.
class ScavengeGameStateController final : public MenuGameStateController {
public:
    void ObtainData(const std::shared_ptr<IGameStateData>& data) override;
    void ShowMenu() override;
    void HideMenu() override;

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void AddPlaces();
    void UpdateScavengeItems() const;
    void StartItemFocus(const ScavengeGameStateData& wanted) const;
    void SnapTo(const ScavengeItemView& item) const;
    static void OnScavengeItemClicked(const GameConfigs::LibScavengeLevel& level);

    Engine::TemplateOf<ScavengeItemView> scavengeItemViewPrefab_;
    std::vector<ScavengeItemView*> scavengeItemViews_;     // in the order of the configuration
    std::shared_ptr<const ScavengeGameStateData> wanted_;  // null if the player looks for nothing special
};

}  // namespace Qarn

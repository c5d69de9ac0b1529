#pragma once

#include <vector>

#include "engine/templates/Template.h"
#include "framework/events/Slot.h"
#include "screens/MenuGameStateController.h"

namespace Engine {
class Image;
class PageView;
}  // namespace Engine

namespace Qarn {

class CampaignButtonOnClickEvent;
class CampaignIsland;
namespace GameConfigs {
struct LibCampaign;
}

// Islands in the sky, with the campaigns that the player can choose.
class CampaignsGameStateController final : public MenuGameStateController {
public:
    void ShowMenu() override;

    // --- For the tutorial
    void SetScrollingEnabled(bool isEnabled);
    // Names the flag of the second island. While another island is in view, the button that leads there has this name.
    void AttachUIObjectIds();

    void OnCreate() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void CreateIslands();
    // Shows the difficulty, and the campaigns that it has.
    void DrawDifficultySwitch();
    void DrawCampaigns();
    // Shows the button that leads to the campaign in view, unless it is locked.
    void DrawPlay();
    void DrawPagingAttentionGrabber();
    void HandlePageChanged(int page);
    void HandleCampaignSelected(const CampaignButtonOnClickEvent& event);
    static void ExplainLock(const GameConfigs::LibCampaign& campaign);
    // Blends the colours of the islands that are in view.
    void UpdateColors();

    Engine::Ref<Engine::PageView> pages_;
    Engine::Ref<Engine::Image> sky_, surrounding_;
    Engine::TemplateOf<CampaignIsland> islandPrefab_;
    std::vector<Engine::Ref<CampaignIsland>> islands_;
    bool isExplained_ = false;  // the tutorial shows the way to the second island
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn

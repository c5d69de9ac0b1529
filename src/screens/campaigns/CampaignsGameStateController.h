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

    // For the tutorial. FindFirstCampaignButton returns null if the island has no campaign.
    void SetScrollingEnabled(bool isEnabled);
    Engine::SceneObject* FindFirstCampaignButton(std::size_t island) const;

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
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn

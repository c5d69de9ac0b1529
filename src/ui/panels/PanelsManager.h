#pragma once

#include "engine/templates/Template.h"
#include "framework/SceneSingleton.h"

namespace Qarn {

class BottomButtonsPanel;
class TopPanel;
struct TopPanelConfig;

// Lends the panels at the upper and lower edge to the screen that the player sees. There is one of each, so that it
// stays where it is while the player moves from screen to screen, and goes on counting. The lobby's screens borrow them
// by themselves: see MenuGameStateController.
//
//   PanelsManager::Instance()->TopPanel().FreezeResourceBars();
class PanelsManager final : public Brimwick::SceneSingleton<PanelsManager> {
public:
    Qarn::TopPanel& TopPanel();
    Qarn::BottomButtonsPanel& BottomButtonsPanel();

    // Moves the panel into a menu, in front of what is there, and shows it. The menu has to return it before it is
    // hidden or destroyed. If another menu takes the top panel meanwhile, this one has to borrow it again.
    void AddTopPanel(Engine::SceneObject& menu, const TopPanelConfig& config, bool animate = true);
    void AddBottomButtonsPanel(Engine::SceneObject& menu, bool animate = true);
    // A returned panel slides out, even if the menu is gone by then. Does nothing if nobody has borrowed it.
    void ReturnTopPanel(bool animate = true);
    void ReturnBottomButtonsPanel(bool animate = true);
    void ReturnAllPanelsImmediate();

    void Fields(Engine::FieldReader& f) override;

private:
    template <class Panel>
    Panel& CreateHidden(const Engine::TemplateOf<Panel>& prefab);

    Engine::TemplateOf<Qarn::TopPanel> topPanelPrefab_;
    Engine::TemplateOf<Qarn::BottomButtonsPanel> bottomButtonsPanelPrefab_;
    Engine::Ref<Qarn::TopPanel> topPanel_;
    Engine::Ref<Qarn::BottomButtonsPanel> bottomButtonsPanel_;
};

}  // namespace Qarn

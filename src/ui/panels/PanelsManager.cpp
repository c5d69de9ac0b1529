#include "ui/panels/PanelsManager.h"

#include "engine/templates/FieldReader.h"
#include "ui/panels/BottomButtonsPanel.h"
#include "ui/panels/TopPanel.h"

namespace Qarn {

using Engine::Keep;

ENGINE_COMPONENT(PanelsManager);

template <class Panel>
Panel& PanelsManager::CreateHidden(const Engine::TemplateOf<Panel>& prefab) {
    Panel& panel = Instantiate(prefab, &Object());
    panel.Object().SetActive(false);
    return panel;
}

// A menu that is destroyed with the panel can't take it away for good.
TopPanel& PanelsManager::TopPanel() {
    if (!topPanel_) topPanel_ = &CreateHidden(topPanelPrefab_);
    return *topPanel_;
}

BottomButtonsPanel& PanelsManager::BottomButtonsPanel() {
    if (!bottomButtonsPanel_) bottomButtonsPanel_ = &CreateHidden(bottomButtonsPanelPrefab_);
    return *bottomButtonsPanel_;
}

void PanelsManager::AddTopPanel(Engine::SceneObject& menu, const TopPanelConfig& config, bool animate) {
    ReturnTopPanel();  // ends what another menu has changed
    TopPanel().Object().SetParent(&menu, Keep::Local);
    TopPanel().Show(config, animate);
}

void PanelsManager::AddBottomButtonsPanel(Engine::SceneObject& menu, bool animate) {
    BottomButtonsPanel().Object().SetParent(&menu, Keep::Local);
    BottomButtonsPanel().Show(animate);
}

// One that is sliding out can still be hidden at once: before a scene changes, nobody may tap its buttons.
void PanelsManager::ReturnTopPanel(bool animate) {
    if (!topPanel_ || (animate && topPanel_->Object().Parent() == &Object())) return;
    topPanel_->Object().SetParent(&Object(), Keep::Local);
    topPanel_->Hide(animate);
}

void PanelsManager::ReturnBottomButtonsPanel(bool animate) {
    if (!bottomButtonsPanel_ || (animate && bottomButtonsPanel_->Object().Parent() == &Object())) return;
    bottomButtonsPanel_->Object().SetParent(&Object(), Keep::Local);
    bottomButtonsPanel_->Hide(animate);
}

void PanelsManager::ReturnAllPanelsImmediate() {
    ReturnTopPanel(false);
    ReturnBottomButtonsPanel(false);
}

void PanelsManager::Fields(Engine::FieldReader& f) {
    f("topPanelPrefab", topPanelPrefab_)("bottomButtonsPanelPrefab", bottomButtonsPanelPrefab_);
}

}  // namespace Qarn

#include "ui/scout/ScoutReportItemsView.h"

#include <fmt/format.h>

#include <utility>

#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/LevelData.h"
#include "localization/FormatUtils.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

using Engine::Label, Engine::SceneObject;

ENGINE_COMPONENT(ScoutReportItemsView);

void ScoutReportItemsView::Init(const LevelData& level) {
    Brimwick::Extensions::DestroyChildrenImmediate(Object());
    towerSlotsCount_ = static_cast<std::int32_t>(level.Items().towerItems.size());
    Add("ui/resource_ingame_lives", fmt::to_string(level.Hearts()), "LIVES");
    Add("ui/resource_ingame_cardmana", fmt::to_string(level.Mana()), "MANA");
    if (!level.ProhibitScouts() && !level.IsEndless()) {
        Add("ui/resource_waves", fmt::to_string(level.Waves().size()), "WAVES");
        Add("ui/resource_power_level", FormatUtils::FormatNumber(level.PowerLevel()), "POWER_LEVEL");
    }
    towerText_ = &Add("attributes/tower_base", fmt::to_string(towerSlotsCount_), "TOWER_SLOTS");
}

void ScoutReportItemsView::UpdateCardTowerCount(std::int32_t towerCount) {
    if (towerText_) towerText_->SetKey({"UI_QUOTA_%d_%d"}, {towerCount, towerSlotsCount_});
}

Label& ScoutReportItemsView::Add(const char* sprite, std::string text, const char* tooltip) {
    SceneObject& item = Instantiate(Engine::Template::Require("ui/ScoutFact"), &Object());
    item.Part<Engine::Image>("Icon").SetSprite(Engine::Sprite::Find(sprite));
    Label& label = item.Part<Label>("Number");
    label.SetText(std::move(text));
    const std::string key = fmt::format("UI_SCOUTREPORT_TIP_{}", tooltip);
    item.Require<Engine::TapGesture>().Tapped.Add(&item, [&item, key](Engine::Gesture&) {
        UI::TooltipManager::Instance()->OpenTooltipLayout(UI::TextMessageConfig{{key + "_TITLE"}, {key + "_TEXT"}},
                                                          item.GetRectTransform());
    });
    return label;
}

}  // namespace Qarn

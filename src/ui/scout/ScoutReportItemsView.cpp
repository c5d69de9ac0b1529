/*
 * Builds a row of icons with numbers from the data of a level, each with a tooltip on tap. Init
 * clears the row and adds the facts in their order on screen through AddFact; an endless level
 * gets an icon per faction instead of waves and power level. The label of the tower slots is kept,
 * so that UpdateCardTowerCount can rewrite it later.
 */
#include "ui/scout/ScoutReportItemsView.h"

#include <fmt/format.h>

#include <string>
#include <string_view>

#include "combat/FactionTypeUtils.h"
#include "combat/units/UnitType.h"
#include "engine/base/OrderedMap.h"
#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/text/Markup.h"
#include "engine/ui/Image.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/LevelData.h"
#include "localization/FormatUtils.h"
#include "localization/LocalizationManager.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

using Engine::Label, Engine::SceneObject;

ENGINE_COMPONENT(ScoutReportItemsView);

// Adds an entry to the row. An empty text takes no space.
static Label& AddFact(SceneObject& row, const std::string& sprite, const std::string& text, const auto& tooltip) {
    SceneObject& fact = Instantiate(Engine::Template::Require("ui/ScoutFact"), &row);
    fact.Part<Engine::Image>("Icon").SetSprite(Engine::Sprite::Find(sprite));
    // The tooltip is copied into the handler, because the tap comes long after the caller's object
    // is gone.
    fact.Require<Engine::TapGesture>().Tapped.Add(&fact, [&fact, tooltip](Engine::Gesture&) {
        UI::TooltipManager::Instance()->OpenTooltipLayout(tooltip, fact.GetRectTransform());
    });
    Label& label = fact.Part<Label>("Number");
    label.SetText(text);
    label.Object().SetActive(!text.empty());
    return label;
}

void ScoutReportItemsView::Init(const LevelData& level, bool isLong) {
    // This also destroys the label that towerText_ stood for; it is set anew below.
    Brimwick::Extensions::DestroyChildrenImmediate(Object());
    const auto add = [this](const char* sprite, const std::string& text, const char* tooltip) -> Label& {
        // LIVES becomes UI_SCOUTREPORT_TIP_LIVES, with _TITLE and _TEXT appended for the two keys.
        // A new fact needs both texts.
        const std::string key = fmt::format("UI_SCOUTREPORT_TIP_{}", tooltip);
        return AddFact(Object(), sprite, text, UI::TextMessageConfig{{key + "_TITLE"}, {key + "_TEXT"}});
    };
    towerSlotsCount_ = static_cast<std::int32_t>(level.Items().towerItems.size());
    add("ui/resource_ingame_lives", fmt::to_string(level.Hearts()), "LIVES");
    add("ui/resource_ingame_cardmana", fmt::to_string(level.Mana()), "MANA");
    if (!level.ProhibitScouts() && !level.IsEndless()) {
        add("ui/resource_waves", fmt::to_string(level.Waves().size()), "WAVES");
        Label& powerLevel =
            add("ui/resource_power_level", FormatUtils::FormatNumber(level.PowerLevel()), "POWER_LEVEL");
        // Replaces the formatted number with a text that contains the level.
        if (isLong) powerLevel.SetKey({"UI_GENERIC_LEVEL"}, {level.PowerLevel()});
    }
    // Starts with the number of slots alone. After each Init, UpdateCardTowerCount has to be
    // called again to show the towers of the deck.
    towerText_ = &add("attributes/tower_base", fmt::to_string(towerSlotsCount_), "TOWER_SLOTS");
    if (level.IsEndless()) AddFactions(level);
}

void ScoutReportItemsView::AddFactions(const LevelData& level) {
    Engine::OrderedMap<FactionType, std::string> enemies;
    for (const auto& [type, count] : level.GetEnemyListing()) {
        // The first enemy of a faction finds an empty string here, so line breaks stand between
        // the names and not before them. The number of enemies isn't shown.
        std::string& names = enemies.GetOrAdd(type->faction);
        if (!names.empty()) names += '\n';
        names += LocalizationManager::Instance().Translate(type->bestiaryTitleKey).text;
    }
    for (const auto& [faction, names] : enemies) {
        const std::string_view icon = FactionTypeUtils::GetFactionTypeIconSpriteName(faction);
        // A faction without an icon gets no entry, and its enemies aren't listed.
        if (icon.empty()) continue;
        AddFact(Object(), fmt::format("attributes/{}", icon), {},
                UI::RawTextMessageConfig{FactionTypeUtils::GetLocFactionNameLong(faction), Engine::Markup{names}});
    }
}

void ScoutReportItemsView::UpdateCardTowerCount(std::int32_t towerCount) {
    // Before Init there is no label, and the call does nothing. With 5 towers and 8 slots the text
    // gets 5 and then 8.
    if (towerText_) towerText_->SetKey({"UI_QUOTA_%d_%d"}, {towerCount, towerSlotsCount_});
}

}  // namespace Qarn

/*
 * Builds the list of gem-priced chests and the odds of what is in them. ShowMenu goes through the
 * chest configuration and creates one group per chest, with one line inside it for each entry of
 * ChestOdds. HideMenu throws the list away again, and both go through Clear, so a second ShowMenu
 * never doubles the groups.
 */
#include "screens/shop/ChestsProbabilityGameStateController.h"

#include <string>

#include "cards/chests/ChestOdds.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/base/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "shell/Game.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Label, Engine::SceneObject, Engine::Template;

ENGINE_COMPONENT(ChestsProbabilityGameStateController);

void ChestsProbabilityGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    Clear();
    SceneObject& list = Part("List/Items");
    const Template group = Template::Require("screens/ChestsProbability/Chest");
    const Template line = Template::Require("screens/ChestsProbability/Line");
    for (const auto& [id, chest] : Configuration().ChestsData().GetChestsMap()) {
        // A chest without a gem price has no place here, nor has one whose title key contains
        // INVASION, whatever it costs.
        if (chest.gemCost < 1 || chest.titleKey.find("INVASION") != std::string::npos) continue;
        const SceneObject& shown = Instantiate(group, &list);
        shown.Part<Label>("Title").SetKey({chest.titleKey});
        AddItem(shown.Part("Picture"), {RewardItemType::CHEST, 1, id}, {.targetSize = Engine::Vec2(120, 120)});
        for (const ChestOdds& item : ChestOdds::Of(chest)) {
            const SceneObject& row = Instantiate(line, &shown.Part("Items"));
            row.Part<ResourceItemView>("Item").Init(
                item.reward, {.isShowAmount = true, .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
            // The chance is a fraction of 1, so 0.125 is shown as 12.5 percent. At most two
            // decimals are kept.
            row.Part<Label>("Chance").SetKey({"UI_ATTRIBUTES_PERCENT"},
                                             {FormatUtils::FormatNumber(Engine::ToFixed(item.chance * 100, 2))});
        }
    }
}

void ChestsProbabilityGameStateController::HideMenu() {
    // The rows go before the base class hides the menu, and the next ShowMenu builds them anew.
    Clear();
    MenuGameStateController::HideMenu();
}

void ChestsProbabilityGameStateController::Clear() {
    Brimwick::Extensions::DestroyChildrenImmediate(Part("List/Items"));
}

}  // namespace Qarn

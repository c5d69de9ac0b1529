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
#include "localization/LocalizationManager.h"
#include "shell/GameManager.h"

namespace Qarn {

using Engine::Label, Engine::SceneObject, Engine::Template;

ENGINE_COMPONENT(ChestsProbabilityGameStateController);

void ChestsProbabilityGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    Clear();
    SceneObject& list = Part("Items");
    const Template group = Template::Require("screens/ChestsProbability/Chest");
    const Template line = Template::Require("screens/ChestsProbability/Line");
    for (const auto& [id, chest] : GameManager::Instance()->LibraryManager()->ChestsData().GetChestsMap()) {
        if (chest.gemCost < 1 || chest.titleKey.find("INVASION") != std::string::npos) continue;
        const SceneObject& shown = Instantiate(group, &list);
        shown.Part<Label>("Title").SetKey({chest.titleKey});
        for (const ChestOdds& item : ChestOdds::Of(chest)) {
            const SceneObject& row = Instantiate(line, &shown.Part("Lines"));
            std::string name = LocalizationManager::Instance().Translate(item.reward.NameKey()).text;
            if (item.reward.count > 1) name = FormatUtils::FormatNumber(item.reward.count) + " " + name;
            row.Part<Label>("Name").SetMarkup(std::move(name));
            row.Part<Label>("Chance").SetText(FormatUtils::FormatNumber(Engine::ToFixed(item.chance * 100, 2)) + "%");
        }
    }
}

void ChestsProbabilityGameStateController::HideMenu() {
    Clear();
    MenuGameStateController::HideMenu();
}

void ChestsProbabilityGameStateController::Clear() { Brimwick::Extensions::DestroyChildrenImmediate(Part("Items")); }

}  // namespace Qarn

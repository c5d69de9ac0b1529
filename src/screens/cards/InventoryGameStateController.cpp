/*
 * Shows the player's materials one category at a time, each with its own tab. A tab that is
 * switched on rebuilds the whole list from the save and the library, so nothing is kept between
 * pages. HideMenu empties the list, and ShowMenu fills it again with the first page.
 */
#include "screens/cards/InventoryGameStateController.h"

#include <algorithm>
#include <vector>

#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/extensions/EngineExtensions.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Brimwick::Extensions::DestroyChildrenImmediate;
using Engine::Toggle;

ENGINE_COMPONENT(InventoryGameStateController);

namespace {

struct Page {
    MaterialCategory category;
    const char *tab, *emptyText;
};

// The first entry is the page that ShowMenu opens. GenerateMaterialByCategory looks up the empty
// text here and uses the result as it is, so each category passed to it needs an entry.
constexpr Page Pages[] = {
    {MaterialCategory::LEVEL_UP, "LevelUp", "APP_UI_MATERIALVIEW_EMPTY_LEVELUP_MATERIALS"},
    {MaterialCategory::EVOLVE, "Evolve", "APP_UI_MATERIALVIEW_EMPTY_EVOLVE_MATERIALS"},
    {MaterialCategory::ITEM, "Items", "APP_UI_MATERIALVIEW_EMPTY_CONSUMABLE_ITEMS"},
};

}  // namespace

void InventoryGameStateController::OnCreate() {
    MenuGameStateController::OnCreate();
    for (const Page& page : Pages) {
        // A switch of tabs also reports the one that goes off. Only the one that goes on may build
        // the list.
        Part<Toggle>(page.tab).Changed.Add(this, [this, category = page.category](bool on) {
            if (on) GenerateMaterialByCategory(category);
        });
    }
}

void InventoryGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    auto& first = Part<Toggle>(Pages[0].tab);
    // Switching the tab on fills the list through its Changed event. A tab that is already on
    // would report no change, so the list is then filled directly.
    first.IsOn() ? GenerateMaterialByCategory(Pages[0].category) : first.SetOn(true);
}

void InventoryGameStateController::HideMenu() {
    DestroyChildrenImmediate(Part("Materials"));
    MenuGameStateController::HideMenu();
}

void InventoryGameStateController::GenerateMaterialByCategory(MaterialCategory category) {
    Engine::SceneObject& list = Part("Materials");
    DestroyChildrenImmediate(list);
    const PlayerSaveData& save = PlayerSave();
    const auto& library = Configuration().MaterialData().MaterialDescriptorData();
    std::vector<const MaterialDescriptor*> materials = library.GetDescriptors(category);
    std::erase_if(materials, [&](const auto* material) { return save.GetMaterial(material->materialId) < 1; });
    // The sort is stable, so materials with an equal sort value keep the order of the library.
    std::ranges::stable_sort(materials, {}, &MaterialDescriptor::sort);

    for (const MaterialDescriptor* material : materials) {
        AddItem(list,
                {.type = RewardItemType::MATERIAL,
                 .count = save.GetMaterial(material->materialId),
                 .id = material->materialId},
                {.isShowAmount = true, .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
    }
    constexpr std::size_t SlotsOfPage = 28;
    const Engine::Template slot = Engine::Template::Require("screens/Inventory/Slot");
    // Empty slots fill up the page: 5 materials get 23 of them, 28 or more get none. Without any
    // material there are no slots either, and only the text for an empty page is shown.
    for (std::size_t i = materials.size(); !materials.empty() && i < SlotsOfPage; ++i) Instantiate(slot, &list);
    Part<Engine::ScrollView>("List").SetPosition({0, 1});
    const auto page = std::ranges::find(Pages, category, &Page::category);
    Part("Empty").SetActive(materials.empty());
    Part<Engine::Label>("EmptyText").SetKey({page->emptyText});
}

}  // namespace Qarn

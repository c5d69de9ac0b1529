/*
 * Opens the inventory in the lobby and compares the materials on its pages with the expected ids,
 * in order, including a page that has nothing to show.
 */
#include "engine/ui/controls/Toggle.h"
#include "screens/cards/InventoryGameStateController.h"
#include "support/LobbyTest.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {
namespace {

using InventoryScreenTest = LobbyTest;

TEST_F(InventoryScreenTest, EachPageHasItsMaterialsInOrder) {
    for (const MaterialId id : {MaterialId::WOOD_2, MaterialId::ITEM_ENERGY_1}) Save().AddMaterial(id, 3);
    Manager().GoTo(GameStateId::Inventory);
    Step(0.5f);
    Engine::SceneObject& screen = Shown<InventoryGameStateController>()->Object();
    // Reads the views anew at each call, so it follows the chosen page. An item that isn't a
    // material would make std::get throw.
    const auto shown = [&] {
        std::vector<MaterialId> ids;
        for (const ResourceItemView* view : screen.Part("Materials").GetAllInChildren<ResourceItemView>()) {
            ids.push_back(std::get<MaterialId>(view->Item().id));
        }
        return ids;
    };
    // Only WOOD_2 was added by this test; WOOD_1 comes with the player's save, as does the
    // automaton charge below.
    EXPECT_EQ(shown(), (std::vector{MaterialId::WOOD_1, MaterialId::WOOD_2}));
    screen.Part<Engine::Toggle>("Evolve").SetOn(true);
    EXPECT_TRUE(shown().empty());
    EXPECT_TRUE(screen.Part("Empty").IsActive());
    screen.Part<Engine::Toggle>("Items").SetOn(true);
    EXPECT_EQ(shown(), (std::vector{MaterialId::ITEM_ENERGY_1, MaterialId::ITEM_AUTOMATON_CHARGE_1}));
    EXPECT_FALSE(screen.Part("Empty").IsActive());
}

}  // namespace
}  // namespace Qarn

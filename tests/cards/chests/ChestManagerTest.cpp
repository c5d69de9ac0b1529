/*
 * Checks which chests the manager counts and claims for each kind of generator. The fixture
 * configures chests that come from a cooldown, stars, materials and VIP status, and one without a
 * generator. The test makes some of them due, then compares the badge count with the chests in the
 * save data before and after claiming.
 */
#include "cards/chests/ChestManager.h"

#include <gtest/gtest.h>

#include "shop/VipManager.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

class ChestManagerTest : public SaveTest {
protected:
    ChestManagerTest() {
        // The first entry has no VIP chest. A single point leads to the second one, which has it.
        Configure(Configuration::VIP_DATA_FILE, R"({"Vips": [{}, {"Points": 1, "VipChestAvailable": true}]})");
        Configure(Configuration::CHESTS_DATA_FILE, R"({"Chests": {
            "DAILY": {"Id": "DAILY", "Category": "REWARD", "Generator": {"GeneratorType": "COOLDOWN", "Cooldown": 60}},
            "STAR": {"Id": "STAR", "Category": "REWARD", "Generator": {"GeneratorType": "STARS", "StarAmount": 1}},
            "RESOURCE": {"Id": "RESOURCE", "Category": "REWARD",
                         "Generator": {"GeneratorType": "MATERIAL", "MaterialId": "WOOD_1", "Count": 2}},
            "VIP_PICK": {"Id": "VIP_PICK", "Category": "TREASURE", "AvailabilityType": "VIP_CHEST",
                         "Generator": {"GeneratorType": "COOLDOWN", "Cooldown": 60}},
            "GOLD": {"Id": "GOLD", "Category": "TREASURE"}}})");
    }
    static int Count(ChestId id) { return Document().GetChestsSaveData().GetChestCount(id); }
};

TEST_F(ChestManagerTest, ClaimsWhatIsDueAndAvailable) {
    ChestManager chests(*GameManager::Instance());
    Document().AddMaterial(MaterialId::WOOD_1, 5);
    Document().GetChestsSaveData().GetStarChestProgress().AddOneCurrentStar();
    // One daily chest, one for the star and two for wood, as 5 / 2 rounds down. The VIP chest
    // isn't available yet.
    EXPECT_EQ(chests.GetTotalBadgeCount(), 4);
    // The argument names the generator to leave out, so the star chest stays unclaimed. The badge
    // still counts it, next to the three that are now owned.
    chests.UpdateChests(ChestGeneratorType::STARS);
    EXPECT_EQ(Count(ChestId::DAILY), 1);
    EXPECT_EQ(Count(ChestId::RESOURCE), 2);
    EXPECT_EQ(Count(ChestId::STAR), 0);
    EXPECT_EQ(Count(ChestId::VIP_PICK), 0);
    EXPECT_EQ(chests.GetTotalBadgeCount(), 4);
    VipManager::AddCompensationPoints(1);
    EXPECT_EQ(chests.GetTotalBadgeCount(), 5);
    chests.UpdateChests();
    EXPECT_EQ(Count(ChestId::STAR), 1);
    EXPECT_EQ(Count(ChestId::VIP_PICK), 1);
    EXPECT_EQ(chests.GetTotalBadgeCount(), 5);
}

}  // namespace
}  // namespace Qarn

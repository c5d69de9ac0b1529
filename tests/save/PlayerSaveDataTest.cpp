#include "save/PlayerSaveData.h"

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "cards/library/FuseEvolveCardDescriptor.h"
#include "shell/GlobalNotifier.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using enum MaterialId;
using enum CurrencyType;
using testing::ElementsAre;

class PlayerSaveDataTest : public SaveTest {};

TEST_F(PlayerSaveDataTest, AnUpgradeNeedsTheSumOfWhatItNamesTwice) {
    Document().AddMaterial(WOOD_1, 5);
    EXPECT_TRUE(Document().HasUpgradeResource({.materials = {{WOOD_1, 3}, {WOOD_1, 2}}}));
    EXPECT_FALSE(Document().HasUpgradeResource({.materials = {{WOOD_1, 3}, {WOOD_1, 3}}}));
    EXPECT_FALSE(Document().HasUpgradeResource({.materials = {}, .gold = 1}));
}

}  // namespace
}  // namespace Qarn

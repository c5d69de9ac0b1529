/*
 * Pins the length and one end of each type list, so a value added to an enum or a special value
 * slipping in is noticed.
 */
#include <gtest/gtest.h>

#include "combat/FactionType.h"
#include "combat/towers/TowerSlugUpgradeType.h"

namespace Qarn {
namespace {

TEST(TypeListsTest, ExcludeSpecialValues) {
    EXPECT_EQ(FactionMultiplierTypes().size(), 15);
    EXPECT_EQ(FactionMultiplierTypes().front(), FactionType::UNKNOWN);
    EXPECT_EQ(TowerSlugUpgradeTypes().size(), 52);
    EXPECT_EQ(TowerSlugUpgradeTypes().back(), TowerSlugUpgradeType::PIERCE_SET);
}

}  // namespace
}  // namespace Qarn

/*
 * Checks which of three settings decides how many decimal places an attribute is drawn with, from
 * the most specific to the most general.
 */
#include "config/LibAttributeDrawInfosData.h"

#include <gtest/gtest.h>

#include "data/json/JsonText.h"

namespace Qarn::GameConfigs {
namespace {

TEST(LibAttributeDrawInfosData, TakesDecimalPlacesFromTheOwnerThenTheUnitThenTheDefault) {
    LibAttributeDrawInfosData infos;
    infos.Load(ParseJson(R"({
        "DrawInfos": [{"FieldType": "HEALTH", "OwnerBasedInfos": [
            {"OwnerType": "HERO", "FieldUnit": "FLOAT", "DecimalPlacesToDraw": 0},
            {"OwnerType": "AVATAR", "FieldUnit": "FLOAT"}, {"OwnerType": "SUMMON", "FieldUnit": "INT"}]}],
        "GeneralData": {"DefaultDecimalPlaces": 1, "PerTypeDecimalPlacesOverwrites": {"FLOAT": 2}}})"));
    const LibAttributeDrawInfo& health = *infos.GetDrawInfo(AttributeFieldType::HEALTH);
    const auto places = [&](auto owner) { return infos.GetDecimalPlaces(*health.GetOwnerBasedInfo(owner)); };
    // An explicit 0 counts as a setting and wins over the 2 for FLOAT.
    EXPECT_EQ(places(AttributeOwnerType::HERO), 0);
    EXPECT_EQ(places(AttributeOwnerType::AVATAR), 2);
    // INT has no entry of its own among the overwrites, so the general 1 applies.
    EXPECT_EQ(places(AttributeOwnerType::SUMMON), 1);
}

}  // namespace
}  // namespace Qarn::GameConfigs

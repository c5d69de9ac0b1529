/*
 * Checks enums declared through macros whose members can be listed, named and parsed at run time.
 */
#include "engine/base/Enum.h"

#include <gmock/gmock.h>

namespace Engine {
namespace {

using testing::ElementsAre;

// Values count on from the last one given: GEM is 700004, and LAST is too, as it follows DEFAULT,
// an alias of GOLD.
ENGINE_ENUM(Material, std::int32_t, IRON, GOLD = 700003,
            GEM,  // a comment between members
            UNKNOWN = -1, DEFAULT = GOLD, LAST, )

class Box {
public:
    ENGINE_NESTED_ENUM(Side, std::uint8_t, LEFT = 1, RIGHT)
};

// Both declarations compile, but a shift or an octal number as a value makes the first use throw.
ENGINE_ENUM(Flags, std::int32_t, FIRST = 1 << 4)
ENGINE_ENUM(Octal, std::int32_t, TEN = 010)

TEST(Enum, ListsItsMembersInTheOrderOfDeclaration) {
    EXPECT_THAT(Enum::Names<Material>(), ElementsAre("IRON", "GOLD", "GEM", "UNKNOWN", "DEFAULT", "LAST"));
    EXPECT_THAT(Enum::Values<Material>(), ElementsAre(Material::IRON, Material::GOLD, Material::GEM, Material::UNKNOWN,
                                                      Material::DEFAULT, Material::LAST));
    EXPECT_THAT(Enum::Names<Box::Side>(), ElementsAre("LEFT", "RIGHT"));
}

TEST(Enum, FindsMembersByNameAndByValue) {
    for (auto [name, value] : {std::pair("IRON", 0), {"GOLD", 700003}, {"GEM", 700004}, {"UNKNOWN", -1}}) {
        // GOLD and DEFAULT share 700003, and the member declared first gives the name.
        EXPECT_EQ(Enum::Name(static_cast<Material>(value)), name);
        EXPECT_EQ(Enum::Parse<Material>(name), static_cast<Material>(value));
    }
    EXPECT_EQ(Enum::Parse<Material>("DEFAULT"), Material::GOLD);
    EXPECT_EQ(Enum::Parse<Box::Side>("RIGHT"), Box::Side::RIGHT);

    // Names must match exactly, including case and spaces, and numbers are not taken as names.
    for (const char* wrong : {"", "gold", "GOLD ", "700003"}) EXPECT_FALSE(Enum::Parse<Material>(wrong)) << wrong;
    EXPECT_FALSE(Enum::Has(static_cast<Material>(7)));
    EXPECT_EQ(Enum::Describe(static_cast<Material>(7)), "7");
}

TEST(Enum, RejectsInvalidValues) {
    EXPECT_THROW(Enum::Names<Flags>(), std::logic_error);
    EXPECT_THROW(Enum::Names<Octal>(), std::logic_error);
}

}  // namespace
}  // namespace Engine

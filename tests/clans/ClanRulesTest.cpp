#include <gtest/gtest.h>

#include "clans/ClanEmblemInfo.h"
#include "clans/ClanError.h"
#include "screens/clans/ClanInfoPanel.h"

namespace Qarn {
namespace {

TEST(ClanRulesTest, EmblemsAreStoredAsText) {
    constexpr struct {
        const char *text, *written;  // null if the text isn't an emblem
    } Cases[] = {
        {"000000000000", "000000000000"}, {"0013130c0d18", "0013130c0d18"},
        {"000A0B010203", "000a0b010203"}, {"010000000000", nullptr},
        {"00000000000", nullptr},         {"0000000000zz", nullptr},
        {"00000000000g", nullptr},        {"", nullptr},
    };
    for (const auto& [text, written] : Cases) {
        ClanEmblemInfo emblem{.shield = 7};
        EXPECT_EQ(ClanEmblemInfo::TryCreateFromZgrBackend(text, emblem), written != nullptr) << text;
        if (written) EXPECT_EQ(emblem.ToZgrBackend(), written);
        if (!written) EXPECT_EQ(emblem, ClanEmblemInfo()) << text;
    }
}

TEST(ClanRulesTest, RanksDecideWhatMembersCanDo) {
    using enum ClanPlayerRank;
    using enum ClanMemberControls;
    constexpr ClanPlayerRank Members[] = {Owner, Officer, Elder, Initiate, Applicant};
    constexpr struct {
        ClanPlayerRank me;
        ClanMemberControls controls[5];
    } Cases[] = {
        {Owner, {Nothing, Manage, Manage, Manage, Answer}},
        {Officer, {Nothing, Nothing, Manage, Manage, Answer}},
        {Elder, {Nothing, Nothing, Nothing, Nothing, Nothing}},
        {Initiate, {Nothing, Nothing, Nothing, Nothing, Nothing}},
    };
    for (const auto& row : Cases) {
        for (std::size_t i = 0; i < std::size(Members); ++i) {
            EXPECT_EQ(GetMemberControls(row.me, Members[i], false), row.controls[i])
                << Engine::Enum::Name(row.me) << " " << Engine::Enum::Name(Members[i]);
        }
        EXPECT_EQ(GetMemberControls(row.me, row.me, true), IsAdmin(row.me) ? Leave : Nothing);
    }
}

}  // namespace
}  // namespace Qarn

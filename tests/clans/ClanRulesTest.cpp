/*
 * Tables of cases pin down three clan rules: which texts are emblems, which controls a rank gets
 * over another, and how large a material gift may be. The first two only call functions on values.
 * The gift test writes level, stock and daily quota into the player's save, which all its rows
 * share, so each row first brings the save into its own state and then asks for the gift.
 */
#include <gtest/gtest.h>

#include "cards/MaterialDescriptor.h"
#include "clans/ClanEmblemInfo.h"
#include "clans/ClanGifts.h"
#include "clans/ClanRecords.h"
#include "config/LibMaterialData.h"
#include "screens/clans/ClanInfoPanel.h"
#include "support/PlayerTest.h"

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
        // A shield that isn't the default shows that a refused text resets the emblem and doesn't
        // just leave it alone.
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
        // In the order of Members, so both lists must change together.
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
        // With true as the last argument, the rank alone decides between leaving and nothing.
        EXPECT_EQ(GetMemberControls(row.me, row.me, true), IsAdmin(row.me) ? Leave : Nothing);
    }
}

using ClanGiftsTest = PlayerTest;

TEST_F(ClanGiftsTest, AGiftIsAsLargeAsAllLimitsAllow) {
    using enum DonateOutcome;
    constexpr std::int32_t HighestLevel = 50;  // 24 tokens a gift, 500 a day
    constexpr struct {
        // The smallest limit wins. In the row with 480 given today, 500 - 480 leaves 20 tokens,
        // and tier 2 costs 2 each, so 10 is less than the 30 owned, the 20 missing and the 12 that
        // 24 tokens would allow. With 499 given, the one token left doesn't pay for a single
        // piece.
        std::int32_t tier, owned, givenToday, missing, count;
        DonateOutcome outcome;
    } Cases[] = {
        {1, 100, 0, 50, 24, Success},  {1, 100, 0, 7, 7, Success},          {1, 5, 0, 50, 5, Success},
        {2, 30, 480, 20, 10, Success}, {3, 100, 0, 50, 4, Success},         {3, 0, 0, 50, 0, NoMaterial},
        {1, 100, 0, 0, 0, Unknown},    {2, 30, 499, 20, 0, DailyQuotaFull},
    };
    Save().SetAvatarLevel(HighestLevel);
    const auto& materials = GameManager::Instance()->LibraryManager()->MaterialData().MaterialDescriptorData();
    for (const auto& row : Cases) {
        const auto ofTier = materials.GetDescriptors(MaterialCategory::LEVEL_UP);
        const MaterialDescriptor& material = **std::ranges::find(ofTier, row.tier, &MaterialDescriptor::materialTier);
        // The stock of the row before is still in the save, so it is emptied before this row's
        // amount goes in.
        Save().SubtractMaterial(material.materialId, Save().GetMaterial(material.materialId));
        if (row.owned > 0) Save().AddMaterial(material.materialId, row.owned);
        // The quota only takes a difference: from 480 down to 0, this adds -480.
        Save().GetClanSaveData().AddToDailyQuota(row.givenToday - Save().GetClanSaveData().DailyQuotaValue());
        ClanResourceRequest request;
        request.max = 50;
        request.count = request.max - row.missing;
        const ClanDonation donation = GetDonateCount(request, &material);
        EXPECT_EQ(donation.count, row.count) << "tier " << row.tier << ", missing " << row.missing;
        EXPECT_EQ(donation.outcome, row.outcome) << "tier " << row.tier << ", missing " << row.missing;
    }
}

}  // namespace
}  // namespace Qarn

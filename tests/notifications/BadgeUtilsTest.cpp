/*
 * Checks when the badges for the avatar, campaigns, searched places and raids call for attention.
 * Each test first configures a small data file of its own, then changes the player's document step
 * by step and asks BadgeUtils again after each step that matters. The counts are worked out from
 * the current document, so nothing has to be told about a change.
 */
#include "notifications/BadgeUtils.h"

#include <gmock/gmock.h>

#include <memory>

#include "cards/equipment/EquipmentType.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using Engine::TimeSpan;

class BadgeUtilsTest : public SaveTest {};

TEST_F(BadgeUtilsTest, AvatarCountsTheSlotsThatCouldBeFilled) {
    Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, R"({"CardBases": {
        "HELMET_BASIC": {"BaseDescriptor": {"BaseId": "HELMET_BASIC", "Group": "EQUIPMENT"},
                         "DescriptorInfos": [{"Rarity": "COMMON"}, {"Rarity": "RARE"}]},
        "SWORD_BASIC": {"BaseDescriptor": {"BaseId": "SWORD_BASIC", "Group": "EQUIPMENT"},
                        "DescriptorInfos": [{"Rarity": "COMMON"}, {"Rarity": "RARE"}]},
        "TOWER_ARCHER": {"BaseDescriptor": {"BaseId": "TOWER_ARCHER", "Group": "TOWER"},
                         "DescriptorInfos": [{"Rarity": "COMMON"}]}}})");
    const auto add = [](CardBaseId id, CardRarity rarity, EquipmentSlot slot) -> Card& {
        auto stats = std::make_shared<EquipmentType>();
        stats->slot = slot;
        // The descriptor is dereferenced below, so each pair of id and rarity used here must be in
        // the configuration above. The slot comes from the stats, not from the configuration.
        const auto* card = GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor({id, rarity});
        return Document()
            .GetFuseEvolveCardSaveData()
            .GetAllLumps()
            .Add({FuseEvolveCardSaveLump(Card(*card, stats))})
            .GetCard();
    };
    using CardBaseId::HELMET_BASIC, CardBaseId::SWORD_BASIC, CardBaseId::TOWER_ARCHER;
    using CardRarity::COMMON, CardRarity::RARE;
    add(TOWER_ARCHER, COMMON, EquipmentSlot::HELMET);
    // This reference is used again after three more cards were added, so a card has to stay where
    // it is while the collection grows.
    Card& cap = add(HELMET_BASIC, COMMON, EquipmentSlot::HELMET);
    add(HELMET_BASIC, RARE, EquipmentSlot::HELMET);
    add(SWORD_BASIC, COMMON, EquipmentSlot::WEAPON);
    add(SWORD_BASIC, RARE, EquipmentSlot::WEAPON);
    // Four pieces of equipment fit two empty slots, and slots are counted: one for HELMET, one for
    // WEAPON. Once the cap is worn, its slot no longer counts, although a RARE helmet is left.
    EXPECT_EQ(BadgeUtils::GetAvatarBadgeCount(), 2);
    Document().SetAvatarEquipment(EquipmentSlot::HELMET, cap);
    EXPECT_EQ(BadgeUtils::GetAvatarBadgeCount(), 1);
}

TEST_F(BadgeUtilsTest, CampaignsCountFromWhenTheyOpenUntilTheyAreVisited) {
    Configure(Configuration::CAMPAIGNS_DATA_FILE, R"({"Campaigns": {"NORMAL": [
        {"CampaignID": "meadow", "Available": true}, {"CampaignID": "snow", "Available": true, "RequiredAvatarLevel": 5},
        {"CampaignID": "desert", "Available": false}]}})");
    const auto count = [] { return BadgeUtils::GetUnseenCampaignCount(CampaignDifficulty::NORMAL); };
    // Only meadow counts: snow needs level 5 and desert isn't available.
    EXPECT_EQ(count(), 1);
    CampaignProgress& meadow = Document().GetCampaignModeProgress().GetOrCreateCampaignProgress("meadow");
    EXPECT_EQ(count(), 1) << "a milestone created its record, but nobody was there";
    meadow.seen = true;
    EXPECT_EQ(count(), 0);
    Document().GetAvatarSaveData().SetAvatarLevel(5);
    // Now it is snow that counts, as meadow has been seen.
    EXPECT_EQ(count(), 1);
}

TEST_F(BadgeUtilsTest, SearchedPlacesCountOnceTheyAreFull) {
    Configure(Configuration::SCAVENGE_DATA_FILE, R"({"ResetTimeOffsetFromMidnight": 14400000})");
    Document().GetScavengeModeProgress().PlayScavengeLevel("mine");
    // Starts from a clean document, so that the last check sees changes made by counting and not
    // those made by playing.
    Document().SetClean();
    EXPECT_EQ(BadgeUtils::GetScavengeBadgeCount(), 0);
    Wait(TimeSpan::FromHours(17));
    EXPECT_EQ(BadgeUtils::GetScavengeBadgeCount(), 1);
    EXPECT_EQ(Document().DataDirtiness(), PlayerSaveData::Dirtiness::NotDirty) << "counting changes nothing";
}

TEST_F(BadgeUtilsTest, RaidsHaveToBeExplainedFromTheirAvatarLevel) {
    Configure(Configuration::RAIDS_DATA_FILE, R"({"DifficultiesMap": {"Easy": {"TiersMap": {
        "Generic": {"RequiredAvatarLevel": 8}, "Specific": {"RequiredAvatarLevel": 12}}}}})");
    TutorialSaveData& tutorial = Document().GetTutorialSaveData();
    // The level stays set after the call. Each tier asks for its own section: the generic one is
    // due from 8, and once it is completed nothing is due until 12, when the specific one follows.
    const auto isDueAt = [](int level) {
        Document().GetAvatarSaveData().SetAvatarLevel(level);
        return BadgeUtils::CheckForTutorialRaidBadge();
    };
    EXPECT_FALSE(isDueAt(7));
    EXPECT_TRUE(isDueAt(8));
    tutorial.AddCompletedTutorialSection(TutorialSectionId::RAID_GENERIC);
    EXPECT_FALSE(isDueAt(11));
    EXPECT_TRUE(isDueAt(12));
    tutorial.AddCompletedTutorialSection(TutorialSectionId::RAID_SPECIFIC);
    EXPECT_FALSE(isDueAt(12));
}

}  // namespace
}  // namespace Qarn

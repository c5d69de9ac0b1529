/*
 * Checks the game's shipped configuration against itself, the assets and the enums that the code
 * uses. A fixture loads the library before each test. The tests then work in two ways: some parse
 * the raw JSON of each file again and walk its tree, to find names by their keys, and others ask
 * the loaded records for typed data. Several tests dereference what another one checks for
 * existence, so a bad name can show up in more than one of them. New kinds of names or unlocks
 * have to be added to the tables in the tests.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <functional>
#include <map>
#include <set>

#include "cards/MaterialDescriptor.h"
#include "combat/BattleNumbers.h"
#include "config/ClanConfig.h"
#include "config/LibAssaultsData.h"
#include "config/LibAvatarImprovementsData.h"
#include "config/LibCampaignsData.h"
#include "config/LibChestsData.h"
#include "config/LibFuseEvolveCardsData.h"
#include "config/LibInvasionsData.h"
#include "config/LibMaterialData.h"
#include "config/LibOffersData.h"
#include "config/LibQuestsData.h"
#include "config/LibRaidsData.h"
#include "config/LibScavengeLevelData.h"
#include "config/LibShopItemsData.h"
#include "config/LibVIPData.h"
#include "config/LibWorldMapData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "engine/App.h"
#include "engine/base/Text.h"
#include "engine/files/Assets.h"
#include "framework/presentation/SpriteProvider.h"
#include "map/WorldMapData.h"
#include "support/Await.h"

namespace Qarn::GameConfigs {
namespace {

using Brimwick::SpriteSheet;

// Tests of the game's configuration files.
class ConfigurationTest : public testing::Test {
protected:
    // GoogleTest builds a new fixture for each test, so each one starts with its own loaded
    // library and can't see changes made by another. Await gets the app because the loading runs
    // on its worker threads. Whether a file failed to load is asked only in the first test.
    ConfigurationTest() { Await(app_, library_.Load()); }

    // Parses the asset again, apart from the record that was loaded from it, so the tests see keys
    // that a record would ignore.
    static Json Read(const ConfigFile& file) {
        return ParseHandwrittenJson(Engine::Assets::RequireText(std::string("GameConfigs/") + file.name));
    }

    // Calls `visit` with the key and value of each text in the tree. A text in an array has the key of the array.
    static void VisitTexts(const Json& json, std::string_view key, const auto& visit) {
        // The recursion ends here. A text at the root would come with the key that the caller
        // passed, which is empty in this document and matches no check.
        if (json.GetKind() == Json::Kind::Text) return visit(key, json.AsText());
        const bool isObject = json.GetKind() == Json::Kind::Object;
        // Numbers, booleans and nulls hold no texts, so they end the walk without a call.
        if (!isObject && json.GetKind() != Json::Kind::Array) return;
        // Keys and values of an object share their indices. An array passes its own key on:
        // {"ChestIds": ["A", "B"]} gives the calls ("ChestIds", "A") and ("ChestIds", "B"), also
        // if the array is nested in another one.
        for (std::size_t i = 0; i < json.Values().size(); ++i)
            VisitTexts(json.Values()[i], isObject ? json.Keys()[i] : key, visit);
    }

    // Calls `visit` with each object in the tree.
    static void VisitObjects(const Json& json, const auto& visit) {
        const bool isObject = json.GetKind() == Json::Kind::Object;
        if (!isObject && json.GetKind() != Json::Kind::Array) return;
        // An object is visited before those inside it. Arrays are only walked through, so `visit`
        // can look up keys without asking for the kind.
        if (isObject) visit(json);
        for (const Json& value : json.Values()) VisitObjects(value, visit);
    }

    // Checks that `saved` has everything that `original` has.
    static void ExpectContains(const Json& saved, const Json& original, const std::string& path) {
        // The original alone decides what is compared. Keys that only `saved` has, such as
        // defaults that a record writes out, are not an error.
        const Json::Kind kind = original.GetKind();
        if (kind == Json::Kind::Object) {
            for (std::size_t i = 0; i < original.Keys().size(); ++i) {
                const std::string& key = original.Keys()[i];
                // The path grows with each step, so a failure names the exact place, as in
                // "File/Levels/2/Title".
                ExpectContains(saved[key], original.Values()[i], path + '/' + key);
            }
        } else if (kind == Json::Kind::Array && saved.GetKind() == kind) {
            // The sizes have to match before the loop indexes both arrays. ASSERT leaves only this
            // call, so the caller goes on with the siblings and reports their differences too.
            ASSERT_EQ(saved.Values().size(), original.Values().size()) << path;
            for (std::size_t i = 0; i < original.Values().size(); ++i)
                ExpectContains(saved[i], original[i], path + '/' + std::to_string(i));
        } else if (kind == Json::Kind::Number && saved.GetKind() == kind) {
            // Numbers are compared by value and not by their print, so 1 and 1.0 are equal. As
            // both are read as floats, differences below that precision don't count.
            EXPECT_EQ(saved.AsFloat(), original.AsFloat()) << path;
        } else {
            // Takes texts, booleans and nulls, and also arrays and numbers whose counterpart has
            // another kind. Those print differently and fail with both values in the message.
            EXPECT_EQ(PrintPrettyJson(saved), PrintPrettyJson(original)) << path;
        }
    }

    LibraryManager library_;  // destroyed after the app, because worker threads load into it
    Engine::App app_;
};

// Goes through file, record, JSON and a second record. The first comparison finds fields that a
// record forgets to read or write, the second finds fields that don't survive being saved and
// loaded again.
TEST_F(ConfigurationTest, RecordsSaveEverythingThatTheirFilesHave) {
    // The rest would compare records that were not filled, so the test stops here if a file
    // failed.
    ASSERT_THAT(library_.FailedFiles(), testing::IsEmpty());
    // This library loads no files. Its records get their content only from what the first library
    // saved, so nothing from the files can hide a loss.
    LibraryManager copy;
    for (std::size_t i = 0; i < library_.Files().size(); ++i) {
        const ConfigFile& file = library_.Files()[i];
        const Json saved = file.record->Save();
        ExpectContains(saved, Read(file), file.name);
        // Both libraries list their files in the same order, so the index finds the record of the
        // same type.
        JsonRecord& loaded = *copy.Files()[i].record;
        loaded.Load(saved);
        // Here the texts must be equal, unlike above: both come from Save(), so formatting and
        // order of keys can't differ for a good reason.
        EXPECT_EQ(PrintPrettyJson(loaded.Save()), PrintPrettyJson(saved));
    }

    // The other direction: a file in the folder without an entry in the library would be ignored
    // by the game, so it fails here unless it is the one named exception.
    for (const auto& [name, text] : Engine::Assets::Texts("GameConfigs")) {
        const bool isRead = std::ranges::count(library_.Files(), name, &ConfigFile::name);
        EXPECT_TRUE(isRead || name == "RemoteConfigDefaults") << name << " has no record";
    }
}

// Each check takes a name and tells whether its target exists. The table picks the check by the
// JSON key alone, whatever the file or depth, so a key must mean the same kind of name in each
// file.
TEST_F(ConfigurationTest, NamesOnlyTextsCardsAndSpritesThatExist) {
    const Json english = ParseJson(Engine::Assets::RequireText("Localization/en"));
    const auto isText = [&](const std::string& key) { return english.Has(key); };
    const auto isCard = [&](const std::string& name) {
        const auto id = Engine::Enum::Parse<CardBaseId>(name);
        // A name that isn't in the enum leaves `id` empty, and the && then returns false before it
        // is dereferenced.
        return id && library_.FuseEvolveCardsData().GetCardBase(*id);
    };
    const auto isCampaign = [&](const std::string& id) {
        return library_.CampaignsData().GetCampaignWithCampaignId(id) != nullptr;
    };
    const auto isChest = [&](const std::string& name) {
        const auto id = Engine::Enum::Parse<ChestId>(name);
        return id && library_.ChestsData().GetChestData(*id);
    };
    const auto isAnnuity = [&](const std::string& id) {
        return library_.AnnuitiesData().GetGemsAnnuity(id) != nullptr;
    };
    const auto isLevel = [](const std::string& path) { return Engine::Assets::FindText(path).has_value(); };
    const auto isSpriteOf = [](const char* sheet) {
        // The sheet is captured by the returned function, so it is built once for each entry of
        // the table and not for each name.
        return [sprites = SpriteSheet(sheet)](const std::string& name) { return sprites.ContainsSprite(name); };
    };
    // A key that is missing here is not checked, so a new field that names a text, card, sprite or
    // the like needs an entry. The transparent std::less<> lets find() take the string_view from
    // VisitTexts without making a string.
    const std::map<std::string, std::function<bool(const std::string&)>, std::less<>> checks = {
        {"Title", isText},
        {"Text", isText},
        {"Info", isText},
        {"TitleKey", isText},
        {"TextKey", isText},
        {"SubtitleKey", isText},
        {"DescriptionTextKey", isText},
        {"CampaignTitle", isText},
        {"DisplayTitleKey", isText},
        {"DisplayDescriptionKey", isText},
        {"Key", isText},
        {"DifficultyTextKey", isText},
        {"AvatarLevelUpTextKey", isText},
        {"DashboardFeatureChestAdTitleKey", isText},
        {"DashboardFeatureChestAdTextKey", isText},
        {"MissionDifficultyDefaultTitle", isText},
        {"Damage Key", isText},
        {"Interval Damage Key", isText},
        {"BaseId", isCard},
        {"CardSpriteFrameName", isSpriteOf("cards")},
        {"Base", isCard},
        {"CardBaseId", isCard},
        {"CardPool", isCard},
        {"1", isCard},  // the card pools of generations
        {"2", isCard},
        {"3", isCard},
        {"RewardCardId", isCard},
        {"CardBaseIds", isCard},
        {"IconSprite", isSpriteOf("attributes")},
        {"IconSpriteName", isSpriteOf("ui")},
        {"MiniIconSpriteName", isSpriteOf("ui")},
        {"SpriteName", [&](const std::string& name) { return isSpriteOf("stage")(name) || isSpriteOf("ui")(name); }},
        {"DashboardButtonBackground", isSpriteOf("ui")},
        {"DashboardButtonIcon", isSpriteOf("ui")},
        {"RewardsLayerIcon", isSpriteOf("ui")},
        {"DashboardFeatureChestAdImage", isSpriteOf("banners")},
        {"Standard", isSpriteOf("map")},
        {"RewardsLayerCategoryIcon", isSpriteOf("map")},
        {"IslandSpriteName", isSpriteOf("islands")},
        {"RequiredCampaignIds", isCampaign},
        {"DashboardRequiredCampaignId", isCampaign},
        {"DifficultySwitchRequiredCampaignId", isCampaign},
        {"Campaign", isCampaign},
        {"Campaigns", isCampaign},
        {"CampaignId", isCampaign},
        {"GemsAnnuityId", isAnnuity},
        {"ChestId", isChest},
        {"ChestIds", isChest},
        {"ChestIdToFocus", isChest},
        {"PreviewChest", isChest},
        {"LevelFilePaths", isLevel},
        {"DashboardFeatureImage", isSpriteOf("banners")},
        {"GoldSprite", isSpriteOf("ui")},
        {"FrameBackground", isSpriteOf("materials")},
        {"FrameContent", isSpriteOf("materials")},
        {"FrameSpriteName", isSpriteOf("materials")},
    };
    for (const ConfigFile& file : library_.Files()) {
        VisitTexts(Read(file), "", [&](std::string_view key, const std::string& value) {
            const auto check = checks.find(key);
            if (check != checks.end()) EXPECT_TRUE(check->second(value)) << file.name << ": " << key << ": " << value;
        });
    }
}

// The names are checked above.
TEST_F(ConfigurationTest, RewardsAreCardsOfExistingRarities) {
    for (const ConfigFile& file : library_.Files()) {
        VisitObjects(Read(file), [&](const Json& card) {
            // Only an object with both keys is taken for a card. Others may use either key for
            // something else.
            if (!card.Has("Base") || !card.Has("Rarity")) return;
            const auto id = Engine::Enum::Parse<CardBaseId>(card["Base"].AsText());
            const auto rarity = Engine::Enum::Parse<CardRarity>(card["Rarity"].AsText());
            // An unknown card makes value() throw, which fails this test as well as the one that
            // checks the names.
            const auto& rarities = library_.FuseEvolveCardsData().GetCardBase(id.value())->DescriptorInfos();
            // The rarity must be among those that this card has, so a valid enum name isn't
            // enough: RARE fails for a card that has only UNCOMMON and EPIC.
            EXPECT_TRUE(rarity && std::ranges::count(rarities, *rarity, &LibFuseEvolveCardDescriptorInfo::Rarity))
                << file.name << ": " << PrintJson(card);
        });
    }
}

TEST_F(ConfigurationTest, NamesOnlyNodesThatAreOnTheMapOfTheirCampaign) {
    // A tag means something only on the map of its campaign, so the campaign is looked up first
    // and its file then gives the map. An unknown campaign fails without loading a map.
    const auto check = [&](std::string_view campaignId, std::int32_t tag) {
        const LibCampaign* campaign = library_.CampaignsData().GetCampaignWithCampaignId(campaignId);
        EXPECT_TRUE(campaign && WorldMapData::Get(campaign->file).GetMapNode(tag)) << campaignId << ": " << tag;
    };
    const LibCampaignsData& campaigns = library_.CampaignsData();
    // This pair has other key names than the nodes below, so the walk over the files wouldn't find
    // it.
    check(campaigns.DashboardRequiredCampaignId(), campaigns.DashboardRequiredCompletedMapNodeIndex());
    for (const ConfigFile& file : library_.Files()) {
        VisitObjects(Read(file), [&](const Json& node) {
            if (node.Has("MapNodeTag")) check(node["CampaignId"].AsText(), node["MapNodeTag"].AsInt());
        });
    }
}

TEST_F(ConfigurationTest, EachPrizeCanBeDrawn) {
    // The fixed seed makes each run draw the same prizes, so a failure can be repeated.
    Engine::Random random(1);
    for (const NestPrizeId id : Engine::Enum::Values<NestPrizeId>()) {
        const LibRewardItemBranch* prize = library_.RewardsData().NestPrizesData().GetNestPrize(id);
        ASSERT_TRUE(prize) << Engine::Enum::Name(id);
        // One draw shows only one outcome. An outcome with a chance of 5% is missed by 100
        // independent draws in about 0.6% of cases.
        for (int i = 0; i < 100; ++i) ASSERT_TRUE(prize->Instantiate(random)) << Engine::Enum::Name(id);
    }
    for (const SetPrizeId id : Engine::Enum::Values<SetPrizeId>()) {
        const LibSetPrize* prize = library_.RewardsData().SetPrizesData().GetSetPrize(id);
        ASSERT_TRUE(prize) << Engine::Enum::Name(id);
        EXPECT_GT(prize->GetTotalWeight(), 0);
        for (const LibSetPrizeRewardItem& reward : prize->GetRewards()) {
            const auto& rarities = library_.FuseEvolveCardsData().GetCardBase(reward.CardBaseId())->DescriptorInfos();
            // A set has a single rarity for its rewards, so each card in it must exist in that
            // rarity.
            EXPECT_TRUE(std::ranges::count(rarities, prize->CardRarity(), &LibFuseEvolveCardDescriptorInfo::Rarity))
                << Engine::Enum::Name(id) << ": " << Engine::Enum::Name(reward.CardBaseId());
        }
    }
}

// Battles that ask for two neighbouring rarities allow each card once, and chests have them all.
TEST_F(ConfigurationTest, EachCardHasATwinAndBothComeInChests) {
    using enum CardRarity;
    const std::pair<CardRarity, SetPrizeId> sets[] = {{COMMON, SetPrizeId::DAILY_COMMON},
                                                      {UNCOMMON, SetPrizeId::DAILY_UNCOMMON},
                                                      {RARE, SetPrizeId::DAILY_RARE},
                                                      {EPIC, SetPrizeId::DAILY_EPIC}};
    for (const auto& [id, card] : library_.FuseEvolveCardsData().CardBases()) {
        if (card.BaseDescriptor().group == CardGroup::EQUIPMENT) continue;
        std::vector<CardRarity> rarities;
        for (const LibFuseEvolveCardDescriptorInfo& info : card.DescriptorInfos()) rarities.push_back(info.Rarity());
        for (const auto& [rarity, set] : sets) {
            const auto& rewards = library_.RewardsData().SetPrizesData().GetSetPrize(set)->GetRewards();
            const bool isDrawn = std::ranges::count(rewards, id, &LibSetPrizeRewardItem::CardBaseId) > 0;
            // Compares both directions. A card with COMMON and RARE must be in the daily sets of
            // these two and must be absent from the uncommon and epic ones.
            EXPECT_EQ(isDrawn, std::ranges::count(rarities, rarity) > 0)
                << Engine::Enum::Name(id) << " in the set " << Engine::Enum::Name(set);
        }
        // ElementsAre also checks order and number. With these two patterns, each pair of
        // neighbours holds exactly one rarity of a card: for COMMON and RARE, the pair COMMON and
        // UNCOMMON gives COMMON, and both UNCOMMON and RARE and RARE and EPIC give RARE.
        EXPECT_THAT(rarities, testing::AnyOf(testing::ElementsAre(COMMON, RARE), testing::ElementsAre(UNCOMMON, EPIC)))
            << Engine::Enum::Name(id);
    }
}

// So whoever has found better cards doesn't have to go back to the first ones.
TEST_F(ConfigurationTest, QuestsAskForEachCard) {
    std::set<CardBaseId> asked = {CardBaseId::UNIT_HEALER};  // has the quests that ask to heal
    for (const auto& [key, slot] : library_.QuestsData().QuestSlotsDictionary()) {
        // Collects the cards over all slots, so it is enough that one template anywhere asks for a
        // card.
        for (const QuestTemplate& quest : slot.templates)
            asked.insert(quest.cardBaseIds.begin(), quest.cardBaseIds.end());
    }
    for (const auto& [id, card] : library_.FuseEvolveCardsData().CardBases()) {
        const bool isPlayed = card.BaseDescriptor().group != CardGroup::EQUIPMENT;
        EXPECT_TRUE(!isPlayed || asked.contains(id)) << Engine::Enum::Name(id);
    }
}

TEST_F(ConfigurationTest, ChestsAndScavengeLevelsAreComplete) {
    EXPECT_TRUE(library_.ChestsData().GetChestData(ChestId::VIDEO)) << "who watches a video gets this one";
    const Json english = ParseJson(Engine::Assets::RequireText("Localization/en"));
    for (const auto& [id, chest] : library_.ChestsData().GetChestsMap()) {
        SCOPED_TRACE(Engine::Enum::Name(id));
        EXPECT_EQ(chest.id, id);
        EXPECT_TRUE(english.Has(chest.TitlePluralKey()));
        // The default must lie below the number of classes: with three of them, 2 passes and 3
        // fails.
        EXPECT_LT(chest.contentClassesDefault, static_cast<int>(chest.contentClasses.size()));
        for (const LibChestContentClass& content : chest.contentClasses) {
            EXPECT_LE(content.density.span, chest.contentClassesTotalSpan);
            EXPECT_FALSE(content.rewards.empty());
        }
    }
    // The title of a scavenge level is that of the milestone at its node.
    for (const LibScavengeLevel& level : library_.ScavengeLevelData().ScavengeLevelList()) {
        const LibCampaign* campaign = library_.CampaignsData().GetCampaignWithCampaignId(level.campaignId);
        EXPECT_TRUE(campaign && campaign->GetMilestone(level.mapNode)) << level.scavengeLevelId;
    }
}

TEST_F(ConfigurationTest, TheMerchantShowsAllGoodsOfEachDay) {
    constexpr int Days = 28;
    for (int day = 0; day < Days; ++day) {
        // The day serves as the generation. Fewer goods than places are fine, but more would leave
        // some unseen.
        EXPECT_LE(std::ssize(library_.MerchantData().GetItemsForGeneration(day)),
                  library_.MerchantData().ItemsPerGeneration())
            << "on day " << day;
    }
}

// Each can be claimed once.
TEST_F(ConfigurationTest, AYearHasANewGiftInEachWeek) {
    // A set, so that gifts with the same id count once, as they can be claimed only once.
    std::set<std::string> gifts;
    for (const LibSpecialGift& gift : library_.SpecialGiftsData().GetGifts()) {
        // Gifts that need a VIP level don't count, so the year is filled for players without one.
        if (gift.requiredVipLevel == 0) gifts.insert(gift.id);
    }
    EXPECT_GE(gifts.size(), 52u);
}

TEST_F(ConfigurationTest, EachCombinationOfCloudyCornersHasItsSprites) {
    const SpriteSheet sprites("worldmap");
    const auto& sets = library_.WorldMapData().CloudMeshSpritesSets();
    // Four corners that are each cloudy or clear give 2 × 2 × 2 × 2 = 16 combinations.
    ASSERT_EQ(sets.size(), 16U);
    for (const LibCloudMeshSpritesSet& set : sets) {
        EXPECT_GE(set.cloudMeshSpriteInfos.size(), 8U);
        for (const LibCloudMeshSpriteInfo& info : set.cloudMeshSpriteInfos)
            EXPECT_TRUE(sprites.ContainsSprite("map_cloud_" + std::to_string(info.idx))) << info.idx;
    }
}

// Row files name materials by their keys, which are read without this file.
TEST_F(ConfigurationTest, EachMaterialIsThereWithItsKey) {
    const LibMaterialDescriptorsData& materials = library_.MaterialData().MaterialDescriptorData();
    for (const MaterialId id : Engine::Enum::Values<MaterialId>()) {
        const std::string_view name = Engine::Enum::Name(id);
        const MaterialDescriptor* material = materials.GetDescriptor(id);
        ASSERT_TRUE(material) << name;
        // The key must be the enum name in lower case, so code that has only the enum or only the
        // key can derive one from the other.
        EXPECT_EQ(material->materialKey, Engine::ToLower(name));
        // Compares the pointers: the lookup by key must end at the same descriptor as the one by
        // id, which a key used twice could break.
        EXPECT_EQ(materials.GetDescriptor(material->materialKey), material);
    }
}

// Players can only ask for whole materials, so a bonus of a few percent would bring none.
TEST_F(ConfigurationTest, VipLevelsBringTheClanMaterialsThatTheyPromise) {
    const auto requested = [](const LibVIP& vip) {
        return ClanConfig::ClanMaterialGiftRequestTokenQuota(1, vip.materialRequestBonus);
    };
    const std::vector<LibVIP>& levels = library_.VipData().Vips();
    // Starts at 1 because each level is compared with the one before it. The index is also the VIP
    // level in the message.
    for (std::size_t level = 1; level < levels.size(); ++level) {
        const LibVIP &vip = levels[level], &previous = levels[level - 1];
        // Levels that keep the bonus promise nothing new. If the bonus changes, the quota must
        // grow: 3 before and 3 after would fail.
        if (vip.materialRequestBonus == previous.materialRequestBonus) continue;
        EXPECT_GT(requested(vip), requested(previous)) << "VIP " << level;
    }
}

// The list of levels tells players what to look forward to.
TEST_F(ConfigurationTest, LevelsPromiseWhatOpensThen) {
    const auto lowestLevel = [](auto&& grades) {
        // Stands for "not found": an empty list of grades gives 1000, which then shows up in the
        // comparison at the end.
        std::int32_t lowest = 1000;
        for (const auto* grade : grades) lowest = std::min(lowest, grade->requiredAvatarLevel);
        return lowest;
    };
    std::vector<const LibInvasionGrade*> invasions;
    for (const auto& invasion : library_.InvasionsData().GetInvasions()) {
        // Goes by reference, so the pointers lead to the grades of the library and not to copies
        // that end with the loop.
        for (const auto& grade : invasion.grades) invasions.push_back(&grade);
    }
    std::vector<const LibAssaultGrade*> assaults;
    for (const auto& assault : library_.AssaultsData().Assaults()) {
        for (const auto& [id, grade] : assault.grades) assaults.push_back(&grade);
    }
    const auto campaigns = [&](CampaignDifficulty difficulty) {
        return lowestLevel(library_.CampaignsData().GetCampaignsWithDifficulty(difficulty));
    };
    // The levels come from the places that hold the actual requirements. Something with several
    // grades or campaigns opens at the lowest level among them.
    const std::map<std::string, std::int32_t> opens = {
        {"UI_MAPPLAYLEVEL_AUTOPLAY", Constants::Autoplay::REQUIRED_AVATAR_LEVEL},
        {"UI_MENU_MERCHANT", library_.MerchantData().RequiredAvatarLevel()},
        {"UI_MENU_RAIDS", library_.RaidsData().GetRequiredAvatarLevel(RaidDifficulty::Easy, RaidTier::Generic)},
        {"UI_MENU_INVASION", lowestLevel(invasions)},
        {"UI_MENU_ASSAULT", lowestLevel(assaults)},
        {"AVATAR_IMPROVEMENT_HARD", campaigns(CampaignDifficulty::HARD)},
        {"AVATAR_IMPROVEMENT_VORREL", campaigns(CampaignDifficulty::VORREL)},
        {"AVATAR_IMPROVEMENT_NIGHTMARE", campaigns(CampaignDifficulty::NIGHTMARE)},
    };
    std::map<std::string, std::int32_t> promised;
    for (const auto& improvement : library_.AvatarImprovementsData().AvatarImprovements()) {
        // The entry for clans has no counterpart in the table above, so it is left out.
        if (improvement.textKey != "UI_MENU_CLANS") promised[improvement.textKey] = improvement.level;
    }
    // The maps must be equal, so this fails for a wrong level, for an opening that the list
    // doesn't promise and for a promise that the table doesn't know.
    EXPECT_EQ(promised, opens);
}

}  // namespace
}  // namespace Qarn::GameConfigs

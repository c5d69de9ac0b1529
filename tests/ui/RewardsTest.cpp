/*
 * Checks how rewards are described, drawn and found. One group of tests gives rewards to a player
 * and reads which count as new or equipped, or draws them in a single reused item view. The others
 * build small configurations from JSON text, to see which frame a random prize gets and which raid
 * is suggested for a material. Results are turned into short strings, so a whole case can be
 * compared at a glance.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "cards/rewards/RaidUtils.h"
#include "config/LibRaidsData.h"
#include "config/LibRewardsData.h"
#include "data/json/JsonText.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/EngineExtensions.h"
#include "support/PlayerTest.h"
#include "ui/popups/CustomClosablePopup.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"
#include "ui/rewards/NestPrizeFrame.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {
namespace {

using namespace Engine;
using Type = RewardItemType;

constexpr FuseEvolveCardIdent Archer{CardBaseId::TOWER_ARCHER, CardRarity::COMMON};
constexpr FuseEvolveCardIdent Cap{CardBaseId::HELMET_BASIC, CardRarity::COMMON};

using RewardsTest = PlayerTest;

TEST_F(RewardsTest, OnlyTheFirstCopyOfAnUnknownCardIsNew) {
    PlayerSaveData& save = *GameManager::PlayerSave();
    // Without known cards and with empty equipment slots, the first Archer is new and the Cap
    // finds a free slot.
    save.GetFuseEvolveCardSaveData().ClearAllLumps();
    save.GetAvatarSaveData().ResetAvatarEquipmentSlots();
    // Gives the rewards first and describes them afterwards, so DescribeLoot sees a save that
    // already contains them. Each item becomes one letter, where E for equipped hides N for new.
    const auto describe = [&](const RewardItemList& rewards) {
        for (const RewardItem& reward : rewards) reward.AddToPlayerSave();
        std::string text;
        for (const auto& item : ClaimedRewardsDisplayer::DescribeLoot(rewards, save)) {
            text += item.isEquipped ? 'E' : item.isNew ? 'N' : '-';
        }
        return text;
    };
    EXPECT_EQ(describe({{Type::CARD, 1, Archer}, {Type::GOLD, 10, {}}, {Type::CARD, 1, Archer}}), "N--");
    // The Archer is known from the line above and no longer new. The Cap is put on at once, which
    // shows as E.
    EXPECT_EQ(describe({{Type::CARD, 1, Archer}, {Type::CARD, 2, Cap}}), "-E");
}

TEST_F(RewardsTest, AReusedItemShowsOnlyTheLastOne) {
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.Add<Canvas>();
    canvas.SetActive(false);  // like a popup that is set up before it opens
    auto& item = Instantiate(Template::Require("ui/ResourceItem"), &canvas).Require<ResourceItemView>();
    // Draws into the same item each time, so anything left over from the case before would show up
    // in the text. The text lists a card, the sprites of the visible images and the visible
    // amount.
    const auto describe = [&](const RewardItem& reward) {
        item.Init(reward, {.isShowAmount = true});
        EXPECT_EQ(item.Object().GetRectTransform().Size(), Vec2(180, 180));
        std::string text = item.GetCardView() ? "card " : "";
        for (const char* name : {"Frame", "Picture"}) {
            const SceneObject& object = *item.Object().Find(name);
            // Asks for the object's own flag, because everything below the inactive canvas counts
            // as inactive in the hierarchy.
            if (object.IsActiveSelf()) text += object.Require<Image>().GetSprite()->name + ' ';
        }
        const SceneObject& amount = *item.Object().Find("Amount");
        return text + (amount.IsActiveSelf() ? amount.Part<Label>("Number").Text() : "");
    };
    // Gold changes its picture between 199 and 200. The number is missing for an amount of 0, for
    // a single chest or card and for a prize with levels, even though that one has a count of 5.
    // The last case leaves nothing visible at all.
    const struct {
        RewardItem reward;
        const char* text;
    } cases[] = {
        {{Type::CARD, 1, Archer}, "card "},
        {{Type::GOLD, 199, {}}, "resource_gold 199"},
        {{Type::GOLD, 200, {}}, "resource_gold_pile 200"},
        {{Type::GOLD, 0, {}}, "resource_gold "},
        {{Type::MATERIAL, 3, MaterialId::AMBER_2}, "material_frame_lvl2 material_amber 3"},
        {{Type::CHEST, 1, ChestId::DAILY}, "chest "},
        {{Type::CHEST, 2, ChestId::DAILY}, "chest 2"},
        {{Type::NEST_PRIZE, 5, NestPrizeId::LEVELUP_ALL_2}, "material_frame_lvl2 material_random "},
        {{Type::SET_PRIZE, 1, SetPrizeId::BATTLE_RARE}, ""},
    };
    for (const auto& [reward, text] : cases) EXPECT_EQ(describe(reward), text);
}

TEST_F(RewardsTest, APrizeHasAFrameOnlyIfItsMaterialsHaveTheSame) {
    const auto leaf = [](const char* material) {
        return std::string(R"({"Weight": 1, "Data": {"Type": "MATERIAL", "Count": 1, "Params": {"MaterialId": ")") +
               material + "\"}}}";
    };
    // Builds a prize with its own leaves and at most one branch. Without branch leaves the list of
    // branches stays empty.
    const auto frame = [](const std::string& leaves, const std::string& branchLeaves) {
        GameConfigs::LibRewardItemBranch prize;
        prize.Load(ParseJson("{\"Leaves\": [" + leaves + "], \"Branches\": [" +
                             (branchLeaves.empty() ? "" : "{\"Leaves\": [" + branchLeaves + "]}") + "]}"));
        return GetNestPrizeFrameSpriteName(prize);
    };
    const std::string amber2 = leaf("AMBER_2"), iron2 = leaf("IRON_2"), iron3 = leaf("IRON_3");
    EXPECT_EQ(frame(amber2 + "," + iron2, ""), "material_frame_lvl2");
    // Materials in a branch count as well: the same level keeps the frame, and in the next case
    // another level removes it.
    EXPECT_EQ(frame(amber2, iron2), "material_frame_lvl2");
    EXPECT_EQ(frame(amber2, iron3), "");
    // Both materials have level 2, yet there is no frame, so the level in the name alone doesn't
    // decide.
    EXPECT_EQ(frame(amber2 + "," + leaf("HORSESHOE_2"), ""), "");
    // A prize whose materials are all in a branch gets no frame.
    EXPECT_EQ(frame("", iron2), "");
}

TEST(RaidUtils, KnowsWhichRaidGivesAMaterial) {
    // Doubled braces stand for single ones in the format string. The unit of 3600000 milliseconds
    // is an hour, so with a total of 3 a raid of part 0 is open in hours 0, 3, 6 and one of part 2
    // in hours 2, 5, 8. The tier is used both for the raid and for the level it requires.
    const auto raid = [](const char* id, int part, const char* material, const char* tier = "Generic") {
        return fmt::format(R"({{"Id": "{0}", "Tier": "{1}",
                                "Scheduler": {{"Part": {2}, "Total": 3, "Unit": 3600000}},
                                "Grades": {{"Easy": {{
                                    "RequiredAvatarLevelTier": "{1}", "Reward": {{"Count": 1}},
                                    "LevelRewards": [{{"RewardItems": [
                                        {{"Type": "MATERIAL", "Params": {{"MaterialId": "{3}"}}}}]}}]}}}}}})",
                           id, tier, part, material);
    };
    GameConfigs::LibRaidsData raids;
    raids.Load(ParseJson("{\"Raids\": [" + raid("a", 0, "HORSESHOE_1") + "," + raid("b", 2, "HORSESHOE_1") + "," +
                         raid("c", 1, "LUCKYDICE_1") + "," + raid("d", 0, "LUCKYDICE_1", "Specific") +
                         R"(], "DifficultiesMap": {"Easy": {"TiersMap": {
                             "Generic": {"RequiredAvatarLevel": 8}, "Specific": {"RequiredAvatarLevel": 14}}}}})"));
    // The time lies in the middle of an hour on the first day of 1970, so the hour directly picks
    // the part that is open. The default level of 14 unlocks both tiers.
    const auto find = [&](MaterialId material, int hour, int avatarLevel = 14) {
        const GameConfigs::LibRaid* found = RaidUtils::FindCorrectRaid(
            raids, material, avatarLevel, Engine::DateTime(1970, 1, 1, hour, 30, 0, Engine::DateKind::Utc));
        return found ? found->id : "";
    };
    EXPECT_EQ(find(MaterialId::HORSESHOE_1, 0), "a");
    // In hour 1 neither raid is open. The one of part 2 starts in hour 2, before that of part 0
    // returns in hour 3.
    EXPECT_EQ(find(MaterialId::HORSESHOE_1, 1), "b") << "opens next";
    EXPECT_EQ(find(MaterialId::LUCKYDICE_1, 0), "d");
    // Raid d is open but needs level 14. At level 8 only c is left, although it opens an hour
    // later.
    EXPECT_EQ(find(MaterialId::LUCKYDICE_1, 0, 8), "c") << "the other is still locked";
    // No raid gives this material, so the search returns null.
    EXPECT_EQ(find(MaterialId::FAIRYDUST_1, 0), "");
    EXPECT_FALSE(RaidUtils::EvolveMaterialIsLegendary(MaterialId::HORSESHOE_3));
    EXPECT_TRUE(RaidUtils::EvolveMaterialIsLegendary(MaterialId::RABBITFOOT_4));
    EXPECT_EQ(RaidUtils::GetCombinedRaidButtonSpriteName("spell"), "dash_raid_combo_rabbitfoot");
}

}  // namespace
}  // namespace Qarn

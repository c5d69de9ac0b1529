/*
 * Checks how rewards are drawn and put into the save. Some items name exactly what the player
 * gets; others, such as prizes, cards of open rarity and missing materials, are first resolved by
 * a random draw. GiveRewards returns what was really given, so the tests compare this list with
 * the save and with the log. The odds are checked by many draws from a generator with a fixed
 * seed, which makes each run the same.
 */
#include "cards/rewards/RewardsGiver.h"

#include <gmock/gmock.h>

#include <cmath>
#include <limits>
#include <memory>
#include <stdexcept>
#include <vector>

#include "cards/rewards/RewardItemRandomPickingMechanism.h"
#include "shell/GlobalNotifier.h"
#include "support/CapturedLog.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using Type = RewardItemType;
using testing::ElementsAre;

constexpr FuseEvolveCardIdent Archer(CardRarity rarity) { return {CardBaseId::TOWER_ARCHER, rarity}; }

class RewardsGiverTest : public SaveTest {
protected:
    RewardsGiverTest() {
        // The gaps in the rarities matter: the archer has no UNCOMMON or RARE and the freeze has
        // only RARE, so draws of other rarities have to be replaced.
        Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, R"({"CardBases": {
            "TOWER_ARCHER": {"BaseDescriptor": {"BaseId": "TOWER_ARCHER", "Group": "TOWER"},
                             "DescriptorInfos": [{"Rarity": "COMMON"}, {"Rarity": "EPIC"}]},
            "SPELL_FREEZE": {"BaseDescriptor": {"BaseId": "SPELL_FREEZE", "Group": "SPELL"},
                             "DescriptorInfos": [{"Rarity": "RARE"}]}}})");
        Configure(Configuration::MATERIAL_DATA_FILE, R"({"MaterialMissingData": [
            {"Id": "evolve_tier_1", "Items": ["WOOD_1", "IRON_1", "CLAY_1"]}]})");
        // A weight of 0 is never drawn, so DAILY_EPIC always gives the archer. DAILY_RARE has a
        // total weight of 0 and can't give a card.
        Configure(Configuration::SET_PRIZES_DATA_FILE, R"({"SetPrizes": {
            "DAILY_EPIC": {"CardRarity": "EPIC", "Rewards": [
                {"Weight": 0, "CardBaseId": "SPELL_FREEZE"}, {"Weight": 5, "CardBaseId": "TOWER_ARCHER"}]},
            "DAILY_RARE": {"CardRarity": "RARE", "Rewards": [{"Weight": 0, "CardBaseId": "SPELL_FREEZE"}]}}})");
        // A nest prize can lead to a set prize, so one REPLAY_1000 takes two draws in a row and
        // gives 2 cards.
        Configure(Configuration::NEST_PRIZES_DATA_FILE, R"({"NestPrizes": {
            "REPLAY_0": {"Leaves": [{"Weight": 1, "Data": {"Type": "GOLD", "Count": 2}}]},
            "REPLAY_1000": {"Leaves": [{"Weight": 1, "Data":
                {"Type": "SET_PRIZE", "Count": 2, "Params": {"SetPrizeId": "DAILY_EPIC"}}}]}}})");
        // Drops what was logged during the setup, so that a test sees only its own messages.
        log_.Take();
    }

    // Returns how many of 1000 draws give this id.
    int PerMille(const RewardItem& reward, const RewardItem::Id& id) {
        // For a share of one half, 20,000 draws have a standard deviation of about 3.5 per mille,
        // for one of 90 % about 2. The tolerances of 15 and 10 are more than four times that.
        constexpr int Draws = 20000;
        int hits = 0;
        for (int i = 0; i < Draws; ++i) {
            // A draw without a result makes value() throw, so the test fails instead of counting a
            // miss.
            hits += RewardItemRandomPickingMechanism::GetReward(reward, random_).value().id == id;
        }
        return static_cast<int>(std::lround(1000.0 * hits / Draws));
    }

    Engine::CapturedLog log_;
    Engine::Random random_{5};
};

TEST_F(RewardsGiverTest, GivesAllAlthoughAScreenFails) {
    // The listeners below throw on purpose. This reporter swallows the errors, and the previous
    // one is put back at the end, because the setting outlives the test.
    const auto reporter = Engine::SetErrorReporter([](std::exception_ptr) {});
    const auto fail = [](const Brimwick::Events::Event&) { throw std::runtime_error("the screen can't show this"); };
    // Holds the subscriptions until the end of the test, so that the listeners are there while the
    // rewards are given.
    std::vector<std::shared_ptr<Brimwick::Events::Subscription>> subscriptions;
    for (const char* event :
         {"GoldUpdated", "MaterialAmountChanged", "CardCountChangedEvent", "ChestCountChangedEvent"})
        subscriptions.push_back(GlobalNotifier::Instance().SubscribeOn(event, fail));
    const RewardItemList rewards = {{Type::GOLD, 100, {}},
                                    {Type::MATERIAL, 2, MaterialId::WOOD_1},
                                    {Type::CARD, 2, Archer(CardRarity::EPIC)},
                                    {Type::CHEST, 1, ChestId::DAILY}};
    // Nothing here needs a draw, so the result equals the input. The checks of card and chest show
    // that the items after the failing gold event were given too.
    EXPECT_EQ(RewardsGiver::GiveRewards(rewards, random_), rewards);
    // The first of the two archers becomes the card, the second its duplicate.
    EXPECT_EQ(Document().GetFuseEvolveCardSaveData().FindDuplicateCard().size(), 1u);
    EXPECT_TRUE(Document().GetChestsSaveData().AnyChest(ChestId::DAILY));
    Engine::SetErrorReporter(reporter);
}

TEST_F(RewardsGiverTest, GivesWhatItHasDrawn) {
    const RewardItemList rewards = {
        {Type::GOLD, 100, {}},
        {Type::CARD, 3, Archer(CardRarity::EPIC)},
        {Type::CARD, 1, Archer(CardRarity::UNCOMMON)},  // doesn't exist
        {Type::SET_PRIZE, 1, SetPrizeId::DAILY_RARE},   // has no cards
        {Type::NEST_PRIZE, 3, NestPrizeId::REPLAY_0},
        {Type::NEST_PRIZE, 2, NestPrizeId::REPLAY_1000},
        {Type::NEST_PRIZE, 1, NestPrizeId::REPLAY_2000},  // isn't configured
        {Type::CHEST, 2, ChestId::DAILY},
        {Type::MATERIAL, 4, MaterialId::WOOD_1},
    };
    // Entries that can't be given are left out and the rest keep their order. REPLAY_0 gives 3 * 2
    // = 6 gold as an item of its own, not added to the first 100, and REPLAY_1000 gives 2 * 2 = 4
    // archers.
    EXPECT_THAT(
        RewardsGiver::GiveRewards(rewards, random_),
        ElementsAre(RewardItem{Type::GOLD, 100, {}}, RewardItem{Type::CARD, 3, Archer(CardRarity::EPIC)},
                    RewardItem{Type::GOLD, 6, {}}, RewardItem{Type::CARD, 4, Archer(CardRarity::EPIC)},
                    RewardItem{Type::CHEST, 2, ChestId::DAILY}, RewardItem{Type::MATERIAL, 4, MaterialId::WOOD_1}));
    // The nest prize that isn't configured is left out without a message.
    EXPECT_EQ(log_.Take(),
              "Unknown Card Base: TOWER_ARCHER Rarity: UNCOMMON\nFailed to Instantiate Item with 0 weight SetPrize\n");

    EXPECT_EQ(Document().GetCurrency(CurrencyType::Gold), 106);
    EXPECT_EQ(Document().GetMaterial(MaterialId::WOOD_1), 4);
    EXPECT_EQ(Document().GetChestsSaveData().GetChestCount(ChestId::DAILY), 2);
    const auto* archer = Document().GetFuseEvolveCardSaveData().GetLumpByCardId(Archer(CardRarity::EPIC));
    ASSERT_TRUE(archer);
    // 3 + 4 = 7 archers were given: one is the card itself, 6 are duplicates.
    EXPECT_EQ(archer->GetCard().Dups(), 6);
}

TEST_F(RewardsGiverTest, DrawsRaritiesAtWhichTheCardExists) {
    const RewardItem archer = {Type::CARD, 1, Archer(CardRarity::UNDEFINED)};
    EXPECT_NEAR(PerMille(archer, Archer(CardRarity::COMMON)), 900, 10);
    EXPECT_NEAR(PerMille(archer, Archer(CardRarity::EPIC)), 100, 10);  // also in place of UNCOMMON and RARE
    const FuseEvolveCardIdent freeze = {CardBaseId::SPELL_FREEZE, CardRarity::UNDEFINED};
    // Here COMMON and UNCOMMON are replaced by the higher RARE, and EPIC by the lower one, as
    // nothing above it exists.
    EXPECT_EQ(PerMille({Type::CARD, 1, freeze}, FuseEvolveCardIdent{CardBaseId::SPELL_FREEZE, CardRarity::RARE}), 1000);

    // Without a card, the plain odds show: 90 % COMMON, 9 % UNCOMMON, 0.9 % RARE and 0.1 % EPIC.
    // For the archer, the last three add up to the 10 % of EPIC above. EPIC is expected only 1000
    // times in a million, with a deviation of about 32, hence so many draws.
    Engine::OrderedMap<CardRarity, int> rarities;
    for (int i = 0; i < 1'000'000; ++i) {
        ++rarities.GetOrAdd(RewardItemRandomPickingMechanism::GetRandomCardRarity(random_));
    }
    EXPECT_NEAR(rarities.At(CardRarity::UNCOMMON), 90'000, 1000);
    EXPECT_NEAR(rarities.At(CardRarity::RARE), 9000, 400);
    EXPECT_NEAR(rarities.At(CardRarity::EPIC), 1000, 130);
}

TEST_F(RewardsGiverTest, FavoursMaterialsThatThePlayerLacks) {
    constexpr std::int32_t Max = std::numeric_limits<std::int32_t>::max();
    constexpr MaterialId materials[] = {MaterialId::WOOD_1, MaterialId::IRON_1, MaterialId::CLAY_1};
    struct Case {
        std::int32_t owned[3];
        int expectedPerMille[3];
    };
    // The shares fit a weight of the first material's stock minus the own stock plus 1, at least 1
    // and at most the sum of the other weights. For 10, 4 and 0 that is 1, 7 and 11, the last cut
    // to 8, so 1/16, 7/16 and 8/16. For 0, 0 and 5 all weights are 1.
    for (const Case& test : {Case{{10, 4, 0}, {63, 438, 500}},
                             {{0, 0, 5}, {333, 333, 333}},
                             {{7, 7, 7}, {333, 333, 333}},
                             {{Max, Max, -Max}, {250, 250, 500}}}) {
        for (int i = 0; i < 3; ++i) {
            Document().AddMaterial(materials[i], test.owned[i] - Document().GetMaterial(materials[i]));
        }
        const RewardItem missing = {Type::MATERIAL_MISSING, 2, MaterialMissingTableId::evolve_tier_1};
        for (int i = 0; i < 3; ++i) {
            EXPECT_NEAR(PerMille(missing, materials[i]), test.expectedPerMille[i], 15) << test.owned[0] << ", " << i;
        }
    }
}

}  // namespace
}  // namespace Qarn

/*
 * Checks that a reward bundle survives loading and saving as JSON and can be turned into a list of
 * reward items. Both tests compare the saved text character by character, so the order of the keys
 * matters as well. The second covers names that the program doesn't know.
 */
#include "cards/rewards/ResourceCollections.h"

#include <gmock/gmock.h>

#include "data/json/JsonText.h"
#include "data/json/StringEnumMapper.h"
#include "engine/App.h"

namespace Qarn {
namespace {

using Type = RewardItemType;

TEST(RewardBundle, IsSavedAsItWasLoadedAndGivesRewards) {
    const char* text = R"({"Currencies":{"Energy":10,"Gold":500,"Gems":20},"Materials":{"WOOD_1":3,"AMBER_2":0},)"
                       R"("Cards":[{"FuseEvolveIdent":{"BaseId":"TOWER_ARCHER","Rarity":"RARE"},"Count":2}]})";
    RewardBundle bundle;
    bundle.chests.emplace();  // loading removes it
    bundle.Load(ParseJson(text));
    EXPECT_EQ(PrintJson(bundle.Save()), text);
    // Gems come before gold although the text names them last. AMBER_2 stays in the list with a
    // count of 0, and the energy gives no item.
    EXPECT_THAT(
        bundle.ToRewards(),
        testing::ElementsAre(
            RewardItem{Type::GEMS, 20, {}}, RewardItem{Type::GOLD, 500, {}},
            RewardItem{Type::MATERIAL, 3, MaterialId::WOOD_1}, RewardItem{Type::MATERIAL, 0, MaterialId::AMBER_2},
            RewardItem{Type::CARD, 2, FuseEvolveCardIdent{CardBaseId::TOWER_ARCHER, CardRarity::RARE}}));
}

TEST(RewardBundle, KeepsWhatOnlyNewerVersionsKnow) {
    const Engine::App app;
    const char* text = R"({"Currencies":{"Gold":500,"Rubies":7},"Materials":{"WOOD_99":3},"Chests":{"HUGE":1},)"
                       R"("Cards":[{"FuseEvolveIdent":{"BaseId":"TOWER_ARCHER","Rarity":"RARE"},"Count":2},)"
                       R"({"FuseEvolveIdent":{"BaseId":"TOWER_LASER","Rarity":"RARE"},"Count":1,"Foil":true}]})";
    RewardBundle bundle;
    EXPECT_THROW(bundle.Load(ParseJson(text)), JsonError) << "configuration files belong to the version";

    // Unknown names are accepted while this object lives. Without it, the same text has just
    // thrown.
    const SkipUnknownNames newerVersions;
    bundle.Load(ParseJson(text));
    // Only the gold and the archer become rewards. The unknown entries are kept aside for saving,
    // and a copy of the bundle has to carry them too.
    EXPECT_EQ(bundle.ToRewards().size(), 2u);
    const RewardBundle copy = bundle;
    EXPECT_EQ(PrintJson(copy.Save()), text);
}

}  // namespace
}  // namespace Qarn

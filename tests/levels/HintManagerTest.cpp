/*
 * Writes small hint files and checks how HintManager reads their rows and finds the hints again:
 * by id, by a set of known ids or by the name of a unit. The file has to be written before the
 * manager is constructed, which Read takes care of.
 */
#include "levels/hints/HintManager.h"

#include <gmock/gmock.h>

#include "engine/App.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

using testing::ElementsAre;
using testing::Pointee;

class HintManagerTest : public testing::Test {
protected:
    HintManager Read(const std::string& rows) {
        content.Write("hints/hints.txt", rows);
        return HintManager();
    }

    // Has to stand before the app, whose initializer asks for the path: members are built in this
    // order and destroyed in reverse, so the folder also outlives the app.
    Engine::TemporaryFolder content;
    Engine::App app{{.contentFolder = content.Path()}};
};

TEST_F(HintManagerTest, ReadsKeywordsInAnyOrder) {
    const HintManager hints = Read(
        "hint ogre_tip attribute fx/ogre.png text HINT_OGRE\n"
        "hint all obsolete 30 unit ogre tower archer card 7 spriter unit/ogre.scml ogre walk text KEY\n"
        "hint words text KEY unit ogre\n");
    const Hint& ogre = *hints.GetHintById("ogre_tip");
    EXPECT_EQ(ogre.attributeSpriteName, "ogre");
    EXPECT_EQ(ogre.textKey, "HINT_OGRE");
    EXPECT_EQ(ogre.unitName, std::nullopt);

    const Hint& all = *hints.GetHintById("all");
    EXPECT_EQ(all.obsolete, 30);
    EXPECT_EQ(all.unitName, "ogre");
    EXPECT_EQ(all.towerName, "archer");
    EXPECT_EQ(all.card, 7);
    EXPECT_EQ(all.scmlFile, "unit/ogre.scml");
    EXPECT_EQ(all.scmlEntity, "ogre");
    EXPECT_EQ(all.scmlAnimation, "walk");
    EXPECT_EQ(all.textKey, "KEY");

    // The text takes the whole rest of the row, yet keywords inside it still count, so unit sets
    // the name as well.
    EXPECT_EQ(hints.GetHintById("words")->textKey, "KEY unit ogre");
    EXPECT_EQ(hints.GetHintById("words")->unitName, "ogre");
}

TEST_F(HintManagerTest, FindsHintsByIdAndKnownHints) {
    // The first two rows are no hints, as one starts with another word and the other has no id. An
    // unknown word such as speed doesn't spoil the rest of its row.
    const HintManager hints = Read(
        "tip a text OTHER\n"
        "hint\n"
        "hint b text B\n"
        "hint a text A\n"
        "hint a text AGAIN\n"
        "hint c speed 3 text C\n");
    // Of two rows with the same id this finds the first, while GetKnownHints returns both.
    EXPECT_EQ(hints.GetHintById("a")->textKey, "A");
    EXPECT_EQ(hints.GetHintById("d"), nullptr);

    const auto textsOf = [](const std::vector<const Hint*>& known) {
        std::vector<std::string> texts;
        for (const Hint* hint : known) texts.push_back(hint->textKey.value());
        return texts;
    };
    Engine::OrderedSet<std::string> known;
    known.Add("c");
    known.Add("a");
    // The result has the order of the file, not the one in which the ids were added. Null instead
    // of a set stands for all hints.
    EXPECT_THAT(textsOf(hints.GetKnownHints(&known)), ElementsAre("A", "AGAIN", "C"));
    EXPECT_THAT(textsOf(hints.GetKnownHints(nullptr)), ElementsAre("B", "A", "AGAIN", "C"));
}

TEST_F(HintManagerTest, KnowsMoreAboutAnEnemyThanAboutItsFamily) {
    const HintManager hints = Read("hint mino unit mino text FAMILY\nhint raider unit mino/raider text RAIDER\n");
    // The exact name wins although the row of the family comes first. For mino/grunt the part
    // before the slash has to do.
    EXPECT_EQ(hints.FindHintAboutUnit("mino/raider")->textKey, "RAIDER");
    EXPECT_EQ(hints.FindHintAboutUnit("mino/grunt")->textKey, "FAMILY");
    EXPECT_EQ(hints.FindHintAboutUnit("wolf/runner"), nullptr);
}

}  // namespace
}  // namespace Qarn

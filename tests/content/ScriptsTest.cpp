/*
 * Checks the scripts of all shipped levels, first as text and then by playing them. The text
 * checks split each row into words and gather the tags that are defined and called, so that a
 * reference to nothing shows up without a battle. The played checks start a level, let it run
 * under different conditions and compare descriptions of the field as strings. Each description
 * has to be taken after the same amount of battle time, or moving units would differ.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <functional>
#include <iterator>
#include <map>
#include <set>
#include <sstream>

#include "battle/hub/LifeController.h"
#include "battle/scripting/BattleTriggersController.h"
#include "battle/scripting/CutSceneController.h"
#include "engine/files/Assets.h"
#include "levels/scene/LevelController.h"
#include "localization/LocalizationManager.h"
#include "support/CapturedLog.h"
#include "support/PlayersBattle.h"

namespace Qarn {
namespace {

using testing::IsEmpty;

// A row of a level, read word by word.
class Row {
public:
    explicit Row(const std::string& line) {
        std::istringstream text(line);
        for (std::string word; text >> word;) words_.push_back(word);
    }
    bool Left() const { return at_ < words_.size(); }
    // Reading past the end gives an empty word, here and with an index, so short rows need no
    // checks by the callers.
    std::string Word() { return Left() ? words_[at_++] : ""; }
    std::string Word(std::size_t index) const { return index < words_.size() ? words_[index] : ""; }
    std::vector<std::string> List() {
        std::vector<std::string> list;
        while (Left() && words_[at_] != ";") list.push_back(words_[at_++]);
        // Steps over the semicolon, so that the next read starts behind the list. An empty list is
        // just the semicolon and gives no tags.
        ++at_;
        return list;
    }
    void Skip(std::size_t words) { at_ += words; }

private:
    std::vector<std::string> words_;
    std::size_t at_ = 0;
};

// What an action refers to, after the words that all actions have: a letter for a tag, a capital letter for a list of
// tags, a number for that many other words. S stands for scenery, M for markers, U for units, X for markers or units, A
// for actions, T for triggers, R for regions of the collision map.
const std::map<std::string, std::string> References{
    {"anim", "4M"},        {"bezier", "1S2M"}, {"change_cmap", "1U"},   {"chat", "1U"},    {"cutscene", "1ma"},
    {"despawn", "1U"},     {"effect", "2X"},   {"filter_action", "1A"}, {"flare", "61M"},  {"flip", "1U"},
    {"lightning", "95MM"}, {"move", "1S"},     {"open_region", "1R"},   {"random", "A"},   {"rotate", "1S"},
    {"scale", "1S"},       {"spawn", "1M"},    {"spell", "1X"},         {"spriter", "1M"}, {"trigger", "1T"},
    {"unit_action", "1U"}, {"unit_mod", "3U"}, {"visible", "1S"},       {"walk", "1Um"},
};

// The tags of a level, each as "M5": those that something has, those that others call, and those of actions that only
// run if they are called.
struct Tags {
    // A called tag may have the kind X, which is never defined; the test resolves it to a marker
    // or a unit.
    std::set<std::string> defined, called, waiting;

    explicit Tags(const std::string& level) {
        std::istringstream text(level);
        for (std::string line; std::getline(text, line);) Read(Row(line));
    }

private:
    void Define(char kind, const std::string& tag) { defined.insert(kind + tag); }
    void Call(char kind, const std::string& tag) {
        // Zero and a missing word mean that nothing is called. The capital makes a single tag "m"
        // equal to one from a list "M": both become "M5".
        if (tag != "0" && tag != "") called.insert(static_cast<char>(std::toupper(kind)) + tag);
    }
    void CallAll(char kind, Row& row) {
        for (const std::string& tag : row.List()) Call(kind, tag);
    }

    void Read(Row row) {
        const std::string keyword = row.Word(0), kind = row.Word(1);
        if (keyword == "avatar_tag") Define('U', kind);
        if (keyword == "group") Define('U', row.Word(11));
        if (keyword == "collision_map") {
            // Each character of the map is a cell, counted from '!' as region 0, so '#' defines
            // R2.
            for (const char cell : row.Word(5)) Define('R', std::to_string(cell - '!'));
        }
        if (keyword == "item" && kind == "marker") Define('M', row.Word(6));
        if (keyword == "item" && kind == "unit") Define('U', row.Word(6));
        if (keyword == "item" || keyword == "subitem") {
            if (kind == "sprite" || kind == "anim") Define('S', row.Word(7));
            if (kind == "spriter") Define('S', row.Word(9));
        }
        if (keyword == "trigger") {
            Define('T', row.Word(2));
            Call('A', row.Word(3));
            row.Skip(5);
            CallAll('U', row);
            CallAll('M', row);
        }
        if (keyword == "action") ReadAction(kind, row);
    }

    void ReadAction(const std::string& kind, Row& row) {
        Define('A', row.Word(3));
        Call('A', row.Word(4));
        // The -2 marks an action that doesn't start by itself, so something else has to call it.
        if (row.Word(2) == "-2") waiting.insert('A' + row.Word(3));
        // Moves behind the words that all actions share. Reads with an index still count from the
        // start of the row.
        row.Skip(8);
        // The words of a group row start at index 9 of this action, so its tag, word 11 of such a
        // row, is word 20 here.
        if (kind == "group") Define('U', row.Word(9 + 11));
        if (kind == "spawn" || kind == "spriter") {
            // Works on a copy, because the same list is read again below as markers. What appears
            // at a marker takes over its tag: a spawn at "7 8 ;" calls M7 and M8 and defines U7
            // and U8.
            Row places = row;
            places.Skip(1);
            for (const std::string& tag : places.List()) Define(kind == "spawn" ? 'U' : 'S', tag);
        }
        if (kind == "switch") {
            Call('A', row.Word());
            // Each case has an action, a test, one more word and a list. So "case 12 visible 0 3 4
            // ;" calls A12, S3 and S4. The first word that isn't "case" ends the loop, also the
            // empty one at the end of the row.
            while (row.Word() == "case") {
                Call('A', row.Word());
                const std::string test = row.Word();
                row.Skip(1);
                if (test == "visible" || test == "trigger") {
                    CallAll(test == "visible" ? 'S' : 'T', row);
                } else {
                    // The list holds no tags to check, but has to be read to reach the next case.
                    row.List();
                }
            }
        }
        const auto found = References.find(kind);
        if (found == References.end()) return;
        // Goes through the pattern in step with the row. For "1Um" it skips one word, reads a list
        // of units and then a single marker. Digits add up, so "61M" skips seven words before the
        // markers.
        for (const char reference : found->second) {
            if (std::isdigit(reference)) {
                row.Skip(static_cast<std::size_t>(reference - '0'));
            } else if (std::islower(reference)) {
                Call(reference, row.Word());
            } else {
                CallAll(reference, row);
            }
        }
    }
};

// Tests of the scripts of the game's own levels.
class ShippedScripts : public testing::Test, protected PlayersBattle {
protected:
    static void ForEachLevel(const std::function<void(const std::string& name, const std::string& text)>& check) {
        for (const auto& [name, text] : Engine::Assets::Texts("level")) {
            SCOPED_TRACE(name);
            check(name, text);
        }
    }
    static void ForEachScript(const std::function<void(const std::string& name)>& check) {
        ForEachLevel([&](const std::string& name, const std::string& text) {
            // The line break before the word limits this to rows that begin with it.
            if (text.find("\naction ") != text.npos) check(name);
        });
    }

    // Makes a text of all that a script can leave behind, so that two runs can be compared and a
    // failure shows the difference. One decimal place hides tiny differences: 10.01 and 10.04 both
    // become 10.0. Units and triggers appear in the order of their containers, so a changed order
    // counts as a difference too.
    std::string DescribeField() const {
        std::string text = fmt::format("{} lives, {} luck", fight->LifeController().CurrentLife(), fight->Luck());
        UnitsController& units = fight->UnitsController();
        for (const auto* side : {&units.Enemies(), &units.Defenders(), &units.Neutrals()}) {
            for (const UnitModel* unit : *side) {
                text += fmt::format("\n{} {} at {:.1f} {:.1f}, health {:.1f}", unit->Type().name, unit->tag,
                                    unit->LevelPosition().x, unit->LevelPosition().y, unit->CurrentHealth());
            }
        }
        const auto describe = [&](const Node& node) {
            // Hidden scenery has no line, so an item that is visible in only one of two runs makes
            // them differ.
            if (!node.Object().IsActive()) return;
            text += fmt::format("\nscenery {} at {:.1f} {:.1f}", node.tag, node.Position().x, node.Position().y);
        };
        fight->LevelController().IterateStaticItemsUsing(describe);
        fight->LevelController().IterateScmlItemsUsing(describe);
        for (const TriggerLevelData& trigger : fight->Level().Triggers()) {
            text += fight->BattleTriggersController().TriggerHit(trigger) ? "\narmed" : "\nnot armed";
        }
        return text;
    }
};

TEST_F(ShippedScripts, HaveNoTagThatLeadsNowhere) {
    ForEachLevel([](const std::string&, const std::string& text) {
        const Tags tags(text);
        std::set<std::string> lost;
        for (const std::string& tag : tags.called) {
            // X12 is satisfied by either M12 or U12.
            const bool isPlaceOrUnit = tag[0] == 'X' && (tags.defined.contains('M' + tag.substr(1)) ||
                                                         tags.defined.contains('U' + tag.substr(1)));
            if (!isPlaceOrUnit && !tags.defined.contains(tag)) lost.insert(tag);
        }
        EXPECT_THAT(lost, IsEmpty()) << "nothing has these tags";
        std::set<std::string> idle;
        std::ranges::set_difference(tags.waiting, tags.called, std::inserter(idle, idle.end()));
        EXPECT_THAT(idle, IsEmpty()) << "nobody calls these actions";
    });
}

TEST_F(ShippedScripts, RunWithoutAComplaintAndTheSameAtEachFrameRate) {
    ForEachScript([&](const std::string& name) {
        // Whatever the player does, all that waits for it happens. Then the first wave comes.
        const auto play = [&](float frameTime, bool pauses) {
            // Counts frames instead of adding up time, so that events come at the same second at
            // each rate: 20 seconds are frame 1200 at 60 frames per second and frame 400 at 20.
            // Rounding is needed because the frame times aren't exact as floats.
            for (int frame = 0; frame < std::lround(60 / frameTime); ++frame) {
                if (frame == std::lround(20 / frameTime)) {
                    for (const TriggerLevelData& trigger : fight->Level().Triggers()) CallScript(trigger.actionTag);
                }
                if (frame == std::lround(25 / frameTime) && !fight->Level().CutScene()) CallWave();
                // At 20 frames per second this pauses every 2.5 seconds. The app goes on for 0.3
                // seconds each time, which must not change the field or use up battle time.
                if (pauses && frame % 50 == 0) {
                    fight->PauseBattle();
                    app.Step(0.3f);
                    fight->UnpauseBattle();
                }
                app.Step(frameTime);
            }
            return DescribeField();
        };
        // Has to exist before the level starts, to catch errors of loading too.
        Engine::CapturedLog log(Engine::LogLevel::Error);
        StartLevel("level/" + name, LevelDifficulty::Hard);
        const std::string expected = play(1 / 60.0f, false);
        EXPECT_EQ(log.Take(), "");
        // Restarts the same battle instead of loading the level again, so anything that the reset
        // leaves over from the first run also shows as a difference.
        fight->ResetLevelForBattleRestart();
        fight->StartFight(DeckFor(fight->Level().DifficultyRating()), &Avatar());
        EXPECT_EQ(play(1 / 20.0f, true), expected);
    });
}

TEST_F(ShippedScripts, SkippedScenesLeaveTheFieldAsWatchedOnes) {
    int scenes = 0;
    ForEachScript([&](const std::string& name) {
        StartLevel("level/" + name, LevelDifficulty::Normal);
        // Leaves only this level out, because the return ends the lambda and not the test.
        if (!fight->CutSceneController().CanSkip() || fight->Level().CutScene()) return;
        ++scenes;
        while (fight->CutSceneController().IsPlayingCutscene()) Step(0.1f);
        // Both runs get two seconds after the end of the scene, whether it was watched or skipped,
        // so its length doesn't matter.
        Step(2);
        const std::string watched = DescribeField();
        // Skips at several moments, because what the scene has done by then must neither be lost
        // nor happen twice.
        for (const float secondsWatched : {0.1f, 5.0f, 12.0f}) {
            fight->ResetLevelForBattleRestart();
            fight->StartFight({}, &Avatar());
            Step(secondsWatched);
            fight->CutSceneController().Skip();
            Step(2);
            EXPECT_EQ(DescribeField(), watched) << name << ", skipped after " << secondsWatched << " seconds";
        }
    });
    // Without this the test would pass if no level had a scene to skip.
    EXPECT_GT(scenes, 0);
}

TEST_F(ShippedScripts, ChooseOtherEnemiesFromHardOn) {
    for (const LevelDifficulty difficulty : Engine::Enum::Values<LevelDifficulty>()) {
        StartLevel("level/short_cut", difficulty);
        CallScript(83);
        Step(1);
        // Stops here if the number is wrong, since the next lines read the first enemy.
        ASSERT_EQ(fight->UnitsController().Enemies().size(), 3);
        const bool isNormal = difficulty == LevelDifficulty::Normal;
        EXPECT_EQ(fight->UnitsController().Enemies()[0]->Type().name, isNormal ? "mino/recruit" : "mino/berserker");
    }
}

TEST_F(ShippedScripts, SayTextsThatExist) {
    ForEachLevel([](const std::string&, const std::string& text) {
        std::istringstream lines(text);
        for (std::string line; std::getline(lines, line);) {
            Row row(line);
            if (row.Word(0) != "action" || row.Word(1) != "chat") continue;
            // Behind the eight common words and one more come the units, another word and then the
            // key of the text.
            row.Skip(9);
            row.List();
            row.Skip(1);
            const std::string key = row.Word();
            // A translation equal to its key counts as a missing text.
            EXPECT_NE(LocalizationManager::Instance().Translate(key).text, key);
        }
    });
}

}  // namespace
}  // namespace Qarn

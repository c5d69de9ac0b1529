#include <gmock/gmock.h>

#include "battle/locations/TestBattleLocation.h"
#include "data/rowformat/ResourcesCache.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "engine/App.h"
#include "engine/files/Assets.h"
#include "levels/LevelData.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

// Tests of the game's own levels.
class ShippedLevels : public testing::Test {
protected:
    ShippedLevels() { ResourcesCache::LoadAllTextAssets(); }

    void ExpectNoComplaints(const std::string& name, const std::string& text) {
        for (const LevelDifficulty difficulty : Engine::Enum::Values<LevelDifficulty>()) {
            LevelData level(name, difficulty);
            ZothgridFileParser::Parse(text, level, name);
            level.PostprocessParse();
            level.GenerateArenaWaves(TestBattleLocation(name, difficulty), LevelDataLoadMode::Battle);
            EXPECT_EQ(log_.Take(), "");
            EXPECT_FALSE(level.CollisionMap().IsEmpty()) << name;
            EXPECT_THAT(level.Waves(), testing::Not(testing::IsEmpty())) << name;
        }
    }

    Engine::App app_;
    Engine::CapturedLog log_;
};

TEST_F(ShippedLevels, ReadWithoutAComplaint) {
    const std::string readme = Engine::Assets::Read("level/README.md").value();
    const auto begin = readme.find("```\n") + 4;
    ExpectNoComplaints("the example for authors", readme.substr(begin, readme.find("```", begin) - begin));
    for (const auto& [name, text] : Engine::Assets::Texts("level")) ExpectNoComplaints(name, text);
}

}  // namespace
}  // namespace Qarn

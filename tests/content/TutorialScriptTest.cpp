#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <optional>
#include <set>
#include <string>

#include "config/LibTutorialData.h"
#include "data/json/JsonText.h"
#include "data/rowformat/ResourcesCache.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "engine/App.h"
#include "engine/files/Assets.h"
#include "levels/LevelData.h"

namespace Qarn {
namespace {

using GameConfigs::LibTutorialAction, GameConfigs::LibTutorialPoint, GameConfigs::TutorialPointType;

// The guide of new players never lies: what it says has a text, and what it points to exists.
class TutorialScript : public testing::Test {
protected:
    TutorialScript() {
        ResourcesCache::LoadAllTextAssets();
        for (const auto& [path, text] : Engine::Assets::Texts("templates")) AddIds(text);
        for (const char* id : {"CardCommonArcher", "CardCommonMeteor", "TowerUpgradeItem", "QuestReward",
                               "ChestItemCoverButton", "ChestItemUnlockButton", "UpgradableCard"}) {
            ids_.insert(id);
        }
    }
    // "Menu{screen}" stands for all buttons that lead to a screen.
    void AddIds(std::string_view text) {
        static constexpr std::string_view Holder = "<UIObjectIdHolder id=\"", Screen = " screen=\"";
        for (auto at = text.find(Holder); at != text.npos; at = text.find(Holder, at + 1)) {
            ids_.emplace(text.substr(at + Holder.size(), text.find('"', at + Holder.size()) - at - Holder.size()));
        }
        for (auto at = text.find(Screen); at != text.npos; at = text.find(Screen, at + 1)) {
            const auto begin = at + Screen.size();
            ids_.insert("Menu" + std::string(text.substr(begin, text.find('"', begin) - begin)));
        }
    }
    void CheckPoint(const LibTutorialPoint& point) const {
        if (point.type == TutorialPointType::UI_OBJECT)
            EXPECT_TRUE(ids_.contains(point.uiObjectId)) << point.uiObjectId;
        if (point.type == TutorialPointType::TOWER_SLOT && level_) {
            EXPECT_TRUE(std::ranges::any_of(level_->Items().towerItems,
                                            [&](const auto& slot) { return slot.tag == point.tag; }))
                << "no slot has the tag " << point.tag;
        }
        if (point.type == TutorialPointType::GRAPH_NODE && level_) EXPECT_TRUE(level_->Graph().GetGraphNode(point.tag));
    }
    void CheckAction(const LibTutorialAction& action) const {
        using enum GameConfigs::TutorialActionType;
        if (action.type == SHOW_SMALL_MESSAGE) {
            EXPECT_TRUE(texts_.Has(action.textKey)) << action.textKey;
        }
        if (action.type == GAUNTLET_TAP || action.type == GAUNTLET_DRAG) CheckPoint(action.startPoint);
        if (action.type == GAUNTLET_DRAG) CheckPoint(action.endPoint);
    }

    void FindLevel(std::int32_t id) {
        level_.reset();
        for (const auto& [name, text] : Engine::Assets::Texts("level")) {
            if (text.find(fmt::format("level_id_normal {}\n", id)) == text.npos) continue;
            level_.emplace(name, LevelDifficulty::Normal);
            ZothgridFileParser::Parse(text, *level_, name);
        }
        EXPECT_TRUE(level_) << "there is no level " << id;
    }

    Engine::App app_;
    const Json texts_ = ParseJson(Engine::Assets::RequireText("Localization/en"));
    std::set<std::string> ids_;
    std::optional<LevelData> level_;  // in which the section plays
};

TEST_F(TutorialScript, PointsToWhatExists) {
    GameConfigs::LibTutorialData script;
    script.Load(ParseJson(Engine::Assets::RequireText("GameConfigs/GameConfigTutorial")));
    for (const auto& [id, section] : script.Sections()) {
        SCOPED_TRACE(Engine::Enum::Name(id));
        level_.reset();
        if (section.startTrigger.type == GameConfigs::TutorialTriggerType::BATTLE_LOAD) {
            FindLevel(section.startTrigger.levelId);
        }
        for (const auto& step : section.steps) {
            for (const LibTutorialAction& action : step.actions) CheckAction(action);
        }
    }
}

}  // namespace
}  // namespace Qarn

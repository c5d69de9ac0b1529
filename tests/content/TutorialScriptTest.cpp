/*
 * Follows the tutorial script section by section, as a new player would, without running it. The
 * fixture first gathers the ids of the interface templates, the texts of each language and the
 * script itself. Each section then gets the level of its battle, if it has one, and its steps are
 * checked in order. Meanwhile a running minimum of the player's mana goes down with each purchase
 * that the guide suggests and is set anew by conditions on mana.
 */
#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <set>
#include <sstream>
#include <string>
#include <utility>
#include <vector>

#include "combat/towers/TowerType.h"
#include "config/LibTutorialData.h"
#include "data/json/JsonText.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "engine/files/Assets.h"
#include "levels/LevelData.h"
#include "support/LobbyTest.h"
#include "ui/kit/UIObjectIdHolder.h"

namespace Qarn {
namespace {

using GameConfigs::LibTutorialAction, GameConfigs::LibTutorialCondition, GameConfigs::LibTutorialPoint;
using GameConfigs::LibTutorialSection, GameConfigs::LibTutorialStep, GameConfigs::TutorialPointType;
using enum GameConfigs::TutorialActionType;
using enum GameConfigs::TutorialConditionType;
using Ids = UIObjectIdUtils;

// What code names, and what a section has to make sure of before it points there.
struct Named {
    // An entry with a condition needs that condition in the section's start trigger. One with a
    // card needs the mana to cast it, and one with neither needs the mana for the first upgrade of
    // the common archer tower.
    const char* id;
    std::optional<CardBaseId> card = {};
    std::optional<GameConfigs::TutorialConditionType> condition = {};
};
constexpr Named NamedByCode[] = {
    {Ids::BATTLECARD_COMMON_ARCHER, CardBaseId::TOWER_ARCHER},
    {Ids::BATTLECARD_COMMON_ILLUMINATOR, CardBaseId::TOWER_ILLUMINATOR},
    {Ids::BATTLECARD_COMMON_TEMPLAR, CardBaseId::UNIT_TEMPLAR},
    {Ids::BATTLECARD_COMMON_METEOR, CardBaseId::SPELL_METEOR_STRIKE},
    {Ids::TOWER_UPGRADE_ITEM},
    {Ids::CHEST_ITEM_UNLOCK_BUTTON, {}, HAS_CHEST},
    {Ids::UPGRADABLE_CARD, {}, HAS_UPGRADABLE_CARD},
    {Ids::CAMPAIGNS_MENU_MINO_1_BUTTON, {}, HAS_COMPLETED_CAMPAIGN_MAP_NODE},
};

// These only show something, or lock it for a while. Who ignores the guide has to get and to reach the same.
constexpr GameConfigs::TutorialActionType Harmless[] = {
    SHOW_SMALL_MESSAGE,
    GAUNTLET_TAP,
    GAUNTLET_DRAG,
    CLEAR_TUTORIAL_UI,
    SKIP_BATTLE_DECK,
    SHOW_NARRATOR,
    TOGGLE_BATTLE_STALLED,
    ATTACH_IDS_TO_BATTLE_CARDS,
    ATTACH_IDS_TO_TOWER_UPGRADES,
    ATTACH_IDS_TO_CHEST_ITEMS,
    ATTACH_IDS_TO_CARDS_MENU_ITEMS,
    ATTACH_IDS_TO_CAMPAIGN_MENU_ITEMS,
};

// The guide of new players never lies: what it says has a text, what it points to exists, and the player has the card
// and can pay for it.
class TutorialScript : public LobbyTest {
protected:
    TutorialScript() {
        for (const auto& [path, text] : Engine::Assets::Texts("templates")) AddIds(text);
        for (const auto& [path, text] : Engine::Assets::Texts("Localization"))
            texts_.emplace_back(path, ParseJson(text));
        script_.Load(ParseJson(Engine::Assets::RequireText("GameConfigs/GameConfigTutorial")));
    }
    // "Menu{screen}" stands for all buttons that lead to a screen.
    void AddIds(std::string_view text) {
        // The space before "screen" keeps out attributes that merely end in that word. For
        // example, screen="Shop" adds the id "MenuShop".
        static constexpr std::string_view Holder = "<UIObjectIdHolder id=\"", Screen = " screen=\"";
        for (auto at = text.find(Holder); at != text.npos; at = text.find(Holder, at + 1)) {
            ids_.emplace(text.substr(at + Holder.size(), text.find('"', at + Holder.size()) - at - Holder.size()));
        }
        for (auto at = text.find(Screen); at != text.npos; at = text.find(Screen, at + 1)) {
            const auto begin = at + Screen.size();
            ids_.insert("Menu" + std::string(text.substr(begin, text.find('"', begin) - begin)));
        }
    }
    // Sets the level and the mana for the steps that follow. A failed assertion only leaves this
    // method, so level_ stays empty then and the checks that need it assert it again.
    void FindLevel(std::int32_t id) {
        level_.reset();
        for (const auto& [name, text] : Engine::Assets::Texts("level")) {
            // The line break after the number keeps level 1 from matching level 10.
            if (text.find(fmt::format("level_id_normal {}\n", id)) == text.npos) continue;
            level_.emplace(name, LevelDifficulty::Normal);
            ZothgridFileParser::Parse(text, *level_, name);
        }
        ASSERT_TRUE(level_) << "there is no level " << id;
        mana_ = level_->Mana();
    }

    void CheckPoint(const LibTutorialPoint& point, const LibTutorialSection& section) {
        if (point.type == TutorialPointType::UI_OBJECT) CheckObject(point.uiObjectId, section);
        if (point.type == TutorialPointType::BATTLE_DECK_CARD) EXPECT_TRUE(Asks(section, HAS_CARD_IN_INVENTORY));
        if (point.type == TutorialPointType::TOWER_SLOT) {
            // Slots and graph nodes exist only in a level, so a section without one must not point
            // to them.
            ASSERT_TRUE(level_);
            EXPECT_TRUE(std::ranges::any_of(level_->Items().towerItems,
                                            [&](const auto& slot) { return slot.tag == point.tag; }))
                << "no slot has the tag " << point.tag;
        }
        if (point.type == TutorialPointType::GRAPH_NODE) {
            ASSERT_TRUE(level_);
            EXPECT_TRUE(level_->Graph().GetGraphNode(point.tag));
        }
    }
    void CheckObject(const std::string& id, const LibTutorialSection& section) {
        // Compares the characters, not the pointers, because id is a std::string.
        const auto* named = std::ranges::find(NamedByCode, id, &Named::id);
        if (named == std::end(NamedByCode)) {
            // An id that no code hands out has to be in a template.
            EXPECT_TRUE(ids_.contains(id)) << id;
        } else if (named->condition) {
            EXPECT_TRUE(Asks(section, *named->condition)) << id << " isn't always there";
        } else {
            // The save of a new player has to contain the common card, as the price is read from
            // that very card.
            const auto* card = Save().GetFuseEvolveCardSaveData().GetLumpByCardId(
                {named->card.value_or(CardBaseId::TOWER_ARCHER), CardRarity::COMMON});
            ASSERT_TRUE(card) << "new players lack " << id;
            const std::int32_t price = named->card ? card->GetCard().TypeObject().CastingCost()
                                                   : card->GetCard().GetTowerType()->upgrades[0].levels[0].cost;
            EXPECT_GE(mana_, price) << "the player may be unable to pay for " << id;
            // Each time the guide points to a card or an upgrade counts as a purchase. With 100
            // mana, a card for 60 leaves 40, so a second one for 50 fails.
            mana_ -= price;
        }
    }
    // Looks only at what starts the section; conditions of single steps don't count.
    static bool Asks(const LibTutorialSection& section, GameConfigs::TutorialConditionType type) {
        return std::ranges::any_of(section.startTrigger.triggerConditions,
                                   [type](const auto& condition) { return condition.type == type; });
    }
    // The player has more than that from here on.
    void LearnMana(const std::vector<LibTutorialCondition>& conditions) {
        for (const LibTutorialCondition& condition : conditions) {
            // Replaces the old value, with all that was subtracted from it. The condition means
            // more than the amount, so 50 gives at least 51. A negated condition says nothing
            // about a minimum and is passed over.
            if (condition.type == HAS_ENOUGH_MANA && !condition.negateCondition) mana_ = condition.manaAmount + 1;
        }
    }
    void CheckStep(const LibTutorialStep& step, const LibTutorialSection& section) {
        // The conditions of a step hold before its actions, so their mana has to be known before
        // prices are checked.
        LearnMana(step.stepConditions);
        const auto isHand = [](const auto& action) {
            return action.type == GAUNTLET_TAP || action.type == GAUNTLET_DRAG || action.type == GAUNTLET_PINCH;
        };
        // Found for the whole step in advance, since a message may stand before the hand in the
        // list.
        const bool hasHand = std::ranges::any_of(step.actions, isHand);
        for (const LibTutorialAction& action : step.actions) {
            // A type that isn't in the list above fails, so a new kind of action has to be judged
            // before the script can use it.
            EXPECT_NE(std::ranges::find(Harmless, action.type), std::end(Harmless)) << Engine::Enum::Name(action.type);
            if (action.type == SHOW_SMALL_MESSAGE) CheckText(action.textKey, hasHand);
            for (const auto& line : action.dialogues) CheckText(line.textKey, false);
            if (!isHand(action)) continue;
            CheckPoint(action.startPoint, section);
            // The end point has a meaning only for a drag.
            if (action.type == GAUNTLET_DRAG) CheckPoint(action.endPoint, section);
        }
        // Comes after the actions, because the trigger ends this step and its mana is only certain
        // for the next one.
        if (step.completionTrigger) LearnMana(step.completionTrigger->triggerConditions);
    }
    // Nobody reads much beside a hand.
    void CheckText(const std::string& key, bool isBesideHand) const {
        constexpr int MostWords = 8;
        for (const auto& [path, texts] : texts_) {
            // Ends the check at the first language without the text, as there would be nothing to
            // count.
            ASSERT_TRUE(texts.Has(key)) << path << ": " << key;
            std::istringstream words(texts[key].AsText());
            int count = 0;
            // Words are what stands between white space, so "Go, now!" counts as two.
            for (std::string word; words >> word;) ++count;
            if (isBesideHand) EXPECT_LE(count, MostWords) << path << ": " << key;
        }
    }

    GameConfigs::LibTutorialData script_;
    std::vector<std::pair<std::string, Json>> texts_;  // of each language
    std::set<std::string> ids_;
    std::optional<LevelData> level_;  // in which the section plays
    std::int32_t mana_ = 0;           // that the player has at least
};

TEST_F(TutorialScript, NeverLies) {
    for (const auto& [id, section] : script_.Sections()) {
        SCOPED_TRACE(Engine::Enum::Name(id));
        // Keeps a section without a battle from being checked against the level of the section
        // before.
        level_.reset();
        if (section.startTrigger.type == GameConfigs::TutorialTriggerType::BATTLE_SHOWN) {
            FindLevel(section.startTrigger.levelId);
        } else if (id == TutorialSectionId::BATTLE_1) {  // it begins before the battle, whose cards it chooses
            FindLevel(1);
        }
        // The order matters, since mana_ carries over from one step to the next.
        for (const LibTutorialStep& step : section.steps) CheckStep(step, section);
    }
}

}  // namespace
}  // namespace Qarn

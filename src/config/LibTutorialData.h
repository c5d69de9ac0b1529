#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "cards/BattleDeckIndex.h"
#include "cards/ChestId.h"
#include "cards/FuseEvolveCardIdent.h"
#include "combat/BattleEvents.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Vectors.h"
#include "map/RaidIds.h"
#include "shell/GameStateId.h"
#include "tutorial/TutorialSectionId.h"
#include "tutorial/TutorialTypes.h"

// The tutorial is a script: sections wait for their trigger, then run their steps. Conditions, points, triggers and
// actions have a type, which says which of the other fields they have.
namespace Qarn::GameConfigs {

struct LibTutorialCondition final : JsonRecord {
    TutorialConditionType type = TutorialConditionType::HAS_CHEST;
    bool negateCondition = false;
    ChestId chestId = ChestId::UNDEFINED;
    std::int32_t manaAmount = 0;
    FuseEvolveCardIdent cardIdent;
    BattleDeckIndex battleDeckIndex = BattleDeckIndex::Autoplay;
    std::string campaignId;
    std::int32_t mapNodeTag = 0;
    std::int32_t requiredAvatarLevel = 0;

private:
    void Fields(JsonFields& f) override;
};

// A position on the screen, which hands and arrows point to.
struct LibTutorialPoint final : JsonRecord {
    // What to point to if no free tower slot has the tag.
    ENGINE_NESTED_ENUM(BackupOptions, std::int32_t, Skip, Random, List, KeepPointing)

    TutorialPointType type = TutorialPointType::UI_OBJECT;
    Engine::Vec2 offset{0, 0};
    std::string uiObjectId;
    std::int32_t tag = 0;  // of the tower slot, graph node, level marker or map node
    BackupOptions backupOption = BackupOptions::Skip;
    std::vector<std::int32_t> backupTagsList;
    Engine::Vec2 normalizedCoordinates{0, 0};  // (1, 1) is the upper right corner
    FuseEvolveCardIdent cardIdent;

private:
    void Fields(JsonFields& f) override;
};

// Waits for an event.
struct LibTutorialTrigger final : JsonRecord {
    TutorialTriggerType type = TutorialTriggerType::SIMPLE_EVENT;
    std::vector<LibTutorialCondition> triggerConditions;  // if one isn't met, the event is ignored
    std::string eventName;
    std::int32_t levelId = 0;
    FuseEvolveCardIdent cardIdent;
    GameStateId gameStateId = GameStateId::Bootstrap;
    std::int32_t islandIndex = 0;
    RaidTier tier = RaidTier::Generic;
    ChestId chestId = ChestId::UNDEFINED;
    CameraPanDirection panDirection = CameraPanDirection::LEFT;
    std::string campaignId;
    bool hasProhibitedCards = false;

private:
    void Fields(JsonFields& f) override;
};

struct LibTutorialAction;

// Something that the narrator says.
struct LibNarratorDialogue final : JsonRecord {
    std::string textKey;  // if empty, the narrator says nothing
    std::optional<LibTutorialPoint> arrowPoint;
    float arrowRotation = 0;                            // in degrees
    std::unique_ptr<LibTutorialAction> callbackAction;  // runs at the same time; may be null

    LibNarratorDialogue();
    LibNarratorDialogue(LibNarratorDialogue&&) noexcept;
    LibNarratorDialogue& operator=(LibNarratorDialogue&&) noexcept;
    ~LibNarratorDialogue() override;

private:
    void Fields(JsonFields& f) override;
};

// A card of a deck: {"CardId": "TOWER_ARCHER", "Rarity": "COMMON"}.
struct LibTutorialDeckCard final : JsonRecord {
    FuseEvolveCardIdent ident;

private:
    void Fields(JsonFields& f) override;
};

struct LibTutorialAction final : JsonRecord {
    // Bits of uiTypeFlags.
    enum TutorialUITypeFlag : std::int32_t { GAUNTLETS = 1, SMALL_MESSAGE = 2, NARRATOR = 4 };

    TutorialActionType type = TutorialActionType::SHOW_SMALL_MESSAGE;
    std::string textKey;
    Engine::Vec2 messageOffset{0, 0};  // from where messages usually are, if something is there that the player needs
    std::vector<LibNarratorDialogue> dialogues;
    std::int32_t uiTypeFlags = 0;  // what CLEAR_TUTORIAL_UI removes

    // Where hands (gauntlets) tap, or from where to where they drag. Pinching takes two. Rotations are in degrees.
    LibTutorialPoint startPoint, endPoint, startPoint2, endPoint2;
    float rotation = 0, rotation2 = 0;

    bool isOn = false;  // for actions that switch something
    // What can still be touched while other touches are blocked: an object of the UI, or a circle of the battlefield.
    std::string touchableUiObjectId;
    std::optional<LibTutorialPoint> restrictedPoint;
    float restrictedRadius = 0;

    std::optional<FuseEvolveCardIdent> cardIdent;  // the card that is locked; if unset, all are
    FuseEvolveCardIdent card;                      // what the player gets
    std::vector<LibTutorialDeckCard> deck;
    BattleDeckIndex battleDeckIndex = BattleDeckIndex::Autoplay;
    TutorialSectionId sectionToComplete = TutorialSectionId::WELCOME;
    ChestId chestIdToFocus = ChestId::UNDEFINED;
    GameStateId gameState = GameStateId::Bootstrap;

    static std::unique_ptr<LibTutorialAction> CreateFromJson(const Json& json);

private:
    void Fields(JsonFields& f) override;
};

struct LibTutorialStep final : JsonRecord {
    std::string stepId;
    std::vector<LibTutorialCondition> stepConditions;  // if one isn't met, the step is left out
    std::vector<LibTutorialAction> actions;
    std::optional<LibTutorialTrigger> completionTrigger;  // if unset, the next step follows at once
    // Leads back to an earlier step.
    std::optional<LibTutorialTrigger> rollbackTrigger;
    std::string rollbackStepId;

private:
    void Fields(JsonFields& f) override;
};

struct LibTutorialSection final : JsonRecord {
    TutorialSectionId id = TutorialSectionId::WELCOME;
    std::vector<LibTutorialStep> steps;
    LibTutorialTrigger startTrigger;
    std::optional<LibTutorialTrigger> resetTrigger, abortTrigger;

private:
    void Fields(JsonFields& f) override;
};

class LibTutorialData final : public JsonRecord {
public:
    const Engine::OrderedMap<TutorialSectionId, LibTutorialSection>& Sections() const { return sections_; }

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedMap<TutorialSectionId, LibTutorialSection> sections_;
};

}  // namespace Qarn::GameConfigs

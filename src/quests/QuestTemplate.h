#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "cards/CardBaseId.h"
#include "cards/CardGroup.h"
#include "cards/CardRarity.h"
#include "cards/ChestId.h"
#include "combat/FactionType.h"
#include "data/json/JsonRecord.h"
#include "map/RaidIds.h"
#include "quests/QuestIds.h"

namespace Qarn {

struct Quest;

// From which quests of a type are made. The target and, for most types, the subject are drawn by chance: so many
// enemies of one of these factions. Each type has only some of the fields.
struct QuestTemplate final : JsonRecord {
    QuestTemplateType type = QuestTemplateType::Kill;

    // The target is totalBase plus up to totalRand, rounded down to a multiple of totalRound.
    std::int32_t totalBase = 0, totalRand = 0, totalRound = 0;
    // How often a card must be used in a battle: usesRand plus up to usesBase, rounded down in the same way.
    std::int32_t usesBase = 0, usesRand = 0, usesRound = 0;

    // One of these is the subject.
    std::vector<CardBaseId> cardBaseIds;
    std::vector<CardGroup> cardGroups;
    std::vector<CardRarity> cardRarities;
    std::vector<FactionType> factions;
    std::vector<std::string> unitTypeKeys;
    bool mustBeKnown = true;  // only units that the player has met
    std::vector<RaidGradeKey> raidGradeKeys;
    std::vector<ChestId> chestIds;
    std::vector<std::string> campaigns;

    // Returns null if the player can't have such a quest now, because he owns none of the cards or has met none of the
    // enemies.
    std::unique_ptr<Quest> CreateQuest() const;

private:
    void Fields(JsonFields& f) override;
};

}  // namespace Qarn

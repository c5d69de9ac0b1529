#pragma once

#include <cstdint>
#include <string_view>

#include "quests/QuestIds.h"
#include "quests/QuestReport.h"

namespace Qarn {

class FuseEvolveCardSaveData;
class PlayerSaveData;
struct Quest;

// What quests of a type have in common. To add a type, add its row to the table in QuestKind.cpp.
struct QuestKind {
    // What a quest is about. These are bits, because it can be about several things: enemies of a faction that a
    // certain card kills.
    enum Field : std::uint32_t {
        TOTAL = 1 << 0,  // counts up to a number; a quest without it is completed by a single event
        FACTION = 1 << 1,
        UNIT_TYPE = 1 << 2,
        CARD = 1 << 3,
        CARD_GROUP = 1 << 4,
        RAID_GRADE = 1 << 5,
        RARITY = 1 << 6,
        CHEST = 1 << 7,
        CAMPAIGN = 1 << 8,
        USES = 1 << 9,  // how often the card or group must be used in a single battle
    };

    static const QuestKind& Of(QuestTemplateType type);
    // Returns null if there is none, such as for a quest from a newer version of the game.
    static const QuestKind* Find(std::string_view id);

    QuestTemplateType type;
    std::string_view id;  // its name in saves
    std::uint32_t fields = 0;
    QuestEvent event = QuestEvent::None;  // which it counts, if it is about the fields
    std::string_view logName = {};        // for the player's log
    std::string_view icon = {};           // for a quest without a subject that has a picture
    std::string_view titleKey = {};       // {0}, {1} ... are the total and the subjects: see Quest::Title
    std::string_view progressKey = {};    // {0} of {1}
    // What must also be true for the event to count.
    bool (*condition)(const Quest& quest, const QuestReport& report) = nullptr;
    // Whether a player with these cards can get such a quest.
    bool (*isPossible)(const FuseEvolveCardSaveData& cards) = nullptr;
    // How much of it the save says the player has done before getting the quest.
    std::int32_t (*countInSave)(const Quest& quest, PlayerSaveData& save) = nullptr;

    bool Has(Field field) const { return fields & field; }
};

}  // namespace Qarn

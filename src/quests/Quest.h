#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "cards/CardBaseId.h"
#include "cards/CardGroup.h"
#include "cards/CardRarity.h"
#include "cards/ChestId.h"
#include "combat/FactionType.h"
#include "data/json/JsonRecord.h"
#include "framework/localization/LocTextConfig.h"
#include "map/RaidIds.h"
#include "quests/QuestIds.h"
#include "quests/QuestKind.h"

namespace Qarn {

// A task that a player has, as it is saved. Each type has only some of the fields.
struct Quest final : JsonRecord {
    explicit Quest(QuestTemplateType type) : type(type) {}
    // Logs an error and returns null if there is no quest with this id, such as one from a newer version of the game.
    static std::unique_ptr<Quest> CreateFromJson(const Json& json);

    QuestTemplateType type;
    // Most quests count something up to a total.
    std::int32_t count = 0;
    std::int32_t total = 0;
    bool isFlagSet = false;  // the others are completed by a single event

    // The subject, such as the card that must be used.
    CardBaseId cardBaseId = CardBaseId::UNDEFINED;
    CardGroup cardGroup = CardGroup::TOWER;
    std::int32_t usesCount = 0;  // uses in a single battle
    CardRarity rarity = CardRarity::UNDEFINED;
    FactionType faction = FactionType::UNKNOWN;
    std::string unitTypeKey;
    RaidGradeKey raidGradeKey = RaidGradeKey::Easy;
    ChestId chestId = ChestId::UNDEFINED;
    std::string campaignId;

    const QuestKind& Kind() const { return QuestKind::Of(type); }
    // The name of the type in saves, such as "kill_card".
    std::string_view Id() const { return Kind().id; }
    bool IsCompleted() const { return Kind().Has(QuestKind::TOTAL) ? count >= total : isFlagSet; }
    // How much is done, and how much there is to do: kills, levels of a campaign, days of the month.
    std::pair<std::int32_t, std::int32_t> Steps() const;
    // From 0 to 1.
    float Progress() const;

    // Counts the event if the quest is about it.
    void Report(const QuestReport& report);
    void Complete();
    // Counts what the player had done before the quest came, if the save knows.
    void UpdateFromPlayerSave();

    Brimwick::LocTextConfig Title() const;
    Brimwick::LocTextConfig ProgressText() const;
    std::string LogName() const;

private:
    void Fields(JsonFields& f) override;
    bool IsAbout(const QuestReport& report) const;
};

}  // namespace Qarn

#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "cards/CardBaseId.h"
#include "cards/CardGroup.h"
#include "cards/CardRarity.h"
#include "cards/affinity/AffinityDomain.h"
#include "combat/FactionType.h"
#include "data/rowformat/IZothgridRowParser.h"
#include "quests/QuestReport.h"

namespace Qarn {

// What the tasks of a kind count. To add a kind, add its row to the table in ClanQuestsSetupQuest.cpp.
struct ClanQuestsSetupQuestHandler {
    // Which enemies count, for kinds about kills.
    enum class Victim { Anybody, Faction, Unit };
    // With which cards it must be done.
    enum class Filter { AnyCard, Base, Card, Domain, Group, Rarity };

    std::string_view name;                // "KillFactionGroup", as the setup file calls it
    QuestEvent event = QuestEvent::None;  // Kill, Mana, CardUse or TowerUpgrade
    Filter filter = Filter::AnyCard;
    Victim victim = Victim::Anybody;
    // The sentence that describes the task. Its arguments are the total, the victims, and the card's group, affinity,
    // rarity and name, as far as the kind has them. "{0}" in the key stands for TOWER, SPELL or HERO.
    std::string_view textKey = {};

    // Returns null if there is no such kind.
    static const ClanQuestsSetupQuestHandler* Find(std::string_view name);
};

// A task on the board of a clan. All members work on it.
struct ClanQuestsSetupQuest {
    // "quest KillFactionGroup 300 undead spell": the kind, how much there is to do, and what the kind needs to know.
    // Logs what is wrong. A task of an unknown kind is blank.
    explicit ClanQuestsSetupQuest(RowParams row);
    // A blank task, which is complete from the beginning.
    ClanQuestsSetupQuest();

    const ClanQuestsSetupQuestHandler* handler;  // never null
    std::int32_t total = 0;
    // Each kind uses only some of these.
    std::optional<CardGroup> cardGroup;
    AffinityDomain affinityDomain = AffinityDomain::Neutral;
    CardBaseId cardBaseId = CardBaseId::UNDEFINED;
    CardRarity cardRarity = CardRarity::UNDEFINED;
    FactionType factionType = FactionType::UNKNOWN;
    std::string unitKey;  // "wolf/runner"

    bool IsBlank() const { return handler->event == QuestEvent::None; }
    // Returns how far the event advances the task: 0 if it isn't about it.
    std::int32_t Count(const QuestReport& report) const;

private:
    bool IsAbout(const Card* card) const;
};

}  // namespace Qarn

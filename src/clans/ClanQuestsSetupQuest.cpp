/*
 * Turns a row of the setup file into a clan task and later measures how far a reported event
 * advances that task. Each kind is one row of a constant table that names an event, a victim and a
 * card filter. The constructor finds the row by name and lets its victim and filter decide which
 * further words to read. Count and IsAbout branch on the same two values to decide which of the
 * fields to compare, so a new victim or filter needs a branch in the parsing and in the matching.
 * Tasks hold only a pointer into the table, and copies of a task share it.
 */
#include "clans/ClanQuestsSetupQuest.h"

#include <algorithm>
#include <iterator>

#include "cards/Card.h"
#include "cards/affinity/AffinityDescriptor.h"
#include "clans/ClanConstants.h"
#include "combat/FactionTypeUtils.h"
#include "combat/units/UnitType.h"
#include "data/rowformat/RowReader.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

using Handler = ClanQuestsSetupQuestHandler;
using Filter = Handler::Filter;
using Victim = Handler::Victim;
using Event = QuestEvent;
using namespace Constants::ClanQuests::SetupQuestHandlerName;

// Some keys have NEUTRAL, TOWERS or COMMON in them, but are used for all affinities, groups and rarities.
constexpr Handler HANDLERS[] = {
    {BLANK},
    {KILL, Event::Kill, Filter::AnyCard, Victim::Anybody, "CLAN_QUEST_DETAILS_KILL_%1$d"},
    {KILL_BASE, Event::Kill, Filter::Base, Victim::Anybody, "CLAN_QUEST_DETAILS_KILL_BASE_%1$d_%2$@"},
    {KILL_CARD, Event::Kill, Filter::Card, Victim::Anybody, "CLAN_QUEST_DETAILS_KILL_CARD_%1$d_%2$@_%3$@"},
    {KILL_DOMAIN, Event::Kill, Filter::Domain, Victim::Anybody, "CLAN_QUEST_DETAILS_KILL_DOMAIN_%1$d_%2$@"},
    {KILL_GROUP, Event::Kill, Filter::Group, Victim::Anybody, "CLAN_QUEST_DETAILS_KILL_GROUP_%1$d_%2$@"},
    {KILL_RARITY, Event::Kill, Filter::Rarity, Victim::Anybody, "CLAN_QUEST_DETAILS_KILL_RARITY_%1$d_%2$@"},

    {KILL_FACTION, Event::Kill, Filter::AnyCard, Victim::Faction, "CLAN_QUEST_DETAILS_KILL_FACTION_%1$d_%2$@"},
    {KILL_FACTION_BASE, Event::Kill, Filter::Base, Victim::Faction,
     "CLAN_QUEST_DETAILS_KILL_FACTION_BASE_%1$d_%2$@_%3$@"},
    {KILL_FACTION_CARD, Event::Kill, Filter::Card, Victim::Faction,
     "CLAN_QUEST_DETAILS_KILL_FACTION_CARD_%1$d_%2$@_%3$@_%4$@"},
    {KILL_FACTION_DOMAIN, Event::Kill, Filter::Domain, Victim::Faction,
     "CLAN_QUEST_DETAILS_KILL_FACTION_DOMAIN_NEUTRAL_%1$d_%2$@_%3$@"},
    {KILL_FACTION_GROUP, Event::Kill, Filter::Group, Victim::Faction,
     "CLAN_QUEST_DETAILS_KILL_FACTION_GROUP_TOWERS_%1$d_%2$@_%3$@"},
    {KILL_FACTION_RARITY, Event::Kill, Filter::Rarity, Victim::Faction,
     "CLAN_QUEST_DETAILS_KILL_FACTION_RARITY_COMMON_%1$d_%2$@_%3$@"},

    {KILL_UNIT, Event::Kill, Filter::AnyCard, Victim::Unit, "CLAN_QUEST_DETAILS_KILL_UNIT_%1$d_%2$@"},
    {KILL_UNIT_BASE, Event::Kill, Filter::Base, Victim::Unit, "CLAN_QUEST_DETAILS_KILL_UNIT_BASE_%1$d_%2$@_%3$@"},
    {KILL_UNIT_CARD, Event::Kill, Filter::Card, Victim::Unit, "CLAN_QUEST_DETAILS_KILL_UNIT_CARD_%1$d_%2$@_%3$@_%4$@"},
    {KILL_UNIT_DOMAIN, Event::Kill, Filter::Domain, Victim::Unit,
     "CLAN_QUEST_DETAILS_KILL_UNIT_DOMAIN_NEUTRAL_%1$d_%2$@_%3$@"},
    {KILL_UNIT_GROUP, Event::Kill, Filter::Group, Victim::Unit,
     "CLAN_QUEST_DETAILS_KILL_UNIT_GROUP_TOWERS_%1$d_%2$@_%3$@"},
    {KILL_UNIT_RARITY, Event::Kill, Filter::Rarity, Victim::Unit,
     "CLAN_QUEST_DETAILS_KILL_UNIT_RARITY_COMMON_%1$d_%2$@_%3$@"},

    {MANA, Event::Mana, Filter::AnyCard, Victim::Anybody, "CLAN_QUEST_DETAILS_MANA_%1$d"},
    {MANA_BASE, Event::Mana, Filter::Base, Victim::Anybody, "CLAN_QUEST_DETAILS_MANA_BASE_%1$d_%2$@"},
    {MANA_CARD, Event::Mana, Filter::Card, Victim::Anybody, "CLAN_QUEST_DETAILS_MANA_CARD_%1$d_%2$@_%3$@"},
    {MANA_DOMAIN, Event::Mana, Filter::Domain, Victim::Anybody, "CLAN_QUEST_DETAILS_MANA_DOMAIN_%1$d_%2$@"},
    {MANA_GROUP, Event::Mana, Filter::Group, Victim::Anybody, "CLAN_QUEST_DETAILS_MANA_GROUP_%1$d_%2$@"},
    {MANA_RARITY, Event::Mana, Filter::Rarity, Victim::Anybody, "CLAN_QUEST_DETAILS_MANA_RARITY_%1$d_%2$@"},

    {USE_CARD, Event::CardUse, Filter::AnyCard, Victim::Anybody, "CLAN_QUEST_DETAILS_USE_CARD_%1$d"},
    {USE_CARD_BASE, Event::CardUse, Filter::Base, Victim::Anybody, "CLAN_QUEST_DETAILS_USE_CARD_BASE_%1$d_%2$@"},
    {USE_CARD_CARD, Event::CardUse, Filter::Card, Victim::Anybody, "CLAN_QUEST_DETAILS_USE_CARD_{0}_%1$d_%2$@_%3$@"},
    {USE_CARD_DOMAIN, Event::CardUse, Filter::Domain, Victim::Anybody, "CLAN_QUEST_DETAILS_USE_CARD_DOMAIN_%1$d_%2$@"},
    {USE_CARD_GROUP, Event::CardUse, Filter::Group, Victim::Anybody, "CLAN_QUEST_DETAILS_USE_CARD_{0}_%1$d"},
    {USE_CARD_RARITY, Event::CardUse, Filter::Rarity, Victim::Anybody, "CLAN_QUEST_DETAILS_USE_CARD_RARITY_%1$d_%2$@"},

    {UPGRADE_TOWER, Event::TowerUpgrade, Filter::AnyCard, Victim::Anybody, "CLAN_QUEST_DETAILS_UPGRADE_TOWER_%1$d"},
    {UPGRADE_TOWER_BASE, Event::TowerUpgrade, Filter::Base, Victim::Anybody,
     "CLAN_QUEST_DETAILS_UPGRADE_TOWER_BASE_%1$d_%2$@"},
    {UPGRADE_TOWER_CARD, Event::TowerUpgrade, Filter::Card, Victim::Anybody,
     "CLAN_QUEST_DETAILS_UPGRADE_TOWER_CARD_%1$d_%2$@_%3$@"},
    {UPGRADE_TOWER_DOMAIN, Event::TowerUpgrade, Filter::Domain, Victim::Anybody,
     "CLAN_QUEST_DETAILS_UPGRADE_TOWER_DOMAIN_%1$d_%2$@"},
    {UPGRADE_TOWER_RARITY, Event::TowerUpgrade, Filter::Rarity, Victim::Anybody,
     "CLAN_QUEST_DETAILS_UPGRADE_TOWER_RARITY_%1$d_%2$@"},
};

// --- The words of the file

std::optional<CardGroup> ReadGroup(RowReader& row) {
    // The words differ from the enumerators: "hero" gives UNIT. An unknown word is logged and
    // leaves the group empty.
    const std::string_view word = row.Word();
    if (word == "tower") return CardGroup::TOWER;
    if (word == "spell") return CardGroup::SPELL;
    if (word == "hero") return CardGroup::UNIT;
    Logging::LogErrorFormat("Unsupported group key {0}", word);
    return std::nullopt;
}

// An unknown word is logged and then read as Neutral, so the task still has a real affinity to
// compare with, unlike an unknown group, which stays empty.
AffinityDomain ReadDomain(RowReader& row) {
    const std::string_view word = row.Word();
    const auto domain = GetAffinityDomainForKey(word);
    if (!domain) Logging::LogErrorFormat("Unsupported affinity domain key {0}", word);
    return domain.value_or(AffinityDomain::Neutral);
}

// The file calls rarities as players do: a rare card is UNCOMMON.
CardRarity ReadRarity(RowReader& row) {
    // The names are shifted against the enumerators, so a word must not be matched to the
    // enumerator that looks like it: "epic" gives RARE and "legendary" gives EPIC. An unknown word
    // is logged and gives UNDEFINED.
    const std::string_view word = row.Word();
    if (word == "common") return CardRarity::COMMON;
    if (word == "rare") return CardRarity::UNCOMMON;
    if (word == "epic") return CardRarity::RARE;
    if (word == "legendary") return CardRarity::EPIC;
    Logging::LogErrorFormat("Unsupported rarity key {0}", word);
    return CardRarity::UNDEFINED;
}

}  // namespace

// Compares the whole name, case included, with each row in turn. The table has static storage, so
// a task can keep the returned pointer for as long as it exists.
const ClanQuestsSetupQuestHandler* ClanQuestsSetupQuestHandler::Find(std::string_view name) {
    const Handler* handler = std::ranges::find(HANDLERS, name, &Handler::name);
    return handler == std::end(HANDLERS) ? nullptr : handler;
}

// Relies on the blank row being the first in the table. That row sets nothing but a name, so its
// event stays None, which is what IsBlank tests.
ClanQuestsSetupQuest::ClanQuestsSetupQuest() : handler(&HANDLERS[0]) {}

// Delegates to the blank constructor first, so that the handler is set before anything is read and
// an early return leaves a usable blank task.
ClanQuestsSetupQuest::ClanQuestsSetupQuest(RowParams params) : ClanQuestsSetupQuest() {
    RowReader row(params);
    const std::string_view name = row.Word();
    const Handler* found = Handler::Find(name);
    if (!found) Logging::LogErrorFormat("Failed to construct ClanQuestsSetupQuest with {0}", name);
    // A row that names the blank kind itself also ends here, but without a log entry. In both
    // cases the total stays 0 and the remaining words are not read.
    if (!found || found->event == Event::None) return;
    handler = found;
    total = row.HasMore() ? row.Int() : 0;

    // The order of the words is fixed: total, victim, then card. In "KillFactionGroup 300 undead
    // spell", 300 is the total, "undead" is looked up as the faction, and the filter Group then
    // sends "spell" to ReadGroup, which gives SPELL.
    if (handler->victim == Victim::Faction) factionType = FactionTypeUtils::GetFactionTypeById(row.Word());
    if (handler->victim == Victim::Unit) unitKey = row.Text();
    switch (handler->filter) {
        case Filter::AnyCard:
            break;
        case Filter::Card:
            // A card takes two words, the number of its base and then its rarity, while the filter
            // Base takes only the number.
            cardBaseId = static_cast<CardBaseId>(row.Int());
            cardRarity = ReadRarity(row);
            if (!Engine::Enum::Has(cardBaseId)) {
                // The rarity has been read by now, so the reader goes back one word to show it in
                // the message next to the number. The check only logs: the task keeps the number
                // as it was read.
                row.StepBack();
                Logging::LogErrorFormat("Failed to parse card with {0} {1}", cardBaseId, row.Word());
            }
            break;
        case Filter::Base:
            cardBaseId = static_cast<CardBaseId>(row.Int());
            break;
        case Filter::Domain:
            affinityDomain = ReadDomain(row);
            break;
        case Filter::Group:
            cardGroup = ReadGroup(row);
            break;
        case Filter::Rarity:
            cardRarity = ReadRarity(row);
            break;
    }
}

std::int32_t ClanQuestsSetupQuest::Count(const QuestReport& report) const {
    // An event has to pass up to three tests: its kind, then for kills the victim, then the card.
    // The first that fails gives 0.
    if (report.event != handler->event) return 0;
    if (report.event == Event::Kill) {
        // Kills count only if the victim was an enemy, even for kinds that accept anybody. Kinds
        // with a faction or unit read the report's unit without a null check, so such a kill
        // report must carry one.
        if (report.allegiance != Allegiance::ENEMY) return 0;
        if (handler->victim == Victim::Faction && report.unit->faction != factionType) return 0;
        if (handler->victim == Victim::Unit && report.unit->name != unitKey) return 0;
    }
    // AnyCard is tested first so that events without a card still count there. With any other
    // filter a missing card gives 0. A mana report with amount 12 and no card thus adds 12 to a
    // MANA task and 0 to a MANA_RARITY task.
    return handler->filter == Filter::AnyCard || (report.card && IsAbout(report.card)) ? report.amount : 0;
}

// Needs a card that isn't null, which Count checks before the call.
bool ClanQuestsSetupQuest::IsAbout(const Card* card) const {
    const FuseEvolveCardDescriptor& descriptor = card->CardDescriptor();
    switch (handler->filter) {
        case Filter::Base:
            return descriptor.base.baseId == cardBaseId;
        case Filter::Card:
            // Both must match, so the same card at another rarity doesn't count here, though it
            // does with the filter Base.
            return descriptor.base.baseId == cardBaseId && descriptor.rarity == cardRarity;
        case Filter::Domain:
            return descriptor.base.domain == affinityDomain;
        case Filter::Group:
            // The task's group is optional, and a group that couldn't be read equals none, so such
            // a task doesn't advance.
            return descriptor.base.group == cardGroup;
        case Filter::Rarity:
            return descriptor.rarity == cardRarity;
        // Covers AnyCard, which Count has already accepted without calling this.
        default:
            return true;
    }
}

}  // namespace Qarn

/*
 * Turns a quest into a text key and the arguments for its sentence. DescribeTask adds the total,
 * then the victim, then what the cards must be, each only if the handler asks for it. KeyOf
 * completes the key with a word for the kind of card. The order of the arguments matters, because
 * the sentences can tell them apart only by their place.
 */
#include "screens/clanquests/tasks/ClanQuestsTaskText.h"

#include <string>
#include <string_view>

#include "cards/CardUtils.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "clans/ClanQuestsSetupQuest.h"
#include "combat/FactionTypeUtils.h"
#include "combat/units/UnitType.h"
#include "localization/LocalizationManager.h"
#include "shell/Game.h"

namespace Qarn {

namespace {

using Filter = ClanQuestsSetupQuestHandler::Filter;
using Victim = ClanQuestsSetupQuestHandler::Victim;

Engine::Markup Translate(std::string_view key) { return LocalizationManager::Instance().Translate(key); }

// Any group other than towers and spells counts as units.
const char* GroupKey(CardGroup group) {
    return group == CardGroup::TOWER   ? "UI_CARDS_GROUP_TOWER"
           : group == CardGroup::SPELL ? "UI_CARDS_GROUP_SPELL"
                                       : "UI_CARDS_GROUP_UNIT";
}

// Domains without a case of their own are named as neutral.
const char* DomainKey(AffinityDomain domain) {
    switch (domain) {
        case AffinityDomain::Sun:
            return "UI_AFFINITY_SUN";
        case AffinityDomain::Moon:
            return "UI_AFFINITY_MOON";
        case AffinityDomain::Cloud:
            return "UI_AFFINITY_CLOUD";
        default:
            return "UI_AFFINITY_NEUTRAL";
    }
}

// Towers are built, spells are cast, and heroes are deployed: sentences about one group have its word in the key.
std::string KeyOf(const ClanQuestsSetupQuest& quest, const FuseEvolveCardBaseDescriptor* card) {
    // A copy, because the handler's key is shared by its quests and must not change.
    std::string key(quest.handler->textKey);
    const std::size_t place = key.find("{0}");
    if (place == std::string::npos) return key;
    // The card's own group comes first, then the one the quest names, then towers. With spells, a
    // key "A_{0}_B" becomes "A_SPELL_B"; the 3 below is the length of "{0}".
    const CardGroup group = card ? card->group : quest.cardGroup.value_or(CardGroup::TOWER);
    return key.replace(place, 3, group == CardGroup::TOWER ? "TOWER" : group == CardGroup::SPELL ? "SPELL" : "HERO");
}

}  // namespace

Brimwick::LocTextConfig DescribeTask(const ClanQuestsSetupQuest& quest) {
    // May be null, for instance if the quest isn't about one card, so each use below checks it.
    const auto* card = CardLibrary().GetCardBaseDescriptor(quest.cardBaseId);
    Engine::TextArguments arguments{quest.total};
    if (quest.handler->victim == Victim::Faction) {
        arguments.emplace_back(FactionTypeUtils::GetLocFactionNameLong(quest.factionType));
    }
    if (quest.handler->victim == Victim::Unit) {
        const UnitType* unit = UnitType::GetBestiaryUnitType(quest.unitKey);
        // For a unit that the bestiary doesn't know, the key itself is looked up, so the number of
        // arguments stays the same.
        arguments.emplace_back(Translate(unit ? unit->bestiaryTitlePluralKey : quest.unitKey));
    }
    switch (quest.handler->filter) {
        case Filter::AnyCard:
            break;
        case Filter::Group:
            arguments.emplace_back(Translate(GroupKey(quest.cardGroup.value_or(CardGroup::TOWER))));
            break;
        case Filter::Domain:
            arguments.emplace_back(Translate(DomainKey(quest.affinityDomain)));
            break;
        // Card shares this case with Rarity and gets its title below. A Card quest about killing a
        // unit thus has the total, the unit, the rarity and the title, in this order.
        case Filter::Card:
        case Filter::Rarity:
            arguments.emplace_back(CardUtils::GetTranslatedRarity(quest.cardRarity));
            break;
        case Filter::Base:
            break;
    }
    // Base quests name the card without a rarity; Card quests have added theirs just above.
    if (quest.handler->filter == Filter::Base || quest.handler->filter == Filter::Card) {
        arguments.emplace_back(Translate(card ? card->title : ""));
    }
    return {KeyOf(quest, card), std::move(arguments)};
}

}  // namespace Qarn

/*
 * Draws a quest as up to two pictures side by side: what has to be done, and which cards it has to
 * be done with. DrawQuestBoxModule hides the parts, then two drawing steps switch on just those
 * that the quest's handler calls for. The second step also reports whether there is a condition,
 * and that decides where the first picture stands.
 */
#include "screens/clanquests/tasks/ClanQuestsBoxModule.h"

#include <fmt/format.h>

#include "battle/units/views/UnitUiView.h"
#include "cards/CardUtils.h"
#include "cards/affinity/AffinityDescriptor.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "clans/ClanQuestsSetupQuest.h"
#include "combat/FactionTypeUtils.h"
#include "combat/units/UnitType.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/EngineExtensions.h"
#include "shell/Game.h"
#include "ui/cards/CardView.h"

namespace Qarn {

ENGINE_COMPONENT(ClanQuestsBoxModule);

using Filter = ClanQuestsSetupQuestHandler::Filter;
using Victim = ClanQuestsSetupQuestHandler::Victim;

// The part may be a path such as "Card/Frame". Only the part named is switched on, not the ones
// above it.
void ClanQuestsBoxModule::Show(const char* part, const std::string& sprite) const {
    Part(part).SetActive(true);
    Part<Engine::Image>(part).SetSprite(Engine::Sprite::Find(sprite));
}

void ClanQuestsBoxModule::DrawQuestBoxModule(const ClanQuestsSetupQuest& quest) {
    // The steps below only switch parts on, so whatever an earlier quest has left must be hidden
    // first, or its skull or card would stay.
    for (const char* part : {"Icon", "Unit", "Skull", "Card", "Kind"}) Part(part).SetActive(false);
    DrawTask(quest);
    // Alone, the picture stands in the middle.
    Part("What").GetRectTransform().SetAnchoredPosition({DrawCondition(quest) ? -72.0f : 0.0f, 0});
}

void ClanQuestsBoxModule::DrawTask(const ClanQuestsSetupQuest& quest) const {
    switch (quest.handler->event) {
        case QuestEvent::Kill:
            // Here the skull is the main picture, so this returns before the separate Skull part
            // is switched on. Units and factions get both that part and a picture of their own.
            if (quest.handler->victim == Victim::Anybody) return Show("Icon", "ui/skull");
            Part("Skull").SetActive(true);
            if (quest.handler->victim == Victim::Unit) return DrawUnit(quest.unitKey);
            return Show("Icon", fmt::format("attributes/{}",
                                            FactionTypeUtils::GetFactionTypeIconSpriteName(quest.factionType)));
        case QuestEvent::Mana:
            return Show("Icon", "ui/resource_ingame_cardmana");
        case QuestEvent::CardUse:
            return Show("Icon", "ui/cards");
        case QuestEvent::TowerUpgrade:
            return Show("Icon", "ui/menu_rank_up");
        // Other events have no picture of their own, and the parts stay hidden.
        default:
            return;
    }
}

bool ClanQuestsBoxModule::DrawCondition(const ClanQuestsSetupQuest& quest) const {
    switch (quest.handler->filter) {
        case Filter::AnyCard:
            return false;
        case Filter::Domain:
            Show("Kind", fmt::format("ui/{}", GetAffinityDescriptor(quest.affinityDomain).iconName));
            return true;
        case Filter::Group:
            if (quest.cardGroup) {
                Show("Kind", fmt::format("cards_large/{}", CardUtils::GetCardGroupIconSpriteName(*quest.cardGroup)));
            }
            return true;
        case Filter::Rarity:
            // The number of the rarity is part of the sprite's name: a rarity with the value 3
            // gives "cards_large/clanquest_starcard3".
            Show("Kind", fmt::format("cards_large/clanquest_starcard{}", static_cast<int>(quest.cardRarity)));
            return true;
        default:
            break;
    }
    // Filters without a case above, such as Card and Base, get here and show the card itself. If
    // the library doesn't know it, this counts as no condition, and the first picture stays in the
    // middle.
    const auto* card = CardLibrary().GetCardBaseDescriptor(quest.cardBaseId);
    if (!card) return false;
    // Show doesn't switch on the parent of the picture and the frame, so it is done here.
    Part("Card").SetActive(true);
    Show("Card/Picture", "cards/" + card->cardSpriteFrameName);
    // The frame follows the rarity that the quest asks for, while the picture comes from the
    // card's descriptor.
    Show("Card/Frame", "cards/" + CardView::GetCardFrameSpriteName(quest.cardRarity));
    return true;
}

void ClanQuestsBoxModule::DrawUnit(const std::string& key) const {
    const UnitType* type = UnitType::GetBestiaryUnitType(key);
    if (!type) return;
    Engine::SceneObject& place = Part("Unit");
    place.SetActive(true);
    // The unit's view is created anew each time; without this, it would lie on top of the one from
    // the quest before.
    Brimwick::Extensions::DestroyChildrenImmediate(place);
    auto& view = Instantiate(Engine::Template::Require("battle/UnitPicture"), &place).Require<UnitUiView>();
    view.InitStill(*type, true, false);
    view.AddUnitTypeYOffset(*type);
    view.ShrinkTallUnit(*type);
}

}  // namespace Qarn

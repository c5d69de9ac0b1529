/*
 * Builds a controller for each battle card whose group has a section, and hands mana and haste to
 * all of them on every tick. One flat list holds the controllers in the order of the cards, and
 * lookups search it from the front. Cards are matched by address, not by value, so the vector
 * given to Init must stay in place while the bar is in use.
 */
#include "battle/hud/BattleCardBar.h"

#include "battle/hud/BattleCardController.h"
#include "cards/Card.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/Logging.h"
#include "framework/extensions/EngineExtensions.h"

namespace Qarn {

ENGINE_COMPONENT(BattleCardBar);

void BattleCardBar::Init(const std::vector<BattleCard>& cards) {
    activeCard_ = nullptr;
    battleCardControllers_.clear();
    for (const auto& [group, section] : battleCardsParentDictionary_) {
        // The controllers live under the sections, so the pointers to them are dropped before
        // their objects go. A section stays hidden unless a card of its group follows.
        Brimwick::Extensions::DestroyChildrenImmediate(*section);
        section->SetActive(false);
    }
    for (const BattleCard& card : cards) {
        const CardGroup group = card.GetCard().CardDescriptor().base.group;
        const auto* section = battleCardsParentDictionary_.Find(group);
        if (!section) {
            Brimwick::Logging::LogErrorFormat("Not supported group {0} for battle card.", group);
            continue;
        }
        (*section)->SetActive(true);
        battleCardControllers_.push_back(&Instantiate(battleCardPrefab_, section->Get()));
        battleCardControllers_.back()->Init(card);
    }
}

void BattleCardBar::UpdateTick(std::int32_t mana, bool isHastened, const BattleCard* activeCard) {
    // Only a change moves cards, and the old one goes down before the new one rises. Both need a
    // controller, as the result of Find is used unchecked.
    if (activeCard != activeCard_) {
        if (activeCard_) Find(*activeCard_)->Deactivate();
        activeCard_ = activeCard;
        if (activeCard_) Find(*activeCard_)->Activate();
    }
    for (BattleCardController* card : battleCardControllers_) card->UpdateTick(mana, isHastened);
}

BattleCardController* BattleCardBar::CardAt(const Engine::Vec2& point) const {
    for (BattleCardController* card : battleCardControllers_) {
        if (card->IsInBar() && card->Object().GetRectTransform().ContainsPoint(point)) return card;
    }
    return nullptr;
}

BattleCardController* BattleCardBar::Find(const BattleCard& card) const {
    for (BattleCardController* controller : battleCardControllers_) {
        if (&controller->GetBattleCard() == &card) return controller;
    }
    return nullptr;
}

Engine::SceneObject* BattleCardBar::EmptyPlaceOf(const Card* card) const {
    for (BattleCardController* controller : battleCardControllers_) {
        const BattleCard& battleCard = controller->GetBattleCard();
        // The controller's object stays after its body has faded, so a hero's icon can be put
        // there.
        if (&battleCard.GetCard() == card && battleCard.RemainingCasts() == 0) return &controller->Object();
    }
    return nullptr;
}

void BattleCardBar::Fields(Engine::FieldReader& f) {
    f("battleCardPrefab", battleCardPrefab_)("battleCardsParentDictionary", battleCardsParentDictionary_);
}

}  // namespace Qarn

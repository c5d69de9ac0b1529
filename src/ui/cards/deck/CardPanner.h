#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "cards/CardGroup.h"
#include "cards/affinity/AffinityFactors.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/templates/Template.h"
#include "engine/ui/controls/ScrollView.h"
#include "ui/cards/deck/DraggableCardView.h"

namespace Qarn {

// Component of ui/CardPanner: cards in a row that scrolls sideways, from which they can be dragged. The best ones come
// first; of equal ones, towers, then spells and heroes. Only cards that are visible have a view, so the row can hold
// hundreds.
class CardPanner final : public Engine::ScrollView {
public:
    // A card was tapped.
    Engine::Event<const Card&> Clicked;
    // A card has left the row and follows the finger. The handler moves it in front of everything else.
    Engine::Event<DraggableCardView&> CardDraggedOut;
    // With the object under the finger, or null. If the drag was interrupted, it is the panner. The card is in nobody's
    // hands now: the handler puts it into a slot, or back with AddCard.
    Engine::Event<const Card&, Engine::SceneObject*> CardDropped;

    // Replaces all cards. The factors change the scores, and with them the order.
    void SetCards(const std::vector<const Card*>& cards, const AffinityFactors& factors = {});
    // Cards of this group are crossed out from now on.
    void AddProhibitedCardGroup(CardGroup group) { prohibitedCardGroups_.Add(group); }
    // These return false if the card is there already, or isn't there.
    bool AddCard(const Card& card);
    bool RemoveCard(const FuseEvolveCardIdent& ident);
    // A card that is dragged has left the row.
    bool HasCard(const FuseEvolveCardIdent& ident) const;

    // In the order of the row.
    std::vector<Card> Cards() const;
    // Returns null if the card isn't in the row, or not visible.
    DraggableCardView* FindView(const FuseEvolveCardIdent& ident) const;

    // Lets this card glow, and no other. It goes on when the card has scrolled out of sight and back.
    void Select(std::optional<FuseEvolveCardIdent> ident);

    void OnLateUpdate(float dt) override;
    void OnDestroy() override;
    void Fields(Engine::FieldReader& f) override;

private:
    struct Entry {
        Card card;
        std::int32_t score;
        float x = 0;  // of the centre, from the left end of the row
        Engine::Ref<DraggableCardView> view{};
    };

    Entry EntryOf(const Card& card) const;
    static FuseEvolveCardIdent IdentOf(const Entry& entry) { return entry.card.CardDescriptor().Ident(); }
    void Arrange();
    // Sets the positions of the cards, with this space between them. Returns the width of the row.
    float Place(float spacing);
    void UpdateViews();
    void ShowView(Entry& entry);
    void Clear();
    void OnDragBegin() override;
    void HandleDraggedOut(DraggableCardView& view);
    void HandleDropped(DraggableCardView& view, Engine::SceneObject* target);

    Engine::TemplateOf<DraggableCardView> draggableCardViewTemplate_;
    bool isCentered_ = false;  // cards that all fit stand in the middle, and not at the left
    std::vector<Entry> entries_;
    float fittedWidth_ = 0;  // of the view, when the cards were arranged
    AffinityFactors affinityFactors_;
    Engine::OrderedSet<CardGroup> prohibitedCardGroups_;
    std::optional<FuseEvolveCardIdent> selected_;
    Engine::Ref<DraggableCardView> draggedView_;
};

}  // namespace Qarn

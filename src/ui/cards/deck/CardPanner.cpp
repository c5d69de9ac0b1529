/*
 * Keeps a sorted row of cards and gives pooled views to those in sight. SetCards, AddCard,
 * RemoveCard and a drag change entries_, and then Arrange sorts and places the cards and calls
 * UpdateViews, which recycles and creates views. OnLateUpdate repeats this last step in each
 * frame, or the whole Arrange when the viewport has another width. A card that is dragged out
 * loses its entry at once, while its view lives on until HandleDropped recycles it and hands the
 * card to the listeners.
 */
#include "ui/cards/deck/CardPanner.h"

#include <algorithm>
#include <tuple>

#include "engine/base/Numbers.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "shell/pooling/PoolingManager.h"
#include "ui/cards/details/CardDetailTooltip.h"

namespace Qarn {

ENGINE_COMPONENT(CardPanner);

namespace {

constexpr float CARD_WIDTH = 281, SPACING = 20, OVERLAP = 44;
constexpr float MARGIN = 16;  // the symbols of cards reach beyond their edges

CardGroup GroupOf(const Card& card) { return card.CardDescriptor().base.group; }

}  // namespace

// The score is fixed here: a card of score 1000 with a factor of 1.5 is sorted as 1500 for as long
// as it has this entry. AddCard uses the factors of the last SetCards.
CardPanner::Entry CardPanner::EntryOf(const Card& card) const {
    const float factor = affinityFactors_[card.CardDescriptor().base.domain];
    const std::int32_t score = Engine::ToInt(static_cast<float>(card.Score()) * factor);  // copies share its stats
    return {card, score};
}

// The pointers must not be null. selected_ outlives the change, so a selected card that is also in
// the new row glows again.
void CardPanner::SetCards(const std::vector<const Card*>& cards, const AffinityFactors& factors) {
    Clear();
    affinityFactors_ = factors;
    for (const Card* card : cards) entries_.push_back(EntryOf(*card));
    Arrange();
}

bool CardPanner::AddCard(const Card& card) {
    if (HasCard(card.CardDescriptor().Ident())) return false;
    entries_.push_back(EntryOf(card));
    Arrange();
    return true;
}

bool CardPanner::RemoveCard(const FuseEvolveCardIdent& ident) {
    const auto found = std::ranges::find(entries_, ident, IdentOf);
    if (found == entries_.end()) return false;
    if (found->view) PoolingManager::RecycleObject(found->view.Get());
    entries_.erase(found);
    Arrange();
    return true;
}

bool CardPanner::HasCard(const FuseEvolveCardIdent& ident) const {
    return std::ranges::find(entries_, ident, IdentOf) != entries_.end();
}

std::vector<Card> CardPanner::Cards() const {
    std::vector<Card> cards;
    for (const Entry& entry : entries_) cards.push_back(entry.card);
    return cards;
}

DraggableCardView* CardPanner::FindView(const FuseEvolveCardIdent& ident) const {
    const auto found = std::ranges::find(entries_, ident, IdentOf);
    return found == entries_.end() ? nullptr : found->view.Get();
}

void CardPanner::Select(std::optional<FuseEvolveCardIdent> ident) {
    selected_ = ident;
    for (const Entry& entry : entries_) {
        if (entry.view) entry.view->GetCardView().SetGlow(IdentOf(entry) == selected_);
    }
}

void CardPanner::Arrange() {
    // The sort is ascending, so the negated score puts high scores first. The ident settles ties,
    // whatever the order in which cards were added.
    std::ranges::stable_sort(entries_, {}, [](const Entry& entry) {
        const FuseEvolveCardIdent ident = IdentOf(entry);
        return std::tuple(-entry.score, GroupOf(entry.card), ident.baseId, ident.rarity);
    });
    fittedWidth_ = Viewport().Size().x;
    // Cards only overlap if there is no room for them beside each other.
    float width = Place(SPACING);
    // Three cards take 16 + 3 * 281 + 2 * 20 + 16 = 915. In a viewport of 800 they are placed
    // again with an overlap and take 787, which gives a `left` of 6.5 if the row is centred. A row
    // that is still too wide gets 0.
    if (width > fittedWidth_) width = Place(-OVERLAP);
    const float left = isCentered_ ? std::max(0.0f, fittedWidth_ - width) / 2 : 0;
    for (Entry& entry : entries_) {
        entry.x += left;
        if (entry.view) entry.view->Object().GetRectTransform().SetAnchoredPosition({entry.x, 0});
    }
    Content().SetSize({width + left, Content().Size().y});
    UpdateViews();
}

float CardPanner::Place(float spacing) {
    // Starts one spacing short, to cancel the spacing that the loop adds before the first card:
    // its centre is at 16 + 140.5 = 156.5 with either spacing.
    float end = MARGIN - spacing;
    for (Entry& entry : entries_) {
        entry.x = end + spacing + CARD_WIDTH / 2;
        end += spacing + CARD_WIDTH;
    }
    return end + MARGIN;
}

// Views of cards that have left are used again for those that come in.
void CardPanner::UpdateViews() {
    // The visible part, in the coordinates of Entry::x.
    const float left = Viewport().Rect().min.x - Area().min.x, right = left + Viewport().Size().x;
    const auto isVisible = [&](const Entry& entry) {
        return entry.x + CARD_WIDTH / 2 > left && entry.x - CARD_WIDTH / 2 < right;
    };
    for (Entry& entry : entries_) {
        if (entry.view && !isVisible(entry)) PoolingManager::RecycleObject(std::exchange(entry.view, nullptr).Get());
    }
    bool hasNew = false;
    for (Entry& entry : entries_) {
        if (entry.view || !isVisible(entry)) continue;
        ShowView(entry);
        hasNew = true;
    }
    // Entries keep their relative order while they exist, so the sibling order needs work only
    // when a view was added.
    if (!hasNew) return;
    // Each card covers the left edge of the next, which only has the symbol of its group. At the right are its affinity
    // and what the level adds to it.
    for (const Entry& entry : entries_) {
        if (entry.view) entry.view->Object().SetSiblingIndex(0);
    }
}

void CardPanner::ShowView(Entry& entry) {
    DraggableCardView& view = PoolingManager::GetPooledObject(draggableCardViewTemplate_, &Content().Object());
    entry.view = &view;
    // The viewport is the holder: a card is dragged out once the finger leaves the visible row,
    // not when it leaves the card.
    view.Draw(entry.card, CardView::ViewOption::Score, Viewport());
    view.SetProhibited(prohibitedCardGroups_.Contains(GroupOf(entry.card)));
    view.Object().GetRectTransform().SetAnchors({0, 0.5f}, {0, 0.5f});
    view.Object().GetRectTransform().SetAnchoredPosition({entry.x, 0});
    view.DraggedOut.Add(this, &CardPanner::HandleDraggedOut);
    view.Dropped.Add(this, &CardPanner::HandleDropped);
    CardView& face = view.GetCardView();
    face.SetAffinityFactors(affinityFactors_);
    face.SetGlow(IdentOf(entry) == selected_);
    face.Clicked.Add(this, [this](CardView& face) { Clicked(face.GetCard()); });
    face.LongPressed.Add(
        this, [](CardView& face) { OpenCardDetailTooltip(face.GetCard(), face.Object().GetRectTransform()); });
}

void CardPanner::HandleDraggedOut(DraggableCardView& view) {
    EndDrag();
    draggedView_ = &view;
    // The entry must go before Arrange runs, which would otherwise put the view back into its
    // place in the row.
    std::erase_if(entries_, [&](const Entry& entry) { return entry.view.Get() == &view; });
    CardDraggedOut(view);
    Arrange();
}

// The finger that has dragged a card out doesn't scroll the row.
void CardPanner::OnDragBegin() {
    if (draggedView_) EndDrag();
}

void CardPanner::HandleDropped(DraggableCardView& view, Engine::SceneObject* target) {
    // A copy, because the view resets its card when it returns to the pool.
    const Card card = view.GetCardView().GetCard();
    draggedView_ = nullptr;
    PoolingManager::RecycleObject(&view);
    CardDropped(card, target);
}

void CardPanner::OnLateUpdate(float dt) {
    ScrollView::OnLateUpdate(dt);
    // Comes after the base class, so the views match any scrolling it did in this frame.
    Viewport().Size().x == fittedWidth_ ? UpdateViews() : Arrange();
}

void CardPanner::Clear() {
    for (const Entry& entry : entries_) {
        if (entry.view) PoolingManager::RecycleObject(entry.view.Get());
    }
    entries_.clear();
}

void CardPanner::OnDestroy() { Clear(); }

void CardPanner::Fields(Engine::FieldReader& f) {
    ScrollView::Fields(f);
    f("draggableCardViewTemplate", draggableCardViewTemplate_)("isCentered", isCentered_);
}

}  // namespace Qarn

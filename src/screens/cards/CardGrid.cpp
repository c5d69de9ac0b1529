/*
 * Lays out cards in a scrolling grid, grouped by kind, with views only for those near the visible
 * part. SetCards and UpdateCards turn the saved cards into sorted entries, and Arrange gives each
 * shown entry a position. UpdateViews runs after these changes and on each late update; it takes
 * views from the pool for entries that come in and returns those of entries that leave. An entry
 * therefore outlives its view, and whatever must survive scrolling is kept in the entry.
 */
#include "screens/cards/CardGrid.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "cards/CardEvents.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "save/FuseEvolveCardSaveData.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "shell/pooling/PoolingManager.h"

namespace Qarn {

using Engine::Vec2;

ENGINE_COMPONENT(CardGrid);

namespace {

// The order here is the order on the screen, and its indices are shared by headers_ and groups_.
constexpr CardGroup GROUPS[] = {CardGroup::TOWER, CardGroup::SPELL, CardGroup::UNIT, CardGroup::EQUIPMENT};
constexpr int ROWS = 2;
constexpr Vec2 CELL{316, 420}, SPACING{24, 56};
constexpr float GROUP_SPACING = 70, HEADER_HEIGHT = 124;

CardGroup GroupOf(const Card& card) { return card.CardDescriptor().base.group; }

FuseEvolveCardIdent IdentOf(const Card& card) { return card.CardDescriptor().Ident(); }

}  // namespace

void CardGrid::OnCreate() {
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    for (const auto event : {CardUpgradedEvent::Name, MaterialAmountChangedEvent::Name, GoldUpdatedEvent::Name}) {
        evtSlot_.SubscribeOn(event, {this, &CardGrid::UpdateSigns});
    }
}

void CardGrid::SetCards(const std::vector<const FuseEvolveCardSaveLump*>& cards) {
    constexpr float INITIAL_REVEAL_CARD_DELAY = 0.5f, REVEAL_CARD_DELAY_INTERVAL = 0.33f;
    // Cleared before Fill, so that Fill finds no former entries and takes the scores and new marks
    // from the cards alone. UpdateCards leaves this out to keep them.
    Clear();
    Fill(cards);
    time_ = 0;
    const Entry* firstNew = nullptr;
    float revealTime = INITIAL_REVEAL_CARD_DELAY;
    for (Entry& entry : entries_) {
        if (!entry.isNew) continue;
        if (!firstNew) firstNew = &entry;
        // Takes the current time and moves the next one on: the new cards appear at 0.5, 0.83 and
        // 1.16 seconds, and so on, in sorted order.
        entry.revealTime = std::exchange(revealTime, revealTime + REVEAL_CARD_DELAY_INTERVAL);
    }
    // Scrolls before the views are made, so they are made for the place where the first new card
    // is.
    if (firstNew) ScrollTo(*firstNew);
    UpdateViews();
}

void CardGrid::UpdateCards(const std::vector<const FuseEvolveCardSaveLump*>& cards) {
    Fill(cards);
    UpdateViews();
}

// A card that was there is sorted by its former score.
void CardGrid::Fill(const std::vector<const FuseEvolveCardSaveLump*>& cards) {
    // Copied before Clear, which empties the entries and recycles their views. The views in this
    // copy must not be used; only cards, scores and new marks are read from it.
    const std::vector<Entry> former = entries_;
    Clear();
    for (const FuseEvolveCardSaveLump* lump : cards) {
        const Card& card = lump->GetCard();
        const std::int32_t score = card.Score();  // loads the stats, which the copy shares
        entries_.push_back({card, score, lump->IsNew()});
        const auto old =
            std::ranges::find(former, IdentOf(card), [](const Entry& entry) { return IdentOf(entry.card); });
        if (old == former.end()) continue;
        // A card upgraded from 100 to 130 is still sorted as 100 and does not jump away from the
        // player. The next SetCards sorts it by 130.
        entries_.back().score = old->score;
        entries_.back().isNew |= old->isNew;
    }
    std::ranges::stable_sort(entries_, {}, [](const Entry& entry) {
        const FuseEvolveCardIdent ident = IdentOf(entry.card);
        const auto group = std::ranges::find(GROUPS, GroupOf(entry.card)) - std::begin(GROUPS);
        // Scores and rarities are negated to put the highest first. The group comes before them,
        // so a weak card of the first group stands before a strong one of the second.
        return std::tuple(group, -entry.score, ident.baseId, -static_cast<int>(ident.rarity));
    });
    Arrange();
}

bool CardGrid::Filter(const std::function<bool(const Card&)>& isShown) {
    for (Entry& entry : entries_) entry.isHidden = !isShown(entry.card);
    Arrange();
    UpdateViews();
    // False if no card is left to show, which includes a grid without entries.
    return !std::ranges::all_of(entries_, &Entry::isHidden);
}

void CardGrid::Refresh(const Card& card) {
    for (Entry& entry : entries_) {
        if (IdentOf(entry.card) != IdentOf(card)) continue;
        // The score of the entry is left as it is, so the card keeps its place.
        entry.card = card;
        if (entry.view) entry.view->GetCardView().Init(card, CardView::ViewOption::Score);
    }
}

// The first row has the best cards of a group.
void CardGrid::Arrange() {
    float left = 0;
    for (std::size_t group = 0; group < std::size(GROUPS); ++group) {
        std::vector<Entry*> shown;
        for (Entry& entry : entries_) {
            if (!entry.isHidden && GroupOf(entry.card) == GROUPS[group]) shown.push_back(&entry);
        }
        headers_[group]->SetActive(!shown.empty());
        // An empty group takes no width and leaves no gap.
        if (shown.empty()) continue;
        // Rounded up: 5 cards need 3 columns, with three cards in the first row and two in the
        // second.
        const std::size_t columns = (shown.size() + ROWS - 1) / ROWS;
        for (std::size_t i = 0; i < shown.size(); ++i) {
            const Vec2 cell(i % columns, i / columns);
            // The position is the centre of the cell, and y grows upwards, hence the factor -1.
            // For the fifth of 5 cards the cell is (1, 1), which gives x = left + 340 + 158 and y
            // = -124 - 476 - 210 = -810.
            shown[i]->position = Vec2(left, -HEADER_HEIGHT) + (cell * (CELL + SPACING) + CELL / 2.0f) * Vec2(1, -1);
            if (shown[i]->view) {
                shown[i]->view->Object().GetRectTransform().SetAnchoredPosition(shown[i]->position);
            }
        }
        // The last column has no spacing after it: 3 columns are 3 * 340 - 24 = 996 wide, and the
        // next group starts 70 further on.
        const float width = static_cast<float>(columns) * (CELL.x + SPACING.x) - SPACING.x;
        groups_[group] = {left, left + width};
        left += width + GROUP_SPACING;
    }
    // Takes off the spacing after the last group; without any group that would be negative, so the
    // width stays at 0.
    Content().SetSize({std::max(0.0f, left - GROUP_SPACING), Content().Size().y});
}

void CardGrid::ScrollTo(const Entry& entry) {
    const float width = Viewport().Size().x, hidden = Content().Size().x - width;
    // The scroll position is a share of the hidden width from 0 to 1, chosen to centre the card.
    // With 2000 of content in a view of 1000, a card at 1178 gives 0.678. If everything fits,
    // nothing is scrolled, which also avoids dividing by zero.
    if (hidden > 0) SetPosition({std::clamp((entry.position.x - width / 2) / hidden, 0.0f, 1.0f), 0});
}

// The header of a group stays in view as long as its cards do.
void CardGrid::PlaceHeaders(float viewLeft) {
    constexpr float TextWidth = CELL.x;
    for (std::size_t group = 0; group < groups_.size(); ++group) {
        const auto [left, right] = groups_[group];
        auto& header = headers_[group]->GetRectTransform();
        // For a group from 0 to 996 the header follows the view's left edge up to 680, where one
        // cell's width is left for its text. In a group of one column it stays at the left.
        const float x = std::max(left, std::min(viewLeft, right - TextWidth));
        header.SetAnchoredPosition({x + header.Size().x * header.Pivot().x, header.AnchoredPosition().y});
    }
}

// Views of cards that have left are used again for those that come in.
void CardGrid::UpdateViews() {
    constexpr float Margin = CELL.x / 2;
    // The visible range in the coordinates of the content, wider by half a cell on both sides so
    // that views are ready shortly before they are seen.
    const float left = Viewport().Rect().min.x - Area().min.x - Margin;
    const float right = left + Viewport().Size().x + 2 * Margin;
    PlaceHeaders(left + Margin);
    const auto isVisible = [&](const Entry& entry) {
        return !entry.isHidden && entry.position.x + CELL.x / 2 > left && entry.position.x - CELL.x / 2 < right;
    };
    // Finished for all entries before new views are requested, so the ones freed here can be used
    // at once.
    for (Entry& entry : entries_) {
        if (entry.view && !isVisible(entry)) PoolingManager::RecycleObject(std::exchange(entry.view, nullptr).Get());
    }
    // Read and reset in one step, so existing views redraw their icons once. New views draw theirs
    // in ShowView.
    const bool hasOldSigns = std::exchange(hasOldSigns_, false);
    for (Entry& entry : entries_) {
        if (entry.view) {
            if (hasOldSigns) entry.view->DrawUpgradeIcon();
        } else if (isVisible(entry)) {
            ShowView(entry);
        }
    }
}

void CardGrid::ShowView(Entry& entry) {
    UpgradableCardView& view = PoolingManager::GetPooledObject(cell_, &Content().Object());
    entry.view = &view;
    view.Object().SetName(entry.card.CardDescriptor().LogName());
    // A view from the pool may have shown another card, so everything that depends on the card is
    // set again.
    view.GetCardView().Init(entry.card, CardView::ViewOption::Score);
    view.DrawUpgradeIcon();
    view.ShowBlueBadge(entry.isNew);
    auto& rect = view.Object().GetRectTransform();
    rect.SetAnchors({0, 1}, {0, 1});
    rect.SetAnchoredPosition(entry.position);
    // Finds the entry through the view at the time of the click, because entries can be replaced
    // while the handler exists. The ident is copied first, as listeners of Clicked may refill the
    // grid.
    view.Clicked.Add(this, [this](UpgradableCardView& view) {
        const FuseEvolveCardIdent ident = IdentOf(view.GetCardView().GetCard());
        for (Entry& entry : entries_) {
            if (entry.view.Get() == &view) entry.isNew = false;
        }
        Clicked(ident);
    });
    constexpr float REVEAL_DURATION = 0.75f;
    // A revealTime of 0 means no reveal. The current time is passed on, so a card that scrolls in
    // late joins its reveal midway; the one due at 0.83 is shown plainly from 1.58 on.
    if (entry.revealTime > 0 && time_ < entry.revealTime + REVEAL_DURATION) {
        view.PlayReveal(entry.revealTime, entry.card.GetCardRaritySFXByIdent(), time_);
    }
}

void CardGrid::OnLateUpdate(float dt) {
    // Scrolls first, so that the views are chosen for the position of this frame.
    ScrollView::OnLateUpdate(dt);
    time_ += dt;
    UpdateViews();
}

void CardGrid::Clear() {
    for (const Entry& entry : entries_) {
        // Views go back to the pool before the entries are dropped, since nothing else here
        // remembers them.
        if (entry.view) PoolingManager::RecycleObject(entry.view.Get());
    }
    entries_.clear();
}

Engine::SceneObject* CardGrid::FindUpgradableCard() const {
    auto& save = SavedCards();
    const auto entry = std::ranges::find_if(
        entries_, [&](const Entry& entry) { return entry.view && save.CanUpgradeLump(IdentOf(entry.card)); });
    return entry == entries_.end() ? nullptr : &entry->view->Object();
}

void CardGrid::Fields(Engine::FieldReader& f) {
    ScrollView::Fields(f);
    f("cell", cell_)("headers", headers_);
}

}  // namespace Qarn

#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <vector>

#include "cards/Card.h"
#include "cards/FuseEvolveCardIdent.h"
#include "engine/base/Event.h"
#include "engine/templates/Template.h"
#include "engine/ui/controls/ScrollView.h"
#include "framework/events/Slot.h"
#include "ui/cards/UpgradableCardView.h"

namespace Qarn {

class FuseEvolveCardSaveLump;

// Component of the collection's list: the player's cards in rows that scroll sideways, with a header for each group.
// The best cards come first. Only cards that are visible have a view, so the list can hold hundreds.
class CardGrid final : public Engine::ScrollView {
public:
    Engine::Event<const FuseEvolveCardIdent&> Clicked;

    // Replaces all cards. New ones are uncovered one after the other.
    void SetCards(const std::vector<const FuseEvolveCardSaveLump*>& cards);
    // Shows what has become of the cards, and those that came meanwhile. The others keep their order and their marks.
    void UpdateCards(const std::vector<const FuseEvolveCardSaveLump*>& cards);
    // Hides the cards for which the function returns false. Returns whether any card is left.
    bool Filter(const std::function<bool(const Card&)>& isShown);
    // Shows the card's new level and score. It stays where it is until the next SetCards.
    void Refresh(const Card& card);

    // Returns the first card in view that the player can improve now, or null.
    Engine::SceneObject* FindUpgradableCard() const;

    void OnCreate() override;
    void OnLateUpdate(float dt) override;
    void OnDestroy() override { Clear(); }
    void Fields(Engine::FieldReader& f) override;

private:
    struct Entry {
        Card card;
        std::int32_t score;
        bool isNew, isHidden = false;
        float revealTime = 0;  // when a new card is uncovered
        Engine::Vec2 position{0, 0};
        Engine::Ref<UpgradableCardView> view{};
    };

    struct Span {
        float left = 0, right = 0;
    };

    void Fill(const std::vector<const FuseEvolveCardSaveLump*>& cards);
    void Arrange();
    void PlaceHeaders(float viewLeft);
    void ScrollTo(const Entry& entry);
    void UpdateViews();
    void ShowView(Entry& entry);
    void UpdateSigns() { hasOldSigns_ = true; }
    void Clear();

    Engine::TemplateOf<UpgradableCardView> cell_;
    std::vector<Engine::Ref<Engine::SceneObject>> headers_;  // in the order of the groups
    std::array<Span, 4> groups_;                             // where their cards are
    std::vector<Entry> entries_;
    float time_ = 0;  // since SetCards
    bool hasOldSigns_ = false;
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn

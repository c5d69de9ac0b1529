#pragma once

#include <cstdint>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Engine {
class CanvasGroup;
class Label;
}  // namespace Engine

namespace Qarn {

class Card;
class CardView;

// Component of ui/RewardCard, a card that the player has won: with a ribbon that says whether it is new, and a note if
// the avatar has put it on at once.
class RewardCardView final : public Engine::Component {
public:
    Engine::Event<RewardCardView&> Clicked;

    CardView& GetCardView() const { return *cardView_; }
    void Draw(const Card& card);
    // These choose what the ribbon says. Without one of them there is no ribbon.
    void SetNewCardBadge();
    void SetDuplicateBadge();
    void SetCountBadge(std::int32_t count);
    // The level of the card's duplicate bonuses.
    void SetBonusBadge(const Card& card);
    void SetEquippedText() { isEquipped_ = true; }

    // Shows the ribbon after a moment, and the note for a while.
    void ShowBanners();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<CardView> cardView_;
    Engine::Ref<Engine::CanvasGroup> badgeGroup_, equippedTextGroup_;
    Engine::Ref<Engine::Label> ribbonText_;
    Engine::Tween badgeSequence_, equippedSequence_;
    bool isEquipped_ = false;
};

}  // namespace Qarn

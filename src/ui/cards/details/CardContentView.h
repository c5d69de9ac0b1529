#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class Label;
}

namespace Qarn {

class AttributeViewsHolder;
class Card;

// Component that shows what a card is, and its stat sheet.
class CardContentView final : public Engine::Component {
public:
    void Draw(const Card& card, bool showDuplicateBonus);
    // Compares it with what it becomes.
    void Draw(const Card& card, const Card& next);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::Label> cardDetailText_;
    Engine::Ref<AttributeViewsHolder> attributesHolder_;
};

}  // namespace Qarn

#pragma once

#include <cstdint>
#include <vector>

#include "battle/deck/BattleCard.h"
#include "cards/CardGroup.h"
#include "engine/base/OrderedMap.h"
#include "engine/templates/Template.h"

namespace Qarn {

class BattleCardController;

// Component that shows the cards of a battle, with a section for each group of cards.
class BattleCardBar final : public Engine::Component {
public:
    // The cards have to exist until the next Init.
    void Init(const std::vector<BattleCard>& cards);
    // `isHastened` tells that a tower makes cards ready sooner. `activeCard` is the one that the player holds, or null.
    void UpdateTick(std::int32_t mana, bool isHastened, const BattleCard* activeCard);

    // Returns null if there is no card at this point in world space.
    BattleCardController* CardAt(const Engine::Vec2& point) const;
    BattleCardController* Find(const BattleCard& card) const;
    // Returns the place that the card has left after its last cast, or null.
    Engine::SceneObject* EmptyPlaceOf(const Card* card) const;

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::TemplateOf<BattleCardController> battleCardPrefab_;
    Engine::OrderedMap<CardGroup, Engine::Ref<Engine::SceneObject>> battleCardsParentDictionary_;
    std::vector<BattleCardController*> battleCardControllers_;
    const BattleCard* activeCard_ = nullptr;
};

}  // namespace Qarn

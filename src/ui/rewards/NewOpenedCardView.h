#pragma once

#include "engine/scene/Component.h"
#include "framework/events/Slot.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Qarn {

class Card;
class ResourceItemView;
class RewardEffect;
struct GainedLootItemConfig;

// Component of ui/OpenedItem and screens/Shop/OpenedReward, which show what was in a chest: a new card, a duplicate, or
// something else. Two signs say what the player can do with a card now.
class NewOpenedCardView final : public Engine::Component {
public:
    // With `isOneOfMany` the signs have no texts, and only new cards have a title.
    void Init(const GainedLootItemConfig& loot, bool isOneOfMany);

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    const Card* OwnCard() const;
    void SetGlow(bool isVisible, bool isPrecious);
    void DrawSigns();

    Engine::Ref<Engine::Label> titleText_, duplicateInfoText_, upgradeInfoText_;
    Engine::Ref<ResourceItemView> item_;
    Engine::Ref<RewardEffect> effect_;  // may be null
    Engine::Ref<Engine::SceneObject> title_, glow_, duplicateInfo_, upgradeInfo_;
    Engine::Ref<Engine::Image> upgradeIcon_;
    Brimwick::Events::Slot evtSlot_;
    bool isOneOfMany_ = false, isDuplicate_ = false;
};

}  // namespace Qarn
